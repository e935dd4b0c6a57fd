/*
 * Draws the held call over the app and offers the buttons that fit its phase: incoming, outgoing
 * or active. The call line's store is the source of what is shown; the buttons only call the
 * line's methods, and the card changes when the store does. When the store holds no call, nothing
 * is drawn. Each phase also mounts a fresh keep-awake helper.
 */
import { useKeepAwake } from 'expo-keep-awake';
import { Pressable, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { Layer } from '@/core/feedback/Layer';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { useSeconds } from '@/ui/hooks/useSeconds';
import type { CallLine } from './callLine';
import { talkText, waitingText } from './callTexts';

/** Covers every screen while a call is held. Only the end of the call closes it. */
export function CallCard({ line }: { line: CallLine }) {
  const styles = useStyles();
  const { colors } = useTheme();
  // The line's methods are handed to the buttons as bare functions and called without their
  // object, so they must not rely on `this`.
  const { held, muted } = useStore(line.store);
  const seconds = useSeconds(held?.phase === 'active');
  // This return has to stay below the hooks: React needs them to run in the same order whether or
  // not a call is held.
  if (!held) return null;

  const { call, role, phase, accepting } = held;
  // The card names the other side: the caller sees the callee, and the callee sees the caller.
  const other = role === 'caller' ? call.callee : call.caller;
  // The call's id as key makes a following call start with a new layer, and the empty `onClose`
  // keeps a request to close from hiding a call that still goes on. The buttons are keyed by
  // phase, so those of one phase are not reused in the next. While an acceptance is under way only
  // "accept" is disabled; the call can still be rejected. In the active phase the callee's hangup
  // waits until `seconds` leaves 0, while the caller's works at once.
  return (
    <Layer key={call.id} label="Звонок" animation="fade" onClose={() => {}}>
      <KeepAwake key={phase} />
      <View style={styles.backdrop}>
        <View style={styles.card}>
          <View style={styles.avatar}>
            <Icon name="account" size={48} color={colors.link} />
          </View>
          <Text style={styles.name} numberOfLines={2} role="heading">
            {other?.title || 'Звонок'}
          </Text>
          <Text style={styles.status}>{phase === 'active' ? talkText(seconds) : waitingText(held)}</Text>
          <View key={phase} style={styles.buttons}>
            {phase === 'incoming' && (
              <>
                <RoundButton label="Отклонить звонок" icon="phone-hangup" color={colors.danger} onPress={line.reject} />
                <RoundButton
                  label="Принять звонок"
                  icon="phone"
                  color={colors.income}
                  disabled={accepting}
                  onPress={line.accept}
                />
              </>
            )}
            {phase === 'outgoing' && (
              <RoundButton label="Отменить звонок" icon="phone-hangup" color={colors.danger} onPress={line.hangup} />
            )}
            {phase === 'active' && (
              <>
                <RoundButton
                  label={muted ? 'Включить микрофон' : 'Выключить микрофон'}
                  icon={muted ? 'microphone-off' : 'microphone'}
                  color={muted ? colors.primary : colors.text}
                  highlighted={muted}
                  onPress={line.toggleMute}
                />
                <RoundButton
                  label="Завершить звонок"
                  icon="phone-hangup"
                  color={colors.danger}
                  // It comes up under the finger that accepts the call, and may do so once more.
                  disabled={role === 'callee' && seconds === 0}
                  onPress={line.hangup}
                />
              </>
            )}
          </View>
        </View>
      </View>
    </Layer>
  );
}

/**
 * Android may take the microphone away when the screen turns off. Asked anew in each phase: a call may begin to ring
 * while the app has no window to keep lit.
 */
function KeepAwake() {
  // Without a tag the hook uses one of its own for each mounted instance, so releasing it does not
  // cancel a lock held under another tag. The option keeps a failed release, as when Android has
  // already dropped the window, from surfacing as an unhandled error.
  useKeepAwake(undefined, { suppressDeactivateWarnings: true });
  return null;
}

interface RoundButtonProps {
  label: string;
  icon: IconName;
  /**
   * Colours the border and the icon, and the whole circle when highlighted.
   */
  color: string;
  /** Filled with its colour; given for a switch alone. */
  highlighted?: boolean;
  disabled?: boolean;
  onPress: () => unknown;
}

/**
 * `highlighted` is compared with undefined because false matters too: the microphone button is a
 * switch even while it is not filled, and gets `tapsOnce` in both states. When filled, the icon
 * changes to the button text colour, as its own colour would vanish against the background.
 */
function RoundButton({ label, icon, color, highlighted, disabled, onPress }: RoundButtonProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Pressable
      {...(highlighted !== undefined && tapsOnce)}
      role="button"
      accessibilityLabel={label}
      disabled={disabled}
      style={[styles.button, { borderColor: color }, highlighted && { backgroundColor: color }, disabled && styles.off]}
      onPress={() => void onPress()}
    >
      <Icon name={icon} size={32} color={highlighted ? colors.buttonText : color} />
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => {
  // Half the size as radius makes a circle: 84 gives 42. `as const` keeps 'center' a literal,
  // which the style types require, instead of widening it to string.
  const circle = (size: number) =>
    ({
      width: size,
      height: size,
      borderRadius: size / 2,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: colors.bgPrimary,
    }) as const;
  return {
    backdrop: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      padding: 24,
      backgroundColor: 'rgba(0, 0, 0, 0.6)',
    },
    card: {
      width: '100%',
      maxWidth: 360,
      alignItems: 'center',
      gap: 8,
      padding: 24,
      borderRadius: sizes.radiusSheet,
      backgroundColor: colors.card,
    },
    avatar: circle(84),
    name: { marginTop: 8, fontSize: fonts.xl, fontWeight: '700', textAlign: 'center', color: colors.text },
    status: { fontSize: fonts.lg, fontVariant: ['tabular-nums'], color: colors.textSecondary },
    buttons: { marginTop: 16, flexDirection: 'row', gap: 48 },
    button: { ...circle(68), borderWidth: 2 },
    off: { opacity: 0.4 },
  };
});
