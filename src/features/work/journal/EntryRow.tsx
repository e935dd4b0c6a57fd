/*
 * Draws one journal entry as a card, with its number, date and section on top, the description and
 * the contractor below, and a delete link at the side. The row deletes nothing itself and asks no
 * question: a press goes straight to `onDelete`.
 */
import { View } from 'react-native';
import type { WorkJournalEntry } from '@/api/work/workJournal';
import { dayRu, NONE } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { TextLink } from '@/ui/controls/TextLink';

interface EntryRowProps {
  entry: WorkJournalEntry;
  onDelete: () => unknown;
}

export function EntryRow({ entry, onDelete }: EntryRowProps) {
  const styles = useStyles();
  return (
    <View style={styles.card}>
      <View style={styles.texts}>
        <TextLine kind="strong" text={joinParts([`№${entry.number}`, dayRu(entry.entry_date, NONE), entry.section])} />
        <TextLine text={entry.description} />
        <TextLine kind="muted" text={entry.contractor} />
      </View>
      <TextLink title="Удалить" label="Удалить запись" danger onPress={onDelete} style={styles.button} />
    </View>
  );
}

/**
 * The texts take the width that the link leaves. They have no right padding because the link
 * brings its own on both sides.
 */
const useStyles = createStyles(({ sizes, frames }) => ({
  card: { ...frames.card, flexDirection: 'row', alignItems: 'flex-start' },
  texts: { flex: 1, gap: 4, padding: sizes.gap, paddingRight: 0 },
  button: { paddingHorizontal: sizes.gap },
}));
