import { Linking } from 'react-native';

/** Hands an address to the browser, or to the app that opens such ones; what can't be opened is let go. */
export const openPage = (url: string) => void Linking.openURL(url).catch(() => {});
