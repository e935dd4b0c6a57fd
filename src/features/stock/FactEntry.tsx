/*
 * Lets the user enter counted quantities line by line, then save them, post the count or cancel
 * it. What is typed lives in a store chosen by the count's id, which the rows share with this
 * component. Saving reads that store, checks it, sends it and hands the server's answer back
 * through `takeSaved`. One `useAction` runs all three operations, so the fields and buttons are
 * locked together while any of them is under way.
 */
import { type ReactElement, useState } from 'react';
import { FlatList, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { cancelInventory, type InventoryCount, postInventory, setInventoryFact } from '@/api/inventory';
import { KeyboardAvoidingView } from '@/core/keyboard';
import { createStyles } from '@/core/theme';
import { useAction } from '@/core/useAction';
import { FieldError } from '@/ui/FieldError';
import { PrimaryButton } from '@/ui/PrimaryButton';
import { FactRow } from './FactRow';
import { factsOf, factText, isWrong, readFacts, takeSaved } from './facts';
import { materialOf } from './inventoryCard';

interface FactEntryProps {
  count: InventoryCount;
  reload: () => Promise<void>;
  footer: ReactElement;
}

/** Takes the counted quantities of a draft, saves them, and posts or cancels the count. */
export function FactEntry({ count, reload, footer }: FactEntryProps) {
  const styles = useStyles();
  // A count without lines is treated as an empty one.
  const { id, lines = [] } = count;
  const facts = factsOf(id);
  // The one part of the store that this component subscribes to. Typing therefore doesn't redraw
  // the whole list through it, while a change of `saves` gives the rows new keys.
  const saves = useStore(facts, (entered) => entered.saves);
  const [error, setError] = useState<string>();
  const action = useAction();
  // Locks everything, whichever action runs; the spinner on each button goes by that action's own
  // key.
  const busy = action.busy !== undefined;

  const save = (key: 'save' | 'post') => {
    // One snapshot is checked, sent and handed to `takeSaved`, so all three work with the same
    // texts.
    const { typed } = facts.getState();
    // The first wrong line stops both saving and posting: its material is named and nothing is
    // sent.
    const wrong = lines.find((line) => isWrong(factText(line, typed)));
    if (wrong) return setError(`Введите число: ${materialOf(wrong)}`);
    return action.run({
      key,
      send: async (org) => {
        // Posting saves first, because `postInventory` gets only the id and would otherwise not
        // learn of what has just been typed. If this call throws, the count isn't posted.
        const saved = await setInventoryFact(org, id, readFacts(lines, typed));
        return key === 'post' ? postInventory(org, id) : saved;
      },
      fail: 'Не удалось сохранить факт',
      showError: setError,
      // After a posting this is the answer of `postInventory`, otherwise that of the save. Without
      // an answer the store is left alone.
      then: (saved) => saved && takeSaved(facts, saved, typed),
    });
  };

  const cancel = () =>
    action.run({
      key: 'cancel',
      send: (org) => cancelInventory(org, id),
      fail: 'Не удалось отменить',
      showError: setError,
      then: () => {
        // The cancelled count is put together here from `count` and the new status, not from the
        // server's answer; `reload` then fetches the current one. The typed texts are read now,
        // when the cancelling has succeeded.
        takeSaved(facts, { ...count, status: 'cancelled' }, facts.getState().typed);
        return reload();
      },
    });

  return (
    <KeyboardAvoidingView behavior="padding" automaticOffset style={styles.fill}>
      {/* Not a list that reuses its rows: the cursor would stay in a field that by then belongs to another line. */}
      <FlatList
        data={lines}
        // After a save each field starts anew with what was saved.
        keyExtractor={(line) => `${line.id} ${saves}`}
        renderItem={({ item }) => (
          <FactRow line={item} facts={facts} locked={busy} onType={() => error && setError(undefined)} />
        )}
        // Each field in sight or near it adds to what a keystroke costs.
        windowSize={3}
        initialNumToRender={12}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
        ListHeaderComponent={<Text style={styles.hint}>Введите фактические количества (пусто — как по учёту):</Text>}
        ListFooterComponent={
          <View style={styles.footer}>
            <PrimaryButton
              title="Отменить инвентаризацию"
              variant="secondary"
              loading={action.busy === 'cancel'}
              disabled={busy}
              onPress={cancel}
            />
            {footer}
          </View>
        }
      />
      <View style={styles.bar}>
        <FieldError text={error} />
        <View style={styles.buttons}>
          <PrimaryButton
            title="Сохранить факт"
            variant="secondary"
            loading={action.busy === 'save'}
            loadingText="Сохраняю…"
            disabled={busy}
            onPress={() => save('save')}
            style={styles.button}
          />
          <PrimaryButton
            title="Провести (создать движения)"
            loading={action.busy === 'post'}
            loadingText="Провожу…"
            disabled={busy}
            onPress={() => save('post')}
            style={styles.button}
          />
        </View>
      </View>
    </KeyboardAvoidingView>
  );
}

/**
 * `bar` stands outside the list, so the error and the two main buttons stay in sight while the
 * lines scroll. `footer` scrolls with them, which puts cancelling at the end of the list.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  fill: { flex: 1 },
  content: { padding: sizes.screenPadding, paddingTop: 4 },
  hint: { marginBottom: 8, fontSize: fonts.sm, color: colors.textSecondary },
  footer: { marginTop: 16, gap: 16 },
  bar: {
    gap: 8,
    paddingHorizontal: sizes.screenPadding,
    paddingVertical: 8,
    borderTopWidth: 1,
    borderTopColor: colors.border,
    backgroundColor: colors.card,
  },
  buttons: { flexDirection: 'row', gap: 10 },
  button: { flex: 1, paddingHorizontal: 8 },
}));
