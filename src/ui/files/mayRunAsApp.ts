/** What a browser only shows or plays. Anything else may bring a script along, an SVG picture too. */
const HARMLESS =
  /\.(jpe?g|png|gif|webp|avif|bmp|tiff?|hei[cf]|pdf|mp3|m4a|aac|wav|flac|ogg|oga|opus|weba|mp4|m4v|mov|3gp|webm|ogv)$/i;

/**
 * Whether a browser might run a file as a page of the app's own host: its script would then read what the app keeps
 * there, and act in the name of whoever has opened it.
 */
export function mayRunAsApp(file: string, app: string) {
  try {
    const { origin, pathname } = new URL(file, app);
    return origin === new URL(app).origin && !HARMLESS.test(pathname);
  } catch {
    // No address at all: nothing opens it.
    return false;
  }
}
