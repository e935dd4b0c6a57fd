/*
 * Draws one text in the look that `kind` picks, or nothing when the text is falsy, so a caller can
 * pass `condition && text` without a check of its own. A string goes through `unbroken` first,
 * while an element is nested in the `Text` as it stands.
 */
import type { ReactElement } from 'react';
import { Text } from 'react-native';
import { unbroken } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';

interface TextLineProps {
  text: string | ReactElement | false | null | undefined;
  kind?: 'plain' | 'muted' | 'warning' | 'danger' | 'strong' | 'heading';
  /** As many as it needs unless given. */
  lines?: number;
}

/** A line of text in a sheet; nothing without a text. */
export function TextLine({ text, kind = 'plain', lines }: TextLineProps) {
  const styles = useStyles();
  // An empty string ends here too, so it leaves no blank line.
  if (!text) return null;
  return (
    <Text style={styles[kind]} numberOfLines={lines} role={kind === 'heading' ? 'heading' : undefined}>
      {typeof text === 'string' ? unbroken(text) : text}
    </Text>
  );
}

/**
 * `kind` indexes this table directly, so a new kind needs a key of the same name here.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  plain: { fontSize: fonts.sm, color: colors.text },
  muted: { fontSize: fonts.sm, color: colors.textSecondary },
  warning: { fontSize: fonts.sm, color: colors.warning },
  danger: { fontSize: fonts.sm, color: colors.danger },
  strong: { fontSize: fonts.md, fontWeight: '600', color: colors.text },
  heading: { marginTop: 4, fontSize: fonts.lg, fontWeight: '700', color: colors.text },
}));
