import { hasQuestionWord } from '@/assistant/language/questionTests';
import { isInHaste } from '@/assistant/language/spelling';
import { paidIn, readSlipsOfDraft, type SlipsOfDraft } from '@/assistant/money/slips/slipsOfDraft';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { wholeIn } from '@/assistant/reading/amounts-days/wholeBalance';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { tellsIncome } from '@/assistant/reading/moneyVerbs';
import { choicePlacesIn } from '@/assistant/uploads/told/choiceSaid';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { costKindIn } from '@/records/expenses/costKind';

/** What a bank or a wallet took for a payment, out of the account that the books have it in. */
export interface PaymentFee {
  readonly amount: number;
  readonly currency?: string;
  readonly account: string;
  readonly date: string;
}

const FEE = /(?<!\p{L})(?:tozo|ada|gharama za benki|fees?)(?!\p{L})/iu;
/** Long enough to be known as "makto" or "chargse", too */
const LONG_NAMES = ['makato', 'charge', 'charges', 'commission', 'kamisheni'];

/** "Parking fee", "ada ya escort": what a truck has cost, and nothing that a bank took */
const OF_COST =
  /(\p{L}+)\s+(?:fees?|charges?)(?!\p{L})|(?<!\p{L})(?:ada|tozo|fees?|charges?)\s+(?:[yz]a|for|of)\s+(\p{L}+)/giu;
const withoutFeesOfCosts = (clause: string) =>
  clause.replace(OF_COST, (fee, before?: string, behind?: string) =>
    costKindIn(before ?? behind ?? '') === null ? fee : ' ',
  );

const namesFee = (said: string) => isFeeIn(withoutFeesOfCosts(said));
const isFeeIn = (clause: string) =>
  FEE.test(clause) ||
  (clause.toLowerCase().match(/\p{L}+/gu) ?? []).some((word) => LONG_NAMES.some((name) => isInHaste(word, name)));

/** "Bila", "usihesabu", "aachie", "hayatuhusu" */
const LEAVES_OUT =
  /(?<!\p{L})(?:bila|without|usi(?!ku)\p{L}{3,}|don['’]?t|\p{L}{0,3}ach(?:a|e|ana|ane|i[ae]|iw[ae])|ha\p{L}{1,4}husu|leave|ignore|forget)(?!\p{L})/iu;
const KEEPS_IN = /(?<!\p{L})(?:usi(?:i|zi|ya)?(?:sahau|ache)|don['’]?t (?:forget|leave out|ignore|skip))(?!\p{L})/giu;

/** "Ada nililipa mwenyewe", "makato sio yetu" */
const OF_OTHERS =
  /(?<!\p{L}|peke )(?:mwenyewe|yangu|langu|zangu|yake|zao|yao|mfukoni|myself|himself|my own|on me|personally|(?:si|sio|siyo|not) (?:(?:[yzl]a )?kampuni|[yzl]etu|ours?|the company))(?!\p{L})/iu;

/** "Makato achana nayo", "the fee, leave it", "not the fee": it shall not be booked, or somebody else has paid it. */
export function leavesFee(clause: string): boolean {
  const said = clause.replace(KEEPS_IN, ' ');
  const isOut = choicePlacesIn(said).some((place) => place.is === 'out' && !place.mayPay);
  const isDenied = !namesFee(withoutDenied(said));
  return namesFee(said) && (isOut || isDenied || LEAVES_OUT.test(said) || OF_OTHERS.test(said));
}

const ONLY = /(?<!\p{L})(?:tuu?|pekee|only|just|alone)(?!\p{L})/iu;
/** Thousands may be left away. */
const SHORT = 1000;

/** "Hiyo 250 tu": so much was paid, and no fee. */
export const saysWithoutFee = (words: string, amount: number) =>
  words
    .split(/[;.!]\s+|,\s+/)
    .some(
      (clause) =>
        ONLY.test(clause) &&
        (clause.match(/\d[\d,]*/g) ?? []).some((figure) =>
          [amount, amount / SHORT].includes(Number(figure.replaceAll(',', ''))),
        ),
    );

const CLAUSES = /[,;.!]\s+/;

/** "Weka na makato", "usisahau ada 1,770": does somebody want what was taken for a payment to be booked, too? */
export function wantsFee(words: string, { charges, amount }: { readonly charges: number; readonly amount: number }) {
  const sumsIn = (text: string) =>
    readNamedAmounts(text).flatMap(({ value, isDoubtful }) => (isDoubtful && value !== charges ? [] : (value ?? 0)));
  const said = withoutDenied(words.replace(KEEPS_IN, ' '));
  const isWanted = said
    .split(CLAUSES)
    .some(
      (clause) =>
        !LEAVES_OUT.test(clause) && !leavesFee(clause) && (namesFee(clause) || sumsIn(clause).includes(charges)),
    );
  const isTheirs = sumsIn(said).every((sum) => [charges, amount, amount + charges].includes(sum));
  return charges > 0 && isWanted && isTheirs && !hasQuestionWord(words);
}

/** "Ada ya shule", "storage charges" and "makato ya kodi" are none of a bank's. */
const OF_BANK =
  /^(?!.*(?<!\p{L})(?:kodi|tax|wht|zuio|vat|nssf|shule|school)(?!\p{L})).*(?<!\p{L})(?:benki?|bank|(?:makato|tozo)(?!\s+[yz]a\s+(?!benki?|bank|muamala)))(?!\p{L})/iu;
const BANK_TOOK =
  /(?<!\p{L})(?:benki?|bank)\s+(?:(?:i|wa)(?:me|li)(?:kat|chuku|l)a|took|deducted|charged|kept)(?!\p{L})/iu;

/**
 * "HC-0361 imelipwa yote operations, makato 2,000 ya benki": what a bank took beside a payment is an order of its own. Null
 * where it may have been kept back from what came in.
 */
export function withFeeApart(words: string, accountIn: (text: string) => string | undefined): readonly string[] | null {
  const clauses = words.split(CLAUSES);
  const isFee = (clause: string) =>
    OF_BANK.test(clause) && (namesFee(clause) || BANK_TOOK.test(clause)) && !leavesFee(clause);
  const [fee, another] = clauses.filter(isFee);
  const payment = clauses.filter((clause) => !isFee(clause)).join(', ');
  const [taken, more] = fee ? readNamedAmounts(fee) : [];
  const isWhole = readNamedAmounts(payment).length === 0 && wholeIn(payment) !== null;
  const isPaid = isWhole || (readNamedAmounts(payment).length > 0 && !tellsIncome(payment));
  const account = accountIn(payment);
  if (another || more || !taken?.value || taken.isDoubtful || !isPaid || !account) return null;
  return [
    payment,
    offerFee({ amount: taken.value, currency: taken.currency ?? 'TZS', account, date: readReplyDate(payment) ?? '' })
      .order,
  ];
}

/** What the slips of a draft say of it. Money that came in never had it, unless it was booked as if it had. */
export function feeOfDraft(draft: JsonRecord, slips: SlipsOfDraft | undefined): PaymentFee | null {
  const items = (slips?.items ?? []).filter(({ hints }) => hints.charges);
  const [slip, another] = items;
  const { currency = 'TZS' } = slip?.hints ?? {};
  const isIncome = draft.kind === 'revenue' || draft.paymentDate !== undefined;
  const { amount: typed, date } = paidIn(draft);
  const booked = typed ?? (currency === 'USD' ? draft.amountUsd : draft.amount);
  const { amount: credited = 0, charges: kept = 0 } = slip?.hints ?? {};
  const isLeft = isIncome ? !another && booked === credited + kept : currency === 'TZS';
  const account = fieldText(draft.fromAccountLabel) || fieldText(draft.accountLabel);
  if (!slip || !isLeft || !account) return null;
  const amount = items.reduce((sum, { hints }) => sum + (hints.charges ?? 0), 0);
  return { amount, currency, account, date: fieldText(date) };
}

/** That of an open draft, where its user wants it to be booked, too */
export function feeWanted(draft: JsonRecord, words: string): PaymentFee | null {
  const fee = feeOfDraft(draft, readSlipsOfDraft(draft.papers));
  return fee && wantsFee(words, { charges: fee.amount, amount: amountValue(paidIn(draft).amount) }) ? fee : null;
}

/** It is no part of the payment: once that is booked, its user hears how to record the fee, too. */
export function offerFee({ amount, currency = 'TZS', account, date }: PaymentFee) {
  const name = account.split(' · ').at(-1);
  const sum = currency === 'TZS' ? amount : `${currency} ${amount}`;
  const order = `toa ${sum} kutoka ${name}${date && ` tarehe ${date}`} maelezo makato ya benki`;
  const fee = formatMoneyWithCents(amount, currency);
  return { told: `Makato ya ${fee} hayajaandikwa: nayo yametoka ${name}. Kuyaandika: "${order}".`, order };
}
