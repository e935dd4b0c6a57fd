/*
 * Shows one movement as a card and lets the user reverse it. The screen reads the id from the
 * address, the inner component loads the movement and builds the card's model, and a finished
 * reversal reloads the same data, which brings the new badge and actions.
 */
import { useState } from 'react';
import type { Id } from '@/api/common/types';
import { getMovement } from '@/api/stock/movements';
import { useLoad } from '@/core/screen/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { CardPage } from '@/ui/cards/CardPage';
import { OperationCard } from '@/ui/cards/OperationCard';
import type { CardAction } from '@/ui/cards/operationCardModel';
import { useParam } from '@/ui/hooks/useParams';
import { buildMovementCardModel } from './movementCard';
import { ReversalSheet } from './Reversal';

const TITLE = 'Движение материала';

/**
 * The key remounts the card when the id changes, so neither loaded data nor an open sheet passes
 * from one movement to the next. Until there is an id, a loading card stands in.
 */
export function MaterialMovementScreen() {
  const id = useParam('id');
  return (
    <PageShell title={TITLE} backMode="history" backTo="/materials" backLabel="Материалы">
      {id ? <MovementCard key={id} id={id} /> : <OperationCard title={TITLE} sections={[]} loading />}
    </PageShell>
  );
}

function MovementCard({ id }: { id: Id }) {
  const [reversing, setReversing] = useState(false);
  // The dependency list can stay empty because the id is fixed for the life of this component.
  const { data, loading, error, reload } = useLoad([], (org) => getMovement(org, id), 'Не удалось открыть движение', {
    about: id,
  });

  const model = data ? buildMovementCardModel(data) : { title: TITLE, sections: [] };
  const reverse: CardAction = {
    key: 'reverse_movement',
    label: 'Сторнировать',
    icon: 'backup-restore',
    tone: 'danger',
    onPress: () => setReversing(true),
  };
  // The server decides whether the button is there: it must name this action's key for the loaded
  // movement.
  const actions = data?.available_actions?.includes(reverse.key) ? [reverse] : [];
  return (
    <>
      <CardPage>
        <OperationCard {...model} actions={actions} loading={loading} error={error} onRetry={reload} />
      </CardPage>
      {reversing && data && (
        <ReversalSheet
          movementId={data.movement.id}
          message="Будет создана обратная запись. Исходное движение останется в журнале — это история, её не редактируем."
          busyText="Сторнирую…"
          closeButton="Закрыть"
          onClose={() => setReversing(false)}
          onReversed={reload}
        />
      )}
    </>
  );
}
