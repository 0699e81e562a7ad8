/*
 * Describes the catalogue card for truck owners and registration names. Most entries are plain
 * data for the generic list, which reads the endpoint and shows the two key fields. Two entries
 * bring a `screen` function instead, which gets the tab's input and returns a screen's name with
 * its props.
 */
import { isTruckOwnerRole } from '@/core/roles/roles';

import type { ModuleGroup } from '../moduleEntry';

export const owners: ModuleGroup = {
  id: 'owners',
  titleSw: 'Wenye magari na usajili',
  titleEn: 'Owners & registration',
  subtitleSw: 'Truck owners, assets na registration names.',
  subtitleEn: 'Truck owners, assets and registration names.',
  modules: [
    {
      id: 'truck-owners',
      title: 'Truck Owners',
      endpoint: '/reports/truck-owners',
      primaryKey: 'full_name',
      secondaryKey: 'phone_number',
      icon: 'key-outline',
      blurb: { sw: 'Taarifa na statements za mwenye lori.', en: 'Owner statements and truck lists.' },
      // Picks by role: a truck owner gets the statement screen, and everyone else gets the report
      // center opened at the report on truck owners. A clerk therefore sees 'rpt-truck-owners'
      // under the same module id. `showAllModules` is handed on because the report center is told
      // separately how much to show.
      screen: ({ roles, showAllModules }) =>
        isTruckOwnerRole(roles)
          ? { name: 'OwnerOwnStatementScreen', props: {} }
          : { name: 'ReportsCenterScreen', props: { initialReportId: 'rpt-truck-owners', showAllModules } },
    },
    {
      id: 'owner-assets',
      title: 'Owner Asset Values',
      endpoint: '/dashboard/owners/asset-values',
      primaryKey: 'totalTrucks',
      secondaryKey: 'totalTrucksValue',
      listOnly: true,
      icon: 'diamond-outline',
    },
    {
      id: 'registration-names',
      title: 'Registration Names',
      endpoint: '/registration-names',
      primaryKey: 'name',
      secondaryKey: 'company',
      icon: 'reader-outline',
    },
    {
      id: 'registration-name-360',
      title: 'Registration Name 360°',
      endpoint: '/registration-names',
      primaryKey: 'name',
      secondaryKey: 'company',
      icon: 'analytics-outline',
      // Reads the same endpoint as 'registration-names' but has its own screen. Passing the
      // listener on lets that screen report its actions to the tab around it.
      screen: ({ onEmbeddedModuleActions }) => ({
        name: 'RegistrationName360Screen',
        props: { onEmbeddedModuleActions },
      }),
    },
    {
      id: 'sales-by-registration',
      title: 'Sales by registration',
      endpoint: '/reports/sales-by-registration',
      primaryKey: 'row_title',
      secondaryKey: 'row_subtitle',
      listOnly: true,
      icon: 'pricetags-outline',
    },
    {
      id: 'pl-by-registration',
      title: 'P/L by registration',
      endpoint: '/reports/pl-by-registration',
      primaryKey: 'row_title',
      secondaryKey: 'row_subtitle',
      listOnly: true,
      icon: 'pie-chart-outline',
    },
  ],
};
