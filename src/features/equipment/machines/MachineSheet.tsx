/*
 * Edits a machine or creates one, together with its documents and photos. The stored record fills
 * the text form and the rental tick, a recognized photo may fill some of the texts, and saving
 * turns both forms into one request body. Files need the id of a machine, so those picked for a
 * new one wait in a queue until it is created. The form and the documents share one error and one
 * busy state.
 */
import {
  createEquipment,
  type Equipment,
  type EquipmentBody,
  getEquipmentCard,
  OWNERSHIP_LABELS,
  updateEquipment,
} from '@/api/equipment/equipment';
import {
  deleteEquipmentDocument,
  type EquipmentDocument,
  equipmentDocumentUrl,
  getEquipmentDocuments,
  uploadEquipmentDocument,
} from '@/api/equipment/equipmentDocuments';
import { useForm } from '@/core/screen/useForm';
import { useRecord } from '@/core/screen/useRecord';
import { useSessionStore } from '@/core/session/sessionStore';
import { TickBox } from '@/ui/controls/TickBox';
import { NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { labelOptions } from '@/ui/fields/options';
import { type DocumentSource, DocumentsSection, photoSources } from '@/ui/files/DocumentsSection';
import { isPdfFile, pickDocumentFile } from '@/ui/files/fileSources';
import { type DocumentCalls, useDocuments } from '@/ui/files/useDocuments';
import { FillFromPhotoButton } from '@/ui/recognition/FillFromPhoto';
import { useRecognizedFields } from '@/ui/recognition/useRecognizedFields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { machineTexts, RECOGNIZED_NAMES, readMachine } from './machineForm';

const OWNERSHIPS = labelOptions(OWNERSHIP_LABELS);

/**
 * The calls that `useDocuments` makes, with the machine's id as the owner of the files.
 */
const DOCUMENTS: DocumentCalls<EquipmentDocument, null> = {
  read: getEquipmentDocuments,
  // The file's name goes as an argument of its own, beside the file.
  upload: (org, machineId, file) => uploadEquipmentDocument(org, machineId, file, file.fileName),
  remove: (org, machineId, { id }) => deleteEquipmentDocument(org, machineId, id),
};

/**
 * These documents carry nothing besides the file, hence the null `extra` in each source.
 */
const SOURCES: DocumentSource<null>[] = [
  ...photoSources(null),
  { label: 'Документ (PDF/фото)', icon: 'file-document-outline', pick: pickDocumentFile, extra: null },
];

interface MachineSheetProps {
  /** The one to change; a new one without it. */
  machine?: Equipment;
  onClose: () => void;
  onSaved: () => unknown;
}

export function MachineSheet({ machine, onClose, onSaved }: MachineSheetProps) {
  // Without an organization this is the empty text, and the submit button stays disabled.
  const org = useSessionStore((session) => session.organizationId) ?? '';
  // The form starts from the machine's card, not from the row that was passed in. The sheet gets
  // `stored` as its `load` too.
  const stored = useRecord(machine, ({ id }) => getEquipmentCard(org, id));
  // With no record each text is empty, except the ownership, which starts as "own".
  const form = useForm(machineTexts(stored.data));
  // Apart from the texts, which a photo may fill.
  const ticks = useForm({ forRent: stored.data?.rental_available ?? false });
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });
  // Errors of files show in the sheet's own error. `onChanged` tells the caller about a changed
  // document even if the form itself is never saved.
  const documents = useDocuments(DOCUMENTS, machine?.id, { showError: setError, onChanged: onSaved });
  const fillIn = useRecognizedFields();

  // The order matters: the upload needs the id from the reply. The machine is returned after the
  // files are through, so the save stays under way until then.
  const create = async (body: EquipmentBody) => {
    const created = await createEquipment(org, body);
    if (created) await documents.uploadQueued(org, created.id);
    return created;
  };

  const save = () => {
    // Checked before anything is sent. A title of spaces alone trims to the empty text, so `body`
    // is missing, the error shows and no request goes out.
    const { value: body, error } = readMachine(form.values, ticks.values.forRent);
    if (!body) return setError(error);
    return run<unknown>({
      // The body holds every field of the form, so an update writes the emptied ones as null as
      // well.
      send: () => (machine ? updateEquipment(org, machine.id, body) : create(body)),
      done: machine ? 'Техника обновлена' : 'Единица техники заведена',
      fail: 'Не удалось сохранить',
      // Runs for an update too, with that call's reply. When a creation brings back no machine,
      // there is no id to upload the queued files to, so they are given up.
      then: (created) => {
        if (!created) documents.giveUpQueued();
      },
    });
  };

  // `busy` comes after the spread of `sheet` to replace its value: a running upload must hold the
  // form as much as a running save does.
  return (
    <FormSheet
      {...sheet}
      title={machine ? 'Техника: правка' : 'Новая единица техники'}
      submit={machine ? 'Сохранить' : 'Создать'}
      onSubmit={save}
      busy={sheet.busy || documents.busy}
      disabled={!org}
      load={stored}
    >
      <FillFromPhotoButton
        organizationId={org}
        kind="equipment"
        allowDocument
        onResult={({ fields }) => fillIn(form, fields, RECOGNIZED_NAMES)}
      />
      <TextField {...form.text('title')} label="Название" required placeholder="например: Экскаватор JCB" />
      <TextField {...form.text('inventory_number')} label="Инвентарный номер" />
      <TextField {...form.text('category')} label="Категория" placeholder="например: Экскаваторы" />
      <TextField {...form.text('model')} label="Модель" />
      <TextField {...form.text('registration_number')} label="Госномер" />
      <TextField {...form.text('serial_number')} label="Серийный номер" />
      <NumberField {...form.text('year_of_manufacture')} label="Год выпуска" />
      <SelectField {...form.pick('ownership')} label="Принадлежность" options={OWNERSHIPS} />
      <TickBox label="Доступна для сдачи в аренду" {...ticks.tick('forRent')} />
      <NumberField {...form.text('purchase_price')} label="Цена покупки, ₽" />
      <TextField {...form.text('comment')} label="Комментарий" multiline />
      <DocumentsSection
        title="Документы и фото"
        emptyText="Документы и фото не прикреплены"
        documents={documents}
        sources={SOURCES}
        subtitleOf={({ source_file_name }) => (isPdfFile(source_file_name) ? 'PDF-документ' : 'Фото')}
        urlOf={({ id }) => equipmentDocumentUrl(org, machine?.id ?? '', id)}
      />
    </FormSheet>
  );
}
