/*
 * Sorts bought lines into services, materials and tools by looking for known word stems in the
 * title. A valid type from the server goes first, then the stems, then the unit, and a line that
 * nothing matches counts as a material.
 */
import type { ReceiptItemType } from '@/api/materials/materialImport';

const words = (text: string) => text.split(/\s+/);

/**
 * The lists must start and end without a space: splitting would yield an empty stem there, and
 * every title contains an empty string.
 */
const SERVICE_STEMS = words(
  `услуг работ монтаж доставк аренд обслуживан аварийн ремонт сэс сантехник электрик консультац обучен поверк
    экспертиз уборк вывоз техобслуживан наладк диагностик прочистк заправк дезинсекц дезинфекц`,
);

const MATERIAL_STEMS = words(
  `сверл бур диск бита электрод крепёж крепеж саморез шуруп гвозд анкер дюбел болт гайк шайб цемент пескобетон
    клей краск грунтовк шпакл шпатл кабел провод труб профил гипсокартон утеплител пена герметик силикон изолент
    стяжк хомут спецодежд перчатк респиратор бензин дизел масл`,
);

/**
 * «ё» and «е» are not treated as equal, so both spellings are listed where needed, as in «лебёдк»
 * and «лебедк».
 */
const TOOL_STEMS = words(
  `дрел шурупов шурупёрт перфоратор болгарк ушм лобзик пила пиле пилы рубанок фрезер гравер гравёр гвоздезабив
    степлер компрессор генератор станок домкрат лебёдк лебедк насос мойк пылесос триммер газонокосил культиватор
    бензопил сварочн инвертор мультиметр штангенциркул микрометр дальномер нивелир тахеометр отбойн кувалд
    трещотк пассатиж плоскогубц кусачк отвёртк отвертк напильник струбцин тиски верстак стремянк лестниц`,
);

/** The order decides: «Доставка цемента» is a service, «Диск для болгарки» a material. */
const STEMS: [ReceiptItemType, string[]][] = [
  ['service', SERVICE_STEMS],
  ['material', MATERIAL_STEMS],
  ['tool', TOOL_STEMS],
];

const SERVICE_UNITS = ['усл', 'усл.', 'час', 'смена', 'выезд', 'работы'];

/** Guesses what a bought line is: by its title, else by its unit. */
export function classifyReceiptItem(title: string | null | undefined, unit?: string | null): ReceiptItemType {
  const text = title?.toLowerCase() ?? '';
  // A stem may stand anywhere in the title, even inside a word, so a short new one can catch
  // unrelated goods.
  const found = STEMS.find(([, stems]) => stems.some((stem) => text.includes(stem)));
  return found?.[0] ?? (SERVICE_UNITS.includes(unit ?? '') ? 'service' : 'material');
}

/** The type that the server gave a line, else the guess. */
export const itemTypeOf = (given: string | null | undefined, title: string | null | undefined, unit?: string | null) =>
  STEMS.find(([type]) => type === given)?.[0] ?? classifyReceiptItem(title, unit);
