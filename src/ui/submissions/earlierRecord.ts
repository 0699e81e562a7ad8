import { formatOutcomeMessage } from '@/core/http/formatOutcomeMessage';
import type { BookedOutcome } from '@/core/http/requireBooked';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole, formatMoneyWithCents } from '@/core/money/moneyText';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';
import { formatPlanDate } from '@/records/planDate';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { readAmountPair } from '@/records/rowAmounts';
import { readFieldCurrency, readRowCurrency } from '@/records/treasury/readRowCurrency';
import { readTruckNumber } from '@/records/trucks/truckNumber';

/** How to correct a record that is already booked. */
export interface CorrectionRules {
  /** The fields that a correction can change, by the names that the form sends. */
  readonly fields: readonly string[];
  correct(token: string, id: string, facts: JsonRecord): Promise<unknown>;
}

/** A record that an earlier attempt has booked. What the form sends now isn't booked. */
export interface EarlierRecord {
  readonly inWords: string;
  /** Corrects the record to what the form sends now. Null if that isn't possible. */
  readonly correct: ((token: string) => Promise<unknown>) | null;
}

const ID = fieldList('id', 'expense_id', 'uuid');
const NAMES = fieldList('order_number', 'expense_name', 'expense_type_name', 'method');
const PARTY = fieldList('supplier_name', 'supplier.supplier_name', 'to_supplier_name', 'owner_name', 'account_name');
const DATE = fieldList('expense_date', 'revenue_date', 'order_date', 'date', 'payment_date', 'next_post_date');
const CURRENCY = fieldList('from_account_currency', 'account.currency');
const AMOUNTS = ['total_amount', 'total_order_price', 'monthly_amount', 'amount_paid', 'amount'];

/** `content` is what the form sends now. The record can only be corrected if all fields that differ can be changed. */
export function buildEarlierRecord(
  { answer, changes }: Extract<BookedOutcome, { readonly status: 'booked before' }>,
  content: JsonRecord,
  correctable?: CorrectionRules,
): EarlierRecord {
  const record = normalizeSingleEntityRecord(answer) ?? {};
  const id = firstFilledText(record, ID);
  const names = Object.keys(changes);
  const takesAll = names.length > 0 && names.every((name) => correctable?.fields.includes(name));
  if (!correctable || !id || !takesAll) return { inWords: recordInWords(record), correct: null };
  const said = Object.entries(content).filter(([name]) => correctable.fields.includes(name));
  const facts = { ...Object.fromEntries(said), ...changes };
  return { inWords: recordInWords(record), correct: (token) => correctable.correct(token, id, facts) };
}

/** The message for a record that was sent twice, but booked only once. */
export function bookedOnceMessage(outcome: BookedOutcome): readonly [title: string, message: string] {
  const [title, sentence] = formatOutcomeMessage(outcome, '');
  return [title, joinFilled([recordInWords(normalizeSingleEntityRecord(outcome.answer) ?? {}), sentence], '\n\n')];
}

function recordInWords(record: JsonRecord): string {
  const amount = readAmountPair(record, AMOUNTS);
  const day = firstFilledText(record, DATE);
  return joinFilled(
    [
      amount &&
        (amount.usd > 0
          ? formatMoneyWhole(amount.usd, 'USD')
          : formatMoneyWhole(amount.tzs, firstFilledText(record, CURRENCY) || undefined)),
      exchangedInWords(record),
      firstFilledText(record, NAMES),
      readTruckNumber(record),
      firstFilledText(record, PARTY),
      day && formatPlanDate(day),
    ],
    ' · ',
  );
}

/** The same money in the other currency. If the user has corrected only the exchange rate, nothing else differs. */
function exchangedInWords(record: JsonRecord): string {
  const { tzs = 0, usd = 0 } = readAmountPair(record, AMOUNTS) ?? {};
  const [paid, received] = [record.account_book_amount, record.converted_amount].map(amountOrZero);
  if (usd > 0 && tzs > 0) return formatMoneyWhole(tzs);
  if (paid) return formatMoneyWithCents(paid, 'USD');
  const currency = readFieldCurrency(record, 'converted_amount');
  return received && currency !== readRowCurrency(record) ? formatMoneyWithCents(received, currency) : '';
}

const ANOTHER = 'Check the list. If yours is a different one, send it again.';
const FIRST_OFFER =
  "What you sent now wasn't recorded. You can correct the earlier record, or leave it and send yours as a new one.";
const NEXT_OFFER =
  'It may not have been corrected. Try again, or leave it. If you leave it and send the form again, that adds a second record.';

/**
 * Shows what earlier attempts have booked, and offers to correct it to what the form sends now. If `correct` fails, the
 * user is asked again, because the next send would book a second record. Returns true if the records were corrected.
 */
export async function offerCorrection(
  earlier: readonly EarlierRecord[],
  correct: () => Promise<boolean>,
  another = ANOTHER,
): Promise<boolean> {
  const session = currentAuthSessionEpoch();
  const held = earlier.map(({ inWords }) => inWords || 'A record without details').join('\n');
  const told = `An earlier attempt was already recorded:\n${held}\n\n`;
  if (!earlier.every((record) => record.correct)) {
    await showAlert('Booked before', `${told}What you sent now wasn't recorded. ${another}`);
    return false;
  }
  const choices = [
    { label: 'Leave it', value: false, tone: 'cancel' },
    { label: 'Correct it', value: true },
  ] as const;
  let offer = FIRST_OFFER;
  while (await showChoiceDialog('Booked before', told + offer, choices)) {
    if (await correct()) return true;
    if (authSessionWasReplaced(session)) break;
    offer = NEXT_OFFER;
  }
  return false;
}
