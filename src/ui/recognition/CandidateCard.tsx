/*
 * Draws one recognized record as a card that can be ticked and corrected before import. The card
 * keeps no state: an edit or a tick builds a new candidate and sends it up with the card's index,
 * and the change shows once the parent passes that candidate back. The kind decides what the
 * second input is and which extras go into the info line.
 */
import { Text, View } from 'react-native';
import type { RegistryImportKind } from '@/api/recognition/registryImport';
import { createStyles } from '@/core/theme/theme';
import { TickBox } from '@/ui/controls/TickBox';
import { TextField } from '@/ui/fields/TextField';
import { candidateInfo, type RegistryCandidate } from './importCandidates';
import { IMPORT_KINDS } from './importKinds';

interface CandidateCardProps {
  kind: RegistryImportKind;
  candidate: RegistryCandidate;
  /** Its place in the list, so that one function serves all cards: typing in one then leaves the others alone. */
  index: number;
  /**
   * Gets the whole candidate, not just the changed part, so the parent can put it in at `index` as
   * it is.
   */
  onChange: (index: number, candidate: RegistryCandidate) => void;
}

export function CandidateCard({ kind, candidate, index, onChange }: CandidateCardProps) {
  const styles = useStyles();
  const { second, extras } = IMPORT_KINDS[kind];
  const { fields, selected, warnings } = candidate;
  // Ties an input to a field by name; a field that was not recognized shows as empty text.
  const input = (field: string) => ({
    value: fields[field] ?? '',
    // Copies both levels and leaves the old candidate untouched; the tick and the warnings stay as
    // they were.
    onChangeText: (text: string) => onChange(index, { ...candidate, fields: { ...fields, [field]: text } }),
  });
  return (
    <View style={styles.card}>
      <TickBox
        label={`Выбрать: ${fields.title}`}
        checked={selected}
        onChange={() => onChange(index, { ...candidate, selected: !selected })}
      />
      <View style={styles.inputs}>
        <TextField label="Название" {...input('title')} style={styles.title} />
        <TextField label={second.label} {...input(second.field)} style={styles.second} />
      </View>
      <Text style={styles.info} numberOfLines={3}>
        {candidateInfo(candidate, extras)}
      </Text>
      {warnings.map((warning) => (
        <Text key={warning} style={styles.warning}>
          {warning}
        </Text>
      ))}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  card: { gap: 6, padding: 12, borderWidth: 1, borderRadius: sizes.radius, borderColor: colors.border },
  inputs: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  title: { flexGrow: 2, flexBasis: 180 },
  second: { flexGrow: 1, flexBasis: 110 },
  info: { fontSize: fonts.sm, color: colors.textSecondary },
  warning: { fontSize: fonts.sm, color: colors.warning },
}));
