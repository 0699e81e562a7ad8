import { fieldText, isJsonRecord, isYesValue, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';

/** A line of the bank's own statement. Missing values are left out, and an amount that isn't a number is null. */
export interface BankStatementImportLine {
  readonly date?: string;
  readonly amount: number | null;
  readonly direction?: string;
  readonly reference?: string;
  readonly description?: string;
}

export function readImportLines(text: string): readonly BankStatementImportLine[] {
  return text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
    .map((line) => {
      const [date, typed, direction, reference, description] = line.split(',');
      const amount = typed === undefined ? Number.NaN : Number(typed);
      return { date, amount: Number.isFinite(amount) ? amount : null, direction, reference, description };
    });
}

function countOf(value: unknown): number {
  return Array.isArray(value) ? value.length : amountOrZero(value);
}

/** The result that stays visible below the buttons. */
export function importStatusMessage(reply: JsonRecord): string {
  const { creates_payments, storage, saved, duplicates } = reply;
  const isSaved = isYesValue(saved) || storage === 'saved';
  const count = Array.isArray(duplicates) ? duplicates.length : fieldText(duplicates) || 0;
  return `${isSaved ? 'Saved' : 'Not saved'}. ${isYesValue(creates_payments) ? 'Payments were created' : 'No payment was created'}. Duplicate lines: ${count}.`;
}

export function importResultMessage(reply: JsonRecord, isPreview: boolean): string {
  const { matched, unmatched, duplicates, storage, fingerprint_check } = reply;
  const duplicate = countOf(duplicates);
  const listed = (value: unknown) => (Array.isArray(value) ? value.length : 0);
  const isBlind = storage === 'unavailable' || fingerprint_check === 'unavailable';
  const isSaved = isYesValue(reply.saved) || storage === 'saved';
  return joinFilled(
    [
      `Matched ${listed(matched)}, unmatched ${listed(unmatched)}, duplicate ${duplicate}.`,
      'No accounting payment was created.',
      isPreview && isBlind && 'Saved fingerprints cannot be checked because import storage is unavailable.',
      !isPreview && (isSaved ? `Saved. Duplicate lines: ${duplicate}.` : 'The import was not saved.'),
    ],
    ' ',
  );
}

export function expenseRepairMessage({ posted, audit_stored, audit }: JsonRecord): string {
  const isAudited = isYesValue(audit_stored ?? (isJsonRecord(audit) ? audit.stored : false));
  const sentence = `Posted ${fieldText(posted) || 0}. A second run does not post those expenses again.`;
  return isAudited ? sentence : `${sentence} Audit storage is unavailable, so this action was not recorded.`;
}
