export { WorkOrderCardScreen as default } from '@/features/work/orders/WorkOrderCardScreen';
