import { Text, View } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextLink } from '@/ui/controls/TextLink';
import { TextField } from '@/ui/fields/TextField';
import { type ChecklistDraftItem, emptyRow, filledRows } from './taskDraft';

interface ChecklistFieldsProps {
  rows: ChecklistDraftItem[];
  onChange: (rows: ChecklistDraftItem[]) => void;
}

export function ChecklistFields({ rows, onChange }: ChecklistFieldsProps) {
  const styles = useStyles();
  const change = (key: string, typed: Partial<ChecklistDraftItem>) =>
    onChange(rows.map((row) => (row.key === key ? { ...row, ...typed } : row)));
  const remove = (key: string) => onChange(rows.filter((row) => row.key !== key));

  return (
    <>
      <View style={styles.head}>
        <Text style={styles.heading} role="heading">
          Чек-лист ({filledRows(rows).length})
        </Text>
        <PrimaryButton quick title="＋ Пункт" variant="secondary" onPress={() => onChange([...rows, emptyRow()])} />
      </View>
      {rows.map(({ key, id, title, text, created }) =>
        created ? (
          <View key={key} style={styles.row}>
            <Text style={styles.title}>{title}</Text>
            <TextLine text="Пункт уже сохранён" kind="muted" />
          </View>
        ) : (
          <View key={key} style={styles.row}>
            <TextField
              label="Пункт"
              placeholder="что сделать"
              value={title}
              onChangeText={(typed) => change(key, { title: typed })}
            />
            <TextField
              label="Пояснение"
              placeholder="необязательно"
              value={text}
              onChangeText={(typed) => change(key, { text: typed })}
            />
            {id === undefined && (
              <TextLink title="Удалить пункт" icon="trash-can-outline" danger onPress={() => remove(key)} />
            )}
          </View>
        ),
      )}
    </>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  heading: { fontSize: fonts.lg, fontWeight: '700', color: colors.text },
  row: {
    gap: 8,
    padding: sizes.gap,
    borderWidth: 1,
    borderRadius: sizes.radius,
    borderColor: colors.border,
    backgroundColor: colors.card,
  },
  title: { fontSize: fonts.md, color: colors.text },
}));
