import type { ComponentType } from 'react';

import { lazyCode } from '@/ui/lazy/lazyCode';

const staffActivity = lazyCode<ComponentType>(
  async () => (await import('./staff-activity/AdminStaffActivityScreen')).AdminStaffActivityScreen,
);
const tracking = lazyCode<ComponentType>(
  async () => (await import('./tracking/TrackingProviderSettingsScreen')).TrackingProviderSettingsScreen,
);
const selcom = lazyCode<ComponentType>(
  async () => (await import('./selcom/SelcomIntegrationsScreen')).SelcomIntegrationsScreen,
);

/** Pages that administrators open from their profile. With `isForm`, typed text stays until they come back. */
export const ADMINISTRATION_PAGES = {
  AdminStaffActivity: { title: 'Staff activity (day)', source: staffActivity, isForm: false },
  TrackingProviderSettings: { title: 'Tracking provider', source: tracking, isForm: true },
  SelcomIntegrations: { title: 'Selcom credentials', source: selcom, isForm: true },
} as const;

export type AdministrationPage = keyof typeof ADMINISTRATION_PAGES;
