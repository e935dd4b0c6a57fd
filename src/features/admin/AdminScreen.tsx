/*
 * Draws a row of chips and, under it, the content of the chosen one. The chosen tab, the open
 * state of the create form and the search text live here, above the content, and go down as props.
 * Tabs that `SETUP` names are drawn by their own component with the search text; the others go to
 * `OpsTabs`, which gets no search text from here. The create button raises `creating`, and the
 * content lowers it again through `onClose`.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useSessionStore } from '@/core/session/sessionStore';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles } from '@/core/theme/theme';
import { OpsTabs } from '@/features/admin/ops/OpsTabs';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterChips } from '@/ui/filters/FilterChips';
import { DepartmentsTab } from './DepartmentsTab';
import { DirectionsTab } from './DirectionsTab';
import { RolesTab } from './RolesTab';
import { UsersTab } from './UsersTab';

/**
 * An empty `create` means that the tab has no create button, as with analytics. `as const` keeps
 * the literal values from which `Tab` is made, so a misspelt value fails to compile where it is
 * used.
 */
const TABS = [
  { value: 'users', label: 'Пользователи', create: 'Создать пользователя' },
  { value: 'roles', label: 'Роли и права', create: 'Создать роль' },
  { value: 'departaments', label: 'Отделы', create: 'Создать отдел' },
  { value: 'directions', label: 'Направления', create: 'Создать направление' },
  { value: 'employees', label: 'Сотрудники', create: 'Добавить сотрудника' },
  { value: 'appeals', label: 'Обращения', create: 'Новое обращение' },
  { value: 'estimates', label: 'Оценки', create: 'Добавить оценку' },
  { value: 'news', label: 'Новости', create: 'Новость' },
  { value: 'analytics', label: 'Аналитика', create: '' },
] as const;

type Tab = (typeof TABS)[number]['value'];

const SETUP = { users: UsersTab, roles: RolesTab, departaments: DepartmentsTab, directions: DirectionsTab };
/**
 * Narrows the type both ways: 'users' is a key of `SETUP` and gives true, 'news' isn't and gives
 * false. What remains after false has to be a tab that `OpsTabs` accepts.
 */
const isSetup = (tab: Tab): tab is keyof typeof SETUP => tab in SETUP;

/** The organization's people and their rights, its structure, its clients and its news. */
export function AdminScreen() {
  const styles = useStyles();
  const isPhone = useIsPhone();
  const organizationId = useSessionStore((session) => session.organizationId);
  const [tab, setTab] = useState<Tab>('users');
  const [creating, setCreating] = useState(false);
  const [search, setSearch] = useState('');

  const caption = TABS.find(({ value }) => value === tab)?.create;
  // The caption '' is falsy, so the result is null and neither place below draws a button. Without
  // an organization the button is shown but disabled.
  const create = caption ? (
    <PrimaryButton title={caption} disabled={!organizationId} onPress={() => setCreating(true)} />
  ) : null;
  // A phone's header has no room for the button: it would wrap, and the tabs under it would jump.
  const inHeader = isSetup(tab) && !isPhone;
  const form = { creating, onClose: () => setCreating(false) };

  const content = () => {
    // Moving between two tabs of this branch keeps the same `OpsTabs` mounted with its state;
    // going to a tab of `SETUP` unmounts it.
    if (!isSetup(tab)) return <OpsTabs tab={tab} {...form} />;
    const Setup = SETUP[tab];
    return <Setup key={tab} search={search} onSearch={setSearch} {...form} />;
  };

  return (
    <PageShell maxWidth={1100} headerRight={inHeader && create}>
      <FilterChips options={TABS} value={tab} onChange={setTab} scrollable={isPhone} style={styles.tabs} />
      {!inHeader && create && <View style={styles.create}>{create}</View>}
      {content()}
    </PageShell>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  tabs: { paddingTop: 6 },
  create: { flexDirection: 'row', paddingHorizontal: sizes.screenPadding, paddingBottom: 8 },
}));
