/*
 * Converts a material to the texts of its form and back. Saving an unchanged material must give
 * the same fields again, so whatever is changed in one direction needs its counterpart in the
 * other.
 */
import type { Material, MaterialFields } from '@/api/materials/materials';
import { dayRu } from '@/core/text/format';
import { type Reading, readDate, readNumber } from '@/core/text/read';

export const DEFAULT_UNIT = 'шт';

/**
 * A stored material without a unit keeps the field empty. Only a new one gets the default, so that
 * editing something else doesn't slip a unit in.
 */
export const materialTexts = (material?: Material) => ({
  title: material?.title ?? '',
  unit: material ? (material.unit ?? '') : DEFAULT_UNIT,
  article: material?.article ?? '',
  comment: material?.comment ?? '',
  minQuantity: String(material?.min_quantity ?? ''),
  photoUrl: material?.photo_url ?? '',
  certificateNumber: material?.certificate_number ?? '',
  validUntil: dayRu(material?.certificate_valid_until),
  certificateUrl: material?.certificate_url ?? '',
  /** Known only of a file that was picked in this form. */
  certificateName: '',
});

export type MaterialTexts = ReturnType<typeof materialTexts>;

/**
 * Stops at the first fault, in the order title, minimum, date, so one message shows at a time.
 */
export function readMaterial(texts: MaterialTexts): Reading<MaterialFields> {
  const title = texts.title.trim();
  if (!title) return { error: 'Укажите название' };
  const minQuantity = readNumber(texts.minQuantity, 'Минимальный остаток');
  if (minQuantity.error !== undefined) return minQuantity;
  const validUntil = readDate(texts.validUntil, 'Действует до');
  if (validUntil.error !== undefined) return validUntil;
  // Texts left blank become null: a comment of two spaces is trimmed to nothing and sent as null.
  // The certificate's file name is left out, as it exists only in the form.
  return {
    value: {
      title,
      unit: texts.unit.trim() || null,
      comment: texts.comment.trim() || null,
      article: texts.article.trim() || null,
      photo_url: texts.photoUrl || null,
      certificate_number: texts.certificateNumber.trim() || null,
      certificate_valid_until: validUntil.value,
      certificate_url: texts.certificateUrl || null,
      min_quantity: minQuantity.value,
    },
  };
}
