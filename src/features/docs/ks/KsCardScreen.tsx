import { ScrollView } from 'react-native';
import { getKsDocument, KS_KIND_LABELS } from '@/api/docs/ksDocuments';
import { useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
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
  const styles = useStyles();
  const id = useParam('id') ?? '';
  const kind = kindOfParam(useParam('kind'));
  const docx = useKsDocx('error');
  const { data, error, reload } = useLoad(
    [kind, id],
    (org) => getKsDocument(org, kind, id),
    'Не удалось открыть документ',
    {
      enabled: id !== '',
    },
  );

  const title = KS_KIND_LABELS[kind];
  const download: CardAction = {
    key: 'docx',
    label: 'Скачать DOCX',
    icon: 'file-word-outline',
    tone: 'primary',
    loading: docx.busy,
    onPress: () => data && docx.download(data),
  };

  return (
    <PageShell title={title} backMode="history" backTo={`/docs/ks?kind=${kind}`} backLabel="КС-2 и КС-3">
      <ScrollView contentContainerStyle={styles.page}>
        {data ? (
          <>
            <RetryLine text={error} onRetry={reload} padded={false} />
            <SummaryBar items={ksFigures(data)} style={styles.figures} />
            <OperationCard {...buildKsCardModel(data)} actions={[download]} />
          </>
        ) : (
          <OperationCard title={title} sections={[]} loading={!error} error={error} onRetry={reload} />
        )}
      </ScrollView>
    </PageShell>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  page: { gap: sizes.gap, padding: sizes.screenPadding },
  // As wide as the card below.
  figures: { width: '100%', maxWidth: sizes.sheetMaxWidth, alignSelf: 'center', marginHorizontal: 0, marginBottom: 0 },
}));
