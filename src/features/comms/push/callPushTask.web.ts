// A closed tab can't be woken: a browser hears of calls over the socket alone.
export const registerCallPushTask = async () => false;
