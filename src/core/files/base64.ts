/** The content as base64 text. */
const blobToBase64 = (content: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    // The prefix runs to the first comma: a browser's recording has the type "audio/webm;codecs=opus".
    reader.onload = () => resolve(String(reader.result ?? '').replace(/^data:[^,]*,?/, ''));
    reader.onerror = () => reject(new Error('Не удалось прочитать файл'));
    reader.readAsDataURL(content);
  });

/** A file of the device, such as a recording or a picked photo, as base64 text. */
export const assetToBase64 = async (uri: string) => blobToBase64(await (await fetch(uri)).blob());
