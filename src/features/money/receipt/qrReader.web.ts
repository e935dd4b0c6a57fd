import { prepareZXingModule } from 'barcode-detector/ponyfill';

const wasm: string = require('zxing-wasm/reader/zxing_reader.wasm');

/** A browser without a reader of its own would fetch one from a public host: it gets the one that came with the app. */
export function prepareQrReader() {
  prepareZXingModule({ overrides: { locateFile: () => wasm } });
}
