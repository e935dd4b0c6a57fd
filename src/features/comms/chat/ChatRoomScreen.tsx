/*
 * Draws one chat room: a header with the connection state, the messages, the lines about failures,
 * and the input row. ChatRoomScreen picks the room from the address and the session, and Room
 * takes its state from useChatRoom and hands it to MessageList and Composer. The draft lives in
 * that hook and not in the input row, so the room can put a text back into the field.
 */
import { Pressable, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ChatSocketStatus } from '@/api/comms/chatSocket';
import { EmptyState, Loading } from '@/core/feedback/StateViews';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { KeyboardAvoidingView } from '@/core/screen/keyboard';
import { useSessionStore } from '@/core/session/sessionStore';
import { createStyles } from '@/core/theme/theme';
import { goBack } from '@/features/shell/goBack';
import { TextLine } from '@/ui/cards/TextLine';
import { RetryLine } from '@/ui/controls/RetryLine';
import { useParam } from '@/ui/hooks/useParams';
import { Composer } from './Composer';
import { MessageList } from './MessageList';
import { CONNECTION_LOST, useChatRoom } from './useChatRoom';

/**
 * Keyed by the socket's status type, so a new status doesn't compile until it has a colour and a
 * text.
 */
const STATUSES: Record<ChatSocketStatus, { dot: string; text: string }> = {
  open: { dot: '#5CC26A', text: 'на связи' },
  connecting: { dot: '#E0A800', text: 'подключение…' },
  closed: { dot: '#D9534F', text: 'нет связи' },
};

export function ChatRoomScreen() {
  const id = useParam('id') ?? '';
  // Ids are compared and joined as strings; with nobody signed in this is an empty string.
  const userId = useSessionStore((session) => String(session.userId ?? ''));
  // Nothing of one room, typed or received, is carried into another.
  return <Room key={`${id}/${userId}`} chatId={id} userId={userId} />;
}

function Room({ chatId, userId }: { chatId: string; userId: string }) {
  const styles = useStyles();
  const { top, bottom } = useSafeAreaInsets();
  // One instance serves one pair of chat and user: a change of either alters the key above and
  // mounts a new Room with fresh state.
  const room = useChatRoom(chatId, userId);
  const { dot, text } = STATUSES[room.status];
  // The middle shows the loading sign, then the messages if there are any. "Сообщений пока нет"
  // needs a history that was really read, so a failed one leaves the space blank. Below it, a send
  // error takes the place of the history's retry line, while the line for lost files stands on its
  // own and can show beside either. The input row stays usable while the history loads or after it
  // failed.
  return (
    <View style={[styles.screen, { paddingTop: top, paddingBottom: bottom }]}>
      <View style={styles.header}>
        <Pressable
          {...tapsOnce}
          role="button"
          accessibilityLabel="Назад"
          style={styles.back}
          onPress={() => goBack('/chat')}
        >
          <Text style={styles.backText}>← Назад</Text>
        </Pressable>
        <View style={[styles.dot, { backgroundColor: dot }]} />
        <TextLine text={text} kind="muted" />
      </View>
      <KeyboardAvoidingView behavior="padding" automaticOffset style={styles.column}>
        <View style={styles.messages}>
          {room.loading ? (
            <Loading />
          ) : room.messages.length > 0 ? (
            <MessageList messages={room.messages} userId={userId} />
          ) : (
            room.hasHistory && <EmptyState text="Сообщений пока нет" />
          )}
        </View>
        {room.hasLostFiles && <RetryLine text={CONNECTION_LOST} onRetry={room.resendFiles} />}
        {room.sendError ? (
          <Text role="alert" style={styles.error}>
            {room.sendError}
          </Text>
        ) : (
          <RetryLine text={room.historyError} onRetry={room.reload} />
        )}
        <Composer
          typed={room.typed}
          setTyped={room.setTyped}
          isConnected={room.status === 'open'}
          send={room.send}
          showError={room.showError}
        />
      </KeyboardAvoidingView>
    </View>
  );
}

/**
 * The automatic right margin of the back button pushes the dot and the status to the far edge. The
 * column stops growing at 900 and stays centred on wide screens.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  screen: { flex: 1, backgroundColor: colors.bgPrimary },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingRight: sizes.screenPadding,
    borderBottomWidth: 1,
    borderColor: colors.border,
  },
  back: {
    minHeight: sizes.buttonMinHeight,
    justifyContent: 'center',
    marginRight: 'auto',
    paddingHorizontal: sizes.screenPadding,
  },
  backText: { fontSize: fonts.md, fontWeight: '600', color: colors.link },
  dot: { width: 8, height: 8, borderRadius: 4 },
  column: { flex: 1, width: '100%', maxWidth: 900, alignSelf: 'center' },
  messages: { flex: 1 },
  error: { paddingHorizontal: sizes.screenPadding, paddingTop: 4, fontSize: fonts.sm, color: colors.danger },
}));
