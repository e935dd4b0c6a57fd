/*
 * Loads the reconciliation report of an organization and shows its counts, its period and a card
 * for each item that isn't in order. Both outcomes of the request are turned into ordinary data,
 * so one value holds either a report or an error text and the two can't be shown side by side. The
 * button runs the same load again, and the new value replaces the old one whichever way it ended.
 */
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
import { knownMoney } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';

const FAILED = 'Не удалось выполнить сверку';

/** A failure takes the place of the report: an earlier "all is well" must not pass for the answer. */
const check = (org: Id): Promise<{ report?: ReconciliationReport; error?: string }> =>
  getReconciliation(org).then(
    (report) => ({ report }),
    (failure) => ({ error: detailFromError(failure, FAILED) }),
  );

/**
 * The age is tested by type, not by truthiness, so that a document of today keeps its "0 дн.". A
 * failed item with age 0 and amount 1500.5 reads "Ошибка проводки · 0 дн. · 1 500,50 ₽"; one with
 * neither age nor amount is the verdict alone.
 */
const verdictText = ({ verdict, age_days, amount }: ReconciliationItem) =>
  joinParts([labelOf(VERDICT_LABELS, verdict), typeof age_days === 'number' && `${age_days} дн.`, knownMoney(amount)]);

/** The documents whose entry in the ledger is missing, failed or overdue. */
export function ReconciliationScreen() {
  const styles = useStyles();
  const { data, loading, refreshing, reload } = useLoad([], check, FAILED);
  // First load and reload count alike: the button shows progress and the last error is hidden
  // until the new answer is known. The report isn't hidden by this flag, so whatever `data` still
  // holds stays readable meanwhile.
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
  // Whatever isn't exactly 'ok' counts as a problem, so a verdict that has no label yet is listed
  // instead of being lost. The cards made from this list take kind and id together as their key,
  // which keeps documents of two kinds with equal ids apart.
  const wrong = (items ?? []).filter(({ verdict }) => verdict !== 'ok');
  return (
    <>
      <Text style={styles.bold}>{`Проверено документов: ${checked} · проблем: ${problems}`}</Text>
      <TextLine
        text={`Период ${date_from} — ${date_to}; «на согласовании» дольше ${waiting_days_limit} дней считается проблемой.`}
        kind="muted"
      />
      {wrong.map((item) => (
        <View key={`${item.kind} ${item.document_id}`} style={styles.card}>
          <Text style={styles.bold}>{joinParts([labelOf(KIND_LABELS, item.kind), item.number])}</Text>
          <TextLine text={verdictText(item)} kind="danger" />
        </View>
      ))}
      {wrong.length === 0 && <TextLine text="Проблемных проводок нет — документы и ledger сходятся." kind="muted" />}
    </>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts, frames }) => ({
  page: { gap: 10, padding: sizes.screenPadding },
  bold: { fontSize: fonts.md, fontWeight: '700', color: colors.text },
  card: { ...frames.card, gap: 4, padding: sizes.gap },
}));
