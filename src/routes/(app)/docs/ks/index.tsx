export { KsDocumentsScreen as default } from '@/features/docs/ks/KsDocumentsScreen';
