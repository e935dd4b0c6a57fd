import { openPage } from './openPage';

/** Opens a file of the server's, or whatever else a record names by its address. The app's own pages have `openPage`. */
export function openLink(url?: string | null) {
  if (url) openPage(url);
}
