/*
 * Shows the chosen tab and keeps those visited before it mounted but hidden. The list of visited
 * tabs, the search text and the loaded users are held here, so the tabs share one search and one
 * reading of the users.
 */
import { Activity, type ComponentType, useState } from 'react';
import { getOrgUsers, type OrgUser } from '@/api/admin';
import { useLoad } from '@/core/useLoad';
import type { Loaded } from './AdminList';
import { AnalyticsTab } from './AnalyticsTab';
import { AppealsTab } from './AppealsTab';
import { EmployeesTab } from './EmployeesTab';
import { NewsTab } from './NewsTab';
import { RatingsTab } from './RatingsTab';
import type { TabProps } from './tabs';

export interface OpsTabProps extends TabProps {
  users: Loaded<OrgUser[]>;
}

/**
 * `satisfies` checks that every tab takes `OpsTabProps`, yet keeps the exact keys for `OpsTab`.
 */
const TABS = {
  employees: EmployeesTab,
  appeals: AppealsTab,
  estimates: RatingsTab,
  news: NewsTab,
  analytics: AnalyticsTab,
} satisfies Record<string, ComponentType<OpsTabProps>>;

export type OpsTab = keyof typeof TABS;

interface OpsTabsProps extends Pick<TabProps, 'creating' | 'onClose'> {
  tab: OpsTab;
}

/** The tabs that follow the daily work. While the user moves among them, each keeps its rows and what is typed. */
export function OpsTabs({ tab, creating, onClose }: OpsTabsProps) {
  const [search, setSearch] = useState('');
  const [opened, setOpened] = useState([tab]);
  // Set during rendering, so React renders again before it draws the tabs. The `includes` check
  // ends the repetition: from ['employees'], choosing 'news' gives ['employees', 'news'], and
  // going back adds nothing.
  if (!opened.includes(tab)) setOpened([...opened, tab]);
  const users = useLoad([], (org) => getOrgUsers(org), 'Не удалось загрузить пользователей');
  return opened.map((name) => {
    const Tab = TABS[name];
    // Hidden tabs get `creating` as false, so one press of the create button can't open a form in
    // several tabs.
    const current = name === tab;
    return (
      <Activity key={name} mode={current ? 'visible' : 'hidden'}>
        <Tab creating={current && creating} onClose={onClose} search={search} onSearch={setSearch} users={users} />
      </Activity>
    );
  });
}
