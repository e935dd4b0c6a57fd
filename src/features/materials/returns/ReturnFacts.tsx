/*
 * Draws the readable parts of a return: its head with totals, its lines, and its history. The
 * components hold no state and load nothing; they format the document they are given. Facts and
 * history are exported separately so that the card can put its buttons between them.
 */
import type { PropsWithChildren } from 'react';
import { View } from 'react-native';
import { HISTORY_ACTION_LABELS } from '@/api/materials/receipts';
import type { MaterialReturn, ReturnLine } from '@/api/materials/returns';
import { placeName } from '@/api/stock/places';
import { dateRu, dateTimeSecondsRu, money, quantityText } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { receiptStatusLabel } from '@/features/materials/receipts/documentStatus';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { financeFailure, receiptText } from './returnTexts';

/** The head and the lines of a return; `children` stand under the news of a failed posting. */
export function ReturnFacts({ document, children }: PropsWithChildren<{ document: MaterialReturn }>) {
  // `reason` and `comment` are read apart from the history, where each entry may carry a reason of
  // its own.
  const { return_date, status, counterparty_name, reason, total_net, total_vat } = document;
  // One value decides both the words and whether there are any: when it is falsy, the full stop
  // isn't added either and the danger line gets no text.
  const failure = financeFailure(document);
  // The date may be missing, so `dateRu` is called only when there is one.
  const day = return_date && dateRu(return_date);
  return (
    <>
      <TextLine text={joinParts([day, receiptStatusLabel(status), counterparty_name, receiptText(document)])} />
      <View>
        <TextLine text={`Причина: ${reason ?? ''}`} />
        <TextLine kind="muted" text={document.comment} />
      </View>
      <View>
        <TextLine kind="strong" text={`Итого: ${money(document.total_gross)}`} />
        <TextLine text={`без НДС ${money(total_net)} · НДС ${money(total_vat)}`} />
      </View>
      <TextLine kind="danger" text={failure && `${failure}.`} />
      {children}
      {document.lines?.map((line) => (
        <ReturnedLine key={line.id} line={line} />
      ))}
    </>
  );
}

/**
 * One returned material in a box of its own. When the line has no title, or an empty one, its id
 * is shown instead, so the box isn't left without a name.
 */
function ReturnedLine({ line }: { line: ReturnLine }) {
  const { quantity, unit, amount, amount_with_vat } = line;
  // The place is named from the type and name stored on the line, so no list of warehouses or
  // objects is needed here.
  const source = placeName(line.source_location_type, line.source_location_name);
  return (
    <Box>
      <TextLine kind="strong" lines={2} text={line.material_title || line.material_id} />
      <TextLine text={`${quantityText(quantity, unit)} · без НДС ${money(amount)} · с НДС ${money(amount_with_vat)}`} />
      <TextLine kind="muted" text={`Откуда: ${joinParts([source, line.work_object_id && 'объект'])}`} />
    </Box>
  );
}

/**
 * Entries are drawn in the order the array has; nothing is sorted here. A missing history leaves
 * just the heading.
 */
export function ReturnHistory({ history }: Pick<MaterialReturn, 'history'>) {
  return (
    <View>
      <TextLine kind="muted" text="История" />
      {history?.map(({ id, created_at, action, actor_name, reason }) => (
        <TextLine
          key={id}
          text={joinParts([
            dateTimeSecondsRu(created_at),
            labelOf(HISTORY_ACTION_LABELS, action, ''),
            actor_name,
            reason,
          ])}
        />
      ))}
    </View>
  );
}
