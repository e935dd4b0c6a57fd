import { ScrollView, Text, View } from 'react-native';
import type { Id } from '@/api/common/types';
import {
  getReconciliation,
  KIND_LABELS,
  type ReconciliationItem,
  type ReconciliationReport,
  VERDICT_LABELS,
} from '@/api/money/reconciliation';
import { useLoad } from '@/core/screen/useLoad';
import { detailFromError } from '@/core/server/errors';
import { money } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';

const FAILED = 'Не удалось выполнить сверку';

/** A failure takes the place of the report: an earlier "all is well" must not pass for the answer. */
const check = (org: Id): Promise<{ report?: ReconciliationReport; error?: string }> =>
  getReconciliation(org).then(
    (report) => ({ report }),
    (failure) => ({ error: detailFromError(failure, FAILED) }),
  );

const verdictText = ({ verdict, age_days, amount }: ReconciliationItem) =>
  joinParts([
    labelOf(VERDICT_LABELS, verdict),
    typeof age_days === 'number' && `${age_days} дн.`,
    isGiven(amount) && money(amount),
  ]);

/** The documents whose entry in the ledger is missing, failed or overdue. */
export function ReconciliationScreen() {
  const styles = useStyles();
  const { data, loading, refreshing, reload } = useLoad([], check, FAILED);
  const busy = loading || refreshing;
  return (
    <PageShell title="Сверка проводок" backTo="/money" backLabel="Деньги" maxWidth={900}>
      <ScrollView contentContainerStyle={styles.page}>
        <PrimaryButton title="Обновить" variant="secondary" loading={busy} onPress={reload} />
        <FieldError text={busy ? undefined : data?.error} />
        {data?.report && <Report report={data.report} />}
      </ScrollView>
    </PageShell>
  );
}

function Report({ report }: { report: ReconciliationReport }) {
  const { checked, problems, date_from, date_to, waiting_days_limit, items } = report;
  const styles = useStyles();
  const wrong = (items ?? []).filter(({ verdict }) => verdict !== 'ok');
  return (
    <>
      <Text style={styles.bold}>{`Проверено документов: ${checked} · проблем: ${problems}`}</Text>
      <Text style={styles.small}>
        {`Период ${date_from} — ${date_to}; «на согласовании» дольше ${waiting_days_limit} дней считается проблемой.`}
      </Text>
      {wrong.map((item) => (
        <View key={`${item.kind} ${item.document_id}`} style={styles.card}>
          <Text style={styles.bold}>{joinParts([labelOf(KIND_LABELS, item.kind), item.number])}</Text>
          <Text style={styles.verdict}>{verdictText(item)}</Text>
        </View>
      ))}
      {wrong.length === 0 && <Text style={styles.small}>Проблемных проводок нет — документы и ledger сходятся.</Text>}
    </>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  page: { gap: 10, padding: sizes.screenPadding },
  bold: { fontSize: fonts.md, fontWeight: '700', color: colors.text },
  small: { fontSize: fonts.sm, color: colors.textSecondary },
  verdict: { fontSize: fonts.sm, color: colors.danger },
  card: {
    gap: 4,
    padding: sizes.gap,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: sizes.radiusLg,
    backgroundColor: colors.card,
  },
}));
