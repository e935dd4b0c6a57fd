import { Linking } from 'react-native';

/** Hands an address to the browser, or to the app that opens such files; what can't be opened is let go. */
export function openLink(url?: string | null) {
  if (url) Linking.openURL(url).catch(() => {});
}
