import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { isPayMethod, type PayMethod } from '@/records/payroll/payMethods';

/** The employee fields in a form, named as on the server. */
export interface EmployeeDraft {
  readonly employee_code: string;
  readonly full_name: string;
  readonly phone: string;
  readonly email: string;
  readonly job_title: string;
  readonly department: string;
  readonly employment_type: string;
  readonly employment_status: string;
  /** All dates here have the format YYYY-MM-DD. */
  readonly joined_on: string;
  readonly user_id: string;
  /** These two belong to the user account. They are shown, but never sent. */
  readonly user_label: string;
  readonly user_roles: readonly string[];
  /** How the employee wants to receive the salary. Empty if not set. */
  readonly payout_method: PayMethod | '';
  readonly bank_name: string;
  readonly bank_account_holder: string;
  readonly bank_account: string;
  readonly mobile_provider: string;
  readonly mobile_recipient_name: string;
  readonly mobile_phone: string;
}

/** An employee as stored on the server, without the salary. */
export interface Employee extends EmployeeDraft {
  readonly id: string;
  /** Phone number or email of the linked account. */
  readonly user_contact: string;
  /** Id of the driver record with the contact numbers. Empty if there is none. */
  readonly employee_id: string;
}

interface Choice {
  readonly id: string;
  readonly label: string;
}

/** Only active employees are on future payrolls. */
export const EMPLOYMENT_STATUSES: readonly Choice[] = [
  { id: 'active', label: 'Active' },
  { id: 'inactive', label: 'Inactive' },
  { id: 'suspended', label: 'Suspended' },
  { id: 'terminated', label: 'Terminated' },
  { id: 'archived', label: 'Archived' },
];

export const EMPLOYMENT_TYPES: readonly Choice[] = [
  { id: 'permanent', label: 'Permanent' },
  { id: 'contract', label: 'Contract' },
  { id: 'casual', label: 'Casual' },
  { id: 'probation', label: 'Probation' },
];

export const EMPTY_EMPLOYEE_DRAFT: EmployeeDraft = {
  employee_code: '',
  full_name: '',
  phone: '',
  email: '',
  job_title: '',
  department: '',
  employment_type: '',
  employment_status: 'active',
  joined_on: '',
  user_id: '',
  user_label: '',
  user_roles: [],
  payout_method: '',
  bank_name: '',
  bank_account_holder: '',
  bank_account: '',
  mobile_provider: '',
  mobile_recipient_name: '',
  mobile_phone: '',
};

/** Throws if the answer isn't a record, so that a form never opens empty by mistake. */
export function readEmployee(reply: unknown): Employee {
  if (!isJsonRecord(reply)) throw new Error("Couldn't load the employee record.");
  const { payout_method: method, employment_status: status } = reply;
  return {
    id: fieldText(reply.id),
    user_contact: fieldText(reply.user_contact),
    employee_id: fieldText(reply.employee_id),
    employee_code: fieldText(reply.employee_code),
    full_name: fieldText(reply.full_name),
    phone: fieldText(reply.phone),
    email: fieldText(reply.email),
    job_title: fieldText(reply.job_title),
    department: fieldText(reply.department),
    employment_type: fieldText(reply.employment_type),
    employment_status: status === undefined || status === null ? 'active' : fieldText(status),
    joined_on: fieldText(reply.joined_on).slice(0, 10),
    user_id: fieldText(reply.user_id),
    user_label: fieldText(reply.user_label),
    user_roles: roleNames(reply.user_roles),
    payout_method: isPayMethod(method) ? method : '',
    bank_name: fieldText(reply.bank_name),
    bank_account_holder: fieldText(reply.bank_account_holder),
    bank_account: fieldText(reply.bank_account),
    mobile_provider: fieldText(reply.mobile_provider),
    mobile_recipient_name: fieldText(reply.mobile_recipient_name),
    mobile_phone: fieldText(reply.mobile_phone),
  };
}

export function draftFromEmployee({ id, user_contact, employee_id, ...draft }: Employee): EmployeeDraft {
  return draft;
}

export function roleNames(roles: unknown): readonly string[] {
  return Array.isArray(roles) ? roles.map(fieldText).filter(Boolean) : [];
}

/** Clears the details of payout methods that aren't chosen. */
export function employeeSavePayload(draft: EmployeeDraft): JsonRecord {
  const { user_label, user_roles, ...fields } = draft;
  const sent = Object.entries(fields).map(([name, value]) => {
    const isOff =
      (name.startsWith('bank_') && draft.payout_method !== 'bank') ||
      (name.startsWith('mobile_') && draft.payout_method !== 'mobile_money');
    return [name, (!isOff && value.trim()) || null];
  });
  return { ...Object.fromEntries(sent), employment_status: draft.employment_status || 'active' };
}

const OFF_PAYROLL = ['suspended', 'inactive', 'terminated', 'archived'];

/** Tells the user what a new employment status changes. */
export function employmentStatusEffect(status: string, day: string): string {
  const effect = OFF_PAYROLL.includes(status)
    ? 'Future payroll plans include Active employees, and employees with a blank status. This employee drops out of that list.'
    : 'Future payroll plans include this employee while the status stays Active.';
  return `The status is saved now. ${day || businessDay()} is the date stored on the employment history. ${effect} Payroll lines and payments already stored are not changed.`;
}

export function choiceLabel(choices: readonly Choice[], value: string): string {
  return choices.find(({ id }) => id === value)?.label ?? value;
}

export function linkedUserRoleLine(roles: readonly string[]): string {
  const [primary, ...others] = roles;
  if (!primary) return 'No Role Assigned';
  return `Primary: ${primary}${others.length > 0 ? ` | Additional: ${others.join(', ')}` : ''}`;
}

export function linkedUserSearchLine(label: string, roles: readonly string[]): string {
  return `${label.trim() || 'User'} — ${linkedUserRoleLine(roles)}`;
}
