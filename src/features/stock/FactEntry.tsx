import { type ReactElement, useState } from 'react';
import { Text, View } from 'react-native';
import { createStore } from 'zustand';
import { cancelInventory, type InventoryCount, postInventory, setInventoryFact } from '@/api/inventory';
import { createStyles } from '@/core/theme';
import { useAction } from '@/core/useAction';
import { DataList } from '@/ui/DataList';
import { FieldError } from '@/ui/FieldError';
import { PrimaryButton } from '@/ui/PrimaryButton';
import { FactRow } from './FactRow';
import { type FactTexts, factTexts, isWrong, readFacts } from './facts';
import { materialOf } from './inventoryCard';

interface FactEntryProps {
  count: InventoryCount;
  onSaved: (count: InventoryCount) => void;
  onCancelled: () => Promise<void>;
  footer: ReactElement;
}

/** Takes the counted quantities of a draft, saves them, and posts or cancels the count. */
export function FactEntry({ count, onSaved, onCancelled, footer }: FactEntryProps) {
  const styles = useStyles();
  const { id, lines = [] } = count;
  // Outside React's state: a keystroke draws its own row anew, not a thousand.
  const [texts] = useState(() => createStore<FactTexts>(() => factTexts(lines)));
  const [error, setError] = useState<string>();
  const action = useAction();
  const busy = action.busy !== undefined;

  const save = (key: 'save' | 'post') => {
    const typed = texts.getState();
    const wrong = lines.find((line) => isWrong(typed[line.id]));
    if (wrong) return setError(`Введите число: ${materialOf(wrong)}`);
    return action.run({
      key,
      send: async (org) => {
        const saved = await setInventoryFact(org, id, readFacts(lines, typed));
        return key === 'post' ? postInventory(org, id) : saved;
      },
      fail: 'Не удалось сохранить факт',
      showError: setError,
      then: (saved) => {
        if (!saved) return;
        texts.setState(factTexts(saved.lines ?? []), true);
        onSaved(saved);
      },
    });
  };

  const cancel = () =>
    action.run({
      key: 'cancel',
      send: (org) => cancelInventory(org, id),
      fail: 'Не удалось отменить',
      showError: setError,
      then: onCancelled,
    });

  return (
    <>
      <DataList
        data={lines}
        keyExtractor={(line) => line.id}
        renderItem={(line) => <FactRow line={line} texts={texts} locked={busy} />}
        expandable={false}
        header={<Text style={styles.hint}>Введите фактические количества (пусто — как по учёту):</Text>}
        footer={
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
    </>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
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
