import { DRIVER_TABS, type DriverLang } from '@/core/language/driverTexts';
import { isTruckOwnerRole } from '@/core/roles/roles';
import { classifyStartup, homeTabName, type StartupInput } from '@/core/startup/sessionNav';
import {
  appWorkspace,
  type MainTabName,
  usesAssignedDriverTrip,
  workspaceTabNames,
} from '@/navigation/roles/workspaces';
import type { AppScreenName } from '@/navigation/screens/appScreens';

import { TAB_LABELS } from './tabLabels';

export type TabRouteName = MainTabName | 'More';

/** The icon of the selected tab. Other tabs use its outline version. */
export type TabIconName =
  | 'apps'
  | 'car-sport'
  | 'cash'
  | 'chatbubble-ellipses'
  | 'checkbox'
  | 'document-text'
  | 'ellipsis-horizontal'
  | 'home'
  | 'map'
  | 'navigate'
  | 'person'
  | 'stats-chart';

export type TabScreenName =
  | 'ModulesScreen'
  | 'ManagementMoreScreen'
  | Extract<
      AppScreenName,
      | `TruckOwner${string}`
      | `Driver${string}`
      | 'PlannerScreen'
      | 'TruckDocumentsModule'
      | 'DashboardScreen'
      | 'AssistantScreen'
      | 'TripsScreen'
      | 'TrucksStackNavigator'
      | 'TrackingScreen'
      | 'ProfileStackNavigator'
    >;

interface TabLook {
  readonly screen: TabScreenName;
  readonly title: string;
  readonly label: string;
  readonly icon: TabIconName;
}

export interface TabRoute extends TabLook {
  readonly name: TabRouteName;
  readonly hasHeader: boolean;
  /** False if users can reach the tab only from another screen. */
  readonly hasButton: boolean;
}

export interface TabRoutesInput {
  readonly roles: readonly string[];
  readonly lang: DriverLang;
  /** The office frame has its own header, and on wide windows a sidebar instead of the tab bar. */
  readonly inOfficeFrame: boolean;
  readonly hasBar: boolean;
}

const ROUTE_NAMES: readonly TabRouteName[] = [
  'Command',
  'OwnerTrucks',
  'OwnerTasks',
  'OwnerDocuments',
  'Dashboard',
  'Assistant',
  'Modules',
  'Trips',
  'Trucks',
  'Tracking',
  'More',
  'Profile',
];

const LOOKS: Readonly<Record<TabRouteName, TabLook>> = {
  Command: look('TruckOwnerCommandScreen', 'Home', TAB_LABELS.Command, 'home'),
  OwnerTrucks: look('TruckOwnerTrucksScreen', 'My Trucks', TAB_LABELS.Trucks, 'car-sport'),
  OwnerTasks: look('PlannerScreen', 'Tasks', TAB_LABELS.Tasks, 'checkbox'),
  OwnerDocuments: look('TruckDocumentsModule', 'Documents', TAB_LABELS.Documents, 'document-text'),
  Dashboard: look('DashboardScreen', 'Home', TAB_LABELS.Home, 'stats-chart'),
  Assistant: look('AssistantScreen', 'Assistant', TAB_LABELS.Assistant, 'chatbubble-ellipses'),
  Modules: look('ModulesScreen', 'Menu', TAB_LABELS.Menu, 'apps'),
  Trips: look('TripsScreen', 'Trips', TAB_LABELS.Trips, 'map'),
  Trucks: look('TrucksStackNavigator', 'Trucks', TAB_LABELS.Trucks, 'car-sport'),
  Tracking: look('TrackingScreen', 'Tracking', TAB_LABELS.Tracking, 'navigate'),
  More: look('ManagementMoreScreen', TAB_LABELS.Zaidi, TAB_LABELS.Zaidi, 'ellipsis-horizontal'),
  Profile: look('ProfileStackNavigator', 'Profile', TAB_LABELS.Profile, 'person'),
};

function look(screen: TabScreenName, title: string, label: string, icon: TabIconName): TabLook {
  return { screen, title, label, icon };
}

/** Drivers have their own screens in these tabs. */
function driverLooks(lang: DriverLang): Partial<Readonly<Record<TabRouteName, TabLook>>> {
  const named = (screen: TabScreenName, words: Readonly<Record<DriverLang, string>>, icon: TabIconName) =>
    look(screen, words[lang], words[lang], icon);
  return {
    Dashboard: named('DriverDashboardScreen', DRIVER_TABS.home, 'home'),
    Modules: named('DriverMileageScreen', DRIVER_TABS.mileage, 'cash'),
    Trips: named('DriverSafariScreen', DRIVER_TABS.trip, 'map'),
    Profile: named('DriverMoreStackNavigator', DRIVER_TABS.more, 'ellipsis-horizontal'),
  };
}

const OWNER_LOOKS = { Modules: look('ModulesScreen', TAB_LABELS.Report, TAB_LABELS.Report, 'apps') };

const OWN_HEADER: ReadonlySet<TabRouteName> = new Set(['Modules', 'Trucks', 'More', 'Profile']);
/** In the office frame, these tabs need no other header. */
const FRAME_HEADER: ReadonlySet<TabRouteName> = new Set(['Dashboard', 'Assistant', 'Trips', 'Tracking']);
/** On phones, managers open these tabs from the "More" screen. */
const BEHIND_MORE: ReadonlySet<TabRouteName> = new Set(['Assistant', 'Trucks', 'Profile']);

/** The user's main tabs, in the order of the tab bar. */
export function buildTabRoutes({ roles, lang, inOfficeFrame, hasBar }: TabRoutesInput): readonly TabRoute[] {
  const hasMore = inOfficeFrame && hasBar && appWorkspace(roles) === 'management';
  const tabs = new Set<TabRouteName>([...workspaceTabNames(roles), 'Profile', ...(hasMore ? ['More' as const] : [])]);
  // The search of the office frame opens modules, even for users without a "Modules" tab.
  const isReachable = (name: TabRouteName) => tabs.has(name) || (inOfficeFrame && name === 'Modules');
  const looks = {
    ...LOOKS,
    ...(usesAssignedDriverTrip(roles) && driverLooks(lang)),
    ...(isTruckOwnerRole(roles) && OWNER_LOOKS),
  };
  return ROUTE_NAMES.filter(isReachable).map((name) => ({
    ...looks[name],
    name,
    hasHeader: !OWN_HEADER.has(name) && !(inOfficeFrame && FRAME_HEADER.has(name)),
    hasButton: tabs.has(name) && !(hasMore && BEHIND_MORE.has(name)),
  }));
}

/** The tab that the app opens with: home, unless a link or the last visit leads to a module. */
export function findInitialTab(routes: readonly TabRoute[], startup: StartupInput): TabRouteName | undefined {
  const names = routes.map(({ name }) => name);
  const start = classifyStartup(startup);
  const opensModule = start.type === 'deep_link' || (start.type === 'restore' && start.session.tab === 'Modules');
  const wanted = opensModule && names.includes('Modules') ? 'Modules' : homeTabName(names);
  return names.find((name) => name === wanted) ?? names[0];
}
