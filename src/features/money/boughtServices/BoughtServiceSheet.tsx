/*
 * A form sheet that adds a bought service or edits an existing one; the presence of `service`
 * decides which. An existing service is read from the server by id, its data fills the form, and
 * `save` checks the values before sending them. If the record that arrives may no longer be
 * changed, the sheet is disabled and shows the state of the service where an error would stand.
 */
import { useState } from 'react';
import {
  type CounterpartyService,
  createCounterpartyService,
  getCounterpartyService,
  updateCounterpartyService,
} from '@/api/money/counterpartyServices';
import type { FinanceSummary } from '@/api/money/financeRecords';
import type { Counterparty } from '@/api/people/counterparties';
import type { WorkObject } from '@/api/work/workObjects';
import { useForm } from '@/core/screen/useForm';
import type { Choices } from '@/core/screen/useList';
import { useRecord } from '@/core/screen/useRecord';
import { nowIsoLocal } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { VAT_RATE_OPTIONS } from '@/features/stock/rules/vat';
import { TextLine } from '@/ui/cards/TextLine';
import { DateTimeField, NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { CreatableSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { availability, readService, serviceForm, serviceRights, serviceTexts } from './boughtServiceRules';

interface BoughtServiceSheetProps {
  /** None: a new one. */
  service?: CounterpartyService;
  counterparties: Choices<Counterparty>;
  objects: Choices<WorkObject>;
  /**
   * Feeds the line about the budget; without it that line may be absent, and the form still works.
   */
  summary?: FinanceSummary | null;
  onClose: () => void;
  onSaved: () => unknown;
}

export function BoughtServiceSheet(props: BoughtServiceSheetProps) {
  const { service, counterparties, objects, summary, onClose, onSaved } = props;
  // The service passed in may be out of date, so it is read again by its id.
  const stored = useRecord(service, ({ id }, org) => getCounterpartyService(org, id));
  // Judged by the fresh record alone, not by the one passed in. Its texts double as the flag: when
  // defined, they lock the form and explain why.
  const settled = stored.fresh && !serviceRights(stored.fresh).change ? serviceTexts(stored.fresh) : undefined;
  // The function is handed over uncalled, so the time is taken once when the sheet mounts. Calling
  // it on each render would give the form a different starting date every time.
  const [openedAt] = useState(nowIsoLocal);
  // The starting values follow the stored record as it loads, with the opening time handed in for
  // the date.
  const form = useForm(serviceForm(stored.data, openedAt));
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });
  // Worked out again as the object or the amount is typed. It only colours and words a line under
  // the object: `save` doesn't look at it, so an exceeded budget doesn't stop the form from being
  // sent.
  const budget = availability(summary, form.values.object, form.values.amount);

  const save = () => {
    // Without a body nothing is sent, and the error goes to the same place in the sheet where a
    // failed request is shown.
    const { value: body, error } = readService(form.values);
    if (!body) return setError(error);
    // The organization is supplied by `run`. The same body serves both calls, and only an update
    // needs the id.
    return run({
      send: (org) =>
        service ? updateCounterpartyService(org, service.id, body) : createCounterpartyService(org, body),
      done: service ? 'Услуга изменена' : 'Услуга добавлена',
      fail: 'Не удалось сохранить услугу',
    });
  };

  // The reason for a locked form takes the place of `sheet.error`, so an earlier error is hidden
  // once the service is found to be settled.
  return (
    <FormSheet
      {...sheet}
      title={service ? `Услуга ${service.number ?? ''}` : 'Новая услуга контрагента'}
      submit={service ? 'Сохранить' : 'Добавить услугу'}
      onSubmit={save}
      load={stored}
      disabled={settled !== undefined}
      error={settled ? joinParts([settled.status, settled.sums]) : sheet.error}
    >
      <CreatableSelect
        {...form.pick('counterparty')}
        label="Контрагент"
        required
        // An archived counterparty or object is in no list, yet the service names it.
        placeholder={stored.data?.counterparty_name ?? undefined}
        list={counterparties}
        toOption={titleOption}
        kind="counterparty"
        createLabel="Создать контрагента"
      />
      <ObjectPicker
        {...form.pick('object')}
        label="Объект (для лимита и аналитики)"
        none="Без объекта"
        placeholder={stored.data?.work_object_title || 'Без объекта'}
        list={objects}
        creatable={false}
      />
      <TextLine kind={budget?.exceeded ? 'danger' : 'muted'} text={budget?.text} />
      <TextField {...form.text('number')} label="Номер акта" placeholder="если пусто — присвоится автоматически" />
      <DateTimeField
        label="Дата услуги"
        value={form.values.date}
        onChangeText={(date, problem) => form.put({ date, dateProblem: problem ?? '' })}
      />
      <NumberField {...form.text('amount')} label="Сумма с НДС, ₽" required placeholder="0,00" />
      <SelectField
        {...form.pick('vat')}
        label="Ставка НДС"
        options={VAT_RATE_OPTIONS}
        unlisted={`НДС ${form.values.vat}%`}
      />
      <TextField
        {...form.text('description')}
        label="Описание услуги"
        placeholder="например: консультационные услуги по объекту"
        multiline
      />
    </FormSheet>
  );
}
