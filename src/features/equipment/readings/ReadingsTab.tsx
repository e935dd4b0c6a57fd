/*
 * Lists the meter readings of one machine and lets a reading be annulled. The chosen machine and
 * the loaded readings both belong to the parent: the picker reports a choice upwards, and the new
 * list comes back through the props. Annulling asks first, then sends the request and reloads the
 * list, so the row changes from what the server returns.
 */
import type { Id } from '@/api/common/types';
import { cancelMeterReading, METER_LABELS, type MeterReading } from '@/api/equipment/equipment';
import { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { dateRu } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { MachinePicker } from '@/features/equipment/hub/MachinePicker';
import type { EquipmentTabProps } from '@/features/equipment/hub/tabProps';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';

interface ReadingsTabProps extends Pick<EquipmentTabProps, 'equipment'> {
  /** Those of the chosen machine. */
  readings: Loaded<MeterReading[]>;
  /**
   * Null while no machine is chosen; the picker itself works with the empty text, so the two are
   * converted both ways below.
   */
  machineId: Id | null;
  onMachine: (id: Id | null) => void;
}

export function ReadingsTab({ equipment, readings, machineId, onMachine }: ReadingsTabProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const action = useAction();

  // The reading's id serves as the action's record. Nothing is changed locally: the row keeps its
  // old look until the reload brings the new one.
  const annul = (id: Id) =>
    action.run({
      record: id,
      ask: { title: 'Аннулировать показание?', confirmText: 'Аннулировать', destructive: true },
      send: (org) => cancelMeterReading(org, id, 'Аннулировано из мобильного клиента'),
      done: 'Показание аннулировано',
      fail: 'Не удалось',
      then: readings.reload,
    });

  // An annulled reading stays in the list, marked «аннулировано» and without its button, so it
  // can't be annulled twice from here.
  const row = ({ id, meter_type, value, reading_date, event, is_cancelled }: MeterReading) => (
    <RecordRow
      title={`${labelOf(METER_LABELS, meter_type)}: ${value}`}
      texts={[joinParts([dateRu(reading_date), event, is_cancelled && 'аннулировано'])]}
      buttons={[
        !is_cancelled && {
          icon: 'close-circle-outline',
          label: 'Аннулировать',
          color: colors.danger,
          onPress: () => annul(id),
        },
      ]}
    />
  );

  // With no machine chosen, the empty list asks for one instead of claiming that there are no
  // readings.
  return (
    <>
      <MachinePicker
        list={equipment}
        value={machineId ?? ''}
        onChange={(id) => onMachine(id || null)}
        placeholder="Выберите единицу техники"
        creatable={false}
        style={styles.picker}
      />
      <LoadedList
        load={readings}
        data={readings.data ?? []}
        keyExtractor={({ id }) => id}
        renderItem={row}
        emptyText={machineId ? 'Показаний пока нет' : 'Выберите технику'}
      />
    </>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  picker: { paddingHorizontal: sizes.screenPadding, paddingBottom: 8 },
}));
