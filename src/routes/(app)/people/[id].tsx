export { WorkerCardScreen as default } from '@/features/people/workerCard/WorkerCardScreen';
