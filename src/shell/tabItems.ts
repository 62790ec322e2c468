import { type TextKey, t } from '@/i18n';
import type { IconName } from '@/ui';

export interface TabItem {
  title: string;
  icon: IconName;
}

const tabs: Record<string, { titleKey: TextKey; icon: IconName }> = {
  index: { titleKey: 'tabs.tasks', icon: 'list' },
  schedule: { titleKey: 'tabs.schedule', icon: 'calendar' },
  customers: { titleKey: 'tabs.customers', icon: 'users' },
  team: { titleKey: 'tabs.team', icon: 'bar-chart-2' },
  settings: { titleKey: 'tabs.settings', icon: 'user' },
};

/** The bar's item for a route; null for one that has none. Only who leads a team sees its tab. */
export function tabItem(route: string, leadsTeam: boolean): TabItem | null {
  if (route === 'days' || (route === 'team' && !leadsTeam)) return null;
  const tab = Object.hasOwn(tabs, route) ? tabs[route] : undefined;
  return tab ? { title: t(tab.titleKey), icon: tab.icon } : { title: route, icon: 'circle' };
}
