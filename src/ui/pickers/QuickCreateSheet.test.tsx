/*
 * Fills in the creation sheet for many kinds of record and checks the request that leaves, the
 * message shown and what the picker is given. The table drives the successful cases; the tests
 * after it cover refused input, refused requests, a lost network, a failed list of objects and a
 * slow server. Answers are set up on the sandbox server before the press that sends the request,
 * and `settle` lets the pending work finish before the screen is read. The last test joins the
 * sheet to a real select field through `useCreatableOptions`.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw, promised, settle } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import { useState } from 'react';
import { SearchableSelectField } from '@/ui/fields/fields';
import { useCreatableOptions } from './creatableOptions';
import { QuickCreateSheet } from './QuickCreateSheet';
import type { QuickCreateKind } from './quickCreateKinds';

const ORG = 'org-1';

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);

/**
 * Draws an open sheet on a fresh app. The spaces around the initial title are there to show that
 * it is trimmed before it is sent; `props` come last and so can replace what is set above them.
 */
async function open(kind: QuickCreateKind, props = {}) {
  const server = await freshApp(OWNER);
  const onCreated = jest.fn();
  const onClose = jest.fn();
  draw(
    <QuickCreateSheet
      visible
      kind={kind}
      organizationId={ORG}
      initialTitle=" Новый "
      onCreated={onCreated}
      onClose={onClose}
      {...props}
    />,
  );
  await settle();
  return { server, onCreated, onClose };
}

/** What is typed, or pressed in order; what is sent where; what is said; what the picker gets besides the title. */
type Case = [
  kind: QuickCreateKind,
  typed: Record<string, string>,
  pressed: string[],
  path: string,
  body: object,
  toast: string,
  handed: object,
];

/**
 * Each row pairs what is typed with what must arrive. The price "1 200,5" is sent as the number
 * 1200.5, the phone "8 (999) 123-45-67" as "+79991234567", and a unit of one space as null. The
 * counterparty's number is sent as 7701234567, while the picker gets the text as typed, "77 01
 * 234567".
 */
const CASES: Case[] = [
  [
    'place',
    { Адрес: ' Тверь ' },
    [],
    `organizations/${ORG}/materials/warehouses`,
    { title: 'Новый', address: 'Тверь' },
    'Склад «Новый» создан',
    { entity: 'warehouse' },
  ],
  [
    'place',
    {},
    ['Что создать: Склад', 'Объект', 'Тип объекта: Постоянный', 'Поездка'],
    'work_objects/',
    { title: 'Новый', address: null, organization_id: ORG, type: 'TRIP' },
    'Объект «Новый» создан',
    { entity: 'object' },
  ],
  [
    'material',
    { 'Ед. изм.': ' ' },
    [],
    `organizations/${ORG}/materials/`,
    { title: 'Новый', unit: null },
    'Материал «Новый» создан',
    {},
  ],
  [
    'tool',
    { 'Инвентарный номер': 'П-7', 'Цена, ₽': '1 200,5' },
    [],
    `organizations/${ORG}/tools/`,
    { title: 'Новый', inventory_number: 'П-7', price: 1200.5 },
    'Инструмент «Новый» создан',
    {},
  ],
  [
    'equipment',
    { Категория: 'Катки' },
    ['Доступна для сдачи в аренду'],
    `organizations/${ORG}/equipment/`,
    { title: 'Новый', inventory_number: null, category: 'Катки', rental_available: true },
    'Техника «Новый» создана',
    { rental_available: true },
  ],
  [
    'worker',
    { Телефон: '8 (999) 123-45-67' },
    [],
    'timesheet_workers/',
    { organization_id: ORG, name: 'Новый', surname: null, phone_number: '+79991234567', payment_type: 'per_shift' },
    'Работник «Новый» создан',
    {},
  ],
  [
    'counterparty',
    { ИНН: '77 01 234567' },
    ['Тип: Юрлицо', 'ИП'],
    'counterparties/',
    {
      organization_id: ORG,
      title: 'Новый',
      INN: 7701234567,
      phone: null,
      legal_address: null,
      entity_type: 'entrepreneur',
    },
    'Контрагент «Новый» создан',
    { inn: '77 01 234567', address: null },
  ],
  [
    'finance_category',
    {},
    [],
    'finance-categories/',
    { title: 'Новый', organization_id: ORG },
    'Статья «Новый» создана',
    { id: 'Новый' },
  ],
  [
    'work_order',
    {},
    ['Объект: без объекта', 'База и гараж'],
    'work_orders/',
    { organization_id: ORG, title: 'Новый', object_id: 'object-10' },
    'Наряд «Новый» создан',
    {},
  ],
];

test.each(CASES)('%s %j %j goes to %s', async (kind, typed, pressed, path, body, toast, handed) => {
  const { server, onCreated, onClose } = await open(kind);
  // Typing comes before pressing, so a field that only appears after a press can't be filled by a
  // row of the table.
  for (const [label, text] of Object.entries(typed)) type(label, text);
  // The rental box has the role of a checkbox, the other controls pressed here are buttons.
  for (const name of pressed) fireEvent.press(screen.getByRole(/button|checkbox/, { name }));
  press('Создать');
  await settle();
  // Compares the whole list of requests, so a second POST or an extra key in the body fails the
  // test as well.
  expect(server.sent('POST').map((call) => [call.path, JSON.parse(call.body)])).toEqual([[path, body]]);
  expect(screen.getByText(toast)).toBeTruthy();
  expect(onCreated.mock.calls).toEqual([[{ id: expect.any(String), title: 'Новый', ...handed }]]);
  expect(onClose).toHaveBeenCalledTimes(1);
});

// The blank name replaces the prefilled one and is empty once trimmed. "77O1234567" has a letter O
// among its digits. The sheet stops at the first problem it finds, before anything is sent.
test.each<[QuickCreateKind, Record<string, string>, string]>([
  ['worker', { Имя: ' ' }, 'Укажите название'],
  ['worker', { Телефон: 'нет' }, 'Укажите телефон'],
  ['tool', { 'Цена, ₽': '12 тыс' }, 'Цена: укажите число'],
  ['counterparty', { ИНН: '77O1234567' }, 'ИНН: укажите только цифры'],
])('%s with %j sends nothing: %s', async (kind, typed, problem) => {
  const { server } = await open(kind);
  for (const [label, text] of Object.entries(typed)) type(label, text);
  press('Создать');
  await settle();
  expect(screen.getByText(problem)).toBeTruthy();
  expect(server.sent('POST')).toEqual([]);
});

test('a refusal and a missing record are said in the sheet, which keeps what was typed', async () => {
  const { server, onCreated, onClose } = await open('worker');
  type('Телефон', '9991234567');
  // The three answers are used up in this order, one for each press. The first brings its own
  // text, the second has none and gets the general one, and the third succeeds without a record,
  // which the sheet reports as a failure too.
  server.fail('POST', { status: 409, body: { detail: 'Такой телефон уже есть' } });
  server.fail('POST', { status: 500 });
  server.fail('POST', { status: 201, body: '' });
  for (const text of ['Такой телефон уже есть', 'Не удалось создать', 'Человек не создан']) {
    press('Создать');
    await settle();
    expect(screen.getByText(text)).toBeTruthy();
  }
  // Neither callback ran, so the sheet is still open with its values and can be sent again.
  expect(screen.getByLabelText('Телефон').props.value).toBe('9991234567');
  expect([onCreated, onClose].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
});

test('without a network the record waits, and only an article can be chosen by its title already', async () => {
  // The warehouse has no id until the server gives one, so nothing is handed over. An article's id
  // is its title, "Новый", which is known without an answer.
  for (const [kind, handed] of [
    ['warehouse', []],
    ['finance_category', [[{ id: 'Новый', title: 'Новый' }]]],
  ] as const) {
    const { server, onCreated, onClose } = await open(kind);
    // The request is dropped, yet the sheet closes as after a success, because the record is kept
    // waiting.
    server.fail('POST', { drop: true });
    press('Создать');
    await settle();
    expect(screen.getByText(/^Нет сети/)).toBeTruthy();
    expect(onCreated.mock.calls).toEqual(handed);
    expect(onClose).toHaveBeenCalledTimes(1);
    // The next round draws its own sheet, and the queries would otherwise find two.
    screen.unmount();
  }
});

test('the objects of a work order that could not be read are asked for again', async () => {
  // Opened first as a warehouse, which shows no field for objects, so that the failure is in place
  // before the switch to a work order mounts that field and starts its reading.
  const { server } = await open('warehouse');
  server.fail('GET work_objects', { status: 500 });
  screen.rerender(
    <QuickCreateSheet visible kind="work_order" organizationId={ORG} onCreated={() => {}} onClose={() => {}} />,
  );
  await settle();
  expect(screen.getByText('Не удалось загрузить объекты')).toBeTruthy();
  // The failure was for one request only, so this second reading brings the objects.
  press('Повторить');
  await settle();
  press('Объект: без объекта');
  expect(screen.getByRole('button', { name: 'База и гараж' })).toBeTruthy();
});

test('a picker creates what it misses and chooses it; while the server is slow, nothing closes the sheet', async () => {
  const server = await freshApp(OWNER);
  const reply = promised<void>();
  // Holds the answer back until the promise is resolved, which keeps the sheet busy for the
  // presses below.
  server.fail('POST', { wait: reply.promise });
  function Screen() {
    const [machine, setMachine] = useState('');
    const { options, open, element } = useCreatableOptions({
      organizationId: ORG,
      kind: 'equipment',
      base: [{ id: '1', title: 'Автокран' }],
      toOption: ({ id, title }) => ({ value: id, label: title }),
    });
    // Chooses the new machine by its id. The text searched for becomes the title, and the rental
    // box starts ticked.
    const create = (text: string) => open(({ id }) => setMachine(id), text, { equipmentRentalAvailable: true });
    return (
      <>
        <SearchableSelectField
          label="Техника"
          value={machine}
          options={options}
          onChange={setMachine}
          onCreate={create}
        />
        {element}
      </>
    );
  }
  draw(<Screen />);
  press('Техника: Выберите…');
  type('Поиск…', 'Каток');
  press('Создать');
  expect(screen.getByRole('checkbox').props.accessibilityState.checked).toBe(true);
  press('Создать');
  // Tries a second submit and both ways of closing while the request is under way; the sheet must
  // stay, and the count of requests below must still be one.
  for (const name of ['Секунду…', 'Отмена', 'Закрыть']) press(name);
  await settle();
  expect(screen.getByText('Новая техника')).toBeTruthy();
  await reply.resolve();
  await settle();
  expect(screen.queryByText('Новая техника')).toBeNull();
  expect(server.sent('POST')).toHaveLength(1);
  // The field now shows the new machine, though `base` never gained it: the hook adds what was
  // created to its options.
  press('Техника: Каток');
  press('Создать');
  // Nothing was searched for this time, so the title is empty and "Каток" from the first opening
  // has not stayed behind.
  expect(screen.getByLabelText('Название').props.value).toBe('');
});
