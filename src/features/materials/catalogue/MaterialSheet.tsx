/*
 * Shows the form that creates a material or changes an existing one. The record is turned into
 * texts by materialTexts, edited by hand or filled in from a recognized photo, and turned back
 * into a request body by readMaterial on saving. Saving and uploading are two separate actions:
 * while a file is on its way, the sheet is disabled, so a material can't be saved without the
 * address that is about to arrive. Faults of the entries, the uploads and the file picking all
 * show in the same place of the sheet.
 */
import { createMaterial, getMaterials, type Material, UNITS, updateMaterial } from '@/api/materials/materials';
import type { CardRecognitionResult } from '@/api/recognition/cardRecognition';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { useRecord } from '@/core/screen/useRecord';
import { useSessionStore } from '@/core/session/sessionStore';
import { TextLine } from '@/ui/cards/TextLine';
import { NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { FillFromPhotoButton } from '@/ui/recognition/FillFromPhoto';
import { useRecognizedFields } from '@/ui/recognition/useRecognizedFields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { MaterialFiles } from './MaterialFiles';
import { DEFAULT_UNIT, materialTexts, readMaterial } from './materialForm';

interface MaterialSheetProps {
  /** The one to change; a new one without it. */
  material?: Material;
  onClose: () => void;
  onSaved: () => void;
}

const UNIT_OPTIONS = UNITS.map((unit) => ({ value: unit, label: unit }));
/**
 * The keys are names of form fields. The minimum, the certificate and the files aren't among them.
 */
const RECOGNIZED = { title: 'название', unit: 'единица', article: 'артикул', comment: 'описание' };

/** The server gives a material only with its list. */
const readMaterialAgain = async ({ id, is_archived }: Material, org: string) =>
  (await getMaterials(org, is_archived)).find((material) => material.id === id);

export function MaterialSheet({ material, onClose, onSaved }: MaterialSheetProps) {
  const organizationId = useSessionStore((session) => session.organizationId) ?? '';
  // The second reading asks for the list with the material's own archive flag and looks it up by
  // id; it gives undefined if the id isn't there.
  const stored = useRecord(material, readMaterialAgain);
  // Without a record the form starts empty, except for the default unit.
  const form = useForm(materialTexts(stored.data));
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });
  // Kept apart from the saving action, so that its busy state speaks of file uploads alone.
  const upload = useAction();
  const fillIn = useRecognizedFields();
  const isUploading = upload.busy !== undefined;

  // The recognized description lands in the comment field, which the form labels as the
  // description. The default unit is passed along as the value a new form starts with.
  const applyRecognizedMaterial = ({ fields }: CardRecognitionResult) =>
    fillIn(form, fields, RECOGNIZED, { mapping: { description: 'comment' }, defaults: { unit: DEFAULT_UNIT } });

  // The entries are checked before anything is sent: a fault is shown and the sheet stays open
  // with what was typed.
  const saveMaterial = () => {
    const { value: body, error: fault } = readMaterial(form.values);
    if (!body) return setError(fault);
    return run({
      send: async (org) => {
        // The material passed in decides between the two requests. An update carries all the
        // fields, not just the changed ones, so an emptied comment goes out as null and is
        // cleared.
        await (material ? updateMaterial(org, material.id, body) : createMaterial(org, body));
      },
      done: material ? 'Материал обновлён' : 'Материал создан',
      fail: 'Не удалось сохранить',
    });
  };

  return (
    <FormSheet
      {...sheet}
      title={material ? 'Материал: правка' : 'Новый материал'}
      submit={material ? 'Сохранить' : 'Создать'}
      onSubmit={saveMaterial}
      load={stored}
      disabled={isUploading}
      foot={isUploading && <TextLine text="Загружаем файл…" kind="muted" />}
    >
      <FillFromPhotoButton
        organizationId={organizationId}
        kind="material"
        allowDocument
        onResult={applyRecognizedMaterial}
      />
      <TextField {...form.text('title')} label="Название" required placeholder="например: Цемент М500" />
      <SelectField {...form.pick('unit')} label="Единица" options={UNIT_OPTIONS} />
      <TextField {...form.text('article')} label="Артикул" placeholder="например: ЦЕМ-500-50" />
      <TextField
        {...form.text('comment')}
        label="Описание"
        placeholder="характеристики, фасовка, примечания"
        multiline
      />
      <NumberField
        {...form.text('minQuantity')}
        label="Минимальный остаток"
        placeholder="ниже — сигнал «пора закупать»"
      />
      <MaterialFiles form={form} upload={upload} showError={setError} />
    </FormSheet>
  );
}
