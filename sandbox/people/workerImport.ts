/*
 * Plays the import of workers from files in three steps. The recognition callback makes up people
 * from a file's name, grouping joins what was recognised by passport number, and confirming
 * creates the workers. The client carries the results from step to step; between uploads the
 * server keeps just the people already photographed and a running count, both inside
 * addWorkerImport.
 */
import type { Hono } from 'hono';
import type { WorkerFields, WorkerImportRecord, WorkerRecognition } from '@/api/people/workerImport';
import { bodyOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { ORG } from '../kit/settings';
import { recognition } from '../recognition/recognition';
import type { Subject } from '../subject';
import { addWorker } from './workers';

const BASE = '/timesheet_workers/import';

const NAMES = [
  ['Юсупов', 'Азамат', 'Ринатович'],
  ['Яковлев', 'Степан', 'Ильич'],
  ['Чернов', 'Матвей', 'Олегович'],
  ['Эргашев', 'Шерзод', 'Алишерович'],
];

/**
 * The same count gives the same person. Counts 0 and 4 share a name, but their passport numbers
 * are 610200 and 610204, and grouping goes by the number.
 */
function passport(count: number): WorkerFields {
  const [surname, name, patronymic] = NAMES[count % NAMES.length] ?? [];
  return {
    surname,
    name,
    patronymic,
    birth_year: 1980 + (count % 20),
    passport_series: '2914',
    passport_number: String(610200 + count),
    passport_issued_by: 'УМВД России по Калужской области',
    passport_issue_date: '14.03.2016',
    registration_address: `г. Калуга, ул. Кирова, ${count + 1}`,
  };
}

/**
 * A photo shows one passport, which names no phone; "ivanov-1.jpg" and "ivanov-2.jpg" show the same one. Any other file
 * lists three people with their phones and rates.
 */
function addWorkerImport(api: Hono, db: Db) {
  const photographed = new Map<string, WorkerFields>();
  // Shared by photos and lists, so two new people don't get the same passport number.
  let found = 0;

  recognition(api, BASE, (file_name) => {
    if (!/\.(jpe?g|png|heic|webp)$/i.test(file_name)) {
      const listed = () => {
        // The first list in a fresh sandbox takes counts 0 to 2 and phones ending in 1000 to 1002.
        const count = found++;
        return { fields: { ...passport(count), phone: `+7999222${1000 + count}`, hourly_rate: 4000 } };
      };
      return { file_name, people: [listed(), listed(), listed()] };
    }
    // Drops the extension and a one-digit suffix: "scan-2.png" becomes "scan", while "scan-12.png"
    // becomes "scan-12" and counts as another person.
    const person = file_name.replace(/(-\d)?\.\w+$/, '');
    // The count moves on only when the person is new, since ?? skips the call otherwise.
    const fields = photographed.get(person) ?? passport(found++);
    photographed.set(person, fields);
    return { file_name, people: [{ fields, warnings: ['Телефон в документе не найден'] }] };
  });

  api.post(`${BASE}/group`, async (c) => {
    const { recognitions } = await c.req.json<{ recognitions: WorkerRecognition[] }>();
    const people = new Map<unknown, WorkerRecognition[]>();
    for (const one of recognitions) {
      people.set(one.fields.passport_number, [...(people.get(one.fields.passport_number) ?? []), one]);
    }
    // Candidates keep the order in which their passports first appeared. Where files of one person
    // disagree on a field, the later file wins; a warning they share is shown once.
    const candidates = [...people.values()].map((all) => ({
      suggested_fields: Object.assign({}, ...all.map(({ fields }) => fields)),
      source_files: all.map(({ file_name }) => file_name),
      warnings: [...new Set(all.flatMap(({ warnings }) => warnings))],
    }));
    return c.json({ candidates, failed_files: [] });
  });

  // Gives the first reason against a row, or undefined when it may be created.
  function refusalOf({ name, phone_number }: WorkerImportRecord) {
    if (!name) return 'Укажите имя';
    if (!phone_number) return 'Укажите телефон';
    const isTaken = db.workers.some((worker) => worker.phone_number === phone_number);
    return isTaken ? `Работник с телефоном ${phone_number} уже есть` : undefined;
  }

  api.post(`${BASE}/confirm`, async (c) => {
    const { workers } = await bodyOf(c);
    const created: object[] = [];
    const errors: object[] = [];
    // A refused row is reported by its place in the list and doesn't stop the others. Anything but
    // an array counts as no rows. The organization is set after the row's own fields, so a row
    // can't choose another.
    for (const [index, worker] of (Array.isArray(workers) ? workers : []).entries()) {
      const detail = refusalOf(worker);
      if (detail) errors.push({ index, detail });
      else created.push(addWorker(db, { ...worker, organization_id: ORG }));
    }
    return c.json({ created, errors });
  });
}

export const workerImportSubject: Subject = { routes: addWorkerImport };
