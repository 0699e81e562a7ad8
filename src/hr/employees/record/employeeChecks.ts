/*
 * Checks an employee draft and gives back the first fault found, so the order of the checks
 * decides which field is reported. Email, phone and joining date may stay empty and are checked
 * only when filled in. Payout details are checked only for the chosen payout method.
 */
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';

import type { EmployeeDraft } from './employeeRecord';

type FieldName = keyof EmployeeDraft;

interface FieldFault {
  /** Empty if the error isn't about a single field. */
  readonly field: FieldName | '';
  readonly message: string;
}

const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;
/**
 * An empty detail is reported in this order: with only the bank name filled in, the fault names
 * bank_account_holder.
 */
const BANK_DETAILS = ['bank_name', 'bank_account_holder', 'bank_account'] as const;
const WALLET_NAMES = ['mobile_provider', 'mobile_recipient_name'] as const;

/** Rejects dates such as 30 February. */
export function isRealCalendarDate(day: string): boolean {
  return payrollMonthPeriod(day) !== null;
}

function hasPhoneDigits(phone: string): boolean {
  // Only digits count, so "+255 7" has 4 and fails, while "0712 345 678" has 10.
  return phone.replace(/\D/g, '').length >= 7;
}

/** The first error in a draft. Null if it can be saved. */
export function employeeFieldError(draft: EmployeeDraft): FieldFault | null {
  // String() is there because user_roles is an array. Spaces alone count as blank.
  const blank = (field: FieldName) => String(draft[field]).trim() === '';
  if (blank('full_name')) return { field: 'full_name', message: 'Full name is required.' };
  if (!blank('email') && !EMAIL.test(draft.email.trim())) {
    return { field: 'email', message: 'Enter a valid email address.' };
  }
  if (!blank('phone') && !hasPhoneDigits(draft.phone)) {
    return { field: 'phone', message: 'Enter a valid phone number.' };
  }
  if (draft.joined_on && !isRealCalendarDate(draft.joined_on)) {
    return { field: 'joined_on', message: 'Joining date must be a real calendar date.' };
  }
  if (draft.payout_method === 'bank') {
    const field = BANK_DETAILS.find(blank);
    if (field) return { field, message: 'Bank payout needs the bank name, account holder, and account number.' };
  }
  if (draft.payout_method === 'mobile_money') {
    // The number is looked at after both names. An empty one has 0 digits, so it fails here too.
    const field = WALLET_NAMES.find(blank) ?? (hasPhoneDigits(draft.mobile_phone) ? undefined : 'mobile_phone');
    if (field) {
      return { field, message: 'Mobile money needs the provider, registered recipient name, and phone number.' };
    }
  }
  return null;
}
