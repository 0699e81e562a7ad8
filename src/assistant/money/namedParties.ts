import { levenshtein } from '@/records/matching/editDistance';

import { tidy, wholly } from '../language/phrases';
import { mayBePurpose, purposeIn } from '../reading/mayBePurpose';
import { tellsIncome } from '../reading/moneyVerbs';
import { readNamedAmounts } from '../reading/namedAmounts';
import { isOrdinaryWord } from '../reading/ordinaryWords';
import { invoiceRefsIn } from '../reading/readInvoiceReference';
import { readNote } from '../reading/readNote';
import { dayPlacesIn } from '../reading/readReplyDate';
import { verbForms } from '../reading/verbStems';
import { wholeIn } from '../reading/wholeBalance';
import { leftOver, namePlacesIn } from '../reading/wordAccount';
import { PARTY_SORTS, type PartyNames, type PartySort } from './knownNames';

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
  'iende, liende, ziende, yaende, supplier, benk, benki, bank, akaunti, account, shs, sh, leo, today, cash, hela, yao, wao, lao, mapema, kwanza, binafsi, has, have, went, came, anataka, anahitaji, anaomba, ameomba, yake, lake, zake, wake';

const OF_ACCOUNT = /^\s+(?:tzs|tsh|usd|dola|dollars?)\b/i;

function sideOf(before: string): Party['side'] {
  return COMES_FROM.test(before) ? 'from' : GOES_TO.test(before) ? 'to' : null;
}

/** "Ulinzi kwenda Iringa", "transfer QIM Ulinzi", and on a line of its own. */
function isMeantAsName(before: string, behind: string): boolean {
  return (
    sideOf(before) !== null ||
    /[\n:]\s*$|^(?:transfer|hamisha)\s+(?:\S+\s+)?$/i.test(before) ||
    (/^(?:(?:toa|chukua|hamisha|punguza|move|take)\s+\S+(?:\s+\S+)?)?\s*$/i.test(before) &&
      /^\s+(?:kwenda|iende|to)\b/i.test(behind)) ||
    // "Weka 2.2m fundi kutoka QIM collections": whoever works is paid, and gets no money put in.
    (/^(?:weka|ongeza|jaza)\s+\S*\d\S*\s+$/i.test(before) && /^\s+(?:kutoka|from)\s+(?!petty)/i.test(behind)) ||
    // "Punguza 2m Bima Salama upeleke Mizani"
    /\b(?:punguza|toa|hamisha|chukua|kutoka)\b.*\b(?:u?peleke?|u?wek[ea]+|u?ongez[ea]+|uwape|ipe)\s+$/i.test(before) ||
    // "Gurudumu 300,000 Mizani 200,000"
    (/\d\s+$/.test(before) && /^\s+\d/.test(behind))
  );
}

/** "Nuru tundma": the word behind a name that is one of it, but for a letter. */
function misspelt(words: string, { from, to }: { from: number; to: number }, names: readonly string[]): string {
  const [more = '', word = ''] = /^\s+(\p{L}{5,})\b/u.exec(words.slice(to)) ?? [];
  const begins = `${words.slice(from, to).toLowerCase()} `;
  const isNear = (name: string) => levenshtein(word.toLowerCase(), name.slice(begins.length), 1) === 1;
  return word && names.some((name) => name.startsWith(begins) && isNear(name)) ? more : '';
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
  const labelled = namePlacesIn(words, names.trades).filter(({ from, to }) =>
    isMeantAsName(words.slice(0, from), words.slice(to)),
  );
  const places = [
    ...PARTY_SORTS.flatMap((sort) => namePlacesIn(words, names[sort]).map((place) => ({ ...place, sort }))),
    ...labelled.map((place) => ({ ...place, sort: 'supplier' as const })),
  ].toSorted((a, b) => b.to - b.from - (a.to - a.from));
  const customers = namePlacesIn(words, names.customers);
  const isOfCustomer = (place: { from: number; to: number }) =>
    customers.some(({ from, to }) => from <= place.from && place.to <= to && to - from > place.to - place.from);
  for (const { from, to } of places) {
    if (!isFree({ from, to }) || isOfCustomer({ from, to })) continue;
    const alike = places.filter((place) => place.from === from && place.to === to).map(({ sort }) => sort);
    // "Kilimo USD" is another account than "Kilimo".
    const [currency = ''] = alike.includes('account') ? (OF_ACCOUNT.exec(words.slice(to)) ?? []) : [];
    const more =
      currency ||
      misspelt(
        words,
        { from, to },
        alike.flatMap((each) => [...names[each]]),
      );
    const end = isFree({ from: to, to: to + more.length }) ? to + more.length : to;
    const party = { name: words.slice(from, end), sorts: alike, side: sideOf(words.slice(0, from)) };
    known.push({ from, to: end, is: 'party', party });
  }
  return withJoinedAccounts(
    words,
    known.toSorted((a, b) => a.from - b.from),
  );
}

/** "Operations ya HARBO" is one account. */
function withJoinedAccounts(words: string, pieces: readonly Piece[]): readonly Piece[] {
  const joined: Piece[] = [];
  for (const piece of pieces) {
    const before = joined.at(-1);
    const areAccounts = [before, piece].every((each) => each?.party?.sorts.includes('account'));
    if (before?.party && areAccounts && /^\s+(?:ya|za|of|at)\s+$/i.test(words.slice(before.to, piece.from))) {
      const party: Party = { ...before.party, name: words.slice(before.from, piece.to), sorts: ['account'] };
      joined[joined.length - 1] = { ...before, to: piece.to, party };
    } else joined.push(piece);
  }
  return joined;
}

/** "PUMA kwenda NMB": nothing leaves the account. */
export function goesIntoAccount(words: string, names: PartyNames): boolean {
  return piecesIn(words, names).some(({ party }) => party !== undefined && isIntoAccount(party));
}

const isIntoAccount = ({ side, sorts }: Party) => side === 'to' && sorts.join() === 'account';

/** "Kasumbalesa Transit Desk clearance 645000" names nobody else. */
export function paysSupplier(words: string, names: PartyNames): boolean {
  const parties = piecesIn(words, names).flatMap(({ party }) => party ?? []);
  return parties.length === 1 && parties.every(({ sorts }) => sorts.join() === 'supplier');
}

/** "Operations ya Pwani": the account that a text names, where it names nobody else. */
export function accountIn(words: string, names: PartyNames): string {
  const parties = piecesIn(words, names).filter(({ is }) => is === 'party');
  const [first, last] = [parties[0], parties.at(-1)];
  const isAccount = parties.every(({ party }) => party?.sorts.join() === 'account');
  return first && last && isAccount ? words.slice(first.from, last.to) : '';
}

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

const SETTLES = /\b(?:settled|cleared|(?:wa|a|i)me(?:maliz|kamilish)\w*|(?:i|zi)(?:me|li)(?:sha)?lipwa)\b/i;
/** "Imeishiwa salio", "haijaingia benki" say why, and not what for. */
const IS_DONE = /^(?:(?:i|zi|li|ya|a|wa|ni|tu)(?:me|li)(?!uz|nunu)|ha(?:i|zi|li|ya|wa|tu)?ja)\p{L}{2}/iu;
const SAYS_NOTHING = wholly(
  'only, just, month, this, please, eeh, mama, mzee, baba, kwa hiyo, so, basi, zote, yote, ile, hapa, haraka, leo hii, petty, account, ofisi yetu, kwao, kwetu',
);
/** What a payment is found by goes with what it was for. */
const IS_REFERENCE = /^(?:ref|reference|rejea|risiti|receipt|stakabadhi|voucher)\b/i;
const IS_PAID = /\b(?:i|zi|ya|li)(?:me|li|na)lipwa\b/i;

/** "Kodi 800000 imelipwa kutoka NMB": the company has paid. */
function isPaidOut(words: string, parties: readonly Party[]): boolean {
  const isFromAccount = parties.some(({ side, sorts }) => side === 'from' && sorts.includes('account'));
  return IS_PAID.test(words) && isFromAccount && parties.every(({ sorts }) => !sorts.includes('invoice'));
}

/** A run of words that tells what the money is for. */
interface Purpose {
  readonly from: number;
  to: number;
  isOpen: boolean;
  /** "Kopa Ridge settled …": who did it. */
  isSubject: boolean;
}

/** Does a purpose end before the next piece? Null where the piece fits neither: "lipa gharama za PUMA" pays somebody. */
function endsBefore(
  purpose: Purpose,
  { from, is, party, text }: Piece & { readonly text: string },
  { rest, parties, isVerb }: { readonly rest: string; readonly parties: readonly Party[]; readonly isVerb: RegExp },
): boolean | null {
  const said = rest.slice(purpose.from, from);
  if (is === 'word') {
    purpose.isSubject = purpose.from === 0 && isVerb.test(text);
    // "Makato ya benki NMB"
    const isLabel = ENDS_PURPOSE.test(text) && !/\b[yz]a\s+$/i.test(said);
    // "Wape", "imetoka", but "pesa ya kutoa"
    const isDone = isVerb.test(text) && !/^ku/i.test(text);
    return purpose.isSubject || isDone || tellsIncome(text) || isLabel;
  }
  if (!party) return true;
  if (GOES_THERE.test(said)) return false;
  const { sorts, name } = party;
  if (sorts.includes('invoice')) return true;
  const isFirstAccount = sorts.includes('account') && parties.every((each) => !each.sorts.includes('account'));
  // "Lipa diesel Nuru Isaka 6m"
  const isSold = sorts.includes('supplier') && name.includes(' ') && isOrdinaryWord(said.trim());
  // "Ada ya shule ya Agnes Maro" is hers.
  return isFirstAccount || isSold || sorts.join() === 'owner' || /[,;]/.test(rest.slice(purpose.to, from)) || null;
}

/**
 * Takes an order apart by the names of the company's records. What stands between them has to be of the kind, with
 * `vocabulary` and `verbs`; any other words tell what the money is for. Null where they can't.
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
  const purposes: Purpose[] = [];
  const said: string[] = [];
  let [day, isAfterVerb] = ['', false];
  let amount: string | null = null;
  let label: number | null = null;
  for (const piece of tokensOf(rest, piecesIn(rest, names))) {
    const { from, to, is, party, text } = piece;
    const purpose = purposes.at(-1);
    if (purpose?.isOpen) {
      const isEnd = endsBefore(purpose, piece, { rest, parties, isVerb });
      if (isEnd === null) return null;
      if (!isEnd) purpose.to = to;
      purpose.isOpen = !isEnd;
      if (!isEnd) continue;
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
    } else if (note && !IS_REFERENCE.test(note)) return null;
    else purposes.push({ from: start, to, isOpen: true, isSubject: false });
  }
  const told = purposes
    .map(({ from, to }) => purposeIn(rest.slice(from, to)))
    .map((text) => (IS_DONE.test(text) || SAYS_NOTHING.test(text) ? '' : text));
  const isClear = told.every((text, at) => !text || purposes[at]?.isSubject || mayBePurpose(text));
  // "Jengo settled QT-0373"
  if (SETTLES.test(rest) && parties.some(({ sorts }) => sorts.includes('invoice'))) amount ??= '';
  if (amount === null || !isClear) return null;
  return {
    parties,
    words,
    amount,
    day,
    note: tidy([...told, note ?? ''].filter(Boolean).join(', ')),
    verbs: said,
    isAsked: isStarted || said.length > 0,
    isIncome: (tellsIncome(rest) && !isPaidOut(rest, parties)) || parties.some(isIntoAccount),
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
