/*
 * Checks how kinds, labels and signs are worked out, above all for input that is missing, unknown
 * or points the wrong way.
 */
import { amountSign, deriveOperationKind, kindInfo, resolveKindCatalog, statusLabel } from './operationKinds';

// Rows hold functions and not results, so each call runs inside its own test and an exception
// fails that row alone.
test.each<[() => unknown, unknown]>([
  [() => deriveOperationKind('reversal', 'organization_to_user'), 'reversal'],
  [() => deriveOperationKind('списание', 'organization_to_user'), 'transfer_to_report'],
  [() => deriveOperationKind('списание', 'user_to_organization'), 'other'],
  [() => deriveOperationKind('внесение', 'user_to_organization'), 'return_to_org'],
  [() => deriveOperationKind('внесение'), 'other'],
  [() => deriveOperationKind('allocation'), 'allocation'],
  [() => deriveOperationKind(), 'other'],
  [() => kindInfo('transfer_to_report', resolveKindCatalog([]))?.label, 'Под отчёт'],
  [() => kindInfo('', resolveKindCatalog(null)), null],
  [() => kindInfo('loan', resolveKindCatalog()), null],
  [() => statusLabel('cancelled'), 'Отменено'],
  [() => statusLabel('draft'), 'draft'],
  [() => statusLabel(null), ''],
  [() => amountSign('transfer_to_report'), -1],
  [() => amountSign('return_to_org'), 1],
  [() => amountSign('reversal'), 0],
])('%s', (read, expected) => {
  // toBe compares by identity, which suits these rows because they expect strings, numbers or
  // null.
  expect(read()).toBe(expected);
});
