import { partyNames } from '@/assistant/money/names/knownNames';
import { isInFull, isSamePayee, namesIn, payeesOn } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { amountChips, doubtLines, doubtOfDays } from '@/assistant/money/slips/on-papers/slipDoubts';
import { amountsOf, areOthers, isSameNumber } from '@/assistant/money/slips/on-papers/slipTwins';
import { readForeignRate } from '@/assistant/reading/amounts-days/foreignRate';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWithCents, formatWithCents } from '@/core/money/moneyText';
import { currenciesIn } from '@/core/money/namedCurrency';
import { leadingDay } from '@/core/time/leadingDay';
import { referenceToNote, type SlipHints } from '@/records/documents/slipHints';
import { moduleTitle } from '../../actions/moduleAccess';
import { dayOfRow, readModuleRows } from '../../exports/moduleRows';
import { lastRate } from '../../lists/lastRate';
import type { Turn } from '../../turn/turn';
import {
  buildSlipBatchNarration,
  countedSlips,
  pickSlipBatchDate,
  readSlipBatch,
  type SlipBatchItem,
  sumSlipBatchAmounts,
} from './slipBatch';

/** What the slips of a draft say. Whoever gives another amount or day has settled what was unsure of it. */
export interface SlipsOfDraft {
  readonly items: readonly SlipBatchItem[];
  /** What they have made of the draft. */
  readonly amount?: number;
  readonly date?: string;
  /** Their user wants no note of what they say. */
  readonly isUnnoted?: true;
}

export function readSlipsOfDraft(stored: unknown): SlipsOfDraft | undefined {
  if (!isJsonRecord(stored)) return undefined;
  const { items } = readSlipBatch(stored);
  return {
    items,
    amount: Number(stored.amount) || undefined,
    date: fieldText(stored.date) || undefined,
    isUnnoted: stored.isUnnoted === true || undefined,
  };
}

/** What a draft says was paid, of several costs all of them. That of an invoice is its whole balance, until somebody has said how much. */
export function paidIn(draft: JsonRecord): JsonRecord {
  const { paymentDate, typedAmount, typedCurrency, amountUsd } = draft;
  const payments = recordsIn(draft.payments).map(({ amount }) => amountValue(amount));
  if (payments.length > 0) return { ...draft, amount: payments.reduce((sum, amount) => sum + amount, 0) };
  if (paymentDate === undefined) return draft;
  const isInShillings = typedAmount !== undefined && typedAmount === draft.amount;
  const isInDollars = typedCurrency ? typedCurrency === 'usd' : Boolean(amountUsd) && !isInShillings;
  return { ...draft, amount: typedAmount, currency: isInDollars ? 'USD' : 'TZS', date: paymentDate };
}

/** The draft with what its slips come to. */
export function withPaid(draft: JsonRecord, amount: unknown): JsonRecord {
  return { ...draft, [draft.paymentDate === undefined ? 'amount' : 'typedAmount']: amount };
}

/** The stored draft remembers its slips: every summary tells what is unsure of them. */
export function withSlips(draft: JsonRecord, items: readonly SlipBatchItem[], amount: unknown): JsonRecord {
  const earlier = readSlipsOfDraft(draft.papers)?.items ?? [];
  return { ...draft, papers: { items: [...earlier, ...items], amount, date: paidIn(draft).date } };
}

const referencesOf = (items: readonly SlipBatchItem[]) =>
  items.flatMap(({ hints }) => referenceToNote(hints) ?? []).join(', ');

/**
 * The draft as it is shown and booked. What its slips say is noted until their user has said what the money was for; then
 * only their numbers are. It never stands in the draft itself, where it would be read as his own words.
 */
export function withNoteOfSlips<Draft extends JsonRecord>(draft: Draft, slips: SlipsOfDraft | undefined): Draft {
  if (!slips || slips.isUnnoted) return draft;
  const { amount, currency } = paidIn(draft);
  const read = slips.amount ?? sumInCurrency(slips.items, currencyOf({ currency }));
  const isOther = amount !== undefined && amount !== read;
  // What was read wrongly, or only paid in part, is no amount of what is booked.
  const items = countedSlips(slips.items).map((slip) =>
    isOther && currencyOf(slip.hints) === currencyOf({ currency })
      ? { ...slip, hints: { ...slip.hints, amount: undefined } }
      : slip,
  );
  const { description, reference } = draft;
  const said = draft.paymentDate === undefined ? description : draft.note;
  const references = reference ? '' : referencesOf(items);
  const ofSlips = said ? references && `ref ${references}` : buildSlipBatchNarration(items);
  const isNoted = !ofSlips || fieldText(description).includes(ofSlips);
  return isNoted ? draft : { ...draft, description: [description, ofSlips].filter(Boolean).join('\n') };
}

/** The draft as if the others had never been handed over. */
export function withOnlySlips(draft: JsonRecord, items: readonly SlipBatchItem[]): JsonRecord {
  const before = readSlipsOfDraft(draft.papers);
  const { reference } = draft;
  const isTheirs = reference === referencesOf(before?.items ?? []);
  const amount = sumSlipBatchAmounts(items);
  const isOfSlips = paidIn(draft).date === before?.date;
  const date = isOfSlips ? (pickSlipBatchDate(items) ?? before?.date) : paidIn(draft).date;
  const left = {
    ...draft,
    reference: isTheirs ? referencesOf(items) : reference,
    [draft.paymentDate === undefined ? 'date' : 'paymentDate']: date,
  };
  return withSlips({ ...withPaid(left, amount), papers: undefined }, items, amount);
}

const currencyOf = ({ currency }: { readonly currency?: unknown }) => fieldText(currency) || 'TZS';

/** Nothing where one of them is in another. */
function sumInCurrency(items: readonly SlipBatchItem[], currency: string): number | undefined {
  const isTheirs = items.every(({ hints }) => currencyOf(hints) === currency);
  return (isTheirs && items.reduce((sum, { hints }) => sum + (hints.amount ?? 0), 0)) || undefined;
}

/** Slips count in shillings, until an account in their own currency is named. */
export function withMoneyOfSlips<Draft extends JsonRecord>(draft: Draft, slips: SlipsOfDraft | undefined): Draft {
  const currency = currencyOf(draft);
  if (draft.amount || currency === 'TZS' || !slips) return draft;
  const amount = sumInCurrency(slips.items, currency);
  return amount ? { ...draft, amount } : draft;
}

const AROUND_RATE =
  /(,\s+|;\s*|(?<!\b(?:kwa|at))\s+(?=(?:(?:kwa|at)\s+)?(?:(?:rate|kursi?)\s|at\s+\d|@))|(?<=(?:rate|kursi?|at|@)\s*(?:(?:ya|ni|of|is)\s+)?[\d.,]*\d)\s+)/i;

/** "Zilibadilishwa 4,680,000" */
const WAS_EXCHANGED = /^\s*(?:pesa\s+)?(?:zi|i|tu|ni|wa)(?:me|li)badili\p{L}+\s+(?:(?:kwa|kuwa|ni)\s+)*(?=\d)/iu;

/** "Rate 20.5" below a slip in other money says how many shillings were paid. */
export function withRateMeant(words: string, draft: JsonRecord, slips: SlipsOfDraft | undefined): string {
  const [currency = 'TZS', another] = new Set(slips?.items.map(({ hints }) => currencyOf(hints)));
  const sum = slips && sumInCurrency(slips.items, currency);
  if (!sum || another || currency === 'TZS' || currencyOf(draft) !== 'TZS' || draft.paymentDate !== undefined)
    return words;
  const inShillings = (part: string) => {
    const rate = readForeignRate(part, currenciesIn(currency));
    return rate?.currency === currency ? `kiasi ${Math.round(sum * rate.rate)}` : part.replace(WAS_EXCHANGED, 'kiasi ');
  };
  return words.split(AROUND_RATE).map(inShillings).join('');
}

/** "Kwacha 1250, rate 110, petty cash Tunduma": what was paid in other money, in the shillings that it came to. */
export function withForeignMeant(words: string): string {
  const [paid, another] = readNamedAmounts(words).filter(({ currency }) => currency && currency !== 'TZS');
  if (!paid?.value || another) return words;
  const hints = { amount: paid.value, currency: paid.currency ?? undefined };
  const rest = words.slice(0, paid.from) + words.slice(paid.to);
  const inShillings = withRateMeant(rest, {}, { items: [{ label: '', uri: '', hints }] });
  return inShillings === rest ? words : inShillings;
}

interface AmountAsked {
  readonly message: string;
  readonly suggestions: readonly string[];
  /** What a yes takes */
  readonly proposed?: string;
}

/** "Weka 1800 kamili", where 1,788 dollars are left behind a fee: no shillings are so few. */
function isAsOnSlip(typed: number, { currency, ...hints }: SlipHints): boolean {
  const isNear = (amount: number) =>
    currency === 'USD' ? typed < 2 * amount : Math.abs(typed - amount) < amount * MOST_OF_FEES;
  return typed > 0 && amountsOf(hints).some(isNear);
}
const MOST_OF_FEES = 0.1;

/**
 * "Kiasi 350" repeats what its slip says in dollars: 350 shillings were never paid. So it is asked where only the amount
 * `isMissing` in shillings. Empty where it is its own.
 */
export async function askInOwnMoney(
  draft: JsonRecord,
  slips: SlipsOfDraft | undefined,
  token: string,
  isMissing: boolean,
): Promise<AmountAsked | null> {
  const items = slips?.items ?? [];
  const own = currencyOf(draft);
  const isOpen = isMissing && own === 'TZS';
  const typed = Number(draft.amount);
  const other = items.find(({ hints }) => currencyOf(hints) !== own && (isOpen || isAsOnSlip(typed, hints)))?.hints;
  const currency = currencyOf(other ?? {});
  const amount = isOpen ? sumInCurrency(items, currency) : typed;
  // Invoices are paid in either.
  if (!other || !amount || draft.paymentDate !== undefined) return null;
  const rate = currency === 'USD' && own === 'TZS' ? await lastRate(token) : 0;
  const isOnSlip = isOpen || amountsOf(other).includes(amount);
  const said = `${isOnSlip ? 'Slip inasema' : `Slip ni ya ${currency}, nimeelewa`} ${formatMoneyWithCents(amount, currency)}, hapa kiasi ni cha ${own}.`;
  const worth = Math.round(amount * rate);
  const chips = worth ? [`kiasi ${worth}`] : [];
  // Their owner may have been paid in them: a yes never turns them into shillings.
  if (draft.kind === 'revenue' && currency === 'USD') {
    const form = moduleTitle('personal-revenues');
    const inDollars = `Kama zimebaki dola, zirekodi kwenye ${form}: hapa hazirekodiwi.`;
    return {
      message: `${said} ${inDollars} Kama zilibadilishwa, andika zilizopatikana: "kiasi …".`,
      suggestions: [`Fungua ${form}`, ...chips],
    };
  }
  return {
    message: worth
      ? `${said} Kwa rate ${formatWithCents(rate)} ni ${formatMoneyWithCents(worth, own)}. Andika kilicholipwa: "kiasi …".`
      : `${said} Andika kilicholipwa kwa ${own}: "kiasi …".`,
    suggestions: chips,
    proposed: chips[0],
  };
}

interface Payee {
  readonly name: string;
  /** At least one of the slips names him. */
  readonly isOnSlips: boolean;
  readonly suppliers: ReadonlySet<string>;
  readonly customers: ReadonlySet<string>;
}

const ASKED_PARTIES: Readonly<Record<string, 'owner' | 'supplier'>> = {
  owner: 'owner',
  supplier: 'supplier',
  from: 'supplier',
  to: 'supplier',
};

/** What its slips may say that was paid: never francs for shillings. */
function amountsOn(draft: JsonRecord, slips: SlipsOfDraft | undefined): readonly string[] {
  const items = slips?.items ?? [];
  return items.every(({ hints }) => currencyOf(hints) === currencyOf(draft)) ? amountChips(items, 0) : [];
}

/** Whom they name of those who are asked for */
async function partiesOn(
  field: string,
  draft: JsonRecord,
  slips: SlipsOfDraft | undefined,
  turn: Turn,
): Promise<readonly string[]> {
  const sort = ASKED_PARTIES[field];
  if (!sort || !slips) return [];
  const known = (await partyNames(turn))[sort];
  const named = slips.items.flatMap(({ hints }) => namesIn((hints.rawText ?? '').replace(/\s+/g, ' '), known));
  const isTaken = (name: string) => Object.values(draft).some((value) => isSamePayee(fieldText(value), name));
  return [...new Set(named)].filter((name) => isInFull(name) && !isTaken(name));
}

/** What its slips answer to the question for a field, to be tapped: the only answer is proposed. */
export async function answersOnSlips(
  field: string,
  draft: JsonRecord,
  slips: SlipsOfDraft | undefined,
  turn: Turn,
): Promise<Pick<AmountAsked, 'suggestions' | 'proposed'> & { readonly told?: string }> {
  const amounts = field === 'amount' ? amountsOn(draft, slips) : [];
  const suggestions = [...amounts, ...(await partiesOn(field, draft, slips, turn))];
  const [proposed, another] = suggestions;
  if (!proposed || another) return { suggestions };
  const amount = readNamedAmounts(amounts.join())[0]?.value;
  const told = amount
    ? `Slip inasema ${formatWithCents(amount)}. Kama ndicho, jibu ndio.`
    : `Slip inamtaja ${proposed}. Kama ndiye, jibu ndio.`;
  return { suggestions, proposed, told };
}

/** What a slip says, and the draft doesn't. Where its user `hasSaid` what it came to in other money, that is settled. */
function differences(
  { hints, into }: SlipBatchItem,
  draft: JsonRecord,
  hasSaid: boolean,
  { name, isOnSlips, suppliers, customers }: Payee,
): readonly string[] {
  const { beneficiary, payer = '', rawText = '' } = hints;
  const said = amountsOf(hints).map((amount) => formatMoneyWithCents(amount, hints.currency));
  const isExchanged = hasSaid && !isAsOnSlip(Number(draft.amount), hints);
  const isOtherMoney = said.length > 0 && currencyOf(hints) !== currencyOf(draft) && !isExchanged;
  const [place] = namePlacesIn(rawText, suppliers);
  const other = beneficiary ?? (place && rawText.slice(place.from, place.to));
  const isOtherPayee = areOthers(rawText, name) && (other !== undefined || isOnSlips);
  const isIncome = draft.kind === 'revenue' || draft.paymentDate !== undefined;
  const isOtherWay = !isIncome && (into !== undefined || (hints.isReceived && !name));
  const invoice = fieldText(draft.invoiceLabel);
  const isOtherCustomer = invoice !== '' && namePlacesIn(payer, customers).length > 0 && areOthers(payer, invoice);
  return [
    isOtherCustomer ? `mlipaji ni ${payer}, na invoice ni ${invoice}` : '',
    isOtherWay ? `ni pesa iliyoingia${into ? ` kwenye ${into}` : ''}, hapa unarekodi iliyotoka` : '',
    isOtherMoney ? `inasema ${said.join(' au ')}, hapa kiasi ni cha ${currencyOf(draft)}` : '',
    isOtherPayee && beneficiary ? `mpokeaji ni ${beneficiary}, si ${name}` : '',
    isOtherPayee && !beneficiary ? `haimtaji ${name}${other ? `, inamtaja ${other}` : ''}` : '',
  ].filter(Boolean);
}

/** A slip proves that a cost was paid: without its source, the books would still owe it. */
function doubtOfSource({ mode, accountLabel, isFromFunds, supplierLabel }: JsonRecord): string {
  const isOpen = mode === 'create' && supplierLabel && !accountLabel && !isFromFunds;
  return isOpen
    ? `Haijasemwa imelipwa kutoka wapi, itaandikwa kama deni kwa ${supplierLabel}. Kama imelipwa, andika "kutoka salio la ${supplierLabel}" au "kutoka benk …"`
    : '';
}

/** One payment goes to one: what becomes of slips that name others. */
function doubtOfPayees(items: readonly SlipBatchItem[]): string {
  const payees = payeesOn(items);
  return payees.length > 1 ? `Slip ni za watu tofauti (${payees.join(', ')}). Zote zitarekodiwa kama malipo moja` : '';
}

/** What stands in a summary about the slips behind it: the yes answers it, too. */
function doubtsOfSlips({ items, ...slips }: SlipsOfDraft, draft: JsonRecord, payee: Payee): readonly string[] {
  const read = { ...slips, amount: slips.amount ?? sumInCurrency(items, currencyOf(draft)) };
  const isSettled = { amount: draft.amount !== read.amount, date: draft.date !== read.date };
  const isSure = items.every(({ hints }) => !hints.isAmountGuessed && !hints.amountNeedsReview);
  const lines = items.flatMap((slip) => {
    const settled = { ...isSettled, payee: payee.name !== '' && payee.name !== slip.payeeInPart };
    const open = doubtLines(slip).filter(({ about }) => !about || !settled[about]);
    return [...open.map(({ text }) => text), ...differences(slip, draft, isSettled.amount, payee)].map(
      (text) => `${slip.label}: ${text}`,
    );
  });
  const told = [
    ...lines,
    read.amount && isSettled.amount && isSure
      ? `Slip inasema ${formatMoneyWithCents(read.amount, currencyOf(draft))}`
      : '',
    doubtOfPayees(isSettled.amount ? [] : items),
    doubtOfSource(draft),
    doubtOfDays(isSettled.amount ? items : countedSlips(items), fieldText(draft.date)),
  ].filter(Boolean);
  return told.length > 0 ? [['⚠️ Sina uhakika:', ...told.map((line) => `• ${line}.`)].join('\n')] : [];
}

/** Shorter numbers are those of many receipts: day and amount tell which. */
const OWN_NUMBER = 6;

/** As what the same payment may have been booked. */
const OF_ONE_PAYMENT = ['cash-withdraws', 'supplier-topups', 'bank-transfers'];

/** Somebody may have handed in the same slip before: its number, where the books have it, or one of as much that a photo takes for it. */
async function numbersBooked(
  items: readonly SlipBatchItem[],
  moduleIds: readonly string[],
  token: string,
): Promise<readonly string[]> {
  const numbered = items.flatMap(({ hints, invoices = [] }) => {
    const { reference, printedReference = reference } = hints;
    // An invoice that is still owed has its number in the books, whoever pays it.
    const isOfInvoice = invoices.some((invoice) => invoice === printedReference);
    return reference && !isOfInvoice ? { ...hints, reference } : [];
  });
  if (numbered.length === 0) return [];
  const lists = [...new Set([...moduleIds, ...OF_ONE_PAYMENT])].map((each) =>
    readModuleRows(token, { moduleId: each }).catch(() => []),
  );
  const rows = (await Promise.all(lists)).flat().map((row) => JSON.stringify(row));
  return numbered.flatMap(({ reference, printedReference, date = '', amount }) => {
    const isOwn = reference.length >= OWN_NUMBER;
    const isOfIt = (row: string) => {
      const words = row.split(/[^a-z\d]+/i);
      const isAsMuch = words.includes(String(amount));
      const isNamed = words.includes(reference) || (printedReference !== undefined && row.includes(printedReference));
      const isLike = isOwn && isAsMuch && words.some((word) => isSameNumber(word, reference));
      return isLike || (isNamed && (isOwn || (row.includes(date) && isAsMuch)));
    };
    return rows.some(isOfIt) ? reference : [];
  });
}

/** The record has a party of the draft, and no other in that one's place: personal money doesn't tell who has paid it. */
function isBetween(row: JsonRecord, parties: readonly (readonly [role: string, id: unknown])[]): boolean {
  const ids = Object.values(row);
  const isOpen = (role: string) => !Object.entries(row).some(([field, id]) => id && field.endsWith(`${role}_id`));
  const isHeld = parties.map(([role, id]) => ids.includes(id) || (isOpen(role) ? null : false));
  return isHeld.includes(true) && !isHeld.includes(false);
}

/** The record of a list that holds the same money, of the same day, between the same parties. */
export async function sameInBooks(
  draft: JsonRecord,
  modules: readonly string[],
  token: string,
): Promise<string | undefined> {
  const { amount, date } = paidIn(draft);
  const parties = Object.entries(draft).flatMap(([field, id]) => {
    const [, role = ''] = /(account|supplier|owner|invoice)Id$/i.exec(field) ?? [];
    return role && id ? [[role.toLowerCase(), id] as const] : [];
  });
  if (!amount || !date || parties.length === 0) return undefined;
  for (const moduleId of modules) {
    const rows = await readModuleRows(token, { moduleId }).catch(() => []);
    const isIt = (row: JsonRecord) =>
      amountValue(row.amount) === amount && leadingDay(dayOfRow(row)) === date && isBetween(row, parties);
    if (rows.some(isIt)) return moduleTitle(moduleId);
  }
  return undefined;
}

/** Somebody may have recorded what came in before: that of the same day and amount. */
async function depositsBooked(items: readonly SlipBatchItem[], token: string): Promise<string> {
  const deposits = items.filter(
    ({ hints, invoices = [] }) => hints.transactionKind === 'deposit' && !hints.payer && invoices.length === 0,
  );
  const rows = deposits.length > 0 ? await readModuleRows(token, { moduleId: 'cash-deposits' }).catch(() => []) : [];
  return deposits
    .flatMap(({ label, hints: { amount = 0, date = '' } }) => {
      const isIt = (row: JsonRecord) => amountValue(row.amount) === amount && leadingDay(row.date) === date;
      const row = amount && date ? rows.find(isIt) : undefined;
      const facts = [formatMoneyWithCents(amount, 'TZS'), date, fieldText(row?.description)].filter(Boolean);
      return row
        ? `⚠️ ${label}: Cash Deposits ina hii tayari, ${facts.join(' · ')}. Kama ni ile ile, usiirekodi tena.`
        : [];
    })
    .join('\n');
}

/** Slips that wait for their purpose may be in the books already. */
export async function tellBooked(items: readonly SlipBatchItem[], token: string): Promise<string> {
  const [deposits, numbers] = await Promise.all([depositsBooked(items, token), numbersBooked(items, [], token)]);
  const told = `⚠️ Slip yenye rejea ${numbers.join(', ')} imerekodiwa tayari. Kama ni malipo yale yale, usiirekodi tena.`;
  return [deposits, numbers.length > 0 ? told : ''].filter(Boolean).join('\n');
}

/** `payee` gets the money, and the module lists what was booked before. */
export async function tellOfSlips(
  slips: SlipsOfDraft | undefined,
  draft: JsonRecord,
  { payee: name = '', moduleId }: { readonly payee?: string; readonly moduleId: string },
  turn: Turn,
): Promise<{ readonly inBooks: string; readonly doubts: readonly string[] }> {
  if (!slips) return { inBooks: '', doubts: [] };
  const token = turn.options.token ?? '';
  const numbers = await numbersBooked(slips.items, [moduleId], token);
  const same = numbers.length > 0 ? undefined : await sameInBooks(draft, [moduleId], token);
  const numbered =
    numbers.length > 0
      ? `⚠️ Slip yenye rejea ${numbers.join(', ')} imerekodiwa tayari. Ukijibu ndio, italipwa mara ya pili.`
      : '';
  const inBooks = same
    ? `⚠️ ${same} ina hii tayari: kiasi, siku na majina ni yale yale. Ukijibu ndio, itarekodiwa mara ya pili.`
    : numbered;
  const isOnSlips = slips.items.some(({ hints }) => hints.rawText && !areOthers(hints.rawText, name));
  const { supplier: suppliers, customers } = await partyNames(turn);
  const paid = paidIn(draft);
  const whole = paid.currency === 'USD' ? draft.amountUsd : draft.amount;
  const money = { ...paid, amount: paid.amount ?? whole };
  return { inBooks, doubts: doubtsOfSlips(slips, money, { name, isOnSlips, suppliers, customers }) };
}
