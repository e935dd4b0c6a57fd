export { IdDocumentCardScreen as default } from '@/features/docs/acts/IdDocumentCardScreen';
