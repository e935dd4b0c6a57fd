/*
 * Draws the entries of a supplier's statement and its two breakdowns. The breakdowns come in
 * different shapes, by document and by material, and are first brought to one row shape, so that a
 * single folding section can draw both. All sums are shown as the statement gives them; nothing is
 * added up here.
 */
import { Text, View } from 'react-native';
import type { Roubles } from '@/api/common/types';
import type { SettlementEntry, SupplierSettlement } from '@/api/money/settlement';
import { money } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { CollapseSection } from '@/ui/controls/CollapseSection';
import { RecordRow } from '@/ui/lists/RecordRow';
import { entryDetails } from './settlementRules';

/**
 * Only amounts below zero get a colour of their own; zero and above keep the row's default. The
 * balance in the note is the entry's own field, so hiding other entries by a search doesn't change
 * it.
 */
export function EntryRow({ entry }: { entry: SettlementEntry }) {
  return (
    <RecordRow
      title={joinParts([entry.type_label, entry.document_number])}
      texts={[entryDetails(entry)]}
      textLines={2}
      amount={money(entry.amount)}
      amountColor={entry.amount < 0 ? 'link' : undefined}
      amountNote={`сальдо ${money(entry.balance)}`}
    />
  );
}

/** The statement's sums by documents and by materials. */
export function Breakdowns({ statement }: { statement?: SupplierSettlement }) {
  // The key joins type and id, because documents of two types may have the same id. Without a
  // statement the list is empty and the section still appears, with a count of 0.
  const documents = (statement?.by_document ?? []).map((row) => ({
    key: `${row.document_type} ${row.document_id}`,
    label: joinParts([row.document_type, row.document_number]),
    amount: row.amount,
  }));
  // Here the id alone is the key, so the list has to hold one line per material.
  const materials = (statement?.by_material ?? []).map((row) => ({
    key: row.material_id,
    label: joinParts([row.material_title, row.quantity]),
    amount: row.amount,
  }));
  return (
    <View>
      <Breakdown title="Разрез по документам" summary={`${documents.length} документов`} rows={documents} />
      <Breakdown title="Разрез по материалам" summary={`${materials.length} материалов`} rows={materials} />
    </View>
  );
}

interface BreakdownProps {
  title: string;
  summary: string;
  /**
   * `key` has to be unique within its section only, as each section draws its own list.
   */
  rows: { key: string; label: string; amount: Roubles }[];
}

// It folds on a wide window too: open, it would push the entries out of sight.
function Breakdown({ title, summary, rows }: BreakdownProps) {
  const styles = useStyles();
  // No window is as wide as Infinity, so the breakpoint is never reached.
  return (
    <CollapseSection title={title} summary={summary} desktopBreakpoint={Infinity}>
      {rows.map(({ key, label, amount }) => (
        <View key={key} style={styles.line}>
          <Text style={styles.label}>{label}</Text>
          <Text style={styles.amount}>{money(amount)}</Text>
        </View>
      ))}
    </CollapseSection>
  );
}

/**
 * The label takes all the width that is left, so a long title wraps and the amount stays whole at
 * the right edge.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  line: { flexDirection: 'row', gap: 8, paddingVertical: 6, paddingHorizontal: sizes.screenPadding },
  label: { flex: 1, fontSize: fonts.sm, color: colors.text },
  amount: { fontSize: fonts.sm, fontWeight: '600', color: colors.text },
}));
