import { FactLines } from '@/ui/figures/FactLines';

import {
  choiceLabel,
  EMPLOYMENT_STATUSES,
  EMPLOYMENT_TYPES,
  type Employee,
  linkedUserRoleLine,
} from '../record/employeeRecord';

const NO_USER = 'No Linked User';

export function EmployeeOverview({ employee }: { readonly employee: Employee }) {
  const hasUser = employee.user_id !== '';
  const facts = [
    ['Employee number', employee.employee_code],
    ['Name', employee.full_name],
    ['Job title', employee.job_title],
    ['Department', employee.department],
    ['Phone', employee.phone],
    ['Email', employee.email],
    ['Employment type', choiceLabel(EMPLOYMENT_TYPES, employee.employment_type)],
    ['Employment status', choiceLabel(EMPLOYMENT_STATUSES, employee.employment_status)],
    ['Joining date', employee.joined_on],
    ['Linked user', (hasUser && employee.user_label) || NO_USER],
    ['Account contact', hasUser ? employee.user_contact : ''],
    ['Roles', hasUser ? linkedUserRoleLine(employee.user_roles) : NO_USER],
  ] as const;
  return <FactLines lines={facts.map(([label, text]) => ({ label, text: text || '—' }))} />;
}
