import * as Network from 'expo-network';
import { useEffect, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { flushQueue, getPendingCount, getUnanswered, onQueueChange } from '@/core/queue/offlineQueue';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { UnansweredSheet } from './UnansweredSheet';

const SEND_EVERY_MS = 20_000;

function captionOf(online: boolean, waiting: number) {
  if (online) return `Ждут отправки: ${waiting}`;
  return waiting ? `Нет сети · изменений в очереди: ${waiting}` : 'Нет сети — изменения сохранятся и уйдут при связи';
}

const send = () => void flushQueue().catch(() => {});

/** Says how many changes wait for a connection, and sends them: when it returns, every 20 s, and on its button. */
export function OfflineBanner() {
  const styles = useStyles();
  const { colors } = useTheme();
  const [online, setOnline] = useState(true);
  const [waiting, setWaiting] = useState(getPendingCount);
  const [sending, setSending] = useState(false);
  const [deciding, setDeciding] = useState(false);

  useEffect(() => {
    const report = ({ isConnected }: Network.NetworkState) => {
      setOnline(isConnected !== false);
      if (isConnected !== false) send();
    };
    const stopCounting = onQueueChange(setWaiting);
    const network = Network.addNetworkStateListener(report);
    void Network.getNetworkStateAsync().then(report, () => {});
    const timer = setInterval(() => {
      setWaiting(getPendingCount());
      if (getPendingCount() > 0) send();
    }, SEND_EVERY_MS);
    return () => {
      stopCounting();
      network.remove();
      clearInterval(timer);
    };
  }, []);

  if (online && waiting === 0 && !deciding) return null;

  const sendNow = async () => {
    setSending(true);
    await flushQueue({ atOnce: true }).catch(() => {});
    setSending(false);
    setDeciding(getUnanswered().length > 0);
  };

  return (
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
      {deciding && <UnansweredSheet onClose={() => setDeciding(false)} />}
    </View>
  );
}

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
