/*
 * Loads two independent groups of organization settings, the record windows and the spending
 * rules, and edits both in one form. What the user enters is kept apart from what was read and
 * laid over it for display and saving, so an untouched field follows the loaded value. Saving
 * checks the windows first, then sends the two changes one after the other. A group that failed to
 * load shows an error with a retry in its place and is left out of the save, while the other stays
 * usable.
 */
import { useState } from 'react';
import { getRecordControl, type RecordControl, updateRecordControl } from '@/api/account/recordControl';
import { getFinanceSettings, updateFinanceSettings } from '@/api/money/financeSettings';
import { ErrorState } from '@/core/feedback/StateViews';
import { bothLoaded } from '@/core/screen/bothLoaded';
import { useLoad } from '@/core/screen/useLoad';
import { TextLine } from '@/ui/cards/TextLine';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { DaysField } from './DaysField';
import { inTurn } from './inTurn';
import { RECORD_WINDOWS, typedDays, windowFault } from './recordWindows';
import { SpendingFields, type SpendingRules } from './SpendingFields';

/** What the owner sets for the whole organization. Each half is shown and saved only when it could be read. */
export function RecordControlSheet({ onClose }: { onClose: () => void }) {
  const control = useLoad([], getRecordControl, 'Не удалось загрузить настройки');
  const finance = useLoad([], getFinanceSettings, 'Не удалось загрузить настройки выделения средств');
  const [typed, setTyped] = useState<{ [name in keyof RecordControl]?: string }>({});
  const [chosen, setChosen] = useState<Partial<SpendingRules>>({});
  const { run, setError, sheet } = useSheetAction({ onClose });

  const both = bothLoaded(control, finance);
  // An emptied field stays empty, because `??` falls back to the loaded value just when nothing
  // was typed; typedDays then reads the empty text as 0.
  const textOf = (name: keyof RecordControl) => typed[name] ?? String(control.data?.[name] ?? '');
  // The user's choice is spread last and wins over the loaded one; before loading, the spread of
  // undefined gives nothing and the defaults below apply.
  const { require_allocation, self_expense_policy } = { ...finance.data, ...chosen };
  // What the server leaves out is saved as it is shown.
  const spending = {
    require_allocation: require_allocation ?? false,
    self_expense_policy: self_expense_policy ?? 'approval',
  };

  const save = () => {
    // Undefined while the windows are unread, which skips both the check and the update.
    const windows = control.data && {
      timesheet_edit_window_days: typedDays(textOf('timesheet_edit_window_days')),
      movement_reverse_window_days: typedDays(textOf('movement_reverse_window_days')),
    };
    const fault = windows && windowFault(windows);
    if (fault) return setError(fault);
    return run({
      // The windows go before the spending rules. If the first change is refused, inTurn throws
      // and the second isn't sent; if it is merely queued offline, the second is still tried.
      send: (org) =>
        inTurn(
          async () => windows && updateRecordControl(org, windows),
          async () => finance.data && updateFinanceSettings(org, { ...finance.data, ...spending }),
        ),
      done: 'Настройки сохранены',
      fail: 'Не удалось сохранить настройки',
    });
  };

  return (
    <FormSheet
      {...sheet}
      title="Контроль записей"
      submit="Сохранить"
      onSubmit={save}
      load={{
        ...both,
        // What couldn't be read says so in its own place.
        error: undefined,
        // Nor is it saved unseen.
        settle: () => Promise.all([control, finance].map((half) => half.data && half.renew())),
      }}
      disabled={!(control.data || finance.data)}
      error={sheet.error ?? finance.error}
    >
      <TextLine text="Действует для всех сотрудников организации. Изменения применяются сразу." kind="muted" />
      {control.data ? (
        RECORD_WINDOWS.map((window) => (
          <DaysField
            key={window.name}
            {...window}
            value={textOf(window.name)}
            onChangeText={(text) => setTyped((before) => ({ ...before, [window.name]: text }))}
          />
        ))
      ) : (
        <ErrorState text={control.error ?? ''} onRetry={both.reload} />
      )}
      {finance.data ? (
        <SpendingFields rules={spending} onChange={(change) => setChosen({ ...chosen, ...change })} />
      ) : (
        <ErrorState text="Настройка недоступна: не удалось загрузить finance-settings." onRetry={both.reload} />
      )}
    </FormSheet>
  );
}
