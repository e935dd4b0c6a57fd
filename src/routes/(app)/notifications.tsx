export { NotificationsScreen as default } from '@/features/comms/notifications/NotificationsScreen';
