/*
 * Plays the import of equipment, tools and counterparties from a file in two stages. A recognition
 * job returns the fixed records of its kind with fresh numbers, whatever the file holds; confirm
 * then takes the edited items and creates them through the API's own creation routes. Both stages
 * are built from one registry per kind, which says where records go and which field must be
 * unique.
 */
import type { Hono } from 'hono';
import { bodyOf } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { ORG } from '../kit/settings';
import type { Subject } from '../subject';
import { recognition } from './recognition';

interface Registry {
  /** Where its records are created, and those that are there. */
  path: string;
  rows: Row[];
  /** What no two records may share, as the import and the records call it; and one that is still free. */
  key: [imported: string, stored: string];
  free: (count: number) => unknown;
  /** What every file lists. */
  listed: object[];
}

const registries = (db: Db): Record<string, Registry> => ({
  equipment: {
    path: `organizations/${ORG}/equipment/`,
    rows: db.equipment,
    key: ['inventory_number', 'inventory_number'],
    // The count starts at 1, so the first number is ТХ-101.
    free: (count) => `ТХ-${100 + count}`,
    listed: [
      { title: 'Экскаватор колёсный 14 т', category: 'Экскаваторы', model: 'ЭК-14', year_of_manufacture: 2019 },
      { title: 'Виброкаток 3 т', category: 'Катки', model: 'ВК-3', year_of_manufacture: 2022, ownership: 'own' },
      { title: 'Автовышка 22 м', category: 'Подъёмники', registration_number: 'Н 305 СВ 40', ownership: 'rented' },
    ],
  },
  tool: {
    path: `organizations/${ORG}/tools/`,
    rows: db.tools,
    key: ['inventory_number', 'inventory_number'],
    free: (count) => `ИН-${500 + count}`,
    listed: [
      { title: 'Гайковёрт ударный', price: 16800, condition_comment: 'Новый' },
      { title: 'Рубанок электрический', price: 7900 },
      { title: 'Лазерный уровень', condition_comment: 'Без футляра' },
    ],
  },
  counterparty: {
    path: 'counterparties/',
    rows: db.counterparties,
    key: ['inn', 'INN'],
    free: (count) => 4027300000 + count,
    listed: [
      { title: 'ООО «Калужский бетон»', phone: '+74842550011' },
      { title: 'ООО «Кровля-Сервис»', phone: '+74842550012', comment: 'Субподряд' },
      { title: 'ИП Лаптев О. Д.', phone: '+79105550013' },
    ],
  },
});

/**
 * Fields that confirm turns into numbers, so "16800" becomes 16800. Empty values and zero are left
 * as they are.
 */
const NUMBERS = ['price', 'year_of_manufacture', 'INN'];

/** Finds the machines, tools or firms of a file, and creates those that come back. */
function addImports(api: Hono, db: Db) {
  // Shared by the kinds and never reset, so numbers keep growing: three machines take ТХ-101 to
  // ТХ-103, and the tools read next start at ИН-504. A finished job that is polled again gets new
  // numbers too.
  let found = 0;
  for (const [kind, { path, rows, key, free, listed }] of Object.entries(registries(db))) {
    const [imported, stored] = key;
    const base = `/organizations/:org/imports/${kind}`;
    recognition(api, base, (file_name) => ({
      file_name,
      entities: listed.map((record, index) => {
        found += 1;
        const warnings = index === 0 ? ['Номер прочитан неуверенно — сверьте с документом'] : [];
        return { fields: { ...record, [imported]: free(found) }, warnings };
      }),
    }));
    api.post(`${base}/confirm`, async (c) => {
      const { items } = await bodyOf(c);
      const created: unknown[] = [];
      const errors: object[] = [];
      // Takes the number out under its import name and puts it back under the stored one, as with
      // inn and INN.
      for (const [index, { [imported]: number, ...item }] of (Array.isArray(items) ? items : []).entries()) {
        const record: Record<string, unknown> = { ...item, [stored]: number };
        for (const field of NUMBERS) if (record[field]) record[field] = Number(record[field]);
        // Stored values are turned into text because an INN may be held as a number. An item
        // without a number skips this check.
        if (number && rows.some((row) => String(row[stored]) === number)) {
          errors.push({ index, detail: `Номер ${number} уже занят` });
          continue;
        }
        // Created like any other record, so that all its rules hold.
        const reply = await api.request(`/api/${path}`, {
          method: 'POST',
          headers: { Authorization: c.req.header('Authorization') ?? '', 'Content-Type': 'application/json' },
          body: JSON.stringify(record),
        });
        // Items are handled one after another and fare separately: a refused one is reported by
        // its index, while those already created stay.
        if (reply.ok) created.push(await reply.json());
        else errors.push({ index, detail: 'Запись не принята' });
      }
      return c.json({ created, errors });
    });
  }
}

export const importsSubject: Subject = { routes: addImports };
