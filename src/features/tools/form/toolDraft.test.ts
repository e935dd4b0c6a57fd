/*
 * Checks how the typed passport and placement become a request body, or the first error that stops
 * them. The cases start from a valid draft and change only what they are about, then compare the
 * JSON form of the result, in which undefined keys disappear and nulls remain.
 */
import type { Reading } from '@/core/text/read';
import { editedToolBody, NO_PLACEMENT, newToolBody, type Passport, type Placement, passportTexts } from './toolDraft';

/**
 * The spaces around the title and the number are deliberate: the bodies below must hold "Рубанок"
 * and "17" without them.
 */
const PASSPORT: Passport = { ...passportTexts(), title: ' Рубанок ', inventory_number: ' 17 ', noNumber: false };

/** The body as it goes over the wire, or the error in its place. */
const sent = ({ value, error }: Reading<object>) => error ?? JSON.parse(JSON.stringify(value));
/**
 * The main warehouse is filled in by default, so a case about another field isn't stopped by a
 * missing place.
 */
const created = (passport: Partial<Passport>, placement: Partial<Placement> = {}) =>
  sent(newToolBody({ ...PASSPORT, ...passport }, { ...NO_PLACEMENT, warehouse: '__main__', ...placement }));

// The first case breaks two rules at once and expects the title error, which fixes the order: the
// title is checked before the warehouse.
test.each<[Partial<Passport>, Partial<Placement>, string]>([
  [{ title: ' ' }, { warehouse: '' }, 'Укажите название'],
  [{ inventory_number: ' ' }, {}, 'Укажите инвентарный номер или отметьте «номер не присвоен»'],
  [{}, { warehouse: '' }, 'Выберите склад, куда завести инструмент'],
  [{}, { issued: true }, 'Выберите, кому выдаётся'],
  [{ price: '12 тыс' }, {}, 'Цена: укажите число'],
  [{ life: 'год' }, {}, 'Срок службы: укажите число'],
  [{ commissioned: '31.02.2025' }, {}, 'Дата ввода в эксплуатацию: такой даты нет'],
])('%j %j stops with %s', (passport, placement, error) => expect(created(passport, placement)).toBe(error));

test('a new tool without a number in the main warehouse, for nobody once the box is unticked', () => {
  // The number is ticked away, so " 17 " must go as null. The price loses its space and decimal
  // comma to become 12000.5, and the date gains its zeros.
  const passport = { noNumber: true, price: '12 000,50', commissioned: '5.3.2025' };
  // The recipient and sms are set but issued isn't, so no issue key may appear. The main warehouse
  // is sent as null, not as its "__main__" mark.
  expect(created(passport, { recipient: 'worker:2', sms: true })).toEqual({
    title: 'Рубанок',
    inventory_number: null,
    article: null,
    description: null,
    condition_comment: null,
    price: 12000.5,
    useful_life_months: null,
    commissioned_at: '2025-03-05',
    warehouse_id: null,
  });
});

// A recipient such as "worker:2" is split into type and id. Both cases ask for an SMS, but for a
// user the flag must still come out false.
test.each([
  ['worker', true],
  ['user', false],
])('issued at once to a %s, the SMS is %s', (type, issue_send_sms) =>
  expect(created({}, { warehouse: 'w', object: 'o', issued: true, recipient: `${type}:2`, sms: true })).toMatchObject({
    warehouse_id: 'w',
    assign_object_id: 'o',
    issue_recipient_type: type,
    issue_recipient_id: '2',
    issue_send_sms,
  }),
);

// Emptied fields must be sent as null, since a key left out would not say that the old value goes.
// A typed "0" is a real price and stays 0, and the body holds no warehouse or issue keys.
test('an edit takes away what is emptied, and sends a price of zero', () => {
  const body = sent(editedToolBody({ ...PASSPORT, price: '0' }));
  expect(body).toEqual({
    title: 'Рубанок',
    inventory_number: '17',
    article: null,
    description: null,
    condition_comment: null,
    price: 0,
    useful_life_months: null,
    commissioned_at: null,
  });
});
