import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';

import { readFirstTimestamp } from '../rowDates';
import { rememberAuthorisedSupplierName, rememberAuthorisedSupplierRows } from './supplierNameMemory';
import { pickAuthorisedSupplierName, unwrapSupplierRecord } from './supplierNames';

/** A supplier's funds, with the movements in and out. Amounts that the server doesn't send are null. */
export interface SupplierFunds {
  readonly total_amount: number | null;
  readonly used_amount: number | null;
  readonly available_amount: number | null;
  /** Newest first. */
  readonly balance_history: readonly JsonRecord[];
  readonly bank_topups: readonly JsonRecord[];
  readonly in_transfered_balance: readonly JsonRecord[];
  readonly out_transfered_balance: readonly JsonRecord[];
}

export function parseSupplierBalancePayload(reply: unknown): SupplierFunds {
  const record = isJsonRecord(reply) ? reply : {};
  const timeOf = (entry: JsonRecord) => readFirstTimestamp(entry, ['date', 'created_at', 'updated_at']);
  return {
    total_amount: figureOf(record.total_amount),
    used_amount: figureOf(record.used_amount),
    available_amount: figureOf(record.available_amount ?? record.available_balance),
    balance_history: [...readRecords(record.balance_history)].sort((a, b) => timeOf(b) - timeOf(a)),
    bank_topups: readRecords(record.bank_topups),
    in_transfered_balance: readRecords(record.in_transfered_balance),
    out_transfered_balance: readRecords(record.out_transfered_balance),
  };
}

function figureOf(value: unknown): number | null {
  const amount = amountValue(value);
  return fieldText(value) !== '' && Number.isFinite(amount) ? amount : null;
}

/** Also remembers the supplier names in the answer. */
export async function fetchSupplierFunds(token: string, supplierId: string): Promise<SupplierFunds> {
  const reply = await fetchAuthedResource(apiPath`/supplier-balances/${supplierId}`, token, { timeoutMs: 20_000 });
  if (!isJsonRecord(reply)) throw new Error('No data');
  rememberAuthorisedSupplierName(supplierId, pickAuthorisedSupplierName(unwrapSupplierRecord(reply)));
  const funds = parseSupplierBalancePayload(reply);
  const transfers = [...funds.in_transfered_balance, ...funds.out_transfered_balance];
  const parties = transfers.flatMap(({ from_supplier, to_supplier }) => [from_supplier, to_supplier]);
  rememberAuthorisedSupplierRows(parties.filter(isJsonRecord));
  return funds;
}
