import { apiPath } from '@/core/http/apiPath';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

import { normalizeStatementCategory } from './statementCategory';

/** The record behind a line of a statement, and whether it can be edited or deleted from there. */
export interface BankStatementRowMutate {
  readonly kind: 'deposit' | 'withdraw' | 'invoice_payment' | 'transfer' | 'supplier_topup';
  readonly recordId: string;
  readonly canEdit: boolean;
  readonly canDelete: boolean;
}

const KINDS = new Map<string, BankStatementRowMutate['kind']>([
  ['deposit', 'deposit'],
  ['withdraw', 'withdraw'],
  ['invoice_payment', 'invoice_payment'],
  ['transfer_in', 'transfer'],
  ['transfer_out', 'transfer'],
  ['supplier_topup', 'supplier_topup'],
]);
const CASH_RECORD = fieldList('reference', 'id');

/** Null if the line can't be changed from the statement. */
export function resolveBankStatementRowMutate(line: JsonRecord): BankStatementRowMutate | null {
  const kind = KINDS.get(normalizeStatementCategory(line.category));
  if (!kind) return null;
  const isCash = kind === 'deposit' || kind === 'withdraw';
  // For other lines, `id` is that of the line, not of the record behind it.
  const recordId = isCash ? firstFilledText(line, CASH_RECORD) : fieldText(line.reference);
  return recordId ? { kind, recordId, canEdit: isCash || kind === 'invoice_payment', canDelete: true } : null;
}

export function bankStatementRowMutateDeletePath({ kind, recordId }: BankStatementRowMutate): string {
  switch (kind) {
    case 'deposit':
      return apiPath`/cash-deposit/${recordId}`;
    case 'withdraw':
      return apiPath`/cash-withdraw/${recordId}`;
    case 'invoice_payment':
      return apiPath`/transactions/${recordId}`;
    case 'transfer':
      return apiPath`/cash-transfer/${recordId}`;
    case 'supplier_topup':
      return apiPath`/supplier-topups/${recordId}`;
  }
}

/** Null if the record can only be edited in its own module. */
export function bankStatementRowMutateUpdatePath(mutate: BankStatementRowMutate): string | null {
  if (!mutate.canEdit) return null;
  return mutate.kind === 'invoice_payment'
    ? apiPath`/transactions/update/transaction/${mutate.recordId}`
    : bankStatementRowMutateDeletePath(mutate);
}
