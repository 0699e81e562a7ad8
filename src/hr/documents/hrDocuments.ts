import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { addCalendarDays } from '@/core/time/calendarDays';

/** Types of employee documents. Forms preselect the first one. */
export const HR_DOCUMENT_TYPE_OPTIONS = [
  { id: 'employment_contract', label: 'Employment contract' },
  { id: 'nida_passport', label: 'NIDA / passport' },
  { id: 'driving_licence', label: 'Driving licence' },
  { id: 'nssf', label: 'NSSF' },
  { id: 'tin', label: 'TIN' },
  { id: 'certificate', label: 'Certificate' },
  { id: 'bank', label: 'Bank / payment' },
  { id: 'training', label: 'Training' },
  { id: 'warning', label: 'Warning / disciplinary' },
  { id: 'promotion', label: 'Promotion / transfer' },
  { id: 'other', label: 'Other HR document' },
] as const;

export type HrDocumentType = (typeof HR_DOCUMENT_TYPE_OPTIONS)[number]['id'];

export interface EmployeeDocument {
  readonly id: string;
  readonly name: string;
  readonly type: string;
  /** YYYY-MM-DD, or empty. `expiryDate` too. */
  readonly uploadedOn: string;
  readonly expiryDate: string;
}

export function readEmployeeDocument(row: JsonRecord): EmployeeDocument {
  return {
    id: fieldText(row.id),
    name: fieldText(row.name),
    type: fieldText(row.type),
    uploadedOn: fieldText(row.uploadedOn).slice(0, 10),
    expiryDate: fieldText(row.expiryDate).slice(0, 10),
  };
}

/** An unknown type is shown as the server names it. */
export function documentTypeLabel(type: string): string {
  return HR_DOCUMENT_TYPE_OPTIONS.find(({ id }) => id === type)?.label ?? type;
}

export function documentCountLabel(count: number): string {
  if (count <= 0) return 'No documents';
  return count === 1 ? '1 document' : `${count} documents`;
}

/** Says "Expires" instead of "Valid until" from 30 days before the expiry date. */
export function documentExpiryLabel(expiryDate: string, today: string): string {
  if (!expiryDate) return 'No expiry date';
  if (expiryDate < today) return `Expired ${expiryDate}`;
  return expiryDate <= addCalendarDays(today, 30) ? `Expires ${expiryDate}` : `Valid until ${expiryDate}`;
}

export function employeeInitials(fullName: string): string {
  const words = fullName.trim().split(/\s+/);
  const [first = ''] = words;
  const last = words.length > 1 ? (words.at(-1) ?? '') : '';
  return (
    [first, last]
      .map((word) => [...word][0] ?? '')
      .join('')
      .toUpperCase() || '?'
  );
}
