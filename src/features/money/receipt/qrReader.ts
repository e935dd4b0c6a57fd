/** The phone's camera reads codes by itself. */
export function prepareQrReader() {}
