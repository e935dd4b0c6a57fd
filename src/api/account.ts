import { SERVER_URL } from '@/core/config';

export const OAUTH_PROVIDERS = [
  { id: 'vk', label: 'ВКонтакте' },
  { id: 'yandex', label: 'Яндекс' },
] as const;

/** The server's page that starts a sign-in through an outside provider. */
export const oauthStartUrl = (provider: string, platform: string) =>
  `${SERVER_URL.replace(/\/$/, '')}/oauth/${provider}/start?platform=${platform}`;
