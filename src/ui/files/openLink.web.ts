/*
 * Opens an address in the browser, except that one which might run as the app goes to `offer`.
 */
import { offer } from '@/core/files/deviceFiles';
import { mayRunAsApp } from './mayRunAsApp';
import { openPage } from './openPage';

export function openLink(url?: string | null) {
  if (!url) return;
  if (mayRunAsApp(url, window.location.href)) void offer(url, '', '');
  else openPage(url);
}
