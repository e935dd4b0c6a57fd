export { OAuthCallbackScreen as default } from '@/features/entry/OAuthCallbackScreen';
