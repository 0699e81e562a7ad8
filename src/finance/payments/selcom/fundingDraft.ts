import { newSubmissionId } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord, parseJsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { parseAmountInput } from '@/core/money/amountTyping';
import { businessDay } from '@/core/time/businessTime';

import type { SelcomFundingRecord } from './fundingRecord';

/** Two submissions with the same values are the same transfer. */
export interface FundingTransfer {
  /** Kind and id of the source, such as "bank 7". */
  readonly source: string;
  readonly amount: number;
  readonly date: string;
  readonly reference: string;
}

/**
 * A transfer to the company's account at Selcom that the user is recording. The draft stays on the device until the
 * server has confirmed the transfer. So after a lost answer or a restart, the same id is sent again.
 */
export interface SelcomFundingDraft {
  readonly submissionId: string;
  readonly kind: 'bank' | 'supplier_available';
  readonly sourceId: string;
  readonly sourceName: string;
  readonly search: string;
  readonly amount: string;
  /** As YYYY-MM-DD. */
  readonly date: string;
  readonly reference: string;
  /** Only the name of a file. The file isn't uploaded. */
  readonly proof: string;
  readonly reviewing: boolean;
  /** What was last sent with `submissionId`. */
  readonly sent?: FundingTransfer & {
    /** True if the server has confirmed that it has a transfer with this id. */
    readonly isHeld: boolean;
  };
}

const SUBMISSION_ID = /^[\da-f-]{36}$/i;

/** Creates a draft. Fields that aren't given get their default. */
export function emptySelcomFundDraft(
  given: { readonly [Field in keyof SelcomFundingDraft]?: unknown } = {},
): SelcomFundingDraft {
  const { sent } = given;
  return {
    submissionId: fieldText(given.submissionId) || newSubmissionId(),
    kind: given.kind === 'supplier_available' ? 'supplier_available' : 'bank',
    sourceId: fieldText(given.sourceId),
    sourceName: typedText(given.sourceName),
    search: typedText(given.search),
    amount: typedText(given.amount),
    date: fieldText(given.date) || businessDay(),
    reference: typedText(given.reference),
    proof: typedText(given.proof),
    reviewing: Boolean(given.reviewing),
    ...(isJsonRecord(sent) && {
      sent: {
        source: fieldText(sent.source),
        amount: amountValue(sent.amount),
        date: fieldText(sent.date),
        reference: fieldText(sent.reference),
        isHeld: sent.isHeld === true,
      },
    }),
  };
}

function typedText(value: unknown): string {
  return typeof value === 'string' ? value : fieldText(value);
}

export function parseSelcomFundDraft(text: string | null): SelcomFundingDraft | null {
  const stored = parseJsonRecord(text);
  return stored && SUBMISSION_ID.test(fieldText(stored.submissionId)) ? emptySelcomFundDraft(stored) : null;
}

export function serializeSelcomFundDraft(draft: SelcomFundingDraft): string {
  return JSON.stringify(emptySelcomFundDraft(draft));
}

export function buildFundingTransfer({ kind, sourceId, amount, date, reference }: SelcomFundingDraft): FundingTransfer {
  return { source: `${kind} ${sourceId}`, amount: parseAmountInput(amount), date, reference: reference.trim() };
}

export function isSameFundingTransfer(one: FundingTransfer, other: FundingTransfer): boolean {
  return (
    one.source === other.source &&
    Math.round(one.amount) === Math.round(other.amount) &&
    one.date === other.date &&
    one.reference.toLowerCase() === other.reference.toLowerCase()
  );
}

/** The transfer that the server has saved under the draft's id. Null if we don't know of one. */
export function findSavedFundingTransfer(
  draft: SelcomFundingDraft,
  records: readonly SelcomFundingRecord[],
): FundingTransfer | null {
  if (draft.sent?.isHeld) return draft.sent;
  const record = records.find(({ submissionId }) => submissionId === draft.submissionId);
  if (!record) return null;
  return readBookedFundingTransfer(record, draft.sent ?? buildFundingTransfer(draft));
}

/** A transfer as the server has recorded it. Values missing in the record come from what was sent. */
export function readBookedFundingTransfer(record: SelcomFundingRecord, sent: FundingTransfer): FundingTransfer {
  const [kind] = sent.source.split(' ');
  return {
    source: record.sourceId ? `${kind} ${record.sourceId}` : sent.source,
    amount: record.amount || sent.amount,
    date: record.date || sent.date,
    reference: record.reference || sent.reference,
  };
}

/**
 * The draft that is sent. If the server has already saved a different transfer under its id, the draft gets a new one.
 */
export function prepareFundingDraft(draft: SelcomFundingDraft, records: readonly SelcomFundingRecord[]) {
  const held = findSavedFundingTransfer(draft, records);
  const transfer = buildFundingTransfer(draft);
  const isAnother = held !== null && !isSameFundingTransfer(held, transfer);
  return {
    ...draft,
    submissionId: isAnother ? newSubmissionId() : draft.submissionId,
    sent: { ...transfer, isHeld: held !== null && !isAnother },
  };
}
