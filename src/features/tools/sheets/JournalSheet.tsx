/*
 * Shows the recent movements of one tool in a sheet that only reads. The journal is loaded for the
 * tool's id, and the sheet then shows a loading line, a note that there are none, or a scrolling
 * list of entries. Each entry joins its heading, route, cost and comment from shared text rules.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { getToolMovements, type Tool, type ToolMovement } from '@/api/tools/tools';
import { Loading } from '@/core/feedback/StateViews';
import { useLoad } from '@/core/screen/useLoad';
import { knownMoney } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { movementRoute } from '@/features/tools/rules/toolPlaces';
import { movementHeading } from '@/features/tools/rules/toolTexts';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { Sheet } from '@/ui/sheets/Sheet';

/** The last movements of one tool; its card has them all. */
export function JournalSheet({ tool, onClose }: { tool: Tool; onClose: () => void }) {
  const styles = useStyles();
  // Keyed by the tool's id, so another tool loads its own journal. At most 100 movements are asked
  // for.
  const journal = useLoad(
    [tool.id],
    (org) => getToolMovements(org, { tool_id: tool.id, limit: 100 }),
    'Не удалось загрузить журнал',
  );
  // The load state is handed to the sheet only once loading has ended, because the body draws its
  // own loading line until then.
  return (
    <Sheet
      title={`Журнал: ${tool.title}`}
      onClose={onClose}
      closeLabel="Закрыть журнал"
      load={journal.loading ? undefined : journal}
      foot={<PrimaryButton title="Закрыть" variant="secondary" wayOut onPress={onClose} />}
    >
      {journal.loading && <Loading label="Загрузка…" />}
      {journal.data?.length === 0 && <TextLine text="Движений пока нет." kind="muted" />}
      <ScrollView style={styles.entries}>
        {journal.data?.map((movement) => (
          <Entry key={movement.id} movement={movement} />
        ))}
      </ScrollView>
    </Sheet>
  );
}

/**
 * Price and sum are each shown only if known, so an entry with neither has no cost text.
 */
function Entry({ movement }: { movement: ToolMovement }) {
  const styles = useStyles();
  const price = knownMoney(movement.price);
  const amount = knownMoney(movement.amount);
  const cost = joinParts([price && `${price} за шт`, amount && `сумма ${amount}`]);
  return (
    <View style={styles.entry}>
      <TextLine text={movementHeading(movement)} kind="strong" />
      <Text style={styles.route}>{movementRoute(movement)}</Text>
      <TextLine text={cost} kind="muted" />
      <TextLine text={movement.comment} kind="muted" />
    </View>
  );
}

/**
 * The list takes the height of its entries up to 420 and may shrink further, so that it scrolls
 * while the button below stays in reach.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  entries: { maxHeight: 420, flexGrow: 0, flexShrink: 1 },
  entry: { gap: 2, paddingVertical: 10, borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.inputBorder },
  route: { fontSize: fonts.md, color: colors.text },
}));
