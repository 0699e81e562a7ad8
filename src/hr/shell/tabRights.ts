import type { RoleNames } from '@/core/roles/roles';
import {
  canApproveMileage,
  canPostMileagePayment,
  canRecordApprovedSalary,
  canRedirectMileageSupplier,
  canRequestMileage,
  canViewCompanySalaries,
} from '@/navigation/roles/hrRights';
import type { HrNotice } from '@/navigation/workspace/moduleTab';

export type HrTab =
  | 'home'
  | 'overview'
  | 'profile'
  | 'payroll'
  | 'salaryImport'
  | 'loans'
  | 'allocation'
  | 'shared'
  | 'documents'
  | 'approvals'
  | 'mileage';

/** What the user may do in HR. The server checks these rights again. */
export interface HrRights {
  /** True for HR staff. They see all employees' salaries and all tabs. */
  readonly viewsSalaries: boolean;
  readonly recordsSalary: boolean;
  readonly requestsMileage: boolean;
  readonly approvesMileage: boolean;
  readonly paysMileage: boolean;
  readonly redirectsSupplier: boolean;
}

export interface HrTabOption {
  readonly tab: HrTab;
  readonly label: string;
}

export function buildHrRights(roles: RoleNames): HrRights {
  return {
    viewsSalaries: canViewCompanySalaries(roles),
    recordsSalary: canRecordApprovedSalary(roles),
    requestsMileage: canRequestMileage(roles),
    approvesMileage: canApproveMileage(roles),
    paysMileage: canPostMileagePayment(roles),
    redirectsSupplier: canRedirectMileageSupplier(roles),
  };
}

/** Tabs that HR staff use every day. */
export const MAIN_HR_TABS: readonly HrTabOption[] = [
  { tab: 'profile', label: 'Wafanyakazi' },
  { tab: 'payroll', label: 'Mishahara' },
  { tab: 'loans', label: 'Mikopo' },
  { tab: 'overview', label: 'Ripoti' },
];

/** Tabs that appear after pressing "Advanced". */
export const ADVANCED_HR_TABS: readonly HrTabOption[] = [
  { tab: 'allocation', label: 'Mgao / Truck cost' },
  { tab: 'shared', label: 'Shared costs' },
  { tab: 'documents', label: 'Documents' },
  { tab: 'salaryImport', label: 'Import' },
  { tab: 'mileage', label: 'Mileage' },
  { tab: 'approvals', label: 'Mileage approvals' },
  { tab: 'home', label: 'My HR' },
];

/** Tabs for users outside HR. */
export function buildPersonalHrTabs(rights: HrRights): readonly HrTabOption[] {
  const chips: HrTabOption[] = [{ tab: 'home', label: 'My HR' }];
  if (rights.recordsSalary) chips.push({ tab: 'payroll', label: 'Record salary' });
  if (rights.paysMileage) chips.push({ tab: 'approvals', label: 'Mileage payments' });
  if (rights.requestsMileage) chips.push({ tab: 'mileage', label: 'My Mileage' });
  return chips;
}

export function canOpenHrTab(tab: HrTab, rights: HrRights): boolean {
  if (tab === 'home' || tab === 'mileage') return true;
  if (tab === 'approvals') return rights.approvesMileage || rights.paysMileage;
  return rights.viewsSalaries || (tab === 'payroll' && rights.recordsSalary);
}

/** Whether the module was opened to pay salaries. */
export function isPayrollQuery(query: string): boolean {
  return query.toLowerCase().includes('payroll');
}

/** The tab that a notification leads to. Null if it doesn't name a screen. */
export function findTabForNotification(notice: HrNotice | null, rights: HrRights): HrTab | null {
  if (!notice?.screen) return null;
  if (notice.screen !== 'mileage') return rights.viewsSalaries ? 'profile' : 'home';
  return notice.recordId && canOpenHrTab('approvals', rights) ? 'approvals' : 'mileage';
}

export function findInitialHrTab(query: string, notice: HrNotice | null, rights: HrRights): HrTab {
  const noticed = findTabForNotification(notice, rights);
  if (noticed) return noticed;
  if (isPayrollQuery(query) && canOpenHrTab('payroll', rights)) return 'payroll';
  return rights.viewsSalaries ? 'overview' : 'home';
}

/** The tab of an employee's record that a notification leads to. */
export type EmployeeRecordTab = 'documents' | 'leave' | 'advances' | 'loans';

const RECORD_TABS: ReadonlyMap<string, EmployeeRecordTab> = new Map([
  ['documents', 'documents'],
  ['leave', 'leave'],
  ['advance', 'advances'],
  ['loan', 'loans'],
]);

export function findRecordTabForNotification(notice: HrNotice | null): EmployeeRecordTab | undefined {
  return RECORD_TABS.get(notice?.screen ?? '');
}
