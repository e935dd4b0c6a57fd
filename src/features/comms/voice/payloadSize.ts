/** The most that one chat frame may carry. */
export const MAX_BASE64_CHARS = 4_000_000;

/** What to tell the user of a photo or a recording that is too long for a frame. */
export function base64SizeWarning(text: string): string | undefined {
  if (text.length <= MAX_BASE64_CHARS) return undefined;
  return `Файл слишком большой для чата (${(text.length / 1_048_576).toFixed(1)} МБ) — выберите фото меньшего размера`;
}
