import type { AppealBody } from '@/api/admin/clients';
import { parseNumber } from '@/core/text/parse';
import { readNumber } from '@/core/text/read';

export const emptyAppeal = {
  client: '',
  type: 'call',
  object: '',
  info: '',
  price: '',
  city: '',
  street: '',
  apart: '',
};

type Typed = typeof emptyAppeal;

/** What keeps a request from being created; of several faults the first. */
export function appealFault({ client, object, info, price }: Typed) {
  if (!client) return 'Выберите клиента';
  if (!object.trim() || !info.trim()) return 'Заполните объект и суть обращения';
  return readNumber(price, 'Сумма').error;
}

/** Without an amount it costs nothing; kopecks are rounded away. */
export const toAppeal = ({ client, type, price, ...texts }: Typed): AppealBody => ({
  client_id: client,
  object: texts.object.trim(),
  info: texts.info.trim(),
  price: Math.round(parseNumber(price) ?? 0),
  city: texts.city.trim(),
  street: texts.street.trim(),
  apart: texts.apart.trim(),
  type,
});
