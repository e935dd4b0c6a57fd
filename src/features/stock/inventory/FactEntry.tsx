/*
 * Edits the counted quantities of a draft and saves, posts or cancels it. Typed text and the name
 * of the running step live in a store obtained by the count's id; rows write the text, and this
 * component subscribes to the step alone, so typing doesn't redraw the list. The three commands go
 * through `run`, which locks the store, sends the change and unlocks it again. Saved results go
 * back to the store through `takeSaved`.
 */
import type { ReactElement, ReactNode } from 'react';
import { FlatList, Text, View } from 'react-native';
import { useStore } from 'zustand';
import type { Id } from '@/api/common/types';
import {
  cancelInventory,
  getInventory,
  type InventoryCount,
  postInventory,
  setInventoryFact,
} from '@/api/stock/inventory';
import { asShown } from '@/core/screen/asShown';
import { type Change, useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FactRow } from './FactRow';
import { factsOf, factsSeen, factText, isWrong, readFacts, takeSaved } from './facts';
import { materialOf } from './inventoryCard';

interface FactEntryProps {
  /**
   * The count as drawn now; `load` is the loader it came from, needed for posting and for reading
   * it again after a cancel.
   */
  count: InventoryCount;
  load: Loaded<InventoryCount>;
  showError: (text?: string) => void;
  onType: () => void;
  /** What went wrong last. */
  notice: ReactNode;
  footer: ReactElement;
}

/** Takes the counted quantities of a draft, saves them, and posts or cancels the count. */
export function FactEntry({ count, load, showError, onType, notice, footer }: FactEntryProps) {
  const styles = useStyles();
  const { id, lines = [] } = count;
  const facts = factsOf(id);
  // Names the running step or is undefined. The name decides which button spins, while `busy`
  // locks the fields and the three buttons.
  const step = useStore(facts, (entered) => entered.busy);
  const action = useAction();
  const busy = step !== undefined;

  /** The lock stands with the facts: a card that is opened anew meanwhile is locked as well. */
  async function run<T>(busy: string, change: Change<T>) {
    // Reads the store and not the rendered `busy`, which is still old when a second press comes
    // before the next draw. Inside `run`, `busy` is the step's name and hides the outer boolean.
    if (facts.getState().busy) return;
    facts.setState({ busy });
    // `finally` lifts the lock after a failure as well; otherwise the count would stay locked for
    // as long as its store lives.
    await action.run({ ...change, showError }).finally(() => facts.setState({ busy: undefined }));
  }

  const save = (key: 'save' | 'post') => {
    // One snapshot serves the check, the request and `takeSaved`, so what is marked as saved is
    // the text that was sent.
    const { typed } = facts.getState();
    // Stops at the first line that isn't a number, before the lock is set and before anything is
    // sent. The message names the material, as its row may be far out of sight.
    const wrong = lines.find((line) => isWrong(factText(line, typed)));
    if (wrong) return showError(`Введите число: ${materialOf(wrong)}`);
    const saveFacts = async (org: Id, counted: InventoryCount) =>
      takeSaved(facts, await setInventoryFact(org, id, readFacts(counted.lines ?? [], typed)), typed);
    // Others may count here as well. What they have saved meanwhile stays, and is posted once it has been seen.
    const postFacts = async (org: Id) => {
      // The facts must be saved before posting, which sends no quantities of its own. If saving
      // throws, posting is not reached; if posting throws, the facts are already saved and stored
      // as such.
      await saveFacts(org, count);
      takeSaved(facts, await postInventory(org, id), typed);
    };
    // A plain save reads the count afresh and lays the typed text over its lines, so it isn't
    // built on facts that have since changed. Posting works from the count on screen instead.
    return run(key, {
      send: async (org) =>
        key === 'save'
          ? saveFacts(org, await getInventory(org, id))
          : asShown(load, factsSeen(typed), () => postFacts(org)),
      fail: 'Не удалось сохранить факт',
    });
  };

  const cancel = () =>
    run('cancel', {
      send: (org) => cancelInventory(org, id),
      fail: 'Не удалось отменить',
      then: () => {
        // Puts the cancelled status into the store at once, before the reload brings the count
        // from the server.
        takeSaved(facts, { ...count, status: 'cancelled' }, facts.getState().typed);
        return load.reload();
      },
    });

  return (
    <View style={styles.fill}>
      {/* Not a list that reuses its rows: the cursor would stay in a field that by then belongs to another line. */}
      <FlatList
        data={lines}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <FactRow line={item} facts={facts} locked={busy} onType={onType} />}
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
              loading={step === 'cancel'}
              disabled={busy}
              onPress={cancel}
            />
            {footer}
          </View>
        }
      />
      <View style={styles.bar}>
        {notice}
        <View style={styles.buttons}>
          <PrimaryButton
            title="Сохранить факт"
            variant="secondary"
            loading={step === 'save'}
            disabled={busy}
            onPress={() => save('save')}
            style={styles.button}
          />
          <PrimaryButton
            title="Провести (создать движения)"
            loading={step === 'post'}
            disabled={busy}
            onPress={() => save('post')}
            style={styles.button}
          />
        </View>
      </View>
    </View>
  );
}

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
