/*
 * Shows a voice recording as a button with its length, and plays it. The player's status decides
 * the icon, the text and what a press does: reload after a failure, nothing while loading,
 * otherwise pause or play. The sound is paused when the screen is left or the player is replaced.
 */
import { type AudioPlayer, useAudioPlayer, useAudioPlayerStatus } from 'expo-audio';
import { useEffect } from 'react';
import { ActivityIndicator, Pressable, Text, View } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { useIsShown } from '@/core/screen/shown';
import { two } from '@/core/text/format';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';

interface VoiceMessageProps {
  /** The full address of the recording. */
  uri: string;
  caption?: string;
  align?: 'left' | 'right';
}

/** 65.4 seconds as "1:05". A recording that doesn't tell its length has none. */
function clock(seconds: number) {
  // Rounds before splitting, so 59.6 becomes 60 and reads "1:00", not "0:60". NaN and infinity
  // count as 0.
  const whole = Number.isFinite(seconds) ? Math.max(0, Math.round(seconds)) : 0;
  return `${Math.floor(whole / 60)}:${two(whole % 60)}`;
}

function silence(player: AudioPlayer) {
  try {
    player.pause();
  } catch {
    // The phone has released the player already.
  }
}

/** Plays one recording. */
export function VoiceMessage({ uri, caption, align = 'left' }: VoiceMessageProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  // With an empty address the player gets no source, and hasFailed stays false, so no reload is
  // offered.
  const player = useAudioPlayer(uri ? { uri } : null);
  const { playing, isLoaded, currentTime, duration, playbackState, error } = useAudioPlayerStatus(player);
  // A phone's player tells an error once and is idle from then on; a browser's keeps it.
  const hasFailed = Boolean(uri) && !isLoaded && (Boolean(error) || playbackState === 'idle');
  const isShown = useIsShown();
  // The cleanup does the work: it runs when the screen stops being shown, when the player changes
  // and on unmounting.
  useEffect(() => (isShown ? () => silence(player) : undefined), [player, isShown]);

  const toggle = () => {
    // Comes before the loading check, because a failed recording isn't loaded either and the press
    // would do nothing. This press calls for a reload without calling play.
    if (hasFailed) return player.replace({ uri });
    if (!isLoaded) return;
    if (playing) return player.pause();
    // A phone's player stays at the end of what it has played.
    if (duration > 0 && currentTime >= duration) player.seekTo(0).catch(() => {});
    // Reached without waiting for seekTo. At 600 of 600 seconds both are called; with a length of
    // 0 or NaN the seek is skipped, as there is no known end to have reached.
    player.play();
  };

  return (
    <Pressable
      {...tapsOnce}
      role="button"
      accessibilityLabel={playing ? 'Пауза голосового сообщения' : 'Воспроизвести голосовое сообщение'}
      aria-busy={!isLoaded && !hasFailed}
      style={[styles.control, styles[align]]}
      onPress={toggle}
    >
      {isLoaded || hasFailed ? (
        <Icon name={hasFailed ? 'refresh' : playing ? 'pause' : 'play'} size={24} color={colors.link} />
      ) : (
        <ActivityIndicator size="small" color={colors.link} />
      )}
      <View style={styles.texts}>
        <Text style={styles.time}>
          {playing ? `${clock(currentTime)} / ${clock(duration)}` : `Голосовое · ${clock(duration)}`}
        </Text>
        {caption ? <Text style={styles.caption}>{caption}</Text> : null}
      </View>
    </Pressable>
  );
}

/**
 * The names `left` and `right` must match the values of `align`, which picks the style by name.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  control: {
    minWidth: 170,
    minHeight: sizes.touchTarget,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 10,
    borderRadius: sizes.radiusSm,
    backgroundColor: colors.bgPrimary,
  },
  left: { alignSelf: 'flex-start' },
  right: { alignSelf: 'flex-end' },
  texts: { flexShrink: 1 },
  time: { fontSize: fonts.sm, fontWeight: '600', color: colors.text },
  caption: { fontSize: fonts.xs, color: colors.textSecondary },
}));
