/*
 * Lists the acts of the worker's orders, grouped by order, and takes frames for their checklist
 * slots. Reading goes order by order and yields groups of an order with its acts. One slot at a
 * time, across the whole tab, is chosen and offers its sources; a successful upload closes it and
 * reads the groups anew. Each slot row runs its own action, so progress appears in the row where
 * the upload was started.
 */
import { useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import {
  getWorkerOrderDocuments,
  getWorkerReportOptions,
  uploadWorkerOrderDocumentPhoto,
  type WorkerOrder,
  type WorkerOrderDocument,
} from '@/api/people/workerPortal';
import type { ChecklistSlot } from '@/api/people/workerReports';
import { EmptyState, Loading } from '@/core/feedback/StateViews';
import { cameraAvailable } from '@/core/files/pickMedia';
import { detailFromError } from '@/core/server/errors';
import { joinParts } from '@/core/text/text';
import { useTheme } from '@/core/theme/theme';
import { useCardStyles } from '@/features/people/reports/cardStyles';
import { addFrames, type FrameSource, type SendFrame, slotTitle } from '@/features/people/reports/frames';
import { TextLink } from '@/ui/controls/TextLink';
import { type Portal, usePortalAction, usePortalLoad } from './portal';

const NOT_READ = 'Не удалось загрузить акты нарядов';

/** The orders that have acts. One whose acts can't be read is left out, and doesn't take the others with it. */
async function readGroups(portal: Portal) {
  const { orders } = await portal.call(getWorkerReportOptions);
  // Stays empty both when no order has acts and when nothing could be read; failures tells the two
  // cases apart.
  const groups: { order: WorkerOrder; documents: WorkerOrderDocument[] }[] = [];
  const failures: unknown[] = [];
  for (const order of orders) {
    // Both outcomes are handled inside then, so one failed order doesn't end the loop. An order
    // with an empty list of acts adds neither a group nor a failure.
    await portal.call(getWorkerOrderDocuments, order.id).then(
      (documents) => documents.length && groups.push({ order, documents }),
      (failure) => failures.push(failure),
    );
  }
  // With nothing to show, the failure must be thrown: returning an empty list would tell the
  // worker that there are no acts. This also holds when one order was read and had none while
  // another failed.
  if (failures.length && !groups.length) throw failures[0];
  // Some groups were read, so they are returned and the failure is only reported. With three
  // orders, where one has acts, one has none and one fails, the result is one group and one error
  // line. Further failures aren't told separately.
  if (failures.length) portal.onError(detailFromError(failures[0], NOT_READ));
  return groups;
}

/**
 * Counts filled slots, not frames: two photos in one slot of four still give "1 из 4". A missing
 * checklist gives "0 из 0".
 */
function documentLine({ doc_date, checklist }: WorkerOrderDocument) {
  const slots = checklist ?? [];
  return joinParts([doc_date, `кадры: ${slots.filter(({ filled }) => filled).length} из ${slots.length}`]);
}

export function WorkerOrderDocsTab({ portal }: { portal: Portal }) {
  const styles = useCardStyles();
  // The act id and the slot joined by a colon. The slot alone wouldn't do, because two acts may
  // have the same slot.
  const [chosen, setChosen] = useState<string>();
  const { data: groups, loading, reload } = usePortalLoad(portal, () => readGroups(portal), NOT_READ);

  async function capture(orderId: string, documentId: string, slot: string, source: FrameSource) {
    const upload: SendFrame = (file, fields) =>
      portal.call(uploadWorkerOrderDocumentPhoto, orderId, documentId, file, fields);
    const count = await addFrames(slot, source, upload, reload);
    // No frame was added, so the slot stays chosen and the worker can try the other source at
    // once.
    if (!count) return;
    portal.notify(`Кадров загружено: ${count}`);
    // The upload takes time, and another slot may have been chosen meanwhile. The updater looks at
    // the current key and clears it only if it is still this slot's.
    setChosen((key) => (key === `${documentId}:${slot}` ? undefined : key));
    await reload();
  }

  // A first load that failed leaves no groups and no loading, so nothing is drawn here; an empty
  // state would be untrue.
  if (!groups) return loading && <Loading />;
  if (groups.length === 0) {
    return (
      <EmptyState text="Черновиков актов по вашим нарядам нет. Появятся, когда офис создаст акт по наряду, где вы в бригаде." />
    );
  }
  return groups.map(({ order, documents }) => (
    <View key={order.id} style={styles.stack}>
      <View>
        <Text style={styles.heading} role="heading">
          {order.title}
        </Text>
        <Text style={styles.line}>{order.object_title}</Text>
      </View>
      {documents.map((act) => (
        <View key={act.id} style={styles.card}>
          <Text style={styles.title}>{joinParts([act.type_title, act.number])}</Text>
          <Text style={styles.line}>{documentLine(act)}</Text>
          {act.checklist?.map((slot) => (
            <SlotRow
              key={slot.slot}
              portal={portal}
              slot={slot}
              isChosen={chosen === `${act.id}:${slot.slot}`}
              onChoose={() => setChosen(`${act.id}:${slot.slot}`)}
              onAdd={(source) => capture(order.id, act.id, slot.slot, source)}
            />
          ))}
        </View>
      ))}
    </View>
  ));
}

interface SlotRowProps {
  portal: Portal;
  slot: ChecklistSlot;
  /** It offers the camera and the library. */
  isChosen: boolean;
  onChoose: () => void;
  onAdd: (source: FrameSource) => Promise<void>;
}

function SlotRow({ portal, slot, isChosen, onChoose, onAdd }: SlotRowProps) {
  const styles = useCardStyles();
  const { colors } = useTheme();
  // Held by the row and not by the tab, so an upload turns only this row's buttons into a spinner.
  const action = usePortalAction(portal);
  // The source serves as the action's key; the row needs no finer one, as its buttons are gone
  // while busy is set.
  const add = (source: FrameSource) => action.run(source, 'Не удалось загрузить кадр', () => onAdd(source));
  const buttons = isChosen ? (
    <>
      {cameraAvailable && <TextLink title="Камера" label={`Снять: ${slot.label}`} onPress={() => add('camera')} />}
      <TextLink title="Файл" label={`Выбрать файл: ${slot.label}`} onPress={() => add('library')} />
    </>
  ) : (
    <TextLink
      title={slot.filled ? 'Заменить' : 'Добавить'}
      label={`Добавить кадр: ${slot.label}`}
      icon="camera-plus-outline"
      onPress={onChoose}
    />
  );
  return (
    <View style={[styles.card, styles.row, slot.filled && styles.filled]}>
      <View style={styles.grow}>
        <Text style={styles.text}>{slotTitle(slot)}</Text>
        {slot.filled && <Text style={[styles.line, styles.done]}>заполнено</Text>}
      </View>
      {action.busy ? (
        <ActivityIndicator color={colors.link} accessibilityLabel="Загрузка кадров" />
      ) : (
        <View style={[styles.row, styles.stack]}>{buttons}</View>
      )}
    </View>
  );
}
