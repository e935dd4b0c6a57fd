/*
 * Shows a strip while the network is gone or changes wait, and a second one while there are
 * changes the server refused. Both counts follow the offline queue, and the network state comes
 * from the system's reports. Sending by hand runs the queue at once and, if some changes then need
 * a decision, opens the same sheet that the second strip opens.
 */
import * as Network from 'expo-network';
import { useEffect, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { flushQueue, getQueue, getRefused, getUndecided } from '@/core/queue/offlineQueue';
import { useWrites } from '@/core/queue/useWrites';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { UnansweredSheet } from './UnansweredSheet';

/**
 * Offline with an empty queue there is no number to give, so the text says instead that changes
 * will be kept and sent later.
 */
function captionOf(online: boolean, waiting: number) {
  if (online) return `Ждут отправки: ${waiting}`;
  return waiting ? `Нет сети · изменений в очереди: ${waiting}` : 'Нет сети — изменения сохранятся и уйдут при связи';
}

/** Says how many changes wait for a connection; its button sends them ahead of their time. */
export function OfflineBanner() {
  const styles = useStyles();
  const { colors } = useTheme();
  // Taken as online until the first report, so that the offline strip doesn't flash at the start.
  const [online, setOnline] = useState(true);
  const waiting = useWrites(getQueue).length;
  const refused = useWrites(getRefused).length;
  // Changes the button's caption while a run started here is under way.
  const [sending, setSending] = useState(false);
  // Shared by both strips, so there is one sheet at most.
  const [deciding, setDeciding] = useState(false);

  useEffect(() => {
    // Only an explicit false counts as offline; an unknown state is treated as connected.
    const report = ({ isConnected }: Network.NetworkState) => setOnline(isConnected !== false);
    const network = Network.addNetworkStateListener(report);
    // The listener tells of changes, so the present state has to be asked for once. If that fails,
    // the state stays as it was.
    void Network.getNetworkStateAsync().then(report, () => {});
    return () => network.remove();
  }, []);

  const sendNow = async () => {
    setSending(true);
    // A failed run is swallowed so that the lines after it still reset the caption and look for
    // changes to decide on.
    await flushQueue({ atOnce: true }).catch(() => {});
    setSending(false);
    // Read after the run, since only then is it known which changes couldn't be sent without
    // asking.
    setDeciding(getUndecided().length > 0);
  };

  const state = (
    <View style={[styles.banner, !online && styles.offline]}>
      <Icon name={online ? 'cloud-upload-outline' : 'cloud-off-outline'} color={colors.text} />
      <Text style={styles.text} numberOfLines={2} aria-live="polite">
        {captionOf(online, waiting)}
      </Text>
      {waiting > 0 && (
        <Pressable
          style={styles.button}
          role="button"
          accessibilityLabel="Отправить изменения сейчас"
          onPress={sendNow}
        >
          <Text style={styles.buttonText}>{sending ? 'Отправляем…' : 'Отправить'}</Text>
        </Pressable>
      )}
    </View>
  );
  // The strips are independent: a refused change no longer waits, so the second can show while
  // online with an empty queue.
  return (
    <>
      {(!online || waiting > 0) && state}
      {refused > 0 && (
        <View style={styles.banner}>
          <Icon name="cloud-alert-outline" color={colors.danger} />
          <Text style={styles.text} numberOfLines={2} aria-live="polite">
            Отклонено сервером: {refused}
          </Text>
          <Pressable
            {...tapsOnce}
            style={styles.button}
            role="button"
            accessibilityLabel="Показать отклонённые изменения"
            onPress={() => setDeciding(true)}
          >
            <Text style={styles.buttonText}>Показать</Text>
          </Pressable>
        </View>
      )}
      {deciding && <UnansweredSheet onClose={() => setDeciding(false)} />}
    </>
  );
}

/**
 * The offline colour is laid over the banner's own background, so the strip keeps its size when
 * the network comes or goes.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: sizes.touchTarget,
    paddingHorizontal: sizes.screenPadding,
    borderBottomWidth: 1,
    borderBottomColor: colors.border,
    backgroundColor: colors.bgSecondary,
  },
  offline: { backgroundColor: colors.taskNew },
  text: { flex: 1, fontSize: fonts.sm, color: colors.text },
  button: { minHeight: sizes.touchTarget, justifyContent: 'center' },
  buttonText: { fontSize: fonts.sm, fontWeight: '600', color: colors.link },
}));
