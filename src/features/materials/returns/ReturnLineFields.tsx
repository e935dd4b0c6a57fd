/*
 * Edits one line of a receipt that is being returned: how much goes back and from which place. It
 * keeps no state: the draft comes from the parent, or from `untouchedDraft` until the first edit,
 * and each change is handed back as a whole draft. The type of place decides which list the place
 * is picked from, so changing the type picks a new place as well.
 */
import { View } from 'react-native';
import type { Id, PlaceType } from '@/api/common/types';
import type { ReturnableLine } from '@/api/materials/returns';
import type { Choices } from '@/core/screen/useList';
import { money, quantityText } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import type { PlaceLists } from '@/features/materials/hub/usePlaceLists';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { Label, NumberField } from '@/ui/fields/fields';
import { FilterChips } from '@/ui/filters/FilterChips';
import { CreatableSelect, titleOption } from '@/ui/pickers/CreatableSelect';
import { type ReturnLineDraft, untouchedDraft } from './returnDraft';

interface ReturnLineFieldsProps {
  line: ReturnableLine;
  /**
   * Absent until the user changes something in this line.
   */
  touched?: ReturnLineDraft;
  lists: PlaceLists;
  onChange: (movementId: Id, draft: ReturnLineDraft) => void;
}

/**
 * The `Record` over `PlaceType` makes the compiler ask for a label when a new type is added.
 */
const SOURCE_LABELS: Record<PlaceType, string> = { warehouse: 'Склад', object: 'Объект' };
/**
 * The order of this array is the order of the chips.
 */
const SOURCES = (['warehouse', 'object'] as const).map((value) => ({ value, label: SOURCE_LABELS[value] }));

export function ReturnLineFields({ line, touched, lists, onChange }: ReturnLineFieldsProps) {
  const draft = touched ?? untouchedDraft(line);
  // Merges one change into the full draft. The first edit therefore stores the default values too:
  // typing a quantity also fixes the source type and place shown at that moment.
  const put = (some: Partial<ReturnLineDraft>) => onChange(line.original_movement_id, { ...draft, ...some });
  const { unit, received_quantity, returned_quantity, remaining_quantity } = line;
  const placesOf = (type: PlaceType): Choices<{ id: string; title: string }> =>
    type === 'warehouse' ? lists.warehouses : lists.objects;
  const places = placesOf(draft.sourceType);
  // Three outcomes: undefined while the list isn't loaded, so no false alarm is shown; true when
  // the chosen place isn't in it; false otherwise. For an empty list `every` gives true, so a
  // place chosen earlier counts as gone.
  const isGone = draft.sourceId !== '' && places.data?.every(({ id }) => id !== draft.sourceId);
  const chooseType = (sourceType: PlaceType) => {
    // Pressing the active chip again would otherwise replace the chosen place with the first of
    // the list.
    if (sourceType === draft.sourceType) return;
    // An id from one list has no meaning in the other, so both fields change in one call. The
    // first place is taken, or an empty string when the list is empty or not loaded yet, which
    // means no place is chosen.
    put({ sourceType, sourceId: placesOf(sourceType).data?.[0]?.id ?? '' });
  };
  return (
    <Box fields>
      <View>
        <TextLine kind="strong" text={line.material_title} />
        <TextLine
          text={joinParts([
            `Принято: ${quantityText(received_quantity, unit)}`,
            `уже возвращено: ${quantityText(returned_quantity)}`,
            `доступно: ${quantityText(remaining_quantity, unit)}`,
            `цена ${money(line.price)}`,
          ])}
        />
      </View>
      <NumberField
        label={unit ? `Количество (${unit})` : 'Количество'}
        placeholder={`до ${quantityText(remaining_quantity)}`}
        value={draft.quantity}
        onChangeText={(quantity) => put({ quantity })}
      />
      <View>
        <Label label="Откуда возвращаем" />
        <FilterChips options={SOURCES} value={draft.sourceType} onChange={chooseType} padded={false} />
      </View>
      <CreatableSelect
        label="Место"
        placeholder="Склад или объект…"
        none={places.data?.length === 0 ? 'Нет доступных мест' : undefined}
        list={places}
        toOption={titleOption}
        value={draft.sourceId}
        onChange={(sourceId) => put({ sourceId })}
      />
      {isGone && (
        <TextLine
          kind="danger"
          text={`Текущий источник «${SOURCE_LABELS[draft.sourceType]}» недоступен — выберите место.`}
        />
      )}
    </Box>
  );
}
