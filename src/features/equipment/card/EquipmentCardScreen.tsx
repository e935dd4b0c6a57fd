/*
 * Shows one machine's card, chosen by the `id` in the address: money figures on top, then the card
 * with its sections and quick actions, and on wide screens a journal of movements. One load
 * supplies all of it, and the loaded data is turned into the card's model on each render. The
 * quick actions change nothing here; they lead to the equipment screen.
 */
import { Text, View } from 'react-native';
import { openAddress } from '@/core/screen/addresses';
import { useLoad } from '@/core/screen/useLoad';
import { useIsWide } from '@/core/theme/layout';
import { createStyles } from '@/core/theme/theme';
import { equipmentHref } from '@/features/equipment/hub/equipmentLink';
import { MOVEMENT_COLUMNS } from '@/features/equipment/movements/movementRows';
import { PageShell } from '@/features/shell/PageShell';
import { CardPage } from '@/ui/cards/CardPage';
import { OperationCard } from '@/ui/cards/OperationCard';
import { RetryLine } from '@/ui/controls/RetryLine';
import { useParam } from '@/ui/hooks/useParams';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { Table } from '@/ui/lists/Table';
import { buildEquipmentCardModel } from './equipmentCardModel';
import { machineFigures } from './moneySections';
import { readMachineCard } from './readMachineCard';

const TITLE = 'Карточка машины';

/** Each opens its form on the equipment screen, for this machine. */
const QUICK_ACTIONS = [
  { key: 'movement', tab: 'movements', label: 'Движение', icon: 'swap-horizontal' },
  { key: 'reading', tab: 'readings', label: 'Показание', icon: 'gauge' },
  { key: 'refill', tab: 'fuel', label: 'Заправка', icon: 'gas-station' },
  { key: 'maintenance', tab: 'maintenance', label: 'ТО', icon: 'wrench-outline' },
] as const;

export function EquipmentCardScreen() {
  const styles = useStyles();
  const isWide = useIsWide();
  // A missing parameter becomes an empty string, which keeps the load disabled, so no request is
  // made without an id. The id is also given as `about`, tying the load to this machine.
  const id = useParam('id') ?? '';
  const { data, error, reload } = useLoad([], (org) => readMachineCard(org, id), 'Не удалось открыть карточку машины', {
    about: id,
    enabled: id !== '',
  });
  // Until data arrives, the card gets a plain title and no sections, so the same component can
  // show loading or an error in its place.
  const model = data ? buildEquipmentCardModel(data) : { title: TITLE, sections: [] };
  const movements = data?.movements ?? [];
  const actions = QUICK_ACTIONS.map(({ key, tab, label, icon }) => ({
    key,
    label,
    icon,
    // `tab` names the section of the equipment screen and `key` the form in it. They aren't
    // interchangeable: the reading action pairs the tab `readings` with the key `reading`.
    onPress: () => openAddress(equipmentHref(tab, id, key)),
  }));

  // An error shows in one of two places. With data on hand, it is a retry line above and the card
  // stays readable; without data, the card shows it itself. Loading means that there is neither
  // data nor error, so a reload doesn't blank a filled card. The journal needs both a wide screen
  // and at least one movement.
  return (
    <PageShell title={TITLE} backMode="history" backTo="/equipment" backLabel="Техника">
      <CardPage>
        {data && <RetryLine text={error} onRetry={reload} padded={false} />}
        {data && <SummaryBar items={machineFigures(data)} overCard />}
        <OperationCard
          {...model}
          actions={actions}
          loading={!data && !error}
          error={data ? undefined : error}
          onRetry={reload}
        >
          {isWide && movements.length > 0 && (
            <View style={styles.journal}>
              <Text style={styles.heading} role="heading">
                Журнал движений
              </Text>
              <Table columns={MOVEMENT_COLUMNS} data={movements} keyExtractor={(movement) => movement.id} />
            </View>
          )}
        </OperationCard>
      </CardPage>
    </PageShell>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  journal: { gap: 4 },
  heading: { fontSize: fonts.md, fontWeight: '700', color: colors.text },
}));
