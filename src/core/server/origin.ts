/** Only a browser has an address of its own to fall back on; the phone needs the build setting. */
export const appOrigin = '';
