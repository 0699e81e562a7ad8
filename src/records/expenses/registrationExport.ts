import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstPresentText } from '@/core/json/recordFields';

/** Under this name the financial export notes for which registration name it has fetched a row. */
export const FINANCIAL_EXPORT_REGISTRATION_TAG = '_financial_export_registration';

const NAMES = ['registration_name', 'registrationName', 'truck_registration_name'];
const LABEL = fieldList(...['', 'truck.', 'route.trip.truck.'].flatMap((place) => NAMES.map((name) => place + name)));
const OTHER_KEYS = fieldList(
  FINANCIAL_EXPORT_REGISTRATION_TAG,
  'truck_registration_name',
  'truck_registration_number',
  'registration_number',
  'registration_company',
);

export function readFinancialExportRegistrationLabel(expense: JsonRecord): string {
  return firstPresentText(expense, LABEL);
}

/** Whether an expense belongs into the export of a registration name; a truck's plate names it as well. */
export function expenseMatchesRegistrationExport(expense: JsonRecord, registrationName: string): boolean {
  const wanted = fieldText(registrationName).toLowerCase();
  if (!wanted) return false;
  const keys = [readFinancialExportRegistrationLabel(expense), ...fieldTexts(expense, OTHER_KEYS)];
  return keys.some((key) => key.toLowerCase() === wanted);
}
