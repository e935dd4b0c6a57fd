import type { ReactElement, ReactNode } from 'react';
import { FlatList, Text, View } from 'react-native';
import { useStore } from 'zustand';
import {
  cancelInventory,
  getInventory,
  type InventoryCount,
  postInventory,
  setInventoryFact,
} from '@/api/stock/inventory';
import { type Change, useAction } from '@/core/screen/useAction';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FactRow } from './FactRow';
import { factsOf, factText, isWrong, readFacts, takeSaved } from './facts';
import { materialOf } from './inventoryCard';

interface FactEntryProps {
  count: InventoryCount;
  reload: () => Promise<void>;
  showError: (text?: string) => void;
  onType: () => void;
  /** What went wrong last. */
  notice: ReactNode;
  footer: ReactElement;
}

/** Takes the counted quantities of a draft, saves them, and posts or cancels the count. */
export function FactEntry({ count, reload, showError, onType, notice, footer }: FactEntryProps) {
  const styles = useStyles();
  const { id, lines = [] } = count;
  const facts = factsOf(id);
  const step = useStore(facts, (entered) => entered.busy);
  const action = useAction();
  const busy = step !== undefined;

  /** The lock stands with the facts: a card that is opened anew meanwhile is locked as well. */
  async function run<T>(busy: string, change: Change<T>) {
    if (facts.getState().busy) return;
    facts.setState({ busy });
    const fail = (text?: string) => {
      showError(text);
      // It may have been carried out all the same, or somebody else has closed the count.
      if (text) void reload();
    };
    await action.run({ ...change, showError: fail }).finally(() => facts.setState({ busy: undefined }));
  }

  const save = (key: 'save' | 'post') => {
    const { typed } = facts.getState();
    const wrong = lines.find((line) => isWrong(factText(line, typed)));
    if (wrong) return showError(`Введите число: ${materialOf(wrong)}`);
    return run(key, {
      send: async (org) => {
        // Others may count here as well: what they have saved meanwhile stays.
        const newest = await getInventory(org, id);
        takeSaved(facts, await setInventoryFact(org, id, readFacts(newest.lines ?? [], typed)), typed);
        if (key === 'post') takeSaved(facts, await postInventory(org, id), typed);
      },
      fail: 'Не удалось сохранить факт',
    });
  };

  const cancel = () =>
    run('cancel', {
      send: (org) => cancelInventory(org, id),
      fail: 'Не удалось отменить',
      then: () => {
        takeSaved(facts, { ...count, status: 'cancelled' }, facts.getState().typed);
        return reload();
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
            loadingText="Сохраняю…"
            disabled={busy}
            onPress={() => save('save')}
            style={styles.button}
          />
          <PrimaryButton
            title="Провести (создать движения)"
            loading={step === 'post'}
            loadingText="Провожу…"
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
