/*
 * Lists ratings of clients, hides or restores them and records new ones. The typed score stays
 * text in the form and is read into a number on each render; that number decides both the fault
 * shown and the value sent. Client names come from the users passed from above and serve the
 * search and the row title alike.
 */
import { blockEstimate, type ClientRating, createEstimate, getEstimates } from '@/api/admin/clients';
import { useForm } from '@/core/screen/useForm';
import { useLoad } from '@/core/screen/useLoad';
import { dateRu, NONE } from '@/core/text/format';
import { parseNumber } from '@/core/text/parse';
import { opsLock } from '@/features/admin/rowButtons';
import { SaveSheet } from '@/features/admin/SaveSheet';
import type { OpsTabProps } from '@/features/admin/tabs';
import { NumberField, TextField } from '@/ui/fields/fields';
import { nameById } from './nameById';
import { OpsList } from './OpsList';
import { UserSelect } from './UserSelect';

const BEST = 5;

/** Nothing typed is no star at all. */
export function readScore(text: string) {
  // Blank text gives 0, "4" gives 4, and "7" gives undefined because it exceeds BEST. Since 0 is a
  // valid score, callers must compare the result with undefined and not test whether it is truthy.
  const score = text.trim() ? parseNumber(text) : 0;
  return score !== undefined && score >= 0 && score <= BEST ? score : undefined;
}

export function RatingsTab({ creating, onClose, users, ...search }: OpsTabProps) {
  const ratings = useLoad([], () => getEstimates(), 'Не удалось загрузить данные');
  const form = useForm({ client: '', score: '5', positive: '', negative: '' });
  const { client, positive, negative } = form.values;
  const score = readScore(form.values.score);
  const clientOf = ({ client_id }: ClientRating) => nameById(users.data, client_id);

  const saved = () => {
    // The client and the score stay for the next rating, the score as its typed text because that
    // is what the field holds; the two comments start empty.
    form.clear({ client, score: form.values.score });
    return ratings.reload();
  };

  // The missing client is named before a bad score. An undefined score is already a fault, so
  // `score ?? 0` is there for the type and does not turn bad input into a zero. Comments of spaces
  // alone are sent as null, and a rating without a score shows NONE in its title.
  return (
    <>
      <OpsList
        {...search}
        list={ratings}
        users={users}
        placeholder="Поиск: клиент, отзыв…"
        fields={(rating) => [rating.positive, rating.negative, clientOf(rating)]}
        row={(rating) => ({
          title: `Оценка: ${rating.score ?? NONE} · ${clientOf(rating)}`,
          texts: [
            rating.positive && `+ ${rating.positive}`,
            rating.negative && `− ${rating.negative}`,
            rating.created_at && dateRu(rating.created_at),
          ],
          textLines: 2,
          buttons: [opsLock(rating, 'оценку', 'Скрытая оценка не показывается клиентам.', blockEstimate)],
        })}
      />
      {creating && (
        <SaveSheet
          title="Оценка клиента"
          submit="Сохранить"
          fault={client ? (score === undefined ? 'Оценка — от 0 до 5' : undefined) : 'Выберите клиента'}
          send={async () =>
            createEstimate({
              client_id: client,
              score: score ?? 0,
              positive: positive.trim() || null,
              negative: negative.trim() || null,
            })
          }
          done="Оценка сохранена"
          fail="Не удалось сохранить оценку"
          onSaved={saved}
          onClose={onClose}
        >
          <UserSelect label="Клиент" required users={users} {...form.pick('client')} />
          <NumberField label="Оценка (0–5)" required {...form.text('score')} />
          <TextField label="Что понравилось" multiline {...form.text('positive')} />
          <TextField label="Что не понравилось" multiline {...form.text('negative')} />
        </SaveSheet>
      )}
    </>
  );
}
