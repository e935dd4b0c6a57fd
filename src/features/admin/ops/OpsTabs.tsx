/*
 * Shows one tab of the group and keeps those visited before mounted but hidden. The search text
 * and the loaded users live here, so they are shared by the tabs.
 */
import { Activity, useState } from 'react';
import { getOrgUsers } from '@/api/admin/admin';
import { useList } from '@/core/screen/useList';
import type { TabProps } from '@/features/admin/tabs';
import { AnalyticsTab } from './AnalyticsTab';
import { AppealsTab } from './AppealsTab';
import { EmployeesTab } from './EmployeesTab';
import { NewsTab } from './NewsTab';
import { RatingsTab } from './RatingsTab';

const TABS = {
  employees: EmployeesTab,
  appeals: AppealsTab,
  estimates: RatingsTab,
  news: NewsTab,
  analytics: AnalyticsTab,
};

interface OpsTabsProps extends Pick<TabProps, 'creating' | 'onClose'> {
  tab: keyof typeof TABS;
}

/** The tabs that follow the daily work. While the user moves among them, each keeps its rows and what is typed. */
export function OpsTabs({ tab, creating, onClose }: OpsTabsProps) {
  const [search, setSearch] = useState('');
  const [opened, setOpened] = useState([tab]);
  // Setting state during render makes React render again at once; the check ends that loop. From
  // ['employees'], moving to 'news' gives ['employees', 'news'].
  if (!opened.includes(tab)) setOpened([...opened, tab]);
  const users = useList([], getOrgUsers, 'Не удалось загрузить пользователей');
  // A hidden tab must not get `creating`, or its own form would open along with the current one.
  return opened.map((name) => {
    const Tab = TABS[name];
    const current = name === tab;
    return (
      <Activity key={name} mode={current ? 'visible' : 'hidden'}>
        <Tab creating={current && creating} onClose={onClose} search={search} onSearch={setSearch} users={users} />
      </Activity>
    );
  });
}
