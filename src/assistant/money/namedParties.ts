import { tidy, wholly } from '../language/phrases';
import { mayBePurpose, purposeIn } from '../reading/mayBePurpose';
import { tellsIncome } from '../reading/moneyVerbs';
import { readNamedAmounts } from '../reading/namedAmounts';
import { invoiceRefsIn } from '../reading/readInvoiceReference';
import { readNote } from '../reading/readNote';
import { dayPlacesIn } from '../reading/readReplyDate';
import { verbForms } from '../reading/verbStems';
import { wholeIn } from '../reading/wholeBalance';
import { leftOver, namePlacesIn } from '../reading/wordAccount';
import type { PartyNames, PartySort } from './knownNames';

/** Somebody whom an order names, known by the company's records and by no label. */
export interface Party {
  readonly name: string;
  /** SELCOM may be a supplier and a bank. */
  readonly sorts: readonly (PartySort | 'invoice')[];
  /** What the word before it says: "kutoka", "kwenda". */
  readonly side: 'from' | 'to' | null;
  /** "SELCOM ipe PUMA": a verb stands between the one before and this one. */
  readonly isAfterVerb?: boolean;
}

/** An order taken apart by what the records know of it. */
export interface NamedOrder {
  readonly parties: readonly Party[];
  /** All of it. */
  readonly words: string;
  /** As typed; empty for all that an invoice still owes. */
  readonly amount: string;
  readonly day: string;
  readonly note: string;
  /** Those of the kind that stand in it. */
  readonly verbs: readonly string[];
  /** It is meant for the kind: by a verb, or by the phrase that opens it. */
  readonly isAsked: boolean;
  /** Others pay the company: "amelipa", "ametupa". */
  readonly isIncome: boolean;
}

/** How a kind of money is spoken of. */
export interface OrderWords {
  readonly vocabulary: string;
  /** As in `verbForms`. */
  readonly verbs: string;
  /** Its own phrase opens the order. */
  readonly isStarted?: boolean;
}

export interface Piece {
  readonly from: number;
  readonly to: number;
  readonly is: 'party' | 'amount' | 'day' | 'whole' | 'word';
  readonly party?: Party;
}

const COMES_FROM =
  /\b(?:kutoka|toka|from|via|kupitia|through|using|kwa kutumia)\s+(?:kwa\s+|kwenye\s+)?(?:(?:supplier|benki?|bank|akaunti|account|the)(?:\s+ya)?)?\s*$/i;
const GOES_TO =
  /\b(?:kwenda|kuelekea|hadi|to|into|(?:li|i|zi|ya|u)ende)\s+(?:kwa\s+|kwenye\s+)?(?:(?:supplier|benki?|bank|akaunti|account|the)(?:\s+ya)?)?\s*$/i;
/** Behind the purpose, the rest of the order may follow. */
const ENDS_PURPOSE = wholly(
  'kutoka, toka, from, via, kupitia, through, benk, bank, akaunti, account, supplier, tarehe, date, kiasi, amount',
);
const EACH_WORD = /[\p{L}\d]+(?:[/'’-][\p{L}\d]+)*/gu;
/** "Nauli ya kwenda Kibaha", "safari ya Pwani" */
const GOES_THERE = /\b(?:kwenda|safari(?: ya)?|hadi|mpaka|trip to)\s+$/i;
/** "Bank charges" is no account called "charges". */
const LABELS_NAME = wholly('benk, benki, bank, akaunti, account, supplier');
const LABELS =
  'ajili, deni, madeni, bili, bill, kutoka, toka, from, via, kupitia, through, using, kutumia, kwenda, kuelekea, hadi, to, into, ' +
  'iende, liende, ziende, yaende, supplier, benk, benki, bank, akaunti, account, shs, sh, leo, today, cash, hela, yake, lake, zake, wake';

const OF_ACCOUNT = /^\s+(?:tzs|tsh|usd|dola|dollars?)\b/i;

function sideOf(before: string): Party['side'] {
  return COMES_FROM.test(before) ? 'from' : GOES_TO.test(before) ? 'to' : null;
}

/** The places of an order that need no explaining, the first one first. Of names in one another the longest counts. */
export function piecesIn(words: string, names: PartyNames): readonly Piece[] {
  const money = readNamedAmounts(words);
  const clear = money.filter(({ isDoubtful }) => !isDoubtful);
  // "Toa milioni CRDB"
  const amounts = clear.length > 0 ? clear : money.filter(({ value }) => (value ?? 0) >= 1000).slice(0, 1);
  const invoices = invoiceRefsIn(words).filter((reference) => /^[a-z]+-\d/i.test(reference));
  const known: Piece[] = [
    ...amounts.map(({ from, to }) => ({ from, to, is: 'amount' as const })),
    ...dayPlacesIn(words).map(({ from, to }) => ({ from, to, is: 'day' as const })),
    ...invoices.map((name) => {
      const from = words.indexOf(name);
      const party = { name, sorts: ['invoice'], side: null } as const;
      return { from, to: from + name.length, is: 'party' as const, party };
    }),
  ];
  const whole = invoices.length > 0 && amounts.length === 0 ? wholeIn(words) : null;
  if (whole) known.push({ ...whole, is: 'whole' });
  const isFree = ({ from, to }: { from: number; to: number }) =>
    known.every((piece) => to <= piece.from || piece.to <= from);
  const sorts = ['account', 'supplier', 'owner'] as const;
  const places = sorts
    .flatMap((sort) => namePlacesIn(words, names[sort]).map((place) => ({ ...place, sort })))
    .toSorted((a, b) => b.to - b.from - (a.to - a.from));
  for (const { from, to } of places) {
    if (!isFree({ from, to })) continue;
    const alike = places.filter((place) => place.from === from && place.to === to).map(({ sort }) => sort);
    // "Kilimo USD" is another account than "Kilimo".
    const [currency = ''] = alike.includes('account') ? (OF_ACCOUNT.exec(words.slice(to)) ?? []) : [];
    const end = isFree({ from: to, to: to + currency.length }) ? to + currency.length : to;
    const party = { name: words.slice(from, end), sorts: alike, side: sideOf(words.slice(0, from)) };
    known.push({ from, to: end, is: 'party', party });
  }
  return known.toSorted((a, b) => a.from - b.from);
}

/** "PUMA kwenda NMB": nothing leaves the account. */
export function goesIntoAccount(words: string, names: PartyNames): boolean {
  return piecesIn(words, names).some(({ party }) => party !== undefined && isIntoAccount(party));
}

const isIntoAccount = ({ side, sorts }: Party) => side === 'to' && sorts.join() === 'account';

/** The pieces with the single words between them. */
function tokensOf(words: string, pieces: readonly Piece[]): readonly (Piece & { readonly text: string })[] {
  const isInside = (at: number) => pieces.some(({ from, to }) => from <= at && at < to);
  const single = [...words.matchAll(EACH_WORD)]
    .filter(({ index }) => !isInside(index))
    .map(({ 0: word, index }) => ({ from: index, to: index + word.length, is: 'word' as const }));
  return [...pieces, ...single]
    .toSorted((a, b) => a.from - b.from)
    .map((piece) => ({ ...piece, text: words.slice(piece.from, piece.to) }));
}

/**
 * Takes an order apart by the names of the company's records. What stands between them has to be of the kind, with
 * `vocabulary` and `verbs`, but for one run of words: it tells what the money is for. Null for any other order.
 */
export function readNamedOrder(
  words: string,
  names: PartyNames,
  { vocabulary, verbs, isStarted = false }: OrderWords,
): NamedOrder | null {
  const { note, rest } = readNote(words);
  // "-500000" is no 500000.
  if (readNamedAmounts(rest).some(({ value, isDoubtful }) => value === null && !isDoubtful)) return null;
  const isVerb = new RegExp(`^${verbForms(verbs)}$`, 'i');
  const explanation = { result: {}, vocabulary: `${vocabulary}, ${LABELS}`, verbs: isVerb };
  const parties: Party[] = [];
  let amount: string | null = null;
  let [day, isAfterVerb] = ['', false];
  const said: string[] = [];
  // "Mishahara ya ofisi, cheque 00871"
  let mayGoOn = false;
  let purpose: { readonly from: number; to: number; isOpen: boolean } | null = null;
  let label: number | null = null;
  for (const { from, to, is, party, text } of tokensOf(rest, piecesIn(rest, names))) {
    if (is !== 'word') mayGoOn = false;
    if (purpose?.isOpen) {
      const isPlace = GOES_THERE.test(rest.slice(purpose.from, from));
      const isFirstAccount =
        !isPlace && party?.sorts.includes('account') && parties.every(({ sorts }) => !sorts.includes('account'));
      // "Makato ya benki NMB"
      const endsHere = ENDS_PURPOSE.test(text) && !/\b[yz]a\s+$/i.test(rest.slice(0, from));
      const goesOn = is === 'word' ? endsHere : is !== 'party' || isFirstAccount;
      purpose.isOpen = !goesOn && !/[,;]/.test(rest.slice(purpose.to, from));
      // "Lipa gharama za PUMA" pays somebody.
      if (purpose.isOpen && party && !isPlace) return null;
      mayGoOn = !goesOn;
      if (purpose.isOpen) purpose.to = to;
      if (purpose.isOpen) continue;
    }
    const start: number = label ?? from;
    label = is === 'word' && LABELS_NAME.test(text) ? from : null;
    if (party) {
      parties.push({ ...party, isAfterVerb });
      isAfterVerb = false;
    } else if (is === 'day') day ||= text;
    else if (is !== 'word') {
      if (amount !== null) return null;
      amount = is === 'whole' ? '' : text;
    } else if (tellsIncome(text) || leftOver(text, explanation).length === 0) {
      if (isVerb.test(text)) said.push(text);
      isAfterVerb ||= isVerb.test(text);
    } else if (purpose && mayGoOn) Object.assign(purpose, { to, isOpen: true });
    else if (purpose || note) return null;
    else purpose = { from: start, to, isOpen: true };
  }
  const told = purpose ? purposeIn(rest.slice(purpose.from, purpose.to)) : '';
  if (amount === null || (told && !mayBePurpose(told))) return null;
  return {
    parties,
    words,
    amount,
    day,
    note: note ?? tidy(told),
    verbs: said,
    isAsked: isStarted || said.length > 0,
    isIncome: tellsIncome(rest) || parties.some(isIntoAccount),
  };
}

/** The one party of that sort among those of an order, and the others. */
export function apart(
  { parties }: NamedOrder,
  sort: Party['sorts'][number],
): { readonly party: Party | undefined; readonly others: readonly Party[] } {
  const all = parties.filter(({ sorts }) => sorts.includes(sort));
  const only = all.filter(({ sorts }) => sorts.length === 1);
  const [party, another] = only.length > 0 ? only : all;
  return { party: another ? undefined : party, others: parties.filter((each) => each !== party) };
}
