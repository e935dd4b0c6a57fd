import { Text, View } from 'react-native';
import { type EstimateDocument, type EstimateItem, getEstimateItems } from '@/api/docs/estimates';
import { ErrorState, Loading } from '@/core/feedback/StateViews';
import { openAddress } from '@/core/screen/addresses';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextLink } from '@/ui/controls/TextLink';
import { Sheet } from '@/ui/sheets/Sheet';
import { deleting, planning, reparsing } from './estimateChanges';
import { estimateItemTitle, ITEMS_FAILED } from './estimateItems';
import { itemFigures, sheetLine } from './estimateTexts';

const MOST_ROWS = 60;

interface EstimateItemsSheetProps {
  estimate: EstimateDocument;
  onClose: () => void;
  reloadList: () => Promise<void>;
}

export function EstimateItemsSheet({ estimate, onClose, reloadList }: EstimateItemsSheetProps) {
  const styles = useStyles();
  const { id, title } = estimate;
  const items = useLoad([id], () => getEstimateItems(id), ITEMS_FAILED);
  const action = useAction();
  const isBusy = action.busy !== undefined;

  const closeAndReload = () => {
    onClose();
    return reloadList();
  };
  const generate = () =>
    action.run({
      ...planning(id),
      ask: {
        title: 'Сформировать план?',
        message: 'По позициям сметы будет создан производственный план с работами.',
        confirmText: 'Сформировать',
      },
      then: (reply) => {
        if (!reply?.plan_id) return closeAndReload();
        // The plan doesn't wait for the list, which is read on the way back anyway.
        onClose();
        return openAddress('/docs/plans/[id]', { id: reply.plan_id });
      },
    });

  const foot = (
    <>
      <SideBySide>
        <PrimaryButton
          title="Сформировать план"
          loading={action.busy === 'plan'}
          disabled={isBusy}
          onPress={generate}
        />
        <PrimaryButton
          title="Разобрать заново"
          variant="secondary"
          loading={action.busy === 'reparse'}
          disabled={isBusy}
          onPress={() => action.run({ ...reparsing(id), then: reloadList })}
        />
      </SideBySide>
      <TextLink
        title="Удалить смету"
        icon="trash-can-outline"
        danger
        disabled={isBusy}
        style={styles.remove}
        onPress={() => action.run({ ...deleting(id, title), then: closeAndReload })}
      />
    </>
  );

  return (
    <Sheet title={title} closeButton="Закрыть позиции" scroll foot={foot} locked={isBusy} onClose={onClose}>
      <TextLine text={sheetLine(estimate)} kind="muted" />
      {items.loading && <Loading />}
      {items.error ? <ErrorState text={items.error} onRetry={items.reload} /> : null}
      {items.data && <Items items={items.data} />}
    </Sheet>
  );
}

function Items({ items }: { items: EstimateItem[] }) {
  const styles = useStyles();
  return (
    <>
      <TextLine text={`Позиции (${items.length})`} kind="strong" />
      {items.length === 0 && <TextLine text="Позиции не распознаны — попробуйте перезапустить разбор." kind="muted" />}
      {items.slice(0, MOST_ROWS).map((item, index) => (
        <View key={item.id ?? index} style={styles.item}>
          <Text style={styles.title} numberOfLines={2}>
            {estimateItemTitle(item)}
          </Text>
          <Text style={styles.figures}>{itemFigures(item)}</Text>
        </View>
      ))}
    </>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  item: { flexDirection: 'row', gap: sizes.gap },
  title: { flex: 1, fontSize: fonts.sm, color: colors.text },
  figures: { maxWidth: '55%', fontSize: fonts.sm, textAlign: 'right', color: colors.textSecondary },
  remove: { alignSelf: 'center' },
}));
