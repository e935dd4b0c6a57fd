export { ChatRoomScreen as default } from '@/features/comms/chat/ChatRoomScreen';
