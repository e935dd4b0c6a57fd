export { DocsHubScreen as default } from '@/features/docs/hub/DocsHubScreen';
