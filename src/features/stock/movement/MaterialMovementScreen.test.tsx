/*
 * Runs the movement screen against a fake server to check the reversal from button to request, and
 * the change from one movement to another. Both tests start from the same receipt, added to the
 * server's data before the screen opens.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { fill, gone, open, press, see, sentBody, setParams } from '@tests/screen';
import { MaterialMovementScreen } from './MaterialMovementScreen';

const MOVEMENTS = 'organizations/org-1/materials/movements';

/** The card's own button has the same name. */
const pressInSheet = () => settle(() => fireEvent.press(screen.getAllByText('Сторнировать').at(-1) ?? screen.root));

/**
 * The receipt is posted and is no reversal itself, so the card offers the reverse button that both
 * tests press.
 */
const openReceipt = () =>
  open(<MaterialMovementScreen />, {
    params: { id: 'movement-new' },
    prepare: ({ db }) =>
      db.movements.push({
        id: 'movement-new',
        posted: true,
        movement_type: 'receipt',
        material_id: 'material-1',
        quantity: 1,
        to_location_type: 'warehouse',
        to_location_id: 'warehouse-transit',
        movement_date: new Date().toISOString(),
      }),
  });

// The failure is set for one request. The second press succeeds without the reason being typed
// again, which proves that the sheet kept it, and the body shows that it is sent trimmed.
test('a refused reversal keeps its reason, and a made one shows on the card', async () => {
  const server = await openReceipt();
  await press('Сторнировать');
  server.fail(`POST ${MOVEMENTS}`, { status: 409, body: { detail: 'Период закрыт' } }, 1);
  await fill('Причина', ' не тот склад ');
  await pressInSheet();
  await see('Период закрыт');
  await pressInSheet();
  await see('Сторнировано');
  await see('Движение уже сторнировано');
  expect(await sentBody(server, `POST ${MOVEMENTS}`)).toEqual({ reason: 'не тот склад' });
  expect(screen.queryByText('Сторнировать')).toBeNull();
});

// The pattern covers both the card's title and the sheet's.
test('another id never shows the card or the sheet of the one before', async () => {
  await openReceipt();
  await press('Сторнировать');
  setParams({ id: 'movement-0' });
  await gone(/^Поступление: |Сторно движения/);
  await see('Карточка недоступна');
});
