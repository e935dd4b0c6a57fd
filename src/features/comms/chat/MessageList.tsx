/*
 * Shows a room's messages in a recycling list that starts at the bottom, and scrolls to the end
 * when their number changes. A message without an id is keyed by its position.
 */
import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { useEffect, useRef } from 'react';
import type { ChatMessage } from '@/api/comms/chats';
import { isSameId } from '@/core/text/ids';
import { createStyles } from '@/core/theme/theme';
import { MessageBubble } from './MessageBubble';

// A new row has no height until it is drawn.
const SCROLL_DELAY_MS = 50;

/** Opens at the newest message, and follows new ones. */
export function MessageList({ messages, userId }: { messages: ChatMessage[]; userId: string }) {
  const styles = useStyles();
  const list = useRef<FlashListRef<ChatMessage>>(null);
  const count = messages.length;
  const shownCount = useRef(count);
  useEffect(() => {
    // The first run stops here, since the list already opens at its end. A change that leaves the
    // count as it was doesn't scroll either.
    if (count === shownCount.current) return;
    shownCount.current = count;
    const timer = setTimeout(() => list.current?.scrollToEnd({ animated: true }), SCROLL_DELAY_MS);
    // Messages that come within 50 ms of each other cancel the earlier timer and cause one scroll.
    return () => clearTimeout(timer);
  }, [count]);

  return (
    <FlashList
      ref={list}
      data={messages}
      keyExtractor={({ id }, index) => id || `m-${index}`}
      renderItem={({ item }) => <MessageBubble message={item} isOwn={isSameId(item.user_id, userId)} />}
      maintainVisibleContentPosition={{ startRenderingFromBottom: true, autoscrollToBottomThreshold: 0.2 }}
      keyboardShouldPersistTaps="handled"
      scrollEventThrottle={16}
      contentContainerStyle={styles.content}
    />
  );
}

const useStyles = createStyles(({ sizes }) => ({
  content: { paddingHorizontal: sizes.gap, paddingTop: sizes.gap },
}));
