// A browser has no call screen of its own: the app's card is all there is.
export const setupSystemCallScreenHeadless = async () => false;
export const setupSystemCallScreen = async () => false;
export const displayIncomingCall = () => {};
export const setCallActive = () => {};
export const endSystemCall = () => {};
