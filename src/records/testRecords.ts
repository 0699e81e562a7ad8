import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { getBuildSetting } from '@/platform/buildConfig';

/**
 * The company's server also has records by testers, which everyday lists hide. A deployment's settings can mark further
 * records as test records, or exempt some.
 */
export const QA_RECORD_EXEMPTIONS = settingList('qaRecordExemptions');
export const QA_RECORD_EXTRA_MARKERS = settingList('qaRecordExtraMarkers');
export const DISPOSABLE_QA_BALANCE_TRANSFER_IDS: ReadonlySet<string> = new Set(
  settingList('disposableQaBalanceTransferIds'),
);
export const DISPOSABLE_QA_SUPPLIER_IDS: ReadonlySet<string> = new Set(settingList('disposableQaSupplierIds'));

/** Leaves out empty entries, because every text contains an empty one. */
function settingList(name: string): readonly string[] {
  return getBuildSetting(name)
    .split(',')
    .map((entry) => entry.trim())
    .filter(Boolean);
}

const MARKERS = anyOf([
  'Disposable QA',
  'QA-VUZAZO',
  'QA VUZAZO',
  'QA-D-TESTDRV',
  'qa-sim-',
  'qa test',
  'SELFEMP',
  'SELFDRV',
  ...QA_RECORD_EXTRA_MARKERS,
]);
const QA_WORD = /\bqa\b/i;

const TRANSFER_MARKERS = anyOf([
  'QA-BT-NAMES',
  'QA-E-XFER',
  'QA-VUZAZO-BT',
  'QA-VUZAZO disposable balance-transfer',
  'QA-VUZAZO fingerprint',
  'QA-VUZAZO reverse fingerprint',
]);
const CLEAN_UP = 'qa cleanup reverse transfer of ';

function anyOf(markers: readonly string[]): RegExp {
  return new RegExp(markers.map((marker) => marker.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')).join('|'), 'i');
}

const SEARCHED = fieldList(
  'id',
  'name',
  'account_name',
  'bank_account_name',
  'bank_name',
  'registration_number',
  'truck_registration_number',
  'trip_name',
  'trip_code',
  'truck.registration_number',
);
const TRANSFER_ID = fieldList('id', 'transfer_id', 'transferId');
const FROM_SUPPLIER = fieldList('from_supplier_id', 'fromSupplierId');
const TO_SUPPLIER = fieldList('to_supplier_id', 'toSupplierId');
const TRANSFER_TEXT = fieldList('description', 'notes');
const TRUCK_PLATE = fieldList('registration_number', 'plate');

export function isDisposableQaRecord(value: unknown): boolean {
  const text = String(value ?? '');
  if (QA_RECORD_EXEMPTIONS.some((exempt) => text.includes(exempt))) return false;
  return MARKERS.test(text) || QA_WORD.test(text);
}

export function qaRecordLabel(): string {
  return 'Test record — hidden from normal operational lists';
}

export function isOperationalQaRecord(row: JsonRecord): boolean {
  return isSet(row.is_fixture) || isSet(row.is_test) || isDisposableQaRecord(fieldTexts(row, SEARCHED).join(' '));
}

function isSet(flag: unknown): boolean {
  return flag === true || flag === 1;
}

export function isDisposableQaBalanceTransferRow(row: JsonRecord | null | undefined): boolean {
  if (!row) return false;
  if (DISPOSABLE_QA_BALANCE_TRANSFER_IDS.has(String(firstPresent(row, TRANSFER_ID)))) return true;
  const betweenTestSuppliers = [FROM_SUPPLIER, TO_SUPPLIER].every((supplier) =>
    DISPOSABLE_QA_SUPPLIER_IDS.has(String(firstPresent(row, supplier))),
  );
  if (betweenTestSuppliers) return true;
  const text = firstFilledText(row, TRANSFER_TEXT);
  return text.toLowerCase().startsWith(CLEAN_UP) || TRANSFER_MARKERS.test(text);
}

export function isFixtureTruckRecord(row: JsonRecord): boolean {
  if (fieldText(row.registration_name).toUpperCase() === 'FIXTURE DEMO') return true;
  return /^(?:TEST-FU-|SYN-QA-)/i.test(firstFilledText(row, TRUCK_PLATE));
}

export function fixtureTruckLabel(): string {
  return 'Test truck — hidden while test trucks are left out';
}

/** True for the list of bank accounts, which hides test accounts. */
export function isBankAccountDirectoryEndpoint(endpoint: string): boolean {
  return /^\/bank-accounts\/*(?:\?|$)/i.test(endpoint);
}
