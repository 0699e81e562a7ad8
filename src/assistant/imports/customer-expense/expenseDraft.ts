import { newSubmissionId } from '@/core/http/submissionKey';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import {
  completeAmounts,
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

import { anywhere } from '../../language/phrases';
import { readNote } from '../../reading/readNote';
import { readReplyDate } from '../../reading/readReplyDate';
import { typeKey } from '../typeNames';
import { START } from './startWords';

export type RouteChoice = { readonly routeId: string; readonly detail: string };

/** Fuel that a customer paid, as far as people and papers have told. Trip and invoice are looked up at each reply. */
export type CustomerExpenseDraft = {
  readonly postingId: string;
  /** Empty for a typed line. */
  readonly fileName: string;
  readonly truckPlate?: string;
  readonly customerLabel?: string;
  /** Named on the form, or beside it. */
  readonly invoiceNumber?: string;
  readonly expenseDate: string;
  /** Litres. */
  readonly quantity?: number;
  readonly unitPrice?: number;
  readonly totalAmount?: number;
  readonly expenseCurrency: ExpenseCurrency;
  /** The form's own: its amounts wait to be told in shillings. */
  readonly otherCurrency?: string;
  readonly expenseTypeLabel: string;
  /** The company has no such type: its user names one of these. */
  readonly typeChoices?: readonly string[];
  readonly description?: string;
  /** The file's name and the form say different things: their user decides. */
  readonly plateChoices?: readonly string[];
  readonly litreChoices?: readonly number[];
  /** Picked by number. */
  readonly routeId?: string;
  readonly routeCandidates?: readonly RouteChoice[];
  /** What its list has of other trucks. */
  readonly next?: readonly ExpenseDocumentHints[];
  /** The reply has asked for one yes to all of them. */
  readonly isAllOffered?: true;
  /** Where this one stands in that list, from 1. */
  readonly place?: number;
  /** The trip that lacks its invoice: one that is created now is for it. */
  readonly unbilledRouteId?: string;
  /** The warning that the form names another customer was answered with yes. */
  readonly isNameAccepted?: boolean;
  readonly awaitingConfirmation: boolean;
  /** What the summary that was shown will send. */
  readonly request?: JsonRecord;
};

const NAMES_TRUCK = anywhere('lori, truck, gari');
const NAMES_DATE = anywhere('tarehe, date');

/** A typed line without the words that only begin it: "customer" there is nobody's name. */
export function hintsInLine(words: string): ExpenseDocumentHints {
  const hints = parseExpenseDocumentHints(words.replace(START, ' '));
  // Papers don't say "jana".
  return { ...hints, expense_date: readReplyDate(words) ?? hints.expense_date };
}

function differ<Value>(one: Value | undefined, other: Value | undefined): readonly Value[] | undefined {
  return one !== undefined && other !== undefined && one !== other ? [one, other] : undefined;
}

export function startDraft(read: ExpenseDocumentHints, fileName: string): CustomerExpenseDraft {
  const named = parseExpenseHintsFromFilename(fileName);
  const plates = differ(named.truck_plate, read.truck_plate);
  const isOtherTruck = plates && normTruckPlate(plates[0]) !== normTruckPlate(plates[1]);
  const litreChoices = differ(named.quantity, read.quantity);
  const hints = mergeHints(named, read);
  const quantity = litreChoices ? undefined : hints.quantity;
  const { unit_price, total_amount } = completeAmounts({ ...hints, quantity });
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

/** What the reply corrects. Without a new total, new litres or a new price make one; a new total alone makes the price. */
function mergeAmounts(draft: CustomerExpenseDraft, words: string): CustomerExpenseDraft {
  const litres = extractLitersFromText(words);
  const price = extractUnitPrice(words);
  // The answer to "Andika jumla kwa TZS".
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
  const { unit_price, total_amount } = completeAmounts({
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

/** "Aina parking", "sio diesel, ni demurrage"; while the type is asked for, "ni parking" answers that. */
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
  // "Diesel 200L" says nothing else than the type.
  const isOfType = expenseTypeLabel !== undefined && isFuelLabel(draft.description ?? 'fuel');
  const description = note ?? (isOfType ? titleCaseWord(expenseTypeLabel) : draft.description);
  return { ...draft, ...(expenseTypeLabel && { expenseTypeLabel }), description };
}

/** `hasRoute`: with a trip, only a reply that says so names another truck or day. */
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
  // The trip that was picked stays.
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
