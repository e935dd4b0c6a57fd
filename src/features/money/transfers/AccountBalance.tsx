/*
 * Shows the balance of one of two accounts, the user's own or the organization's, as a bare line
 * or as a card around that line. Both take the whole `transfers` state and choose by `account`;
 * `figureOf` does the choosing and tells a known amount from a failed or unfinished load. The card
 * adds the money issued on account and the summary's error, for the organization only.
 */
import { Text, View } from 'react-native';
import { kopecks, NONE, unbroken } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { Icon } from '@/ui/controls/Icon';
import type { TransferSheetMode } from './transferRules';
import type { Transfers } from './useTransfers';

interface AccountProps {
  account: TransferSheetMode;
  transfers: Transfers;
}

function figureOf({ account, transfers }: AccountProps) {
  const { ownBalance, ownBalanceFailed, summary, summaryError } = transfers;
  // An undefined amount has to mean "not loaded". A loaded summary without `available_total`
  // therefore counts as 0, while a summary that is not there yet stays undefined.
  const [amount, failed] =
    account === 'personal' ? [ownBalance, ownBalanceFailed] : [summary && (summary.available_total ?? 0), summaryError];
  // Compared with undefined and not by truth, so that a balance of 0 is shown as a figure. A known
  // amount also wins over a failure.
  if (amount !== undefined) return unbroken(kopecks(amount));
  // `NONE` stands for a load that failed, the ellipsis for one still without a result.
  return failed ? NONE : '…';
}

/** What there is on the user's own account, or free on the organization's. */
export function BalanceLine(props: AccountProps) {
  const styles = useStyles();
  return (
    <Text style={styles.line}>
      {props.account === 'personal' ? 'Мой счёт: ' : 'Счёт организации: '}
      <Text style={styles.figure}>{figureOf(props)}</Text>
    </Text>
  );
}

export function BalanceCard({ account, transfers }: AccountProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { summary, summaryError } = transfers;
  const isOwn = account === 'personal';
  const waiting = summary?.issued_waiting_total;
  // Without a summary the issued sum is `NONE`, but a summary that lacks the total gives 0. The
  // waiting part is false, not text, when nothing waits for confirmation.
  const issued = joinParts([
    `Выдано под отчёт: ${summary ? kopecks(summary.issued_total ?? 0) : NONE}`,
    Boolean(waiting) && `ожидает подтверждения: ${kopecks(waiting)}`,
  ]);
  // For the user's own account both lower lines get `false` as their text, since the issued money
  // and the summary's error concern the organization.
  return (
    <View style={styles.card}>
      <Icon name={isOwn ? 'wallet-outline' : 'bank-outline'} size={22} color={colors.link} />
      <View style={styles.texts}>
        <BalanceLine account={account} transfers={transfers} />
        <TextLine kind="muted" text={!isOwn && issued} />
        <TextLine kind="danger" text={!isOwn && summaryError} />
      </View>
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    marginHorizontal: sizes.screenPadding,
    marginBottom: 8,
    paddingHorizontal: 12,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: sizes.radius,
    borderColor: colors.border,
    backgroundColor: colors.card,
  },
  texts: { flex: 1, gap: 2 },
  line: { fontSize: fonts.md, color: colors.text },
  figure: { fontWeight: '700' },
}));
