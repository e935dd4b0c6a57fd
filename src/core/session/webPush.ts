// The app gets its pushes from the phone's own service; those of a browser are not supported.
export const webPushState = async () => 'unsupported' as const;
export const enableWebPush = async () => 'unsupported' as const;
export const disableWebPush = async () => {};
export const syncWebPush = async () => {};
