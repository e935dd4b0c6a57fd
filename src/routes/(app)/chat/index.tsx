export { ChatListScreen as default } from '@/features/comms/chat/ChatListScreen';
