/*
 * Checks the tool card at three levels: single rows of the built model, the whole screen against a
 * test server, and the strip of source files by itself. The screen tests rely on the records that
 * the server holds for ids such as tool-1 and tool-33, and make chosen requests fail to see what
 * stays on the card.
 */
import { screen } from '@testing-library/react-native';
import { gone, open, press, pushed, see } from '@tests/screen';
import { Dimensions, Linking } from 'react-native';
import type { ToolCard } from '@/api/tools/tools';
import { SourceFiles } from './SourceFiles';
import { ToolCardScreen } from './ToolCardScreen';
import { buildToolCardModel } from './toolCardModel';

const CARD: ToolCard = {
  id: 't',
  title: 'Рубанок',
  inventory_number: null,
  status: 'available',
  movements_count: 0,
  issued_count: 0,
};
/**
 * Searches the rows of all sections and takes the first whose label is exactly equal, so a case
 * needn't say which section its row is in.
 */
const rowOf = (card: Partial<ToolCard>, label: string) =>
  buildToolCardModel({ card: { ...CARD, ...card } })
    .sections.flatMap(({ rows }) => rows)
    .find((row) => row.label === label);

// Only the listed properties are compared. The cases hold the edges: a residual value of zero is
// still a known price, and a place type without an id gives no link and a muted tone.
test.each<[Partial<ToolCard>, string, object]>([
  [{}, 'Учётная стоимость', { value: null, tone: 'muted' }],
  [{ residual_value: 0 }, 'Остаточная стоимость', { value: '0,00 ₽' }],
  [{ current_location_type: 'warehouse', current_location_id: null }, 'Место', { href: undefined, tone: 'muted' }],
  [{ current_location_type: 'object', current_location_id: 'o' }, 'Место', { href: '/objects/o', tone: 'primary' }],
  [{ source_document: { id: 'r', number: 'ПН-4' } }, 'Документ', { href: '/materials?tab=receipts&receipt=r' }],
])('of %j the row %s is %j', (card, label, row) => expect(rowOf(card, label)).toMatchObject(row));

test('a long journal is counted whole and shown in part', () => {
  // Nine movements are one more than the journal section shows, so the title must say 9 over 8
  // rows. They have a price but no amount, which also tests the fallback to the price.
  const movement = { id: 'm', movement_type: 'issue', created_at: '2025-03-05T12:00:00', price: 500 };
  const movements = Array.from({ length: 9 }, () => ({ ...movement, recipient_name: 'Белов' }));
  const journal = buildToolCardModel({ card: CARD, movements }).sections.at(-1);
  expect(journal?.title).toBe('Журнал движений (9)');
  expect(journal?.rows).toEqual(Array(8).fill({ label: '05.03.2025 · Выдача', value: '500,00 ₽ · Белов' }));
});

test('the card names what it could not read, and leads into the register', async () => {
  await open(<ToolCardScreen />, {
    params: { id: 'tool-1' },
    // A refusal and a server error are treated alike: each list is only named, in the order
    // issues, balances, and the journal that was read still appears.
    prepare: (server) => {
      server.fail('GET organizations/org-1/tools/issues', { status: 403, body: { detail: 'Нельзя' } });
      server.fail('GET organizations/org-1/tools/balances', { status: 500 });
    },
  });
  await see('Выдан · не подтверждено');
  await see('выдачи, остатки');
  await see(/^Журнал движений \(/);
  await gone(/^История выдач/);
  await press('Списать');
  expect(pushed()).toEqual(['/tools?tool_id=tool-1&action=write_off']);
});

test('nothing more is asked about a tool that is not there', async () => {
  const server = await open(<ToolCardScreen />, { params: { id: 'tool-999' } });
  await see('Карточка недоступна');
  // The single request is the one for the card itself. The three lists wait for a card, and here
  // none comes.
  expect(server.sent('GET organizations/org-1/tools')).toHaveLength(1);
});

test('a wide window reads the journal page by page, until a short one comes', async () => {
  const window = Dimensions.get('window');
  // The width makes the screen draw the table; the old window is put back at the end so that later
  // tests don't run wide.
  Dimensions.set({ window: { ...window, width: 1100 } });
  const server = await open(<ToolCardScreen />, { params: { id: 'tool-33' } });
  await see('Журнал движений (20)');
  // The first press meets the failure and the second asks again. The last request must still say
  // offset=20, since a failed page may not move the list on.
  server.fail('GET organizations/org-1/tools/movements', { status: 500 });
  await press('Показать ещё');
  await press('Показать ещё');
  await see('Заведение');
  await gone('Показать ещё');
  expect(server.sent('GET organizations/org-1/tools/movements').at(-1)?.path).toContain('limit=20&offset=20');
  screen.unmount();
  Dimensions.set({ window });
});

test('a scan opens in the viewer, any other source file outside the app', async () => {
  // The mock records the calls and keeps the test from opening a real address. Exactly one call is
  // expected, for the PDF; the picture, known by its upper-case .JPG address, must stay in the
  // viewer.
  const openURL = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  const files = [
    { id: '1', file_name: 'УПД.pdf', url: '/media/1.pdf' },
    { id: '2', file_name: 'фото', url: '/media/2.JPG' },
  ];
  await open(<SourceFiles document={{ id: 'r', number: 'ПН-1', files }} />);
  await press('Открыть УПД.pdf');
  await press('Открыть фото');
  await see('фото');
  expect(openURL.mock.calls).toEqual([[expect.stringMatching(/\/media\/1\.pdf$/)]]);
});
