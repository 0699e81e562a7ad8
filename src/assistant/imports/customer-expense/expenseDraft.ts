import { newSubmissionId } from '@/core/http/submissionKey';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import {
  completePriceAndTotal,
  type ExpenseDocumentHints,
  mergeHints,
  parseExpenseDocumentHints,
  parseExpenseHintsFromFilename,
} from '@/records/documents/fuelFormHints';
import {
  detectCurrency,
  detectOtherCurrency,
  type ExpenseCurrency,
  extractLitersFromText,
  extractPlate,
  extractTotal,
  extractUnitPrice,
  isFuelLabel,
  titleCaseWord,
} from '@/records/documents/fuelWords';
import { normTruckPlate } from '@/records/trucks/plates';

import { createPhraseRegex } from '../../language/phrases';
import { readNote } from '../../reading/readNote';
import { readReplyDate } from '../../reading/readReplyDate';
import { typeKey } from '../typeNames';
import { CUSTOMER_EXPENSE_START } from './customerExpenseStart';

export type RouteCandidate = { readonly routeId: string; readonly detail: string };

/** Fuel that a customer has paid for. Each reply looks up its trip and invoice again. */
export type CustomerExpenseDraft = {
  readonly postingId: string;
  /** Empty if the cost was typed, or comes from a list. */
  readonly fileName: string;
  readonly truckPlate?: string;
  readonly customerLabel?: string;
  /** The invoice that the form names, or the message beside it. */
  readonly invoiceNumber?: string;
  readonly expenseDate: string;
  /** Litres of fuel, or number of items. */
  readonly quantity?: number;
  readonly unitPrice?: number;
  readonly totalAmount?: number;
  readonly expenseCurrency: ExpenseCurrency;
  /** The form's currency, if it is neither shillings nor dollars. The user then gives the amounts in shillings. */
  readonly otherCurrency?: string;
  readonly expenseTypeLabel: string;
  /** Types to choose from, if the company has no type with this name. */
  readonly typeChoices?: readonly string[];
  readonly description?: string;
  /** The plates in the file's name and on the form, if they differ. The user decides. */
  readonly plateChoices?: readonly string[];
  readonly litreChoices?: readonly number[];
  /** Chosen by the user from `routeCandidates`. */
  readonly routeId?: string;
  readonly routeCandidates?: readonly RouteCandidate[];
  /** The costs after this one in the same list. */
  readonly next?: readonly ExpenseDocumentHints[];
  /** The last reply has offered to book the whole list with one yes. */
  readonly isAllOffered?: true;
  /** Position of this cost in its list, from 1. */
  readonly place?: number;
  /** A trip without an invoice. An invoice that is created now is for this trip. */
  readonly unbilledRouteId?: string;
  /** The user has accepted that the form names another customer than the trip. */
  readonly isNameAccepted?: boolean;
  readonly awaitingConfirmation: boolean;
  /** What a yes will send. The summary on screen shows the same values. */
  readonly request?: JsonRecord;
};

const NAMES_TRUCK = createPhraseRegex('lori, truck, gari');
const NAMES_DATE = createPhraseRegex('tarehe, date');

/** Reads a typed cost. Its first words are removed, because "customer" would be taken for a name. */
export function readTypedExpenseHints(words: string): ExpenseDocumentHints {
  const hints = parseExpenseDocumentHints(words.replace(CUSTOMER_EXPENSE_START, ' '));
  // The parser for documents doesn't know "jana" (yesterday), but users say it.
  return { ...hints, expense_date: readReplyDate(words) ?? hints.expense_date };
}

function differ<Value>(one: Value | undefined, other: Value | undefined): readonly Value[] | undefined {
  return one !== undefined && other !== undefined && one !== other ? [one, other] : undefined;
}

export function buildCustomerExpenseDraft(read: ExpenseDocumentHints, fileName: string): CustomerExpenseDraft {
  const named = parseExpenseHintsFromFilename(fileName);
  const plates = differ(named.truck_plate, read.truck_plate);
  const isOtherTruck = plates && normTruckPlate(plates[0]) !== normTruckPlate(plates[1]);
  const litreChoices = differ(named.quantity, read.quantity);
  const hints = mergeHints(named, read);
  const quantity = litreChoices ? undefined : hints.quantity;
  const { unit_price, total_amount } = completePriceAndTotal({ ...hints, quantity });
  return {
    postingId: newSubmissionId(),
    fileName,
    truckPlate: isOtherTruck ? undefined : hints.truck_plate,
    customerLabel: hints.customer_name,
    invoiceNumber: hints.invoice_number,
    expenseDate: hints.expense_date ?? businessDay(),
    quantity,
    unitPrice: unit_price,
    totalAmount: total_amount,
    expenseCurrency: hints.currency ?? 'tzs',
    otherCurrency: hints.other_currency,
    expenseTypeLabel: hints.expense_type_hint ?? 'fuel',
    description: hints.description,
    plateChoices: isOtherTruck ? plates : undefined,
    litreChoices,
    awaitingConfirmation: false,
  };
}

const ONLY_SHILLINGS = /^(?:ni\s+)?(?:tzs|tshs?|shilingi)[\s.]*([\d,]{4,})\W*$/i;

/** Corrects amounts. New litres or a new price change the total, and a new total alone changes the price. */
function mergeAmounts(draft: CustomerExpenseDraft, words: string): CustomerExpenseDraft {
  const litres = extractLitersFromText(words);
  const price = extractUnitPrice(words);
  // An amount alone answers "Andika jumla kwa TZS" (type the total in TZS).
  const bare =
    draft.totalAmount === undefined && !litres && !price ? ONLY_SHILLINGS.exec(words.trim())?.[1] : undefined;
  const total = extractTotal(words) ?? (Number(bare?.replaceAll(',', '')) || undefined);
  if (!litres && !price && !total) return draft;
  const otherCurrency = price || total ? detectOtherCurrency(words) : draft.otherCurrency;
  if (otherCurrency && (price || total)) {
    return {
      ...draft,
      quantity: litres ?? draft.quantity,
      unitPrice: undefined,
      totalAmount: undefined,
      otherCurrency,
    };
  }
  const quantity = litres ?? draft.quantity;
  const isPriceOld = price === undefined && total !== undefined && litres === undefined;
  const { unit_price, total_amount } = completePriceAndTotal({
    quantity,
    unit_price: price ?? (isPriceOld ? undefined : draft.unitPrice),
    total_amount: total ?? (draft.unitPrice || price ? undefined : draft.totalAmount),
  });
  return {
    ...draft,
    quantity,
    unitPrice: unit_price,
    totalAmount: total_amount,
    expenseCurrency: detectCurrency(words) ?? draft.expenseCurrency,
    otherCurrency,
    litreChoices: litres ? undefined : draft.litreChoices,
    description: litres ? draft.description?.replace(/\b\d+L\b/, `${litres}L`) : draft.description,
  };
}

const NAMED_TYPE =
  /\b(?:aina|type)\b(?:\s+(?:ya|gharama|matumizi|yake|ni|iwe|to|is)\b)*[\s:]+([a-z][a-z ]*?)(?=\s+(?:qty|idadi|lita|bei|price|jumla|total|kiasi|tarehe|lori)\b|\s*[\d,;.]|\s*$)/i;
const OTHER_TYPE =
  /^(?:(?:hapana|no)[\s,]+)?(?:si|sio|siyo|not)\s+([a-z][^,;]*?)[\s,]+(?:ni|bali|but|it'?s)\s+([a-z][a-z ]*)\W*$/i;
const IS = /^(?:(?:hii|hiyo)\s+)?(?:ni|it'?s)\s+(?:ya\s+)?([a-z][a-z ]*)\W*$/i;

/** The type in "aina parking" (type parking). "Ni parking" (it's parking) counts only while we ask for the type. */
function typeIn(words: string, { expenseTypeLabel, typeChoices }: CustomerExpenseDraft): string | undefined {
  const [, denied = '', other] = OTHER_TYPE.exec(words) ?? [];
  const isDenied = isFuelLabel(denied) ? isFuelLabel(expenseTypeLabel) : typeKey(denied) === typeKey(expenseTypeLabel);
  return (
    NAMED_TYPE.exec(words)?.[1] ??
    (isDenied || typeChoices ? other : undefined) ??
    (typeChoices ? IS.exec(words)?.[1] : undefined)
  );
}

function withTypeAndNote(draft: CustomerExpenseDraft, words: string): CustomerExpenseDraft {
  const { note, rest } = readNote(words);
  const expenseTypeLabel = typeIn(rest, draft)?.trim().toLowerCase();
  // "Diesel 200L" only repeats the old type, so the new type replaces it.
  const isOfType = expenseTypeLabel !== undefined && isFuelLabel(draft.description ?? 'fuel');
  const description = note ?? (isOfType ? titleCaseWord(expenseTypeLabel) : draft.description);
  return { ...draft, ...(expenseTypeLabel && { expenseTypeLabel }), description };
}

/** If `hasRoute` is true, truck and day change only with a word such as "lori" (truck) or "tarehe" (date). */
export function mergeCustomerInvoiceExpenseFromText(
  draft: CustomerExpenseDraft,
  words: string,
  hasRoute = false,
): CustomerExpenseDraft {
  const text = words.trim();
  if (/^\d+$/.test(text)) {
    const picked = draft.routeCandidates?.[Number(text) - 1];
    return picked ? { ...draft, routeId: picked.routeId, isNameAccepted: false } : draft;
  }
  const changed = withTypeAndNote(mergeAmounts(draft, readNote(text).rest), text);
  const plate = !hasRoute || NAMES_TRUCK.test(text) ? extractPlate(text) : undefined;
  const day = !hasRoute || NAMES_DATE.test(text) ? readReplyDate(text) : null;
  const isSameTruck = !plate || normTruckPlate(plate) === normTruckPlate(draft.truckPlate);
  // Truck and day are the same, so the chosen trip stays.
  if (isSameTruck && (!day || day === draft.expenseDate)) return changed;
  return {
    ...changed,
    truckPlate: plate ?? changed.truckPlate,
    plateChoices: plate ? undefined : changed.plateChoices,
    expenseDate: day ?? changed.expenseDate,
    routeId: undefined,
    routeCandidates: undefined,
    isNameAccepted: false,
  };
}
