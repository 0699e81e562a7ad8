import { joinFilled } from '@/core/json/recordFields';
import { type FormPart, textPart } from '@/core/view-models/mergeFormWithLatest';

import { choiceLabel, EMPLOYMENT_STATUSES, EMPLOYMENT_TYPES, type EmployeeDraft } from '../record/employeeRecord';

export const PAYOUT_FIELDS = [
  'payout_method',
  'bank_name',
  'bank_account_holder',
  'bank_account',
  'mobile_provider',
  'mobile_recipient_name',
  'mobile_phone',
] as const;

/** The parts of an employee record that two users can change at the same time. */
export const EMPLOYEE_FORM_PARTS: readonly FormPart<EmployeeDraft>[] = [
  textPart('Full name', 'full_name'),
  textPart('Phone', 'phone'),
  textPart('Email', 'email'),
  textPart('Job title', 'job_title'),
  textPart('Department', 'department'),
  textPart('Joining date', 'joined_on'),
  {
    label: 'Employment type',
    fields: ['employment_type'],
    formatText: ({ employment_type }) => choiceLabel(EMPLOYMENT_TYPES, employment_type),
  },
  {
    label: 'Employment status',
    fields: ['employment_status'],
    formatText: ({ employment_status }) => choiceLabel(EMPLOYMENT_STATUSES, employment_status),
  },
  {
    label: 'Linked user account',
    fields: ['user_id', 'user_label', 'user_roles'],
    formatText: ({ user_label }) => user_label || 'another user',
    value: ({ user_id }) => user_id,
  },
  {
    // One part, because a salary must never go to the number of one account under the name of another.
    label: 'Salary payout method',
    fields: PAYOUT_FIELDS,
    formatText: payoutText,
  },
];

function payoutText(draft: EmployeeDraft): string {
  switch (draft.payout_method) {
    case 'bank':
      return joinFilled([draft.bank_name, draft.bank_account, draft.bank_account_holder], ' ');
    case 'mobile_money':
      return joinFilled([draft.mobile_provider, draft.mobile_phone, draft.mobile_recipient_name], ' ');
    default:
      return draft.payout_method;
  }
}
