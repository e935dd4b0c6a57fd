/*
 * Draws a worker's own records on the portal page: days, tool issues, materials and payments. Days
 * and tool issues arrive already loaded through `load`, while the materials and payments tabs read
 * their own lists through the portal's `call`. Without data each tab shows a spinner during
 * loading and nothing afterwards; with data it draws one card per record, or a line of text for an
 * empty list. `SumCard` and `ItemCard` hold the shared card layouts and take texts that the tabs
 * have already formatted.
 */
import { Text, View } from 'react-native';
import type { WorkDay } from '@/api/people/timesheet';
import {
  getWorkerMaterials,
  getWorkerPayments,
  type ToolAnswer,
  WORKER_PAYMENT_LABELS,
  type WorkerToolIssue,
} from '@/api/people/workerPortal';
import { EmptyState, Loading } from '@/core/feedback/StateViews';
import type { Loaded } from '@/core/screen/useLoad';
import { dateRu, kopecks, quantityText } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { useCardStyles } from '@/features/people/reports/cardStyles';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { ListedRecord } from '@/ui/lists/ListedRecord';
import { type Portal, usePortalLoad } from './portal';
import { dayDate, dayLine, daysSummary, paymentsSum } from './workerFigures';

// A tab that couldn't be read stays blank: the error line says why.

export function WorkerTimesheetTab({ load: { data: days, loading } }: { load: Loaded<WorkDay[]> }) {
  // An empty array still counts as data here, so a worker with no days sees the heading with a
  // zero and the empty text, not the spinner.
  const cards = useCardStyles();
  if (!days) return loading && <Loading />;
  // There is no summary when nothing was earned and no day is marked, which includes an empty
  // list, and the sum card is then left out.
  const summary = daysSummary(days);
  return (
    <>
      <Text style={cards.heading} role="heading">{`Мои дни (${days.length})`}</Text>
      {summary && <SumCard caption="Начислено" sum={summary.accrued} line={summary.marked} />}
      {days.map((day) => (
        <View key={day.id ?? day._id ?? dayDate(day)} style={[cards.card, cards.row, cards.apart]}>
          <Text style={cards.title}>{dayDate(day)}</Text>
          <Text style={cards.text}>{dayLine(day)}</Text>
        </View>
      ))}
      {days.length === 0 && <EmptyState text="Записей пока нет" />}
    </>
  );
}

interface ToolsTabProps {
  load: Loaded<WorkerToolIssue[]>;
  /**
   * The tab only passes on which issue was answered and how; sending the answer and refreshing the
   * list is up to the parent. The returned value isn't used here.
   */
  onAnswer: (issue: WorkerToolIssue, response: ToolAnswer) => unknown;
}

export function WorkerToolsTab({ load, onAnswer }: ToolsTabProps) {
  // The whole `load` is kept besides its data because each `ListedRecord` takes it too.
  const { data: issues, loading } = load;
  const cards = useCardStyles();
  if (!issues) return loading && <Loading />;
  return (
    <>
      <Text style={cards.heading} role="heading">{`Выдачи инструмента (${issues.length})`}</Text>
      {issues.map((issue) => (
        <ListedRecord key={issue.id} id={issue.id} load={load}>
          <View style={cards.card}>
            <Text style={cards.title}>{issue.tool_name || 'Инструмент'}</Text>
            {issue.comment ? <Text style={cards.line}>{issue.comment}</Text> : null}
            <View style={cards.row}>
              <PrimaryButton title="Принял" style={cards.grow} onPress={() => onAnswer(issue, 'accepted')} />
              <PrimaryButton
                title="Отказ"
                variant="secondary"
                style={cards.grow}
                onPress={() => onAnswer(issue, 'declined')}
              />
            </View>
          </View>
        </ListedRecord>
      ))}
      {issues.length === 0 && <EmptyState text="Выдач пока нет" />}
    </>
  );
}

/**
 * `portal` serves twice: it gives the two lines on which `usePortalLoad` reports, and the `call`
 * that adds the link and the token to the request. A 401 therefore first runs the page's refusal
 * handler, and is then thrown on so that the error line gets its text.
 */
export function WorkerMaterialsTab({ portal }: { portal: Portal }) {
  const cards = useCardStyles();
  const { data, loading } = usePortalLoad(
    portal,
    () => portal.call(getWorkerMaterials),
    'Не удалось загрузить материалы',
  );
  if (!data) return loading && <Loading />;
  // This must follow the check for missing data: an empty list is an answer that was read, while
  // no data means loading or a failure.
  if (data.length === 0) {
    return <EmptyState text="Материалов пока нет. Здесь появятся выдачи со склада, где получателем указаны вы." />;
  }
  // The default turns a missing `quantity` into null, so one comparison covers both cases and a
  // quantity of 0 is still shown. A missing date or object gives an empty entry, which is left out
  // of the card.
  return (
    <>
      <Text style={cards.heading} role="heading">{`Получено позиций: ${data.length}`}</Text>
      {data.map(({ id, material_title, quantity = null, unit, movement_date, work_object_title, comment }) => (
        <ItemCard
          key={id}
          icon="package-variant-closed"
          title={material_title}
          lines={[
            joinParts([quantity !== null && quantityText(quantity, unit), movement_date && dateRu(movement_date)]),
            work_object_title && `Объект: ${work_object_title}`,
          ]}
          comment={comment}
        />
      ))}
    </>
  );
}

/**
 * Lists the payments of every status, though the card above them adds up just the accepted and the
 * waiting ones. A rejected payment is thus seen in the list but not in the sums.
 */
export function WorkerPaymentsTab({ portal }: { portal: Portal }) {
  const { data, loading } = usePortalLoad(portal, () => portal.call(getWorkerPayments), 'Не удалось загрузить выплаты');
  if (!data) return loading && <Loading />;
  if (data.length === 0) {
    return <EmptyState text="Выплат пока нет. Здесь появятся выплаты, где вас указали получателем." />;
  }
  // With accepted 150000, waiting 50000 and rejected 20000 this is 50000. When it is 0, the `line`
  // below becomes false and the card shows the paid sum alone.
  const waiting = paymentsSum(data, 'waiting');
  return (
    <>
      <SumCard
        caption="Выплачено"
        sum={kopecks(paymentsSum(data, 'accepted'))}
        line={waiting > 0 && `На согласовании: ${kopecks(waiting)}`}
      />
      {data.map(({ id, amount, transaction_date: date, status, category, comment }) => (
        <ItemCard
          key={id}
          icon="cash"
          title={kopecks(amount ?? 0)}
          lines={[joinParts([date && dateRu(date), labelOf(WORKER_PAYMENT_LABELS, status, ''), category])]}
          comment={comment}
        />
      ))}
    </>
  );
}

/**
 * Takes `sum` as finished text because its callers format differently: days come with a rouble
 * text from `daysSummary`, payments go through `kopecks`. A false or empty `line` adds no text
 * element.
 */
function SumCard({ caption, sum, line }: { caption: string; sum: string; line: string | false }) {
  const cards = useCardStyles();
  const styles = useStyles();
  return (
    <View style={cards.card}>
      <Text style={cards.line}>{caption}</Text>
      <Text style={styles.sum}>{sum}</Text>
      {line ? <Text style={cards.line}>{line}</Text> : null}
    </View>
  );
}

interface ItemCardProps {
  icon: IconName;
  title?: string | null;
  /**
   * Empty entries are allowed and dropped before drawing, so callers can write conditions inline.
   * The remaining texts serve as React keys, so the lines of one card must differ.
   */
  lines: (string | null | undefined)[];
  comment?: string | null;
}

/**
 * Title and comment are cut after two lines each, while `lines` wrap freely. An empty comment
 * takes no space.
 */
function ItemCard({ icon, title, lines, comment }: ItemCardProps) {
  const cards = useCardStyles();
  const { colors } = useTheme();
  return (
    <View style={[cards.card, cards.row, cards.stack]}>
      <Icon name={icon} size={24} color={colors.link} />
      <View style={cards.grow}>
        <Text style={cards.title} numberOfLines={2}>
          {title}
        </Text>
        {lines.filter(Boolean).map((line) => (
          <Text key={line} style={cards.line}>
            {line}
          </Text>
        ))}
        {comment ? (
          <Text style={cards.line} numberOfLines={2}>
            {comment}
          </Text>
        ) : null}
      </View>
    </View>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  sum: { fontSize: fonts.xxl, fontWeight: '700', color: colors.text },
}));
