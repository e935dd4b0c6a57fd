/*
 * Creates or changes an act or a certificate in one form. The stored document, if there is one,
 * fills the fields and lines. Saving checks the object, then the common fields and, for an act,
 * its lines, and stops at the first error; what passes becomes the body of a create or update
 * request. Work lines belong to acts and ticked acts to certificates, so `kind` decides both the
 * editor drawn and the body built.
 */
import { useState } from 'react';
import {
  createKs2,
  createKs3,
  getKsDocument,
  KS_KIND_LABELS,
  type Ks2Body,
  type Ks3Body,
  type KsDocument,
  type KsKind,
  updateKsDocument,
} from '@/api/docs/ksDocuments';
import { useForm } from '@/core/screen/useForm';
import type { Choices } from '@/core/screen/useList';
import { useRecord } from '@/core/screen/useRecord';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { DateField, NumberField, TextField } from '@/ui/fields/fields';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { KsActsChoice } from './KsActsChoice';
import { KsItemsEditor } from './KsItemsEditor';
import { type KsItemDraft, previewText, readCommon, readItems, startFields, startItems } from './ksDraft';
import { ksName } from './ksTexts';

interface KsFormSheetProps {
  kind: KsKind;
  /** The whole draft that is changed; none for a new document. */
  edited?: KsDocument;
  objects: Choices<{ id: string; title: string }>;
  /** Gets no record when the reply had none, or the save waits for a connection. */
  onSaved: (saved?: KsDocument | null) => unknown;
  onClose: () => void;
}

/**
 * The body itself tells the kind: `items` marks an act, even when the list is empty, since `in`
 * looks at the key and not at its value. The object is added here because the body is built
 * without it.
 */
const create = (org: string, body: Ks2Body | Ks3Body, work_object_id: string) =>
  'items' in body ? createKs2(org, { ...body, work_object_id }) : createKs3(org, { ...body, work_object_id });

export function KsFormSheet({ kind, edited, objects, onSaved, onClose }: KsFormSheetProps) {
  const stored = useRecord(edited, ({ id }, org) => getKsDocument(org, kind, id));
  const form = useForm(startFields(stored.data));
  /** The lines of each try: any may have been carried out, whatever the reply. */
  const [sent, setSent] = useState<KsItemDraft[][]>([]);
  // Apart, so that typing into a line draws no other field.
  const lines = useForm({ items: startItems(stored.data, edited, sent) });
  const { run, setError, sheet } = useSheetAction({ onClose });
  const { object, vat, acts } = form.values;
  const label = KS_KIND_LABELS[kind];

  // A stored certificate stays with its object and its acts: another object only offers its own besides.
  const chooseObject = (chosen: string) =>
    form.put(edited || chosen === object ? { object: chosen } : { object: chosen, acts: [] });

  const send = (body: Ks2Body | Ks3Body) =>
    run({
      send: (org) => {
        // Noted before the request goes out, so a try whose reply is lost is on record too. These
        // are the lines as typed, not the parsed ones of the body.
        setSent([...sent, lines.values.items]);
        // The object is passed on creation only; an update sends just the body.
        return edited ? updateKsDocument(org, kind, edited.id, body) : create(org, body, object);
      },
      done: edited ? 'Документ сохранён' : `${label} создан`,
      fail: 'Не удалось сохранить документ',
      then: onSaved,
    });

  const save = () => {
    // Only a new document must name its object. An act being edited does not even show the picker.
    if (!edited && !object) return setError('Выберите объект');
    const { value: common, error } = readCommon(form.values);
    if (!common) return setError(error);
    // Certificates leave here, so the lines can't hold them back. No ticked acts is allowed: the
    // hint above the boxes says that the period then decides.
    if (kind === 'ks3') return send({ ...common, included_document_ids: acts });
    const { value: items, error: wrong } = readItems(lines.values.items);
    // An empty array is truthy, so the error branch is taken only when `readItems` gives no value
    // at all.
    return items ? send({ ...common, items }) : setError(wrong);
  };

  // The object picker is missing only when an act is edited. The preview is worked out from the
  // lines and VAT as typed, before `save` has checked them.
  return (
    <FormSheet
      {...sheet}
      title={edited ? `Изменить ${ksName(edited)}` : `Новый ${label}`}
      submit={edited ? 'Сохранить' : 'Создать'}
      onSubmit={save}
      load={stored}
    >
      {(!edited || kind === 'ks3') && (
        <ObjectPicker
          list={objects}
          value={object}
          onChange={chooseObject}
          placeholder="не указан"
          required={!edited}
        />
      )}
      <DateField {...form.text('date')} label="Дата документа" required />
      <SideBySide>
        <DateField {...form.text('start')} label="Период с" required />
        <DateField {...form.text('end')} label="Период по" required />
      </SideBySide>
      <SideBySide>
        <TextField {...form.text('contract')} label="Договор №" placeholder="номер договора" />
        <DateField {...form.text('contractDate')} label="Дата договора" />
      </SideBySide>
      <NumberField {...form.text('vat')} label="НДС, %" placeholder="20" />
      {kind === 'ks2' ? (
        <>
          <KsItemsEditor items={lines.values.items} put={lines.put} />
          <TextLine kind="strong" text={previewText(lines.values.items, vat)} />
        </>
      ) : (
        <KsActsChoice objectId={object} tick={(id) => form.tick('acts', id)} />
      )}
      <TextField {...form.text('notes')} label="Примечания" multiline />
    </FormSheet>
  );
}
