import { getBuildConfig, getBuildSetting } from '@/platform/buildConfig';

/** Which family of apps this build belongs to. */
export type AppVariant = 'child' | 'owner' | 'qim';

export interface ChildBuildProfile {
  readonly id: string;
  readonly name: string;
}

const OWNER_REPORT_ZIP_BUILDS: ReadonlySet<string> = new Set([
  'qim',
  'ceo',
  'harbo-ceo',
  'harbo-hr',
  'hr',
  'management',
  'harbo-management',
]);

export function getAppVariant(): AppVariant {
  const variant = getBuildConfig().settings.appVariant;
  return variant === 'child' || variant === 'owner' ? variant : 'qim';
}

export function getAppBuildVariant(): string {
  return getBuildSetting('appBuildVariant') || 'ceo';
}

export function isOwnerHarboApp(): boolean {
  return getAppVariant() === 'owner';
}

export function isManagementApp(): boolean {
  return getAppBuildVariant() === 'management';
}

export function isQimOperationsApp(): boolean {
  return getAppBuildVariant() === 'harbo-qim-operations';
}

export function isChildSchoolApp(): boolean {
  return getAppVariant() === 'child';
}

export function canExportTruckOwnerFullReportZip(): boolean {
  return OWNER_REPORT_ZIP_BUILDS.has(getAppBuildVariant().toLowerCase());
}

export function getChildBuildProfile(): ChildBuildProfile | null {
  const profile = getBuildConfig().settings.childProfile;
  if (typeof profile !== 'object' || profile === null || !('id' in profile) || !('name' in profile)) return null;
  const { id, name } = profile;
  return typeof id === 'string' && typeof name === 'string' ? { id, name } : null;
}
