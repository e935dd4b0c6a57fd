/*
 * Edits the signatory of one slot of an act: name, position and date of signing. The fields start
 * from what is saved and then belong to the user, while the line above them follows the loaded
 * act. Saving checks the fields, writes the entry under its slot key, reloads the act and finally
 * tells the list.
 */
import { type SignatoryQuestion, upsertIdDocumentSignatory } from '@/api/docs/idDocuments';
import { useForm } from '@/core/screen/useForm';
import { dayRu } from '@/core/text/format';
import { readDate } from '@/core/text/read';
import { joinParts } from '@/core/text/text';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { DateField } from '@/ui/dates/DateField';
import { TextField } from '@/ui/fields/TextField';
import { useNewest } from '@/ui/hooks/useNewest';
import type { OpenAct } from './useOpenAct';

interface SignatorySlotProps {
  act: OpenAct;
  slot: SignatoryQuestion;
  onSaved: () => unknown;
}

/** Who signs in one role. What is typed here outlives the reloads that other changes of the act bring. */
export function SignatorySlot({ act, slot: { slot_key, label }, onSaved }: SignatorySlotProps) {
  const { document, load, showError } = act;
  // Undefined as long as nobody is saved for this slot. The fields then start empty, and the line
  // about the saved person has no text.
  const saved = load.data?.signatories?.find((signatory) => signatory.slot_key === slot_key);
  const signedOn = dayRu(saved?.signed_date);
  const form = useForm({ full_name: saved?.full_name ?? '', position: saved?.position ?? '', signed_date: signedOn });

  const saveSignatory = () => {
    const full_name = form.values.full_name.trim();
    const position = form.values.position.trim();
    if (!full_name || !position) return showError('У подписанта нужны ФИО и должность');
    const error = 'Дата подписания — в формате ДД.ММ.ГГГГ';
    const day = readDate(form.values.signed_date, 'Дата подписания', { error });
    // Showing the error ends the attempt before any request, and the typed values stay in the form
    // for correction.
    if (day.error !== undefined) return showError(day.error);
    return act.sending.run({
      send: () => upsertIdDocumentSignatory(document.id, { slot_key, full_name, position, signed_date: day.value }),
      done: 'Подписант сохранён',
      fail: 'Не удалось сохранить подписанта',
      showError,
      // The act is awaited first, so the line about the saved signatory is renewed as part of this
      // step. The list behind the sheet is only set going, and its reload holds nothing up.
      then: async () => {
        await load.reload();
        void onSaved();
      },
    });
  };

  // `saveSignatory` closes over the form values of one render, and `act.saving.run` is given a
  // function to call, not a result. A call that comes after the press must therefore use the
  // newest closure, or it would send older text.
  const save = useNewest(saveSignatory);

  return (
    <Box fields>
      <TextLine kind="strong" text={label} />
      <TextLine
        kind="muted"
        text={saved && joinParts([`сохранён: ${saved.full_name ?? ''}`, signedOn && `подписан ${signedOn}`])}
      />
      <TextField label="ФИО" {...form.text('full_name')} />
      <TextField label="Должность" {...form.text('position')} />
      <DateField label="Дата подписания" {...form.text('signed_date')} />
      <PrimaryButton
        title="Сохранить подписанта"
        variant="secondary"
        loading={act.busy}
        onPress={() => act.saving.run(save)}
      />
    </Box>
  );
}
