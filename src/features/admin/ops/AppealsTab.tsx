/*
 * Lists clients' appeals, moves them through their steps and creates new ones. The shared list
 * does the searching, while this tab adds a status filter and turns an appeal into a row with its
 * step buttons. Client names are looked up in the users passed from above, both for the search and
 * for the rows. The form state lives in the tab, outside the sheet, and its checks and conversion
 * into a request body come from the newAppeal helpers.
 */
import { useState } from 'react';
import {
  APPEAL_STAGE_LABELS,
  APPEAL_TYPE_LABELS,
  type Appeal,
  appealAction,
  createAppeal,
  getAppeals,
} from '@/api/admin/clients';
import { useForm } from '@/core/screen/useForm';
import { useLoad } from '@/core/screen/useLoad';
import { dateRu } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import type { RowButton } from '@/features/admin/rowButtons';
import { SaveSheet } from '@/features/admin/SaveSheet';
import type { OpsTabProps } from '@/features/admin/tabs';
import { NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { FilterChips } from '@/ui/filters/FilterChips';
import { nameById } from './nameById';
import { appealFault, emptyAppeal, toAppeal } from './newAppeal';
import { OpsList } from './OpsList';
import { UserSelect } from './UserSelect';

/**
 * 'all' is a choice of the filter and not a status to compare with, so the list tests for it
 * before it looks at the appeal.
 */
const STATUSES = [
  { value: 'all', label: 'Все' },
  { value: 'opened', label: 'Открытые' },
  { value: 'closed', label: 'Закрытые' },
] as const;

/**
 * The keys of the labels become the option values, so a type added to the labels appears in the
 * form by itself.
 */
const TYPES = Object.entries(APPEAL_TYPE_LABELS).map(([value, label]) => ({ value, label }));

/**
 * The order here is the order of the buttons in a row. `as const` keeps the actions as literal
 * types, which lets them be passed on as actions and not as plain strings.
 */
const STEPS = [
  { action: 'process', label: 'В обработку', icon: 'progress-clock' },
  { action: 'work', label: 'В работу', icon: 'hammer-screwdriver' },
  { action: 'finish', label: 'Завершить', icon: 'check-circle-outline' },
  { action: 'close', label: 'Закрыть', icon: 'close-circle-outline' },
] as const;

/**
 * The steps are offered whatever stage the appeal is in. The label carries the object so that
 * equal buttons of different rows can be told apart: for the object "Кран" the second one reads "В
 * работу обращение Кран".
 */
const stepButtons = ({ id, object }: Appeal): RowButton[] =>
  STEPS.map(({ action, label, icon }) => ({
    icon,
    label: `${label} обращение ${object ?? ''}`,
    judges: true,
    change: {
      send: () => appealAction(id, action),
      done: `${label}: готово`,
      fail: 'Не удалось изменить обращение',
    },
  }));

export function AppealsTab({ creating, onClose, users, ...search }: OpsTabProps) {
  const appeals = useLoad([], () => getAppeals(), 'Не удалось загрузить данные');
  const [status, setStatus] = useState<(typeof STATUSES)[number]['value']>('all');
  const form = useForm(emptyAppeal);
  // Until the users have loaded this gives NONE, so a search by client name finds its rows only
  // after that.
  const clientOf = ({ client_id }: Appeal) => nameById(users.data, client_id);

  const saved = () => {
    // The next request is often the same client's.
    const { client, type } = form.values;
    // The values handed to `clear` are the ones that stay; object, text, price and address start
    // empty again.
    form.clear({ client, type });
    return appeals.reload();
  };

  // An appeal without a status counts as opened: it passes under "Открытые" and is left out under
  // "Закрытые". The badge mixes two fields: its text comes from the stage, with a missing or empty
  // one read as 'created', and its tone from the status, so only 'closed' turns it to success.
  return (
    <>
      <OpsList
        {...search}
        list={appeals}
        users={users}
        placeholder="Поиск: объект, адрес, клиент…"
        fields={(appeal) => [appeal.object, appeal.info, appeal.city, appeal.street, appeal.status, clientOf(appeal)]}
        filter={<FilterChips options={STATUSES} value={status} onChange={setStatus} />}
        passes={(appeal) => status === 'all' || (appeal.status ?? 'opened') === status}
        row={(appeal) => ({
          title: appeal.object || 'обращение',
          badges: [
            {
              label: labelOf(APPEAL_STAGE_LABELS, appeal.stage || 'created'),
              tone: appeal.status === 'closed' ? 'success' : 'warning',
            },
          ],
          texts: [
            joinParts([
              labelOf(APPEAL_TYPE_LABELS, appeal.type, ''),
              clientOf(appeal),
              appeal.price,
              joinParts([appeal.city, appeal.street, appeal.apart], ', '),
            ]),
            appeal.info,
            appeal.created_at && dateRu(appeal.created_at),
          ],
          titleLines: 1,
          textLines: 2,
          buttons: stepButtons(appeal),
        })}
      />
      {creating && (
        <SaveSheet
          title="Обращение"
          submit="Создать"
          fault={appealFault(form.values)}
          send={() => createAppeal(toAppeal(form.values))}
          done="Обращение создано"
          fail="Не удалось создать обращение"
          onSaved={saved}
          onClose={onClose}
        >
          <UserSelect label="Клиент" required users={users} {...form.pick('client')} />
          <SelectField label="Тип" options={TYPES} {...form.pick('type')} />
          <TextField label="Объект" required {...form.text('object')} />
          <TextField label="Суть обращения" required multiline {...form.text('info')} />
          <NumberField label="Сумма, ₽" {...form.text('price')} />
          <TextField label="Город" {...form.text('city')} />
          <TextField label="Улица" {...form.text('street')} />
          <TextField label="Дом / квартира" {...form.text('apart')} />
        </SaveSheet>
      )}
    </>
  );
}
