/*
 * Lists the queued writes that need the user's decision, grouped by what went wrong, and lets them
 * delete a write or, if it got no answer, send it again. Each write is matched to one of three
 * text sets, which supply the title, hint and deletion warning. Both operations run through a
 * single useAction, whose busy value disables the buttons and locks the sheet. Once the list is
 * empty and nothing is running, the sheet closes itself.
 */
import { useEffect } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { discard, getUndecided, type QueuedRequest, sendAgain } from '@/core/queue/offlineQueue';
import { useWrites } from '@/core/queue/useWrites';
import { lookAgain } from '@/core/screen/outdated';
import { useAction } from '@/core/screen/useAction';
import { dateTimeRu } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { Sheet } from '@/ui/sheets/Sheet';
import { describeWrite } from './describeWrite';

/**
 * The three text sets also serve as the identity of their group: writes are compared with them by
 * reference, so textsOf must return these very objects and not copies.
 */
const UNANSWERED = {
  title: 'Сервер не ответил',
  hint: 'Эти изменения могли сохраниться. Проверьте: если запись уже есть, удалите изменение, иначе отправьте его ещё раз.',
  removal: 'Оно больше не отправится. Если сервер уже сохранил запись, она останется.',
};
const REFUSED = {
  title: 'Сервер отклонил',
  hint: 'Эти изменения не сохранены и больше не отправятся. Если они нужны, внесите их заново.',
  removal: 'Сервер его не сохранил. Оно исчезнет и из этого списка.',
};
/**
 * Shares the deletion warning of UNANSWERED, so rewording that one changes both groups.
 */
const FAILING = {
  title: 'Не удаётся отправить',
  hint: 'Эти изменения пока не ушли. Попытки продолжатся, пока вы не удалите изменение.',
  removal: UNANSWERED.removal,
};

/**
 * A refusal takes precedence: a write that has one counts as refused even if isUnanswered is set,
 * and a write with neither is still failing to go out.
 */
function textsOf({ refusal, isUnanswered }: QueuedRequest) {
  if (refusal) return REFUSED;
  return isUnanswered ? UNANSWERED : FAILING;
}

/** The changes that didn't get through, or may not have: only their user can find out, and decide. */
export function UnansweredSheet({ onClose }: { onClose: () => void }) {
  const styles = useStyles();
  const writes = useWrites(getUndecided);
  const action = useAction();
  // The busy value is undefined when idle. While one write is being handled, the buttons of all
  // rows are disabled, so two decisions can't overlap.
  const busy = action.busy !== undefined;
  useEffect(lookAgain, []);
  // What waits may also get through by itself while the sheet is open.
  const isDecided = writes.length === 0 && !busy;
  // Waits for the running action to end even when the list is already empty, so the sheet doesn't
  // vanish in the middle of a request.
  useEffect(() => {
    if (isDecided) onClose();
  }, [isDecided, onClose]);

  // The order of this array is the order of the groups on screen, and a group without writes is
  // left out.
  const groups = [UNANSWERED, REFUSED, FAILING].filter((texts) => writes.some((write) => textsOf(write) === texts));
  // With several groups the sheet has a general title and each group its own heading. With a
  // single group its title moves to the sheet and the heading gets false instead of a text.
  const isMixed = groups.length > 1;

  // The write's id is the key of the action, which lets its row recognise itself in action.busy
  // and show the loading text on its own button.
  const resend = (id: string) => action.run({ key: id, send: () => sendAgain(id), fail: 'Не удалось отправить' });

  // The message depends on the write's group, because deleting an unanswered write may leave a
  // saved record on the server while a refused one left none. No key is given, so no resend button
  // shows itself as loading.
  const remove = (write: QueuedRequest) =>
    action.run({
      ask: {
        title: 'Удалить изменение?',
        message: textsOf(write).removal,
        confirmText: 'Удалить',
        destructive: true,
      },
      send: () => discard(write.id),
      fail: 'Не удалось удалить',
    });

  // Resending is offered for unanswered writes alone: the hints say that refused ones have to be
  // entered anew and that failing ones are still being retried.
  const row = (write: QueuedRequest) => {
    const { kind, details } = describeWrite(write);
    return (
      <View key={write.id} style={styles.write}>
        <TextLine text={kind} kind="strong" />
        {details ? <Text style={styles.details}>{details}</Text> : null}
        {write.refusal ? <Text style={styles.reason}>Причина: {write.refusal}</Text> : null}
        <Text style={styles.hint}>Внесено {dateTimeRu(new Date(write.ts))}</Text>
        <View style={styles.buttons}>
          <PrimaryButton title="Удалить" variant="secondary" disabled={busy} onPress={() => remove(write)} />
          {textsOf(write) === UNANSWERED && (
            <PrimaryButton
              title="Отправить ещё раз"
              loading={action.busy === write.id}
              loadingText="Отправляем…"
              disabled={busy}
              onPress={() => resend(write.id)}
              style={styles.resend}
            />
          )}
        </View>
      </View>
    );
  };

  // There may be no group left for a moment, while an action finishes or before the closing effect
  // runs; the title then falls back to that of UNANSWERED.
  return (
    <Sheet title={isMixed ? 'Изменения не дошли' : (groups[0] ?? UNANSWERED).title} onClose={onClose} locked={busy}>
      <ScrollView style={styles.scroller} contentContainerStyle={styles.list}>
        {groups.map((texts) => (
          <View key={texts.title} style={styles.list}>
            <TextLine kind="heading" text={isMixed && texts.title} />
            <Text style={styles.hint}>{texts.hint}</Text>
            {writes.filter((write) => textsOf(write) === texts).map(row)}
          </View>
        ))}
      </ScrollView>
      <PrimaryButton
        title="Решить позже"
        variant="secondary"
        wayOut
        disabled={busy}
        onPress={onClose}
        style={styles.later}
      />
    </Sheet>
  );
}

/**
 * The scroller is as tall as its list but may shrink, so a long list scrolls while the button
 * below it stays in view.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  scroller: { flexGrow: 0, flexShrink: 1 },
  list: { gap: sizes.gap },
  hint: { fontSize: fonts.sm, color: colors.textSecondary },
  write: { gap: 4, paddingTop: sizes.gap, borderTopWidth: 1, borderTopColor: colors.border },
  details: { fontSize: fonts.md, color: colors.text },
  reason: { fontSize: fonts.md, color: colors.danger },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, marginTop: 6 },
  resend: { flexGrow: 1 },
  later: { marginTop: 16 },
}));
