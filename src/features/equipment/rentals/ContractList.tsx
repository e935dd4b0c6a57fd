/*
 * Lists the contracts of the current side and, for a rental draft, offers the step that makes it
 * active. That step depends on the machine: with the rental mark there is a link to activate,
 * without it a warning and a button that sets the mark first. The requests and the knowledge of
 * the mark belong to the activation object passed in, so this code only picks which of the two to
 * show.
 */
import { View } from 'react-native';
import { openAddress } from '@/core/screen/addresses';
import { createStyles, useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { Icon } from '@/ui/controls/Icon';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextLink } from '@/ui/controls/TextLink';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { CONTRACT_CARD, contractMatches, contractRow } from './rentalRows';
import type { Contract } from './sides';
import type { Activation } from './useActivation';
import type { RentalLists } from './useRentalLists';

interface ContractListProps {
  lists: RentalLists;
  activation: Activation;
  search: string;
}

export function ContractList({ lists: { side, load, contracts }, activation, search }: ContractListProps) {
  // Hire contracts have no card and no draft to activate.
  const isRental = side === 'rental';
  // The draft step sits inside the row as its child, below the contract's own texts. Contracts in
  // other statuses get no child, and a hire row can't be pressed.
  const row = (contract: Contract) => (
    <RecordRow
      {...contractRow(contract, side)}
      label={`Открыть договор ${contract.number ?? ''}`}
      onPress={isRental ? () => openAddress(CONTRACT_CARD, { id: contract.id }) : undefined}
      chevron
    >
      {isRental && contract.status === 'draft' && <DraftStep contract={contract} activation={activation} />}
    </RecordRow>
  );
  // Filtering happens on what is loaded; hasFilter tells the list that emptiness may be due to the
  // search and not to a lack of contracts.
  return (
    <LoadedList
      load={load}
      data={contracts.filter((contract) => contractMatches(contract, search))}
      keyExtractor={({ id }) => id}
      renderItem={row}
      hasFilter={Boolean(search.trim())}
      emptyText="Договоров аренды пока нет"
    />
  );
}

function DraftStep({ contract, activation }: { contract: Contract; activation: Activation }) {
  const styles = useStyles();
  const { colors } = useTheme();
  // Asked on every drawing, so once the activation no longer reports the mark as lacking, the
  // warning gives way to the link. Setting the mark doesn't activate the contract: that takes a
  // second press.
  if (!activation.lacksMark(contract)) {
    return (
      <TextLink
        title="Активировать"
        label={`Активировать договор ${contract.number ?? ''}`}
        icon="check-circle-outline"
        onPress={() => activation.activate(contract)}
      />
    );
  }
  return (
    <View style={styles.warning}>
      <Icon name="alert-outline" size={20} color={colors.danger} />
      <View style={styles.advice}>
        <TextLine
          kind="danger"
          text="Машина не отмечена как доступная для сдачи в аренду. Включите признак, чтобы активировать договор."
        />
        <PrimaryButton
          title="Разрешить аренду"
          onPress={() => activation.enableRental(contract)}
          style={styles.button}
        />
      </View>
    </View>
  );
}

/**
 * The advice takes the width left by the icon, so its long text wraps beside it; the button keeps
 * to its own width instead of stretching.
 */
const useStyles = createStyles(() => ({
  warning: { flexDirection: 'row', gap: 8, paddingBottom: 4 },
  advice: { flex: 1, gap: 8 },
  button: { alignSelf: 'flex-start' },
}));
