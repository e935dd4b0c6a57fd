/*
 * Shows the user's chats as a searchable list whose rows open a room. ChatListScreen loads the
 * chats and holds the typed query, Rooms filters what was loaded, and RoomRow draws one chat. The
 * search works on the loaded list and sends no request of its own.
 */
import { useDeferredValue, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { type Chat, getChats } from '@/api/comms/chats';
import { Loading } from '@/core/feedback/StateViews';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { openAddress } from '@/core/screen/addresses';
import { type Loaded, useLoad } from '@/core/screen/useLoad';
import { useSessionStore } from '@/core/session/sessionStore';
import { fullName } from '@/core/text/format';
import { matchesQuery } from '@/core/text/search';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { DataList, SearchInput } from '@/ui/lists/DataList';

export function ChatListScreen() {
  const [search, setSearch] = useState('');
  // The field follows each key at once, while the filtering may lag behind, so a long list doesn't
  // hold up typing.
  const query = useDeferredValue(search);
  // Without a signed-in user this is an empty string, which keeps the load below switched off.
  const userId = useSessionStore((session) => String(session.userId ?? ''));
  const chats = useLoad([{ userId }], (org) => getChats(org, userId), 'Не удалось загрузить чаты', {
    enabled: userId !== '',
    fixedError: true,
  });
  // The missing user is checked apart from loading, so that a load that is switched off doesn't
  // look like an empty list.
  return (
    <PageShell maxWidth={1100}>
      {chats.loading || !userId ? (
        <Loading />
      ) : (
        <>
          <SearchInput value={search} onChangeText={setSearch} placeholder="Поиск: название чата, автор…" />
          <Rooms chats={chats} query={query} />
        </>
      )}
    </PageShell>
  );
}

function Rooms({ chats, query }: { chats: Loaded<Chat[]>; query: string }) {
  // Before the first data arrives, or after a failed first load, this is an empty list.
  const shown = (chats.data ?? []).filter(({ title, creator_surname, creator_name }) =>
    matchesQuery([title, creator_surname, creator_name], query),
  );
  // An error is passed on only when no row is shown, so a failed refresh doesn't displace chats
  // that are already there. The empty text tells a search without matches from a list without
  // chats; a query of spaces counts as no search.
  return (
    <DataList
      data={shown}
      keyExtractor={({ id }) => id}
      renderItem={(chat) => <RoomRow chat={chat} />}
      expandable={false}
      refreshing={chats.refreshing}
      onRefresh={chats.reload}
      error={shown.length === 0 ? chats.error : undefined}
      onRetry={chats.reload}
      emptyText={query.trim() ? 'Ничего не найдено по запросу' : 'Чатов пока нет'}
    />
  );
}

function RoomRow({ chat: { id, creator_name, creator_surname, ...chat } }: { chat: Chat }) {
  const styles = useStyles();
  // A missing title and one of spaces end alike: no first character, so the badge takes its
  // default letter, the row says "Чат" and the label "без названия".
  const title = chat.title?.trim();
  // By code points: a title may begin with an emoji.
  const [letter = 'Ч'] = title ?? '';
  return (
    <Pressable
      {...tapsOnce}
      role="button"
      accessibilityLabel={`Чат: ${title || 'без названия'}`}
      style={styles.row}
      onPress={() => openAddress('/chat/[id]', { id })}
    >
      <View style={styles.badge}>
        <Text style={styles.letter}>{letter.toUpperCase()}</Text>
      </View>
      <View style={styles.texts}>
        <Text style={styles.title} numberOfLines={1}>
          {title || 'Чат'}
        </Text>
        <Text style={styles.creator} numberOfLines={1}>
          {fullName([creator_name, creator_surname])}
        </Text>
      </View>
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts, frames }) => ({
  row: { ...frames.card, flexDirection: 'row', alignItems: 'center', gap: sizes.gap, padding: sizes.gap },
  badge: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: colors.button,
  },
  letter: { fontSize: fonts.xl, fontWeight: '600', color: colors.buttonText },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: fonts.md, fontWeight: '600', color: colors.text },
  creator: { fontSize: fonts.sm, color: colors.textSecondary },
}));
