import { Redirect } from 'expo-router';
import { useAuthStore } from '@/core/auth';

/** An address without a screen leads home, or to the sign-in screen when nobody is signed in. */
export function NotFoundScreen() {
  const isAuthenticated = useAuthStore((auth) => auth.isAuthenticated);
  return <Redirect href={isAuthenticated ? '/' : '/login'} />;
}
