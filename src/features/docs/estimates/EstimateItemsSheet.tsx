/*
 * Shows an estimate's items in a sheet over the list, with buttons to plan, reparse or delete. The
 * estimate itself comes from the parent's list, so a reload there is what brings a new status here
 * and, once parsing is over, starts the reading of the items. One shared action runs the three
 * commands: while it is busy the sheet is locked and its buttons are disabled. Planning first
 * compares what was shown with what the server holds.
 */
import { Text, View } from 'react-native';
import {
  type EstimateDocument,
  type EstimateItem,
  generatePlanFromEstimate,
  getEstimate,
  getEstimateItems,
} from '@/api/docs/estimates';
import { ErrorState, Loading } from '@/core/feedback/StateViews';
import { openAddress } from '@/core/screen/addresses';
import { asShown, rowAsShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { type Loaded, useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextLink } from '@/ui/controls/TextLink';
import { Sheet } from '@/ui/sheets/Sheet';
import { deleting, PLANNING, reparsing } from './estimateChanges';
import { estimateItemTitle, ITEMS_FAILED } from './estimateItems';
import { itemFigures, sheetLine } from './estimateTexts';

/**
 * Limits the rows drawn, not the count: 75 items give the heading 'Позиции (75)' above 60 rows.
 */
const MOST_ROWS = 60;

/**
 * The same two texts that a row shows, so a change the user could notice counts as a difference.
 * It covers the items past the drawn rows too.
 */
const itemsSeen = (items: EstimateItem[]) => items.map((item) => [estimateItemTitle(item), itemFigures(item)]);

interface EstimateItemsSheetProps {
  estimate: EstimateDocument;
  onClose: () => void;
  /**
   * Called once a new parse has been started. The sheet stays open, and the parent has to reload
   * its list for the new status to arrive.
   */
  onReparsed: () => Promise<void>;
  /** The list that it stands in. */
  estimates: Loaded<EstimateDocument[]>;
}

export function EstimateItemsSheet({ estimate, onClose, onReparsed, estimates }: EstimateItemsSheetProps) {
  const styles = useStyles();
  const { id, title } = estimate;
  // Taken from the list's row, not from a reading of its own. When the row leaves `parsing`, the
  // items' load below becomes enabled.
  const isParsing = estimate.status === 'parsing';
  // Those read last stay until a new parse is done.
  const items = useLoad([], () => getEstimateItems(id), ITEMS_FAILED, {
    about: id,
    enabled: !isParsing,
  });
  const action = useAction();
  const isBusy = action.busy !== undefined;

  // The sheet closes at once, without waiting for the list; the promise of the reload goes back to
  // the action.
  const closeAndReload = () => {
    onClose();
    return estimates.reload();
  };
  const generatePlan = () => generatePlanFromEstimate(id);
  // Two comparisons stand before the request: the estimate's line against a fresh reading, then
  // the items. The second is nested in the first, so a changed estimate is noticed before its
  // items are looked at.
  const generate = () =>
    action.run({
      ...PLANNING,
      ask: {
        title: 'Сформировать план?',
        message: 'По позициям сметы будет создан производственный план с работами.',
        confirmText: 'Сформировать',
      },
      // While it is parsed there are no items to compare, and the server refuses the plan.
      send: (org) =>
        rowAsShown(org, { row: estimate, seen: sheetLine, list: estimates, read: () => getEstimate(id) }, () =>
          isParsing ? generatePlan() : asShown(items, itemsSeen, generatePlan),
        ),
      then: (reply, lead) => {
        const plan = reply?.plan_id;
        // No plan to open means that the user stays on the list, which therefore has to be read
        // again here.
        if (!plan) return closeAndReload();
        // The plan doesn't wait for the list, which is read on the way back anyway.
        onClose();
        return lead.on(() => openAddress('/docs/plans/[id]', { id: plan }));
      },
    });

  // After a reparse the estimate still exists, so the sheet stays and `onReparsed` follows it.
  // After a deletion the sheet closes and the list is read anew.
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
          onPress={() => action.run({ ...reparsing(id), then: onReparsed })}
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

/**
 * Drawn once the items are there, so an empty list means that nothing was recognized, not that the
 * reading is still under way. The index serves as the key for an item without an id.
 */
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
