import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';

/** A month's salary costs for trucks and persons, from preparation to posting. */
export interface MonthlyCostBatch {
  readonly status: string;
  readonly blockedReason: string;
  readonly note: string;
  readonly roles: string;
  /** The costs have changed since the batch was prepared, so earlier approvals don't count. */
  readonly isOutdated: boolean;
  readonly summary: CostBatchSummary | null;
  readonly preparedBy: string;
  readonly submittedBy: string;
  readonly approvedBy: string;
  readonly revision: string;
  readonly posted: { readonly inserted: number; readonly skipped: number; readonly batchId: string } | null;
}

export interface CostBatchSummary {
  readonly newLedgerWrites: number;
  readonly newTransactionCount: number;
  readonly groupTruckCount: number;
  readonly directTruckCount: number;
  readonly personalNewCount: number;
  readonly truckAmount: number;
  readonly personalAmount: number;
  /** The owner's share. If the server doesn't send it, the same as `existingPersonal`. */
  readonly ownerPersonal: number;
  readonly existingPersonal: number;
  readonly note: string;
}

export function readCostBatch(reply: unknown): MonthlyCostBatch {
  const record = isJsonRecord(reply) ? reply : {};
  const batch = nestedRecord(record, 'batch') ?? {};
  const entry = nestedRecord(record, 'entry') ?? {};
  const posted = nestedRecord(batch, 'postResult');
  const summary = nestedRecord(batch, 'summary') ?? nestedRecord(record, 'liveSummary');
  const roles = Array.isArray(entry.roles) ? entry.roles.map(fieldText).filter(Boolean) : [];
  return {
    status: fieldText(record.status) || 'Prepared',
    blockedReason: fieldText(record.blockedReason),
    note: fieldText(entry.note),
    roles: (roles.length > 0 ? roles : ['Admin', 'Accountant', 'HR Manager']).join(', '),
    isOutdated: record.revisionMatchesLive === false,
    summary: summary && readSummary(summary),
    preparedBy: fieldText(batch.preparedBy),
    submittedBy: fieldText(batch.submittedBy),
    approvedBy: fieldText(batch.approvedBy),
    revision: fieldText(batch.revisionHash),
    posted: posted && {
      inserted: amountOrZero(posted.inserted),
      skipped: amountOrZero(posted.skipped),
      batchId: fieldText(posted.batchId) || fieldText(batch.id),
    },
  };
}

function readSummary(summary: JsonRecord): CostBatchSummary {
  const existingPersonal = amountOrZero(summary.existingPersonalRecognized);
  return {
    newLedgerWrites: amountOrZero(summary.newLedgerWrites),
    newTransactionCount: amountOrZero(summary.newTransactionCount),
    groupTruckCount: amountOrZero(summary.groupTruckCount),
    directTruckCount: amountOrZero(summary.directTruckCount),
    personalNewCount: amountOrZero(summary.personalNewCount),
    truckAmount: amountOrZero(summary.truckAmount),
    personalAmount: amountOrZero(summary.personalAmount),
    ownerPersonal: amountOrZero(summary.tarnelExistingPersonal) || existingPersonal,
    existingPersonal,
    note: fieldText(summary.existingPersonalNote),
  };
}
