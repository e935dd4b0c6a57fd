/*
 * Draws one of three things: a loading mark, a failure with an optional retry button, or the full
 * card. Loading is checked first and the failure second, so old sections never show beside either.
 * The full card runs from head through sections, children and note to the action bar. The only
 * state is which sections the user has folded or unfolded; it lives here and not in the sections,
 * because those unmount whenever the card loads or fails.
 */
import { type PropsWithChildren, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useShowsFailure } from '@/core/feedback/failuresInSight';
import { Loading } from '@/core/feedback/StateViews';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { CardActionBar, CardActionButton } from './OperationCardActions';
import { OperationCardHead } from './OperationCardHead';
import { OperationCardSection } from './OperationCardSection';
import { type OperationCardModel, shownRows } from './operationCardModel';

interface OperationCardProps extends OperationCardModel, PropsWithChildren {
  loading?: boolean;
  /** Why there is nothing to show. */
  error?: string | null;
  /**
   * Without it a failure is only text, with no button.
   */
  onRetry?: () => unknown;
}

/** The card of every record. What the screen puts inside stands between the sections and the note. */
export function OperationCard(props: OperationCardProps) {
  const { sections, actions, note, loading = false, error, onRetry, children } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  // Kept by key, so that a reload leaves open and closed what the user opened and closed.
  const [toggled, setToggled] = useState<Record<string, boolean>>({});
  // True exactly when the failure below is drawn with its retry button. It stands above the early
  // returns because hooks must run in the same order on every render.
  useShowsFailure(Boolean(error && onRetry) && !loading);

  if (loading) return <Loading label="Загрузка…" />;
  if (error) {
    const retry = onRetry && { key: 'retry', label: 'Повторить', icon: 'refresh' as const, onPress: onRetry };
    return (
      <View style={styles.card}>
        <View role="alert" style={styles.failure}>
          <Text style={styles.failureTitle}>Карточка недоступна</Text>
          <Text style={styles.small}>{error}</Text>
        </View>
        {retry && <CardActionButton action={retry} accessibilityLabel="Повторить загрузку" />}
      </View>
    );
  }
  return (
    <View style={styles.card}>
      <OperationCardHead {...props} />
      {sections.map((section) => {
        // A section left with no rows is dropped together with its title. What the user chose for
        // it stays in `toggled` and applies again if its rows come back.
        const rows = shownRows(section);
        if (rows.length === 0) return null;
        const { key, defaultOpen = true } = section;
        // An entry exists only once the user has pressed the header; until then the default holds.
        // `??` matters here: a stored `false` has to win over a default of `true`, which `||`
        // would undo.
        const open = toggled[key] ?? defaultOpen;
        // Negates the state as drawn and not the stored entry, which is missing before the first
        // press. A section closed by default thus goes from no entry to `true`, then to `false`.
        const toggle = () => setToggled((all) => ({ ...all, [key]: !open }));
        return <OperationCardSection key={key} section={section} rows={rows} open={open} onToggle={toggle} />;
      })}
      {children}
      {note ? (
        <View style={styles.note}>
          <Icon name="information-outline" size={16} color={colors.textSecondary} />
          <Text style={[styles.small, styles.noteText]}>{note}</Text>
        </View>
      ) : null}
      {actions?.length ? <CardActionBar actions={actions} /> : null}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  card: {
    width: '100%',
    maxWidth: sizes.sheetMaxWidth,
    alignSelf: 'center',
    gap: sizes.gap,
    padding: sizes.screenPadding,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
    borderRadius: sizes.radiusSheet,
    backgroundColor: colors.card,
  },
  failure: { gap: 4 },
  failureTitle: { fontSize: fonts.lg, fontWeight: '600', color: colors.danger },
  small: { fontSize: fonts.sm, color: colors.textSecondary },
  note: {
    flexDirection: 'row',
    gap: 8,
    padding: 12,
    // On a dark card the box has the card's own colour.
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
    borderRadius: sizes.radiusSm,
    backgroundColor: colors.bgSecondary,
  },
  noteText: { flex: 1 },
}));
