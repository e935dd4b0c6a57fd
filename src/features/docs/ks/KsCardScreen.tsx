/*
 * Shows one act or certificate as a page of its own. The `kind` and `id` of the address select the
 * document, which is read and then turned into summary figures and a card with a download action.
 * The way back leads to the list of the same kind.
 */
import { getKsDocument, KS_KIND_LABELS } from '@/api/docs/ksDocuments';
import { useLoad } from '@/core/screen/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { CardPage } from '@/ui/cards/CardPage';
import { OperationCard } from '@/ui/cards/OperationCard';
import type { CardAction } from '@/ui/cards/operationCardModel';
import { RetryLine } from '@/ui/controls/RetryLine';
import { useParam } from '@/ui/hooks/useParams';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { buildKsCardModel, ksFigures } from './ksCard';
import { kindOfParam } from './ksTexts';
import { useKsDocx } from './useKsDocx';

/** One act or certificate. It only reads. */
export function KsCardScreen() {
  // A missing id becomes an empty string, which keeps the read below switched off.
  const id = useParam('id') ?? '';
  const kind = kindOfParam(useParam('kind'));
  const docx = useKsDocx('error');
  const { data, error, reload } = useLoad(
    [kind],
    (org) => getKsDocument(org, kind, id),
    'Не удалось открыть документ',
    { about: id, enabled: id !== '' },
  );

  const title = KS_KIND_LABELS[kind];
  const download: CardAction = {
    key: 'docx',
    label: 'Скачать DOCX',
    icon: 'file-word-outline',
    tone: 'primary',
    loading: docx.busy,
    // The action is drawn only along with the data; the check satisfies the type.
    onPress: () => data && docx.download(data),
  };

  // An error next to data already read gets a retry line above the card, which stays. Without data
  // the card itself shows the error.
  return (
    <PageShell title={title} backMode="history" backTo={`/docs/ks?kind=${kind}`} backLabel="КС-2 и КС-3">
      <CardPage>
        {data ? (
          <>
            <RetryLine text={error} onRetry={reload} padded={false} />
            <SummaryBar items={ksFigures(data)} overCard />
            <OperationCard {...buildKsCardModel(data)} actions={[download]} />
          </>
        ) : (
          <OperationCard title={title} sections={[]} loading={!error} error={error} onRetry={reload} />
        )}
      </CardPage>
    </PageShell>
  );
}
