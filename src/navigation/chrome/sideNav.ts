import { isModuleId, type ModuleId } from '@/core/navigation/moduleIds';
import { type CeoChromeAction, getLastCeoChromeNavId } from '@/navigation/opening/chromeDestination';
import type { AppWorkspace } from '@/navigation/roles/workspaces';
import type { IconName } from '@/ui/icons/Icon';

/** An entry of the sidebar and of the "More" screen. */
export interface CeoSideNavItem {
  readonly id: string;
  readonly labelSw: string;
  readonly labelEn: string;
  readonly icon: IconName;
  readonly iconFilled: IconName;
  readonly action: CeoChromeAction;
  /** Only these workspaces see the entry. If missing, all do. */
  readonly workspaces?: readonly AppWorkspace[];
}

const CHROME_WORKSPACES: ReadonlySet<AppWorkspace> = new Set<AppWorkspace>([
  'management',
  'finance',
  'clerk',
  'hr_manager',
  'tracking',
  'maintenance_officer',
]);

export function ceoChromeEnabledForWorkspace(workspace: AppWorkspace): boolean {
  return CHROME_WORKSPACES.has(workspace);
}

export const CEO_SIDE_NAV_ITEMS: readonly CeoSideNavItem[] = [
  {
    id: 'muhtasari',
    labelSw: 'Muhtasari',
    labelEn: 'Overview',
    icon: 'stats-chart-outline',
    iconFilled: 'stats-chart',
    action: { type: 'tab', tab: 'Dashboard' },
  },
  {
    id: 'msaidizi',
    labelSw: 'Msaidizi',
    labelEn: 'Assistant',
    icon: 'chatbubble-ellipses-outline',
    iconFilled: 'chatbubble-ellipses',
    action: { type: 'tab', tab: 'Assistant' },
  },
  {
    id: 'maombi',
    labelSw: 'Maombi',
    labelEn: 'Requests',
    icon: 'clipboard-outline',
    iconFilled: 'clipboard',
    action: { type: 'module', moduleId: 'requests-approvals' },
  },
  {
    id: 'safari',
    labelSw: 'Safari',
    labelEn: 'Trips',
    icon: 'map-outline',
    iconFilled: 'map',
    action: { type: 'tab', tab: 'Trips' },
  },
  {
    id: 'malori',
    labelSw: 'Malori',
    labelEn: 'Trucks',
    icon: 'car-sport-outline',
    iconFilled: 'car-sport',
    action: { type: 'tab', tab: 'Trucks' },
  },
  {
    id: 'tracking',
    labelSw: 'Tracking',
    labelEn: 'Tracking',
    icon: 'navigate-outline',
    iconFilled: 'navigate',
    action: { type: 'tab', tab: 'Tracking' },
  },
  {
    id: 'fedha',
    labelSw: 'Fedha',
    labelEn: 'Finance',
    icon: 'wallet-outline',
    iconFilled: 'wallet',
    action: { type: 'module', moduleId: 'banks' },
    workspaces: ['management', 'finance', 'clerk'],
  },
  {
    id: 'balance-transfer',
    labelSw: 'Uhamisho wa salio',
    labelEn: 'Balance Transfer',
    icon: 'swap-horizontal-outline',
    iconFilled: 'swap-horizontal',
    action: { type: 'module', moduleId: 'bank-transfers' },
    workspaces: ['management', 'finance', 'clerk'],
  },
  {
    id: 'modules',
    labelSw: 'Moduli',
    labelEn: 'Modules',
    icon: 'grid-outline',
    iconFilled: 'grid',
    action: { type: 'tab', tab: 'Modules' },
  },
  {
    id: 'wamiliki',
    labelSw: 'Wamiliki',
    labelEn: 'Truck Owners',
    icon: 'people-outline',
    iconFilled: 'people',
    action: { type: 'module', moduleId: 'truck-owners' },
    workspaces: ['management', 'finance'],
  },
  {
    id: 'nyaraka',
    labelSw: 'Nyaraka',
    labelEn: 'Documents',
    icon: 'document-text-outline',
    iconFilled: 'document-text',
    action: { type: 'module', moduleId: 'truck-documents', truckDocumentFilter: 'expiring' },
  },
  {
    id: 'hr',
    labelSw: 'HR na Mishahara',
    labelEn: 'HR & Payroll',
    icon: 'briefcase-outline',
    iconFilled: 'briefcase',
    action: { type: 'module', moduleId: 'hr' },
    workspaces: ['management', 'hr_manager', 'finance'],
  },
  {
    id: 'ripoti',
    labelSw: 'Ripoti',
    labelEn: 'Reports',
    icon: 'bar-chart-outline',
    iconFilled: 'bar-chart',
    action: { type: 'module', moduleId: 'reports-truck-profit' },
    workspaces: ['management', 'finance'],
  },
  {
    id: 'profile',
    labelSw: 'Wasifu',
    labelEn: 'Profile',
    icon: 'person-outline',
    iconFilled: 'person',
    action: { type: 'tab', tab: 'Profile', section: 'account' },
  },
  {
    id: 'mipangilio',
    labelSw: 'Mipangilio',
    labelEn: 'Settings',
    icon: 'settings-outline',
    iconFilled: 'settings',
    action: { type: 'tab', tab: 'Profile', section: 'settings' },
  },
];

/** The entries for a workspace, without those whose tab the user doesn't have. */
export function filterCeoSideNav(
  workspace: AppWorkspace,
  availableTabs: ReadonlySet<string>,
): readonly CeoSideNavItem[] {
  const opensModules = availableTabs.has('Modules') || availableTabs.has('Dashboard');
  return CEO_SIDE_NAV_ITEMS.filter(({ action, workspaces }) => {
    if (workspaces && !workspaces.includes(workspace)) return false;
    return action.type === 'module' ? opensModules : action.tab === 'Profile' || availableTabs.has(action.tab);
  });
}

/** Tabs that show the same records as a module. */
const MODULE_OF_TAB: ReadonlyMap<string, ModuleId> = new Map<string, ModuleId>([
  ['Trips', 'trips'],
  ['Trucks', 'trucks'],
]);

/** The pinned modules, without those that the sidebar's other entries already open. */
export function visibleCeoPinnedModules(
  pinnedModuleIds: readonly string[],
  navItems: readonly CeoSideNavItem[],
): readonly ModuleId[] {
  const shown = new Set(
    navItems.map(({ action }) => (action.type === 'module' ? action.moduleId : MODULE_OF_TAB.get(action.tab))),
  );
  return [...new Set(pinnedModuleIds)].filter(isModuleId).filter((id) => !shown.has(id));
}

const TRANSFER_MODULES: readonly ModuleId[] = ['cash-transfers', 'bank-transfers', 'selcom-disbursement'];

/** Whether the user is on the entry's page. */
export function isCeoSideNavActive(
  { id, action }: CeoSideNavItem,
  currentTab?: string,
  openModuleId?: ModuleId,
  lastDestinationId = getLastCeoChromeNavId(),
): boolean {
  if (action.type === 'module') {
    if (!openModuleId) return false;
    const isTransfer = id === 'balance-transfer' && TRANSFER_MODULES.includes(openModuleId);
    return isTransfer || openModuleId.startsWith(action.moduleId);
  }
  switch (action.tab) {
    case 'Dashboard':
      return currentTab ? currentTab === 'Dashboard' || currentTab === 'Command' : !openModuleId;
    case 'Profile':
      if (currentTab !== 'Profile' || openModuleId) return false;
      return (lastDestinationId || 'profile') === id;
    default:
      return openModuleId ? openModuleId === MODULE_OF_TAB.get(action.tab) : currentTab === action.tab;
  }
}
