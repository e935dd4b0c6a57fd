// A browser has no token of the phone's push service, so it isn't asked for the permission either.
export const registerPushToken = async () => null;
export const unregisterPushToken = async () => {};
