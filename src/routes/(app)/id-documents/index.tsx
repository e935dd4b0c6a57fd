export { IdDocumentsScreen as default } from '@/features/docs/acts/IdDocumentsScreen';
