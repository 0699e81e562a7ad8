import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, fieldTexts, firstFilledText } from '@/core/json/recordFields';

/** In this field, the financial export notes the registration name for which it has loaded a row. */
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
  return firstFilledText(expense, LABEL);
}

/** The name in the export, which may not be the truck's current one. */
export function readExportedRegistrationName(expense: JsonRecord): string {
  return fieldText(expense[FINANCIAL_EXPORT_REGISTRATION_TAG]) || readFinancialExportRegistrationLabel(expense);
}

/** All names of a row's registration, ready to be compared. */
export const readFinancialExportRegistrationMatchKeys = memoizeByObject((row: JsonRecord): readonly string[] => {
  const keys = [readFinancialExportRegistrationLabel(row), ...fieldTexts(row, OTHER_KEYS)];
  return [...new Set(keys.filter(Boolean).map(registrationKey))];
});

/** True if an expense belongs in the export of a registration name. A truck's plate counts as a name, too. */
export function expenseMatchesRegistrationExport(expense: JsonRecord, registrationName: string): boolean {
  return readFinancialExportRegistrationMatchKeys(expense).includes(registrationKey(registrationName));
}

/** Registration names are compared without regard to case. */
export function registrationKey(name: unknown): string {
  return fieldText(name).toLowerCase();
}
