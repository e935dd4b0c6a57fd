/*
 * Checks the hub through a component that draws nothing and copies the hook's latest result into a
 * module variable, which the tests read and call. The table covers links present at opening; the
 * last test goes on through leaving, returning and a new link.
 */
import { act } from '@testing-library/react-native';
import { cover, open, setParams, uncover } from '@tests/screen';
import { useEffect } from 'react';
import { rememberReturnContext } from '@/features/stock/returnContext';
import { type Hub, useHub } from './useHub';

let hub: Hub;

function Frame() {
  const state = useHub();
  // With no dependency list the effect runs after every committed render, so `hub` holds the
  // current state and callbacks.
  useEffect(() => {
    hub = state;
  });
  return null;
}

test.each([
  [
    { tab: 'sales', receipt: 'r' },
    { tab: 'receipts', sheet: { kind: 'receipt', id: 'r' } },
  ],
  [{ sale: 's' }, { tab: 'sales', sheet: { kind: 'sale', id: 's' } }],
  [
    { tab: 'lots', material: 'm' },
    { tab: 'materials', sheet: { kind: 'material', id: 'm' } },
  ],
  [{ receipt_doc: 'r' }, { tab: 'movements', journalDocument: { kind: 'receipt', id: 'r', number: 'ПН' } }],
  [{ receipt_doc: 'r', sale_doc: 's' }, { journalDocument: { kind: 'sale', id: 's', number: 'РН' } }],
  [
    { object: 'o', warehouse: 'w' },
    { tab: 'balances', balancePlace: { objectId: 'o', warehouseId: 'w' } },
  ],
  [{ tab: 'unknown' }, { tab: 'unknown', sheet: undefined }],
])('the link %j leads to %j', async (params, state) => {
  await open(<Frame />, { params });
  expect(hub).toMatchObject(state);
});

test('a link acts once; the card that led away is open again after the return', async () => {
  await open(<Frame />, { params: { sale: 's' } });
  act(() => hub.close());
  await cover();
  await uncover();
  expect(hub.sheet).toBeUndefined();

  const modal = { kind: 'material', id: 'm', title: 'Песок' } as const;
  // `returnTo` brings the owner id under which the hub asks for its context; `tab` is written
  // after the spread, so 'balances' replaces 'sales'.
  rememberReturnContext({ path: '/materials', ...hub.returnTo, tab: 'balances', modal });
  await cover();
  await uncover();
  expect(hub).toMatchObject({ tab: 'balances', sheet: modal });

  setParams({ sale: 'next' });
  expect(hub).toMatchObject({ tab: 'sales', sheet: { kind: 'sale', id: 'next' } });
});
