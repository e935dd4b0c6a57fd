import { Redirect } from 'expo-router';
import { useEffect } from 'react';
import { useToast } from '@/core/feedback/toasts';
import { useAuthStore } from '@/core/session/auth';

/** An address without a screen leads home, or to the sign-in screen when nobody is signed in. */
export function NotFoundScreen() {
  const isAuthenticated = useAuthStore((auth) => auth.isAuthenticated);
  const toast = useToast();
  useEffect(() => {
    if (isAuthenticated) toast('Такой страницы пока нет');
  }, [isAuthenticated, toast]);
  return <Redirect href={isAuthenticated ? '/' : '/login'} />;
}
