import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { getUnanswered, removeFromQueue, sendAgain } from '@/core/queue/offlineQueue';
import { useAction } from '@/core/screen/useAction';
import { dateTimeRu } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { Sheet } from '@/ui/sheets/Sheet';
import { describeWrite } from './describeWrite';

/** The changes that the server may or may not have made: only their user can find out, and decide. */
export function UnansweredSheet({ onClose }: { onClose: () => void }) {
  const styles = useStyles();
  const [writes, setWrites] = useState(getUnanswered);
  const action = useAction();
  const busy = action.busy !== undefined;

  const showRest = () => {
    const rest = getUnanswered();
    if (rest.length) setWrites(rest);
    else onClose();
  };

  const resend = (id: string) =>
    action.run({ key: id, send: () => sendAgain(id), fail: 'Не удалось отправить', then: showRest });

  const remove = (id: string) =>
    action.run({
      ask: {
        title: 'Удалить изменение?',
        message: 'Оно больше не отправится. Если сервер уже сохранил запись, она останется.',
        confirmText: 'Удалить',
        destructive: true,
      },
      send: () => removeFromQueue(id),
      fail: 'Не удалось удалить',
      then: showRest,
    });

  return (
    <Sheet title="Сервер не ответил" onClose={onClose} locked={busy}>
      <ScrollView style={styles.scroller} contentContainerStyle={styles.list}>
        <Text style={styles.hint}>
          Эти изменения могли сохраниться. Проверьте: если запись уже есть, удалите изменение, иначе отправьте его ещё
          раз.
        </Text>
        {writes.map((write) => {
          const { kind, details } = describeWrite(write);
          return (
            <View key={write.id} style={styles.write}>
              <TextLine text={kind} kind="strong" />
              {details ? <Text style={styles.details}>{details}</Text> : null}
              <Text style={styles.hint}>Внесено {dateTimeRu(new Date(write.ts))}</Text>
              <View style={styles.buttons}>
                <PrimaryButton title="Удалить" variant="secondary" disabled={busy} onPress={() => remove(write.id)} />
                <PrimaryButton
                  title="Отправить ещё раз"
                  loading={action.busy === write.id}
                  loadingText="Отправляем…"
                  disabled={busy}
                  onPress={() => resend(write.id)}
                  style={styles.resend}
                />
              </View>
            </View>
          );
        })}
      </ScrollView>
      <PrimaryButton title="Решить позже" variant="secondary" disabled={busy} onPress={onClose} style={styles.later} />
    </Sheet>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  scroller: { flexGrow: 0, flexShrink: 1 },
  list: { gap: sizes.gap },
  hint: { fontSize: fonts.sm, color: colors.textSecondary },
  write: { gap: 4, paddingTop: sizes.gap, borderTopWidth: 1, borderTopColor: colors.border },
  details: { fontSize: fonts.md, color: colors.text },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, marginTop: 6 },
  resend: { flexGrow: 1 },
  later: { marginTop: 16 },
}));
