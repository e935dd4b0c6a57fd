/*
 * Draws fields over an import draft: values are read from `draft` and edits go back through `put`
 * as partial changes, so no choice is held here. Choosing stock only rewords the hints and lifts
 * the need for an expense object. The tool fields appear when hasTools accepts the draft, and
 * inside them the warehouse, recipient and SMS fields depend in turn on the place, the issue tick
 * and the type of recipient.
 */
import { parsePlace } from '@/api/stock/places';
import { useSessionStore } from '@/core/session/sessionStore';
import type { PlaceLists } from '@/features/materials/hub/usePlaceLists';
import { TextLine } from '@/ui/cards/TextLine';
import { TickBox } from '@/ui/controls/TickBox';
import { labelOptions } from '@/ui/fields/options';
import { SelectField } from '@/ui/fields/SelectField';
import { CreatableSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { PlacePicker } from '@/ui/pickers/PlacePicker';
import { RecipientPicker } from '@/ui/pickers/RecipientPicker';
import { canSendSms, recipientTypeOf } from '@/ui/pickers/recipientRefs';
import { TOOL_WAREHOUSE_LABEL } from './documentFields';
import { hasTools, type ImportDraft, placeFields } from './importDraft';

/**
 * The draft keeps a boolean, not these keys: 'stock_only' becomes `stockOnly: true` and any other
 * value becomes false. A key renamed here must be renamed in the select below too.
 */
const ACTIONS = labelOptions({
  stock_expense: 'Приход материалов + расход',
  stock_only: 'Только приход (без денег)',
});

export interface ImportFieldsProps {
  draft: ImportDraft;
  lists: PlaceLists;
  /**
   * Takes just the fields that change; the rest of the draft has to stay as it was.
   */
  put: (some: Partial<ImportDraft>) => void;
}

/** Where the goods, the tools and the expense of an import go. */
export function ImportDestination({ draft, lists, put }: ImportFieldsProps) {
  // When an expense is to be made, the object is required and the picker gets no label for an
  // empty choice. With stock only it may be left out, and an empty id is then stored as null.
  const { stockOnly } = draft;
  return (
    <>
      <SelectField
        label="Что сделать с документом"
        options={ACTIONS}
        value={stockOnly ? 'stock_only' : 'stock_expense'}
        onChange={(action) => put({ stockOnly: action === 'stock_only' })}
      />
      <TextLine
        kind="muted"
        text={
          stockOnly
            ? 'Материалы приходуются, расход не проводится — его можно добрать в карточке ПН.'
            : 'Материалы приходуются и создаётся расход в «Деньгах» при подтверждении.'
        }
      />
      <PlacePicker
        label="Куда приходовать"
        required
        list={lists.places}
        value={draft.place}
        onChange={(place) => put(placeFields(place))}
      />
      <TextLine
        kind="muted"
        text="«Куда приходовать» — где будут лежать материалы; «Объект расхода» — на какой объект отнести деньги."
      />
      {hasTools(draft) && <ToolFields draft={draft} lists={lists} put={put} />}
      <ObjectPicker
        label={stockOnly ? 'Объект расхода (для будущей проводки)' : 'Объект расхода (нужен для денег)'}
        required={!stockOnly}
        // The place may have chosen it.
        none={stockOnly ? 'Без объекта' : undefined}
        placeholder="На какой объект отнести закупку"
        creatable={false}
        list={lists.objects}
        value={draft.workObjectId}
        onChange={(id) => put({ workObjectId: id || null })}
      />
    </>
  );
}

/**
 * A separate warehouse is asked for when the goods go to an object; a place that parsePlace can't
 * read counts as no object, so the field stays hidden. The SMS tick needs both `issue` and a
 * recipient whose type canSendSms accepts. Unticking `issue` hides the recipient and SMS fields,
 * but the change it sends names `issue` alone.
 */
function ToolFields({ draft, lists, put }: ImportFieldsProps) {
  const organizationId = useSessionStore((session) => session.organizationId);
  return (
    <>
      {parsePlace(draft.place)?.type === 'object' && (
        <CreatableSelect
          label={TOOL_WAREHOUSE_LABEL}
          placeholder="Выберите склад"
          kind="warehouse"
          createLabel="Создать склад"
          list={lists.warehouses}
          toOption={titleOption}
          value={draft.toolWarehouseId}
          onChange={(toolWarehouseId) => put({ toolWarehouseId })}
        />
      )}
      <ObjectPicker
        label="Инструменты: сразу на объект"
        none="Оставить на складе"
        placeholder="Оставить на складе"
        creatable={false}
        list={lists.objects}
        value={draft.toolObjectId}
        onChange={(id) => put({ toolObjectId: id || null })}
      />
      <TickBox label="Выдать подотчётному лицу" checked={draft.issue} onChange={(issue) => put({ issue })} />
      {draft.issue && (
        <RecipientPicker
          organizationId={organizationId ?? ''}
          label="Кому выдать"
          hint="Сотрудник, внештатный или контрагент"
          value={draft.recipient}
          onChange={(recipient) => put({ recipient })}
        />
      )}
      {draft.issue && canSendSms(recipientTypeOf(draft.recipient)) && (
        <TickBox
          label="Отправить SMS со ссылкой подтверждения"
          checked={draft.sendSms}
          onChange={(sendSms) => put({ sendSms })}
        />
      )}
      <TextLine
        kind="muted"
        text="Инструмент регистрируется на основном складе и сразу перемещается на объект; выбрать конкретный склад или оставить инструмент на складе можно выше."
      />
    </>
  );
}
