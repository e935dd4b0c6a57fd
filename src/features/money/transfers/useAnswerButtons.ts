import type { Answer } from '@/api/money/transfers';
import { useTheme } from '@/core/theme/theme';

/** Gives the two buttons of a row that waits for the user's yes or no. */
export function useAnswerButtons(labels: Record<Answer, string>) {
  const { colors } = useTheme();
  return (give: (answer: Answer) => unknown) => [
    { icon: 'check' as const, label: labels.accept, color: colors.income, onPress: () => give('accept') },
    { icon: 'close' as const, label: labels.reject, color: colors.danger, onPress: () => give('reject') },
  ];
}
