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

export interface HrChip {
  readonly tab: HrTab;
  readonly label: string;
}

export function hrRights(roles: RoleNames): HrRights {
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
export const MAIN_CHIPS: readonly HrChip[] = [
  { tab: 'profile', label: 'Wafanyakazi' },
  { tab: 'payroll', label: 'Mishahara' },
  { tab: 'loans', label: 'Mikopo' },
  { tab: 'overview', label: 'Ripoti' },
];

/** Tabs that appear after pressing "Advanced". */
export const FURTHER_CHIPS: readonly HrChip[] = [
  { tab: 'allocation', label: 'Mgao / Truck cost' },
  { tab: 'shared', label: 'Shared costs' },
  { tab: 'documents', label: 'Documents' },
  { tab: 'salaryImport', label: 'Import' },
  { tab: 'mileage', label: 'Mileage' },
  { tab: 'approvals', label: 'Mileage approvals' },
  { tab: 'home', label: 'My HR' },
];

/** Tabs for users outside HR. */
export function ownChips(rights: HrRights): readonly HrChip[] {
  const chips: HrChip[] = [{ tab: 'home', label: 'My HR' }];
  if (rights.recordsSalary) chips.push({ tab: 'payroll', label: 'Record salary' });
  if (rights.paysMileage) chips.push({ tab: 'approvals', label: 'Mileage payments' });
  if (rights.requestsMileage) chips.push({ tab: 'mileage', label: 'My Mileage' });
  return chips;
}

export function mayOpenTab(tab: HrTab, rights: HrRights): boolean {
  if (tab === 'home' || tab === 'mileage') return true;
  if (tab === 'approvals') return rights.approvesMileage || rights.paysMileage;
  return rights.viewsSalaries || (tab === 'payroll' && rights.recordsSalary);
}

/** Whether the module was opened to pay salaries. */
export function asksForPayroll(query: string): boolean {
  return query.toLowerCase().includes('payroll');
}

/** The tab that a notification leads to. Null if it doesn't name a screen. */
export function noticedTab(notice: HrNotice | null, rights: HrRights): HrTab | null {
  if (!notice?.screen) return null;
  if (notice.screen !== 'mileage') return rights.viewsSalaries ? 'profile' : 'home';
  return notice.recordId && mayOpenTab('approvals', rights) ? 'approvals' : 'mileage';
}

export function firstTab(query: string, notice: HrNotice | null, rights: HrRights): HrTab {
  const noticed = noticedTab(notice, rights);
  if (noticed) return noticed;
  if (asksForPayroll(query) && mayOpenTab('payroll', rights)) return 'payroll';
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

export function noticedRecordTab(notice: HrNotice | null): EmployeeRecordTab | undefined {
  return RECORD_TABS.get(notice?.screen ?? '');
}
