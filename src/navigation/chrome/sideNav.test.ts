import type { ModuleId } from '@/core/navigation/moduleIds';
import { setLastCeoChromeNavId } from '@/navigation/opening/chromeDestination';
import { appWorkspace, workspaceTabNames } from '@/navigation/roles/workspaces';

import { CEO_SIDE_NAV_ITEMS, filterCeoSideNav, isCeoSideNavActive, visibleCeoPinnedModules } from './sideNav';

const rowsOf = (role: string) => filterCeoSideNav(appWorkspace(role), new Set(workspaceTabNames(role)));

it.each([
  ['CEO', CEO_SIDE_NAV_ITEMS.map(({ id }) => id).join(' ')],
  [
    'Accountant',
    'muhtasari msaidizi maombi fedha balance-transfer modules wamiliki nyaraka hr ripoti profile mipangilio',
  ],
  ['Clerk', 'muhtasari msaidizi maombi fedha balance-transfer modules nyaraka profile mipangilio'],
  ['HR Manager', 'muhtasari maombi modules nyaraka hr profile mipangilio'],
  ['Tracking', 'msaidizi safari malori tracking profile mipangilio'],
  ['Maintenance Officer', 'maombi modules nyaraka profile mipangilio'],
])('leads a %s to what the seat allows', (role, ids) => {
  expect(
    rowsOf(role)
      .map(({ id }) => id)
      .join(' '),
  ).toBe(ids);
});

it('lists a pinned module once, and not where a destination shows it', () => {
  expect(visibleCeoPinnedModules(['trips', 'planner', 'hr', 'planner', 'invoices'], rowsOf('CEO'))).toEqual([
    'planner',
    'invoices',
  ]);
});

it.each<[string | undefined, ModuleId | undefined, string, string]>([
  [undefined, undefined, '', 'muhtasari'],
  ['Command', undefined, '', 'muhtasari'],
  ['Trips', undefined, 'safari', 'safari'],
  ['Modules', undefined, '', 'modules'],
  ['Modules', 'trips', '', 'safari'],
  ['Modules', 'selcom-disbursement', '', 'balance-transfer'],
  ['Modules', 'invoices', '', ''],
  ['Profile', undefined, '', 'profile'],
  ['Profile', undefined, 'mipangilio', 'mipangilio'],
])('on the tab %s with the module %s, after "%s", marks "%s"', (tab, moduleId, lastId, marked) => {
  setLastCeoChromeNavId(lastId);
  const active = CEO_SIDE_NAV_ITEMS.filter((item) => isCeoSideNavActive(item, tab, moduleId));
  expect(active.map(({ id }) => id).join(' ')).toBe(marked);
});
