import { router } from 'expo-router';
import { useAuthStore } from '@/core/session/auth';

/** Leaves for the sign-in screen; whoever is signed in and opened the link of a letter has the home screen instead. */
export const showLogin = () => router.replace(useAuthStore.getState().isAuthenticated ? '/' : '/login');
