/*
 * Draws a pressable tile that serves either as a plain button or as one option of a group,
 * depending on whether `chosen` is given. It keeps no state: the parent holds the choice and
 * passes it back after `onPress`.
 */
import { Pressable, Text } from 'react-native';
import { tapsFreely } from '@/core/feedback/TapGuard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon, type IconName } from './Icon';

/**
 * In a group, pass false and not undefined for the tiles that aren't chosen; undefined makes a
 * tile a button, without a checked state or `tapsFreely`.
 */
interface Props {
  icon: IconName;
  caption: string;
  accessibilityLabel: string;
  /** Given for a tile that is one choice of several. */
  chosen?: boolean;
  onPress: () => void;
}

/** A tile with an icon over its caption; several share a row. */
export function IconTile({ icon, caption, accessibilityLabel, chosen, onPress }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Pressable
      role={chosen === undefined ? 'button' : 'radio'}
      accessibilityLabel={accessibilityLabel}
      aria-checked={chosen}
      {...(chosen !== undefined && tapsFreely)}
      style={[styles.tile, chosen && styles.chosen]}
      onPress={onPress}
    >
      <Icon name={icon} size={22} color={chosen ? colors.buttonText : colors.link} />
      <Text style={[styles.caption, chosen && styles.chosenCaption]}>{caption}</Text>
    </Pressable>
  );
}

/**
 * `flex: 1` gives tiles in one row equal widths. The chosen styles come later in the style arrays
 * and so override the plain colours.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  tile: {
    flex: 1,
    minHeight: 64,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    padding: 6,
    borderWidth: 1,
    borderRadius: sizes.radiusSm,
    borderColor: colors.inputBorder,
  },
  chosen: { borderColor: colors.button, backgroundColor: colors.button },
  caption: { fontSize: fonts.sm, fontWeight: '600', textAlign: 'center', color: colors.text },
  chosenCaption: { color: colors.buttonText },
}));
