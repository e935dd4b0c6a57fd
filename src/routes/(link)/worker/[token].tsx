export { WorkerPublicScreen as default } from '@/features/people/portal/WorkerPublicScreen';
