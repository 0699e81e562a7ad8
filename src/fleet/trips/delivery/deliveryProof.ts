/*
 * Turns server rows into the proofs that a route's panel lists, and the typed form into the body
 * that saves a new one. Incoming rows pass through `readDeliveryEvidence`, which copies the fields
 * it needs as text. On the way out, the view model checks the quantities first, because the body
 * builder parses the same text without checking it again.
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { parseAmountInput } from '@/core/money/amountTyping';
import { codeToWords } from '@/core/text/codeToWords';

export type CargoCondition = 'good' | 'damaged' | 'shortage' | 'mixed';

/**
 * `satisfies` rejects an entry that isn't a `CargoCondition`, but it doesn't notice when a
 * condition added to the type is missing here.
 */
export const CARGO_CONDITIONS = ['good', 'damaged', 'shortage', 'mixed'] as const satisfies readonly CargoCondition[];

export interface DeliveryProofDraft {
  readonly receiver: string;
  readonly received: string;
  readonly loaded: string;
  readonly condition: CargoCondition;
  readonly note: string;
}

/** The state of a route's panel. It stays while the route's card is out of sight. */
export interface DeliveryProofForm extends DeliveryProofDraft {
  readonly message: string;
  readonly isSaving: boolean;
  /** True if the last press saved a proof and the user hasn't typed anything since. */
  readonly isSaved: boolean;
  /** Null until the saved proofs have loaded. */
  readonly saved: readonly DeliveryEvidence[] | null;
}

/**
 * Routes without an entry share this one object, so the form hook's selector returns the same
 * reference on each call.
 */
export const EMPTY_DELIVERY_PROOF: DeliveryProofForm = {
  receiver: '',
  received: '',
  loaded: '',
  condition: 'good',
  note: '',
  message: '',
  isSaving: false,
  isSaved: false,
  saved: null,
};

export interface DeliveryEvidenceFile {
  readonly id: string;
  readonly originalFilename: string;
  readonly byteSize: string;
  readonly mime: string;
}

export interface DeliveryEvidence {
  readonly id: string;
  readonly recipientName: string;
  readonly line: string;
  readonly files: readonly DeliveryEvidenceFile[];
}

/** The server sends the proofs of a route as a plain list or under `items`. */
export function readDeliveryEvidence(answer: unknown): readonly DeliveryEvidence[] {
  const rows = readRecords(isJsonRecord(answer) ? answer.items : answer);
  // Rows without an id are dropped, because files are uploaded to a proof by its id.
  return rows.filter(({ id }) => fieldText(id)).map(readProof);
}

function readProof(row: JsonRecord): DeliveryEvidence {
  const isMoney = row.createsPayment === true || row.approvesInvoice === true;
  const kind = fieldText(row.documentKind) || 'delivery_note_pod';
  const parts = [fieldText(row.recipientName), codeToWords(kind), codeToWords(fieldText(row.acknowledgement))];
  return {
    id: fieldText(row.id),
    recipientName: fieldText(row.recipientName),
    line: [...parts, isMoney ? 'financial flag' : 'no payment'].join(' · '),
    files: readRecords(row.files).map((file) => ({
      id: fieldText(file.id),
      originalFilename: fieldText(file.originalFilename),
      byteSize: fieldText(file.byteSize),
      mime: fieldText(file.mime),
    })),
  };
}

/** Tells the user which quantity isn't a number; null if both are fine. */
export function validateDeliveryQuantities({ received, loaded }: DeliveryProofDraft): string | null {
  // A text that parses to NaN fails `>= 0` just as a negative number does, which a test for `< 0`
  // would miss. If both texts are bad, the received quantity is named.
  const unreadable = [
    { name: 'received', text: received },
    { name: 'loaded', text: loaded },
  ].find(({ text }) => !(parseAmountInput(text) >= 0));
  return unreadable ? `Enter the ${unreadable.name} quantity in digits, such as 1,250 or 12.5.` : null;
}

/**
 * The view model also calls this with a fixed `now` and compares the JSON text, so equal input
 * must give an equal body. With the condition 'damaged' and a blank note, `damageNote` is 'Damage
 * recorded' and `shortageNote` is null.
 */
export function buildDeliveryProofBody(draft: DeliveryProofDraft, withFile: boolean, now = new Date()): JsonRecord {
  const note = draft.note.trim();
  return {
    recipientName: draft.receiver.trim(),
    acknowledgement: withFile ? 'signature' : 'documented_alternative',
    alternativeNote: withFile ? null : note,
    deliveredAt: now.toISOString(),
    locationKind: 'manual',
    attachmentCount: withFile ? 1 : 0,
    shortageNote: draft.condition === 'shortage' ? note || 'Shortage recorded' : null,
    damageNote: draft.condition === 'damaged' ? note || 'Damage recorded' : null,
    documentKind: 'delivery_note_pod',
    receivedQuantity: parseAmountInput(draft.received),
    loadedQuantity: draft.loaded.trim() ? parseAmountInput(draft.loaded) : null,
    condition: draft.condition,
  };
}
