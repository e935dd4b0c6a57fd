/*
 * Draws the fields that decide where a new tool starts: a warehouse, an optional object and an
 * optional recipient. All values live in the caller's placement, and each field reports just the
 * part it changes. What is ticked or picked decides which later fields appear, but hiding a field
 * doesn't clear its value.
 */
import { ToolPlaceSelect } from '@/features/tools/sheets/ToolPlaceSelect';
import { TextLine } from '@/ui/cards/TextLine';
import { TickBox } from '@/ui/controls/TickBox';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { RecipientPicker } from '@/ui/pickers/RecipientPicker';
import { canSendSms, recipientTypeOf } from '@/ui/pickers/recipientRefs';
import type { Placement } from './toolDraft';

interface PlacementFieldsProps {
  organizationId: string;
  placement: Placement;
  /**
   * Gets only the changed keys, so the caller must merge them into the placement it holds;
   * replacing the whole would lose the other choices.
   */
  onChange: (some: Partial<Placement>) => void;
  onOpenChange: (open: boolean) => void;
}

/** The warehouse that a new tool comes into, and the object and the person that it goes on to. */
export function PlacementFields({ organizationId, placement, onChange, onOpenChange }: PlacementFieldsProps) {
  // Unticking the issue box hides the recipient and the SMS box but leaves both values in the
  // placement, so ticking it again brings them back. The sms flag can also outlive a change to a
  // recipient who can't get one. The request body therefore has to check issued and the recipient
  // type itself, as newToolBody does.
  return (
    <>
      <ToolPlaceSelect
        type="warehouse"
        label="Склад, куда завести"
        value={placement.warehouse}
        onChange={(warehouse) => onChange({ warehouse })}
        onOpenChange={onOpenChange}
      />
      <TextLine text="Инструмент будет числиться на выбранном складе." kind="muted" />
      <ObjectPicker
        label="Сразу на объект (необязательно)"
        none="Оставить на складе"
        placeholder="Оставить на складе"
        value={placement.object}
        onChange={(object) => onChange({ object })}
        onOpenChange={onOpenChange}
      />
      <TickBox
        label="Выдать подотчётному лицу"
        checked={placement.issued}
        onChange={(issued) => onChange({ issued })}
      />
      {placement.issued && (
        <RecipientPicker
          organizationId={organizationId}
          label="Кому выдать"
          hint="Сотрудник, внештатный или контрагент"
          value={placement.recipient}
          onChange={(recipient) => onChange({ recipient })}
          onOpenChange={onOpenChange}
        />
      )}
      {placement.issued && canSendSms(recipientTypeOf(placement.recipient)) && (
        <TickBox
          label="Отправить SMS со ссылкой подтверждения"
          checked={placement.sms}
          onChange={(sms) => onChange({ sms })}
        />
      )}
      <TextLine
        text="Сначала приход на склад, затем перемещение на объект и выдача — история и инвентаризация сохраняются."
        kind="muted"
      />
    </>
  );
}
