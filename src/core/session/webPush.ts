// The app gets its pushes from the phone's own service; those of a browser are not supported.
export const syncWebPush = async () => {};
