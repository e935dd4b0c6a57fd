/*
 * Shows the sheet that takes an issued tool back into a warehouse, with a comment and a mark for a
 * broken tool. Nothing is checked before sending, because the form starts out complete: the main
 * warehouse, no comment and not broken.
 */
import { useState } from 'react';
import { returnToolIssue, type ToolIssue } from '@/api/tools/toolIssues';
import { useForm } from '@/core/screen/useForm';
import { MAIN_WAREHOUSE, placeId } from '@/features/tools/rules/toolPlaces';
import { TextLine } from '@/ui/cards/TextLine';
import { TickBox } from '@/ui/controls/TickBox';
import { TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { type ChangeSheetProps, useSheetAction } from '@/ui/sheets/useSheetAction';
import { ToolPlaceSelect } from './ToolPlaceSelect';

export function ReturnSheet({ issue, ...props }: ChangeSheetProps & { issue: ToolIssue }) {
  const { run, sheet, onOpenChange } = useSheetAction(props);
  // The main warehouse is preset by its select value and not by an empty string, so the field
  // shows a name from the start.
  const form = useForm({ warehouse: MAIN_WAREHOUSE.value, comment: '' });
  const [broken, setBroken] = useState(false);

  const save = () => {
    const { warehouse, comment } = form.values;
    // The preset warehouse goes as null and a named one as its id; a comment of spaces alone goes
    // as null too.
    const values = { comment: comment.trim() || null, is_broken: broken, warehouse_id: placeId(warehouse) };
    return run({
      send: (org) => returnToolIssue(org, issue.id, values),
      done: 'Инструмент возвращён',
      fail: 'Не удалось вернуть',
    });
  };

  return (
    <FormSheet {...sheet} title={`Возврат: ${issue.tool_title || 'инструмент'}`} submit="Вернуть" onSubmit={save}>
      <TextLine text={`От: ${issue.recipient_name || 'получателя'}`} kind="muted" />
      <ToolPlaceSelect {...form.pick('warehouse')} type="warehouse" label="На склад" onOpenChange={onOpenChange} />
      <TextField {...form.text('comment')} label="Комментарий / дефекты" multiline />
      <TickBox label="Инструмент сломан" checked={broken} onChange={setBroken} />
    </FormSheet>
  );
}
