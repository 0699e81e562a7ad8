import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { oncePer } from '@/core/json/oncePer';
import { fieldList, fieldTexts, firstFilledText } from '@/core/json/recordFields';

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
  return firstFilledText(expense, LABEL);
}

/** The name that an exported cost stands under, which may be another than its truck has today. */
export function readExportedRegistrationName(expense: JsonRecord): string {
  return fieldText(expense[FINANCIAL_EXPORT_REGISTRATION_TAG]) || readFinancialExportRegistrationLabel(expense);
}

/** All that names the registration of a row, in the form in which names are compared. */
export const readFinancialExportRegistrationMatchKeys = oncePer((row: JsonRecord): readonly string[] => {
  const keys = [readFinancialExportRegistrationLabel(row), ...fieldTexts(row, OTHER_KEYS)];
  return [...new Set(keys.filter(Boolean).map(registrationKey))];
});

/** Whether an expense belongs into the export of a registration name; a truck's plate names it as well. */
export function expenseMatchesRegistrationExport(expense: JsonRecord, registrationName: string): boolean {
  return readFinancialExportRegistrationMatchKeys(expense).includes(registrationKey(registrationName));
}

/** Registration names are one name however they are capitalised. */
export function registrationKey(name: unknown): string {
  return fieldText(name).toLowerCase();
}
