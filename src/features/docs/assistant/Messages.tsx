/*
 * Draws the messages as bubbles, the user's on the right and the others on the left, with a line
 * at the end while an answer is awaited. It keeps no state: `waiting` and `isBusy` come from
 * above, and a retry goes back up with the message's id.
 */
import { ActivityIndicator, Text, View } from 'react-native';
import type { PlanningMessage } from '@/api/docs/conversations';
import { createStyles, useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { TextLink } from '@/ui/controls/TextLink';
import { isInWork } from './conversationRules';

const THINKING = 'Ассистент думает…';

interface MessagesProps {
  messages: PlanningMessage[];
  /**
   * Adds the spinner line. With no messages yet it speaks of a question being prepared, otherwise
   * of thinking.
   */
  waiting: boolean;
  /**
   * Disables the retry links during any other change.
   */
  isBusy: boolean;
  onRetry: (id: string) => unknown;
}

export function Messages({ messages, waiting, isBusy, onRetry }: MessagesProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <>
      {messages.map((message) => {
        const isOwn = message.role === 'user';
        // Real text wins over the placeholder. A message with neither, such as a failed one
        // without text, gets no text element, and its bubble holds just the retry link.
        const text = message.text || (isInWork(message) ? THINKING : '');
        return (
          <View key={message.id} style={[styles.bubble, isOwn && styles.own]}>
            {text ? <Text style={[styles.text, isOwn && styles.ownText]}>{text}</Text> : null}
            {message.status === 'failed' && (
              <TextLink title="Повторить шаг" danger disabled={isBusy} onPress={() => onRetry(message.id)} />
            )}
          </View>
        );
      })}
      {waiting && (
        <View style={styles.waiting}>
          <ActivityIndicator color={colors.link} />
          <TextLine text={messages.length ? THINKING : 'Ассистент готовит вопрос…'} kind="muted" />
        </View>
      )}
    </>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  bubble: {
    maxWidth: '86%',
    alignSelf: 'flex-start',
    paddingVertical: 10,
    paddingHorizontal: sizes.gap,
    borderRadius: sizes.radiusLg,
    backgroundColor: colors.card,
  },
  own: { alignSelf: 'flex-end', backgroundColor: colors.button },
  text: { fontSize: fonts.md, color: colors.text },
  ownText: { color: colors.buttonText },
  waiting: { flexDirection: 'row', alignItems: 'center', gap: 8 },
}));
