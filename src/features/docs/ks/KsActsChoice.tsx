/*
 * Offers the КС-2 acts of one object as tick boxes for a certificate, and reads them again when
 * the object changes. It holds no ticks itself: the parent's `tick` supplies the state and the
 * handler of a box by the act's id.
 */
import { getKsDocuments } from '@/api/docs/ksDocuments';
import { useLoad } from '@/core/screen/useLoad';
import { dateRu, money, unbroken } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { TextLine } from '@/ui/cards/TextLine';
import { RetryLine } from '@/ui/controls/RetryLine';
import { TickBox, type TickBoxProps } from '@/ui/controls/TickBox';
import { periodText } from './ksTexts';

/**
 * Limits the boxes drawn, not the acts read: of 130 acts, the first 100 are shown.
 */
const MOST_OFFERED = 100;

interface KsActsChoiceProps {
  objectId: string;
  /** The state of an act's box. */
  tick: (id: string) => Pick<TickBoxProps, 'checked' | 'onChange'>;
}

/** The acts of an object, to be ticked for a certificate. */
export function KsActsChoice({ objectId, tick }: KsActsChoiceProps) {
  // The read stays off until an object is chosen.
  const { data, loading, error, reload } = useLoad(
    [objectId],
    (org) => getKsDocuments(org, 'ks2', { work_object_id: objectId }),
    'Не удалось загрузить акты КС-2',
    { enabled: objectId !== '' },
  );
  // A list that is still loading or has failed is undefined here, so it is not told as empty.
  const hasNone = !objectId || data?.length === 0;
  return (
    <>
      <TextLine kind="heading" text="Акты КС-2 объекта" />
      <TextLine
        kind="muted"
        text="Отметьте акты, включаемые в справку. Если ничего не отмечено — берутся акты, попавшие в отчётный период."
      />
      <TextLine text={loading && 'Загрузка актов…'} />
      <TextLine text={hasNone && 'На объекте нет актов КС-2 — сначала создайте акт.'} />
      <RetryLine text={error} onRetry={reload} padded={false} />
      {data?.slice(0, MOST_OFFERED).map((act) => (
        <TickBox
          key={act.id}
          label={act.number}
          accessibilityLabel={`Акт ${act.number}`}
          note={joinParts([dateRu(act.doc_date), periodText(act), unbroken(money(act.subtotal))])}
          {...tick(act.id)}
        />
      ))}
    </>
  );
}
