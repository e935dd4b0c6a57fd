/*
 * Shows the comments of a task and the form that adds one. The list belongs to the card, while the
 * typed text and the sending error live in the form. A sent comment is not added to the list by
 * hand: the form clears what was sent and has the card's comments reload.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { postTaskComment } from '@/api/work/tasks';
import { detailFromError } from '@/core/server/errors';
import { mayHaveArrived } from '@/core/server/transport';
import { joinParts, typedSince } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { RetryLine } from '@/ui/controls/RetryLine';
import { FieldError } from '@/ui/fields/FieldError';
import { TextField } from '@/ui/fields/TextField';
import { useCardStyles } from './cardStyles';
import type { TaskCard } from './useTaskCard';

const NOT_SENT = 'Не удалось отправить комментарий';

export function Comments({ card }: { card: TaskCard }) {
  const styles = useStyles();
  const shared = useCardStyles();
  // The count shows only once there is data, so a failed first read gives an error line with a
  // retry and no false «(0)».
  const { data, error, reload } = card.comments;
  return (
    <View style={shared.section}>
      <Text style={shared.heading} role="heading">
        {data ? `Комментарии (${data.length})` : 'Комментарии'}
      </Text>
      <RetryLine text={error} onRetry={reload} padded={false} />
      {data?.map(({ id, text, creator_name, creator_surname }) => (
        <View key={id} style={[shared.box, styles.comment]}>
          <Text style={shared.small}>{joinParts([creator_name, creator_surname], ' ') || 'Пользователь'}</Text>
          <Text style={shared.text}>{text}</Text>
        </View>
      ))}
      <CommentForm card={card} />
    </View>
  );
}

function CommentForm({ card }: { card: TaskCard }) {
  const [typed, setTyped] = useState('');
  const [error, setError] = useState<string>();

  // `then` runs after a success only, so a refused comment stays in the field for another try.
  const sendComment = () =>
    card.run({
      // Outer spaces are dropped on sending: « Секции на месте » goes out as «Секции на месте».
      // Text of spaces alone never gets here, as the button is off.
      send: (org) => postTaskComment({ text: typed.trim(), task_id: card.id, organization_id: org }),
      // The details of the error are used only when the comment may have reached the server. A
      // plain refusal, such as status 400, shows NOT_SENT even if the reply has words of its own.
      fail: (failure) => (mayHaveArrived(failure) ? detailFromError(failure, NOT_SENT) : NOT_SENT),
      showError: setError,
      // `typed` is the text as it was when the button was pressed, and `now` is what the field
      // holds by this time.
      then: () => {
        // What was typed while it went out stays.
        setTyped((now) => typedSince(typed, now));
        return card.comments.reload();
      },
    });

  return (
    <>
      <TextField multiline placeholder="Комментарий…" value={typed} onChangeText={setTyped} />
      <FieldError text={error} />
      <PrimaryButton title="Отправить" disabled={card.busy || !typed.trim()} onPress={sendComment} />
    </>
  );
}

const useStyles = createStyles(() => ({
  comment: { gap: 2, paddingVertical: 8 },
}));
