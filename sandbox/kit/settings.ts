export { default as settings } from '../settings.json';

/** The one organization of the sandbox. */
export const ORG = 'org-1';
