import type { PropsWithChildren } from 'react';
import { Text, View } from 'react-native';
import { NONE } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';

export interface Figure {
  label: string;
  value?: string | number | null;
  /** Small lines under the label and under the value. */
  hint?: string;
  valueHint?: string;
  /** What the block comes to. */
  primary?: boolean;
}

export interface Figures {
  title: string;
  figures: Figure[];
}

/** A part of a report: labels at the left, their values at the right. */
export function FigureBlock({ title, figures, children }: PropsWithChildren<Figures>) {
  const styles = useStyles();
  return (
    <View style={styles.block}>
      <TextLine text={title} kind="heading" />
      {figures.map(({ label, value, hint, valueHint, primary }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: labels come from the server and may repeat
        <View key={place} style={styles.row}>
          <View style={styles.labels}>
            <Text style={styles.label}>{label}</Text>
            <TextLine text={hint} kind="muted" />
          </View>
          <View style={styles.values}>
            <Text style={[styles.value, primary && styles.primary]}>{String(value ?? '') || NONE}</Text>
            <TextLine text={valueHint} kind="muted" />
          </View>
        </View>
      ))}
      {children}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts, frames }) => ({
  block: { ...frames.card, gap: 8, padding: sizes.gap },
  row: { flexDirection: 'row', gap: sizes.gap },
  labels: { flex: 1 },
  label: { fontSize: fonts.md, color: colors.textSecondary },
  values: { maxWidth: '60%', alignItems: 'flex-end' },
  value: { fontSize: fonts.md, fontWeight: '600', color: colors.text },
  primary: { color: colors.link },
}));
