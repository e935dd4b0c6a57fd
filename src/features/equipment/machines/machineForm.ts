import type { Equipment, EquipmentBody } from '@/api/equipment/equipment';
import { type Reading, readNumber } from '@/core/text/read';

export const machineTexts = (machine?: Equipment) => ({
  title: machine?.title ?? '',
  inventory_number: machine?.inventory_number ?? '',
  category: machine?.category ?? '',
  model: machine?.model ?? '',
  registration_number: machine?.registration_number ?? '',
  serial_number: machine?.serial_number ?? '',
  year_of_manufacture: String(machine?.year_of_manufacture ?? ''),
  ownership: machine?.ownership || 'own',
  purchase_price: String(machine?.purchase_price ?? ''),
  comment: machine?.comment ?? '',
});

/** The fields that a photo of the machine's papers may fill, as the question about replacing them calls them. */
export const RECOGNIZED_NAMES = {
  title: 'название',
  model: 'модель',
  serial_number: 'серийный номер',
  inventory_number: 'инвентарный номер',
  year_of_manufacture: 'год выпуска',
  category: 'категория',
  registration_number: 'госномер',
};

/** Every field is always sent, so a number that doesn't read would wipe the stored one: it stops the save. */
export function readMachine(texts: ReturnType<typeof machineTexts>, rental_available: boolean): Reading<EquipmentBody> {
  const title = texts.title.trim();
  if (!title) return { error: 'Укажите название' };
  const year = readNumber(texts.year_of_manufacture, 'Год выпуска');
  if (year.error !== undefined) return year;
  const price = readNumber(texts.purchase_price, 'Цена покупки');
  if (price.error !== undefined) return price;
  return {
    value: {
      title,
      inventory_number: texts.inventory_number.trim() || null,
      category: texts.category.trim() || null,
      model: texts.model.trim() || null,
      registration_number: texts.registration_number.trim() || null,
      serial_number: texts.serial_number.trim() || null,
      year_of_manufacture: year.value,
      ownership: texts.ownership,
      rental_available,
      purchase_price: price.value,
      comment: texts.comment.trim() || null,
    },
  };
}
