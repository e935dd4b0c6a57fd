import type { Hono } from 'hono';
import { newId } from '../kit/collection';
import { notFound } from '../kit/errors';
import { receiveFile, sheetUrl } from '../kit/files';
import type { Subject } from '../subject';

/** What a job finds, by the name of its file, what the address of its submit named, and where the file is kept. */
type Read = (fileName: string, params: Record<string, string>, url: string) => object;

/** Recognition jobs: each is at work for two polls, then gives what `read` finds. A file named "bad" can't be read. */
function addJobs(api: Hono, submit: string, status: string, read: Read) {
  const jobs = new Map<string, { fileName: string; url: string; params: Record<string, string>; polls: number }>();
  api.post(submit, async (c) => {
    const file = await receiveFile(c);
    const job_id = newId('job');
    jobs.set(job_id, { fileName: file.source_file_name, url: file.source_file_url, params: c.req.param(), polls: 0 });
    return c.json({ job_id });
  });
  api.get(`${status}/:id`, (c) => {
    const job = jobs.get(c.req.param('id') ?? '');
    if (!job) throw notFound();
    job.polls += 1;
    if (job.polls <= 2) return c.json({ status: 'processing' });
    if (job.fileName.includes('bad'))
      return c.json({ status: 'error', error: 'Документ не читается: переснимите его' });
    return c.json({ status: 'done', result: read(job.fileName, job.params, job.url) });
  });
}

/** The jobs that all recognitions of whole files share. */
export const recognition = (api: Hono, base: string, read: Read) =>
  addJobs(api, `${base}/recognize-file/submit`, `${base}/recognize-file/status`, read);

const CARDS: Record<string, object> = {
  equipment: {
    title: 'Каток грунтовый',
    model: 'КГ-14',
    serial_number: 'СН 88213',
    year_of_manufacture: 2021,
    category: 'Катки',
    registration_number: '4530 ЕМ 40',
  },
  material: { title: 'Клей плиточный', unit: 'мешок', article: 'КП-25', description: 'Мешок 25 кг, для пола и стен' },
  tool: { title: 'Перфоратор SDS-plus', article: 'ПФ-900', description: '900 Вт, 3,2 Дж', inventory_number: 'ИН-0451' },
};

const RECEIPT = {
  seller_title: 'ООО «Топливная сеть»',
  seller_inn: '4027011223',
  seller_address: 'г. Калуга, Грабцевское шоссе, 40',
  receipt_date: '2026-12-21',
  receipt_time: '08:14',
  total: 414000,
  vat_amount: 74656,
  vat_rate: 22,
  document_number: '3187',
  goods_list: [
    { name: 'ДТ зимнее', quantity: 55, price: 7200, sum: 396000 },
    { name: 'Перчатки рабочие', quantity: 2, price: 9000, sum: 18000 },
  ],
};

/** Every photo shows the same purchase; one named "receipt-77" shows a receipt and goods with that number. */
function receiptOn(fileName: string) {
  const number = /^receipt-(\d+)/.exec(fileName)?.[1];
  const document_number = number ?? RECEIPT.document_number;
  const goods_list = RECEIPT.goods_list.map((good) => (number ? { ...good, name: `${good.name} ${number}` } : good));
  return { ...RECEIPT, document_number, goods_list, photo_url: sheetUrl(`Чек ${document_number}`) };
}

/** Photos of nameplates and products, and of purchase receipts. */
function addRecognition(api: Hono) {
  const cards = '/organizations/:org/recognitions/card';
  addJobs(api, `${cards}/:kind/submit`, `${cards}/status`, (_, { kind = '' }) => ({ fields: CARDS[kind] ?? {} }));
  recognition(api, '/organizations/:org/expense_receipts', receiptOn);
}

export const recognitionSubject: Subject = { routes: addRecognition };
