/*
 * Draws the two spending rules as a tick box and a select, each with a note on its effect. It
 * holds no state: the values come in through `rules`, and each control reports just the rule it
 * changed, which the parent is to merge into its own.
 */
import { Text, View } from 'react-native';
import type { FinanceSettings } from '@/api/money/financeSettings';
import { createStyles } from '@/core/theme/theme';
import { TickBox } from '@/ui/controls/TickBox';
import { SelectField } from '@/ui/fields/fields';

/**
 * `as const` keeps the values as literal types, so the one looked up on selection fits
 * self_expense_policy without a cast.
 */
const POLICIES = [
  { value: 'approval', label: 'Разрешать всем — согласует другой' },
  { value: 'owner_auto', label: 'Владельцу — сразу, остальным — согласование' },
  { value: 'blocked', label: 'Запрещать всем' },
] as const;

/**
 * Required, as both controls need a definite value; the sheet that renders them fills in what the
 * loaded settings leave out.
 */
export type SpendingRules = Required<Pick<FinanceSettings, 'require_allocation' | 'self_expense_policy'>>;

interface SpendingFieldsProps {
  rules: SpendingRules;
  onChange: (change: Partial<SpendingRules>) => void;
}

/** Whether money must be allocated before it is spent, and who may be paid back. */
export function SpendingFields({ rules, onChange }: SpendingFieldsProps) {
  const styles = useStyles();
  return (
    <>
      <View>
        <TickBox
          label="Требовать выделение средств"
          checked={rules.require_allocation}
          onChange={(require_allocation) => onChange({ require_allocation })}
        />
        <Text style={styles.note}>
          Включено — расход по объекту или наряду без предварительного выделения блокируется. Выключено — расходы
          проходят без лимита, и «Доступно» по объекту может уйти в минус.
        </Text>
      </View>
      <View>
        <SelectField
          label="Расход на себя (возмещение сотруднику)"
          options={POLICIES}
          value={rules.self_expense_policy}
          onChange={(value) =>
            onChange({ self_expense_policy: POLICIES.find((policy) => policy.value === value)?.value })
          }
        />
        <Text style={styles.note}>
          Расход на себя — это возмещение тому, кто заплатил. Согласовать выплату самому себе нельзя: в режиме
          «согласует другой» заявку примет руководитель или владелец; в режиме владельца расход проводится сразу с
          пометкой.
        </Text>
      </View>
    </>
  );
}

/**
 * Colour and font size come from the theme, so the styles are read through a hook inside the
 * component.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  note: { marginTop: 4, fontSize: fonts.sm, color: colors.textSecondary },
}));
