/*
 * Turns the server's loosely typed replies into the fixed shapes that the upload form works with:
 * the review, the lists to choose from, the open routes of a truck and the reason for a refusal.
 * Missing or malformed parts become empty text or empty lists, so the screens don't have to check
 * for them. A refusal is the exception: an error that isn't recognised gives null, and the caller
 * falls back to its general wording.
 */
import { ApiRequestError } from '@/core/http/apiRequestError';
import { isClearRefusal } from '@/core/http/submissionKey';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled, nestedRecord } from '@/core/json/recordFields';
import type { FactLine } from '@/ui/figures/FactLines';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';

/** What the server has read from an uploaded document, and what posting it will move. */
export interface DocumentReview {
  readonly id: string;
  readonly fileName: string;
  /** The document was posted, or can't be changed for another reason. */
  readonly isLocked: boolean;
  /**
   * Text as read from the document, blank where nothing was found. The amount and the currency are
   * only starting points, which the user's draft can override.
   */
  readonly extracted: {
    readonly amount: string;
    readonly date: string;
    readonly reference: string;
    readonly currency: string;
  };
  readonly needsReview: boolean;
  /** Names of records that the server suggests. The user has to choose the records. */
  readonly suggested: Readonly<Record<'banks' | 'suppliers' | 'trucks' | 'people', readonly string[]>>;
  /** Empty until the amounts were reviewed. */
  readonly summary: readonly FactLine[];
}

export function readDocumentReview(reply: unknown): DocumentReview {
  // A reply that isn't a record is read as an empty one, which gives a review with blank fields
  // rather than an exception.
  const review: JsonRecord = isJsonRecord(reply) ? reply : {};
  const extracted = nestedRecord(review, 'extracted') ?? {};
  // Suggestions nested in the extracted data win over those at the top level of the review. The
  // two are not merged.
  const suggestions = nestedRecord(extracted, 'suggestions') ?? nestedRecord(review, 'suggestions') ?? {};
  // Entries without a label are dropped, so the joined list in `RecordPick` has no gaps, and a
  // list of blanks counts as no suggestion.
  const labels = (name: string) =>
    readRecords(suggestions[name])
      .map(({ label }) => fieldText(label))
      .filter(Boolean);
  return {
    id: fieldText(review.id),
    fileName: fieldText(review.original_filename),
    isLocked: review.read_only === true || review.status === 'posted',
    extracted: {
      amount: fieldText(extracted.amount),
      date: fieldText(extracted.date),
      reference: fieldText(extracted.reference),
      currency: fieldText(extracted.currency),
    },
    needsReview: suggestions.needs_review === true,
    suggested: {
      banks: labels('banks'),
      suppliers: labels('suppliers'),
      trucks: labels('trucks'),
      people: labels('people'),
    },
    summary: readSummary(nestedRecord(review, 'money') ?? {}),
  };
}

/** Shows the server's own figures. The device calculates nothing. */
function readSummary(money: JsonRecord): readonly FactLine[] {
  // Without an accounting action there is no summary at all. Otherwise the dashes below would fill
  // a table before the amounts were reviewed.
  if (!fieldText(money.accounting_action)) return [];
  const text = (...fields: readonly string[]) =>
    joinFilled(
      fields.map((field) => fieldText(money[field])),
      ' ',
    );
  // The first four lines show a dash when blank, so they remain in the table; the others
  // disappear. The amounts for the bank and the books are tested before their currency is added,
  // as a currency alone would otherwise look like a figure. A books amount of 100 in TZS reads
  // "100 TZS".
  const lines = [
    { label: 'Money leaving', text: text('money_leaving') || '—' },
    { label: 'Money going to', text: text('money_going_to') || '—' },
    { label: 'Amount', text: text('amount_label') || '—' },
    { label: 'Reference', text: text('reference') || '—' },
    { label: 'Accounting action', text: text('accounting_action') },
    { label: 'USD amount', text: text('usd_amount') },
    { label: 'Exchange rate', text: text('exchange_rate') },
    { label: 'TZS equivalent', text: text('tzs_equivalent') },
    { label: 'Bank is affected by', text: money.bank_amount ? text('bank_amount', 'bank_currency') : '' },
    {
      label: `${text('books_target')} is affected by`,
      text: money.books_amount ? text('books_amount', 'books_currency') : '',
    },
  ];
  return lines.filter((line) => line.text !== '');
}

/** The records that a document can be posted to. */
export interface PostingChoices {
  readonly suppliers: readonly PickerChoice[];
  /** All people, including truck owners. */
  readonly people: readonly PickerChoice[];
  readonly banks: readonly PickerChoice[];
  readonly trucks: readonly PickerChoice[];
  readonly expenseTypes: readonly PickerChoice[];
}

export function readPostingChoices(reply: unknown): PostingChoices {
  const lists: JsonRecord = isJsonRecord(reply) ? reply : {};
  // Entries without an id are left out, because an empty id means "nothing chosen" everywhere in
  // the draft, and picking such an entry would look like clearing the field.
  const choices = (name: string) =>
    readRecords(lists[name])
      .map(({ id, label }) => ({ id: fieldText(id), label: fieldText(label) }))
      .filter(({ id }) => id !== '');
  return {
    suppliers: choices('suppliers'),
    people: choices('people'),
    banks: choices('banks'),
    trucks: choices('trucks'),
    expenseTypes: choices('expense_types'),
  };
}

export interface TruckOpenRoutes {
  readonly ownerId: string;
  readonly plate: string;
  readonly routes: readonly PickerChoice[];
}

export function readTruckOpenRoutes(reply: unknown): TruckOpenRoutes {
  const record: JsonRecord = isJsonRecord(reply) ? reply : {};
  // A route without a number shows its id, so its chip still has a label. Route 7 with number R-7
  // becomes id "7" and label "R-7".
  const routes = readRecords(record.routes).map(({ route_id: routeId, route_number: number }) => ({
    id: fieldText(routeId),
    label: fieldText(number) || fieldText(routeId),
  }));
  return { ownerId: fieldText(record.owner_id), plate: fieldText(record.plate), routes };
}

/** Why the server refused: there is a similar payment, or the document was already posted. */
export type PostingRefusal =
  | { readonly code: 'soft_duplicate'; readonly similar: readonly string[] }
  | { readonly code: 'already_posted'; readonly transactionId: string };

export function readPostingRefusal(error: unknown): PostingRefusal | null {
  // Only a clear refusal says for certain what the server did. Lost answers and other errors give
  // null here, whatever their body contains.
  const body = error instanceof ApiRequestError && isClearRefusal(error) ? error.response?.data : null;
  const details = isJsonRecord(body) ? nestedRecord(body, 'details') : null;
  if (details?.code === 'already_posted') {
    return { code: 'already_posted', transactionId: fieldText(details.transaction_id) };
  }
  if (details?.code !== 'soft_duplicate') return null;
  // Each match becomes one line of text, such as "TX-1 · 250000 · 2026-12-20 · R-1". The posting
  // card also uses that text as the React key.
  const similar = readRecords(details.matches).map((match) =>
    joinFilled([match.transaction_id, match.amount, match.date, match.reference].map(fieldText), ' · '),
  );
  return { code: 'soft_duplicate', similar };
}
