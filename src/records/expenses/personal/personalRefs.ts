import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, fieldTexts, firstFilledText } from '@/core/json/recordFields';

import { personName } from './personName';

type RecordsById = ReadonlyMap<string, JsonRecord>;

/** The owners, suppliers and accounts that personal records name only by their id. */
export interface PersonalFinanceRefLookups {
  readonly usersById: RecordsById;
  readonly suppliersById: RecordsById;
  readonly accountsById: RecordsById;
}

const SUPPLIER = fieldList('supplier.supplier_name', 'supplier_name');
const ACCOUNT = fieldList('account.account_name', 'account_name', 'bank_name');
const KNOWN_SUPPLIER = fieldList('supplier_name', 'name');
const KNOWN_ACCOUNT = fieldList('account_name', 'bank_name', 'name');

export function buildPersonalFinanceRefLookups(
  owners: readonly JsonRecord[],
  suppliers: readonly JsonRecord[],
  accounts: readonly JsonRecord[],
): PersonalFinanceRefLookups {
  return {
    usersById: recordsById(owners, 'user_id'),
    suppliersById: recordsById(suppliers, 'supplier_id'),
    accountsById: recordsById(accounts, 'account_id'),
  };
}

function recordsById(records: readonly JsonRecord[], ownId: string): RecordsById {
  const ids = fieldList('id', 'uuid', ownId);
  const byId = new Map<string, JsonRecord>();
  for (const record of records) {
    for (const id of fieldTexts(record, ids)) {
      const key = id.toLowerCase();
      if (key && !byId.has(key)) byId.set(key, record);
    }
  }
  return byId;
}

export function findRecordById(records: RecordsById | undefined, id: unknown): JsonRecord | undefined {
  return records?.get(fieldText(id).toLowerCase());
}

/** The supplier who was paid. Empty if unknown. */
export function resolvePersonalFinanceSupplierLabel(record: JsonRecord, lookups?: PersonalFinanceRefLookups): string {
  const known = findRecordById(lookups?.suppliersById, record.supplier_id);
  return readableText(record, SUPPLIER) || readableText(known, KNOWN_SUPPLIER);
}

/** The account that was used. Empty if unknown. */
export function resolvePersonalFinanceAccountLabel(record: JsonRecord, lookups?: PersonalFinanceRefLookups): string {
  const known = findRecordById(lookups?.accountsById, record.account_id);
  return readableText(record, ACCOUNT) || readableText(known, KNOWN_ACCOUNT);
}

function readableText(record: JsonRecord | undefined, fields: ReturnType<typeof fieldList>): string {
  return firstFilledText(record, fields, looksLikeUuid);
}

/** Copies a personal record and adds missing names. */
export function enrichPersonalFinanceItemWithRefs(record: JsonRecord, lookups: PersonalFinanceRefLookups): JsonRecord {
  const { usersById, suppliersById, accountsById } = lookups;
  const owner = isReadable(personName(record.owner)) ? undefined : findRecordById(usersById, record.owner_id);
  const supplier = readableText(record, SUPPLIER) ? undefined : findRecordById(suppliersById, record.supplier_id);
  const account = readableText(record, ACCOUNT) ? undefined : findRecordById(accountsById, record.account_id);
  return {
    ...record,
    ...named('owner', owner, personName(owner)),
    ...named('supplier', supplier, firstFilledText(supplier, KNOWN_SUPPLIER)),
    ...named('account', account, firstFilledText(account, KNOWN_ACCOUNT)),
  };
}

function isReadable(name: string): boolean {
  return name !== '' && !looksLikeUuid(name);
}

function named(field: string, record: JsonRecord | undefined, name: string): JsonRecord {
  return { ...(record && { [field]: record }), ...(name && { [`${field}_name`]: name }) };
}
