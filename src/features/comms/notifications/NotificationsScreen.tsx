/*
 * Draws the notifications under a search field, on two shelves, with a link in the header that
 * marks them all. A single call of useNotifications feeds both the link and the list, so the
 * counts and the rows come from the same data. The search text is kept in the outer component and
 * the chosen shelf in the list. A search sends nothing to the server: it filters the entries that
 * are already loaded.
 */
import { useDeferredValue, useState } from 'react';
import { Pressable, Text } from 'react-native';
import {
  type InAppNotification,
  notificationDate,
  notificationsKey,
  notificationText,
} from '@/api/comms/notifications';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { dateTimeRu } from '@/core/text/format';
import { matchesQuery } from '@/core/text/search';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { TextLine } from '@/ui/cards/TextLine';
import { TextLink } from '@/ui/controls/TextLink';
import { DataList, FilterChips, SearchInput } from '@/ui/lists/DataList';
import { isUnread } from './notificationRules';
import { type Notifications, useNotifications } from './useNotifications';

export function NotificationsScreen() {
  const [search, setSearch] = useState('');
  // The input shows `search` at once, while the list filters by this copy, which React may let lag
  // behind, so that typing doesn't wait for a long list to be drawn again.
  const query = useDeferredValue(search);
  const notifications = useNotifications();
  const { unread, markAllRead } = notifications;
  // With nothing unread the link stays without its number, and a press does nothing, as
  // markAllRead returns before it asks.
  const markAll = unread.length > 0 ? `Отметить все (${unread.length})` : 'Отметить все';
  return (
    <PageShell maxWidth={1000} headerRight={<TextLink title={markAll} onPress={markAllRead} />}>
      <SearchInput value={search} onChangeText={setSearch} placeholder="Поиск по уведомлениям…" />
      <NotificationList notifications={notifications} query={query} />
    </PageShell>
  );
}

function NotificationList({ notifications, query }: { notifications: Notifications; query: string }) {
  const styles = useStyles();
  const [shelf, setShelf] = useState<'unread' | 'all'>('unread');
  const { load, all, unread, openNotification } = notifications;
  // Each value is also the name of a list in `notifications`, which is read by it below, so a new
  // shelf needs a list of that name. The counts are of the whole shelf, whatever the search finds.
  const shelves = [
    { value: 'unread', label: `Непрочитанные (${unread.length})` },
    { value: 'all', label: `Все (${all.length})` },
  ] as const;
  // The search stays within the chosen shelf: an entry that is already read is found under «Все»
  // only. The reason and the sending time are searched along with the text.
  const shown = notifications[shelf].filter((entry) => {
    const data = entry.notification_data;
    return matchesQuery([notificationText(entry), data?.notification_reason, data?.notification_send_time], query);
  });
  const noneAtAll = query.trim() ? 'Ничего не найдено' : 'Уведомлений нет';

  const card = (entry: InAppNotification) => (
    <Pressable
      {...tapsOnce}
      role="button"
      style={[styles.card, isUnread(entry) && styles.unread]}
      onPress={() => void openNotification(entry)}
    >
      <Text style={styles.text}>{notificationText(entry)}</Text>
      <TextLine text={joinParts([dateTimeRu(notificationDate(entry)), isUnread(entry) && 'новое'])} kind="muted" />
    </Pressable>
  );

  return (
    <DataList
      chips={<FilterChips options={shelves} value={shelf} onChange={setShelf} padded={false} />}
      data={shown}
      keyExtractor={notificationsKey}
      renderItem={card}
      loading={load.loading}
      error={load.error}
      onRetry={load.reload}
      emptyText={shelf === 'unread' ? 'Непрочитанных нет' : noneAtAll}
    />
  );
}

const useStyles = createStyles(({ colors, sizes, fonts, frames }) => ({
  card: { ...frames.card, gap: 4, padding: sizes.gap },
  unread: { backgroundColor: colors.taskWorking },
  text: { fontSize: fonts.md, color: colors.text },
}));
