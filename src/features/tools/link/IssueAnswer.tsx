/*
 * Shows one issue to its recipient and takes the answer, either at once for a confirmation or
 * after a second step that asks for the reason of a refusal. Either answer goes through one
 * function, which checks the reason, has the shown facts compared with the current ones and then
 * sends. The issue that comes back is handed to the parent, and its new status, passed in again as
 * a prop, is what removes the buttons. Failures and a missing reason share one line of error text
 * under the card.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { confirmPublicToolIssue, type PublicToolIssue } from '@/api/tools/toolIssues';
import { openAddress } from '@/core/screen/addresses';
import { asShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { dateRu } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { inventoryText } from '@/features/tools/rules/toolTexts';
import { Badge, type BadgeTone } from '@/ui/controls/Badge';
import { TextLink } from '@/ui/controls/TextLink';
import { PrimaryButton, TextField } from '@/ui/fields/fields';

/** As the recipient reads them; the staff have `ISSUE_STATUS_LABELS`. */
const STATUS_TEXTS = {
  waiting: 'Ожидает вашего ответа',
  confirmed: 'Вы подтвердили получение',
  rejected: 'Вы отклонили выдачу',
  returned: 'Инструмент возвращён',
};

/**
 * A status without an entry, such as returned, gives the badge an undefined tone.
 */
const TONES: Record<string, BadgeTone> = { waiting: 'warning', confirmed: 'success', rejected: 'danger' };

/** What the recipient judges by. */
const seenOf = (issue: PublicToolIssue) => [
  issue.status,
  issue.tool_title,
  issue.tool_inventory_number,
  issue.issue_date,
  issue.recipient_name,
  issue.comment,
];

interface IssueAnswerProps {
  issue: PublicToolIssue;
  /**
   * The load that the issue came from; asShown needs it to check the page against the server
   * before the answer goes out.
   */
  load: Loaded<PublicToolIssue>;
  /**
   * Travels in the body of the answer, beside the id of the issue.
   */
  token: string;
  /** Gets the issue as it stands after the answer. */
  onAnswered: (issue: PublicToolIssue) => void;
}

/** An issue as its recipient sees it, with the answer that it waits for. */
export function IssueAnswer({ issue, load, token, onAnswered }: IssueAnswerProps) {
  const { tool_title, tool_inventory_number, issue_date, recipient_name, comment, status, worker_view_token } = issue;
  const styles = useStyles();
  const action = useAction();
  // Chooses between the two steps of a waiting issue: the pair of answers, or the field for the
  // reason. It has no say once the status is no longer waiting.
  const [refusing, setRefusing] = useState(false);
  const [reason, setReason] = useState('');
  const [error, setError] = useState<string>();
  // Guards both steps: while an answer is under way the button that sends shows it, and the ways
  // to the other step are disabled.
  const sending = action.busy !== undefined;
  // Comes from the prop, not from local state, so the buttons stay until the parent passes in an
  // issue with another status.
  const isWaiting = status === 'waiting';

  const answer = (response: 'confirm' | 'reject') => {
    // Spaces alone become null: '  ' gives null, and ' Искрит ' gives 'Искрит'.
    const typed = reason.trim() || null;
    // Stops before action.run, so a refusal without a reason sends no request.
    if (response === 'reject' && !typed) return setError('Укажите причину отказа');
    return action.run({
      // The facts listed in seenOf are compared first, and confirmPublicToolIssue runs only if
      // they still hold. If the inventory number changed meanwhile, the recipient sees the new one
      // and has to answer again. A fact newly shown on the card belongs in seenOf too, or its
      // change would go unnoticed.
      send: () => asShown(load, seenOf, () => confirmPublicToolIssue(issue.id, { token, response, comment: typed })),
      fail: 'Не удалось отправить',
      showError: setError,
      // The step for the reason closes in either case, but the parent is told only when an issue
      // came back, because onAnswered replaces what the page shows.
      then: (answered) => {
        setRefusing(false);
        if (answered) onAnswered(answered);
      },
    });
  };

  // A waiting issue shows one of the two steps. Any other status shows neither, and offers the
  // recipient's own page if the issue carries a worker_view_token; that token, not the one of this
  // link, goes into the address.
  return (
    <>
      <View style={styles.card}>
        <View style={styles.facts}>
          <Text style={styles.title} role="heading">
            {tool_title || 'Инструмент'}
          </Text>
          <Text style={styles.line}>
            {joinParts([inventoryText(tool_inventory_number), issue_date && dateRu(issue_date)])}
          </Text>
          {recipient_name ? <Text style={styles.line}>{recipient_name}</Text> : null}
          {comment ? <Text style={styles.line}>{comment}</Text> : null}
        </View>
        <Badge label={labelOf(STATUS_TEXTS, status)} tone={TONES[status]} style={styles.badge} />
        {isWaiting && !refusing && (
          <>
            <PrimaryButton title="Подтверждаю получение" loading={sending} onPress={() => answer('confirm')} />
            <PrimaryButton title="Отклонить" variant="secondary" disabled={sending} onPress={() => setRefusing(true)} />
          </>
        )}
        {isWaiting && refusing && (
          <>
            <TextField
              label="Причина отказа"
              placeholder="например: инструмент неисправен"
              required
              multiline
              value={reason}
              onChangeText={setReason}
            />
            <PrimaryButton
              title="Отправить отказ"
              variant="danger"
              loading={sending}
              onPress={() => answer('reject')}
            />
            <TextLink title="Назад" disabled={sending} onPress={() => setRefusing(false)} style={styles.back} />
          </>
        )}
        {!isWaiting && worker_view_token ? (
          <>
            <PrimaryButton
              title="Открыть мой кабинет"
              onPress={() => openAddress('/worker/[token]', { token: worker_view_token })}
            />
            <Text style={styles.hint}>
              Табель и начисления, инструменты, акты нарядов, фотоотчёты. Вход подтверждается кодом из SMS.
            </Text>
          </>
        ) : null}
      </View>
      {error ? (
        <Text style={styles.error} role="alert">
          {error}
        </Text>
      ) : null}
    </>
  );
}

/**
 * The badge and the link back set their own alignSelf, since children of a column otherwise
 * stretch to its full width.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  card: {
    gap: sizes.gap,
    padding: sizes.screenPadding,
    borderWidth: 1,
    borderRadius: sizes.radiusSheet,
    borderColor: colors.border,
    backgroundColor: colors.card,
  },
  facts: { gap: 4 },
  title: { fontSize: fonts.xl, fontWeight: '700', color: colors.text },
  line: { fontSize: fonts.md, color: colors.textSecondary },
  badge: { alignSelf: 'flex-start' },
  back: { alignSelf: 'center' },
  hint: { fontSize: fonts.sm, textAlign: 'center', color: colors.textSecondary },
  error: { fontSize: fonts.md, textAlign: 'center', color: colors.danger },
}));
