/*
 * Holds what differs between the kinds of import: the sheet's texts, the one field that can be
 * corrected beside the title, and the fields shown for information.
 */
import type { RegistryImportKind } from '@/api/recognition/registryImport';

interface ImportKind {
  title: string;
  hint: string;
  /** What can be edited beside the title. */
  second: { field: string; label: string };
  /** What is only shown. */
  extras: string[];
}

const INVENTORY_NUMBER = { field: 'inventory_number', label: 'Инв. №' };

/**
 * `extras` are shown in this order, empty ones left out: "Катки · ВК-3 · 2022 · Собственная" has
 * no registration number.
 */
export const IMPORT_KINDS: Record<RegistryImportKind, ImportKind> = {
  equipment: {
    title: 'Импорт техники',
    hint: 'Инвентарная ведомость, перечень машин, паспорт ТС, спецификация.',
    second: INVENTORY_NUMBER,
    extras: ['category', 'model', 'registration_number', 'year_of_manufacture', 'ownership'],
  },
  tool: {
    title: 'Импорт инструментов',
    hint: 'Ведомость инструментов, накладная, перечень.',
    second: INVENTORY_NUMBER,
    extras: ['condition_comment', 'price'],
  },
  counterparty: {
    title: 'Импорт контрагентов',
    hint: 'Реестр поставщиков/подрядчиков, договор, карточка организации.',
    second: { field: 'inn', label: 'ИНН' },
    extras: ['phone', 'comment'],
  },
};
