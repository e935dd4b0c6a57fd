/** In a browser the app and the server's interface stand on one host unless the build says otherwise. */
export const appOrigin = window.location.origin;
