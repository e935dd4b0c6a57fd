import { router } from 'expo-router';
import { replaceAddress } from '@/core/screen/addresses';
import { hasInAppHistory } from '@/core/screen/history';

/** Whether a step back stays inside what the user has visited since the start or the sign-in. */
export function canUseHistoryBack(): boolean {
  try {
    return hasInAppHistory() && router.canGoBack();
  } catch {
    return false;
  }
}

/** Steps back, or shows the fallback in place of the current screen. */
export function goBack(fallback: string) {
  if (canUseHistoryBack()) router.back();
  else replaceAddress(fallback);
}
