import { levenshtein } from '@/records/matching/editDistance';
import { findNameRanges } from '../reading/findUnexplainedWords';
import { findFullBalanceRange } from '../reading/fullBalance';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { findAllInvoiceReferences } from '../reading/readInvoiceReference';
import { findDateRanges } from '../reading/readReplyDate';
import { PARTY_TYPES, type PartyNames, type PartyType } from './knownNames';

/** A name in an order that we know from the company's records. It needs no label such as "supplier". */
export interface MentionedParty {
  readonly name: string;
  /** One name may have several meanings: SELCOM may be a supplier and a bank. */
  readonly sorts: readonly (PartyType | 'invoice')[];
  /** Comes from the word before the name: "kutoka" (from) or "kwenda" (to). */
  readonly side: 'from' | 'to' | null;
  /** True if a verb stands between the previous name and this one: "SELCOM ipe PUMA" (SELCOM, give it to PUMA). */
  readonly isAfterVerb?: boolean;
}

export interface CommandPart {
  readonly from: number;
  readonly to: number;
  readonly is: 'party' | 'amount' | 'day' | 'whole' | 'word';
  readonly party?: MentionedParty;
}

const COMES_FROM =
  /\b(?:kutoka|toka|from|via|kupitia|through|using|kwa kutumia)\s+(?:kwa\s+|kwenye\s+)?(?:(?:supplier|benki?|bank|akaunti|account|the)(?:\s+ya)?)?\s*$/i;
const GOES_TO =
  /\b(?:kwenda|kuelekea|hadi|to|into|(?:li|i|zi|ya|u)ende)\s+(?:kwa\s+|kwenye\s+)?(?:(?:supplier|benki?|bank|akaunti|account|the)(?:\s+ya)?)?\s*$/i;

const OF_ACCOUNT = /^\s+(?:tzs|tsh|usd|dola|dollars?)\b/i;

function sideOf(before: string): MentionedParty['side'] {
  return COMES_FROM.test(before) ? 'from' : GOES_TO.test(before) ? 'to' : null;
}

/** Is an ordinary word used as a name, like "ulinzi" (security) in "Ulinzi kwenda Iringa" (from Ulinzi to Iringa)? */
function isMeantAsName(before: string, behind: string): boolean {
  return (
    sideOf(before) !== null ||
    /[\n:]\s*$|^(?:transfer|hamisha)\s+(?:\S+\s+)?$/i.test(before) ||
    (/^(?:(?:toa|chukua|hamisha|punguza|move|take)\s+\S+(?:\s+\S+)?)?\s*$/i.test(before) &&
      /^\s+(?:kwenda|iende|to)\b/i.test(behind)) ||
    // "Weka 2.2m fundi" (put 2.2m into Fundi) means the supplier: a mechanic ("fundi") has no funds.
    (/^(?:weka|ongeza|jaza)\s+\S*\d\S*\s+$/i.test(before) && /^\s+(?:kutoka|from)\s+(?!petty)/i.test(behind)) ||
    // "Punguza 2m Bima Salama upeleke Mizani" (take 2m from Bima Salama and send it to Mizani)
    /\b(?:punguza|toa|hamisha|chukua|kutoka)\b.*\b(?:u?peleke?|u?wek[ea]+|u?ongez[ea]+|uwape|ipe)\s+$/i.test(before) ||
    // Between two amounts: "Gurudumu 300,000 Mizani 200,000"
    (/\d\s+$/.test(before) && /^\s+\d/.test(behind))
  );
}

/** The next word, if it completes a name apart from one wrong letter: "tundma" in "Nuru tundma". */
function misspelt(words: string, { from, to }: { from: number; to: number }, names: readonly string[]): string {
  const [more = '', word = ''] = /^\s+(\p{L}{5,})\b/u.exec(words.slice(to)) ?? [];
  const begins = `${words.slice(from, to).toLowerCase()} `;
  const isNear = (name: string) => levenshtein(word.toLowerCase(), name.slice(begins.length), 1) === 1;
  return word && names.some((name) => name.startsWith(begins) && isNear(name)) ? more : '';
}

/** The names, amounts and dates of an order, from left to right. If names overlap, the longest one counts. */
export function readCommandParts(words: string, names: PartyNames): readonly CommandPart[] {
  const money = readMentionedAmounts(words);
  const clear = money.filter(({ isDoubtful }) => !isDoubtful);
  // "Toa milioni CRDB" (withdraw a million from CRDB) has no figure, but the amount is clear enough.
  const amounts = clear.length > 0 ? clear : money.filter(({ value }) => (value ?? 0) >= 1000).slice(0, 1);
  const invoices = findAllInvoiceReferences(words).filter((reference) => /^[a-z]+-\d/i.test(reference));
  const labelled = findNameRanges(words, names.trades).filter(({ from, to }) =>
    isMeantAsName(words.slice(0, from), words.slice(to)),
  );
  const places = [
    ...PARTY_TYPES.flatMap((sort) => findNameRanges(words, names[sort]).map((place) => ({ ...place, sort }))),
    ...labelled.map((place) => ({ ...place, sort: 'supplier' as const })),
  ].toSorted((a, b) => b.to - b.from - (a.to - a.from));
  /** The 3000 in "Three Star 3000 Motors" is no amount. */
  const isOfName = (place: { from: number; to: number }) =>
    places.some(({ from, to }) => from <= place.from && place.to <= to && to - from > place.to - place.from);
  const facts = [
    ...amounts.map(({ from, to }) => ({ from, to, is: 'amount' as const })),
    ...findDateRanges(words).map(({ from, to }) => ({ from, to, is: 'day' as const })),
  ];
  const known: CommandPart[] = [
    ...facts.filter((fact) => !isOfName(fact)),
    ...invoices.map((name) => {
      const from = words.indexOf(name);
      const party = { name, sorts: ['invoice'], side: null } as const;
      return { from, to: from + name.length, is: 'party' as const, party };
    }),
  ];
  const whole = invoices.length > 0 && amounts.length === 0 ? findFullBalanceRange(words) : null;
  if (whole) known.push({ ...whole, is: 'whole' });
  const isFree = ({ from, to }: { from: number; to: number }) =>
    known.every((piece) => to <= piece.from || piece.to <= from);
  const customers = findNameRanges(words, names.customers);
  const isOfCustomer = (place: { from: number; to: number }) =>
    customers.some(({ from, to }) => from <= place.from && place.to <= to && to - from > place.to - place.from);
  for (const { from, to } of places) {
    if (!isFree({ from, to }) || isOfCustomer({ from, to })) continue;
    const alike = places.filter((place) => place.from === from && place.to === to).map(({ sort }) => sort);
    // "Kilimo USD" and "Kilimo" are two accounts.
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

/** "Operations ya HARBO" (HARBO's operations account) is one account, not two. */
function withJoinedAccounts(words: string, pieces: readonly CommandPart[]): readonly CommandPart[] {
  const joined: CommandPart[] = [];
  for (const piece of pieces) {
    const before = joined.at(-1);
    const areAccounts = [before, piece].every((each) => each?.party?.sorts.includes('account'));
    if (before?.party && areAccounts && /^\s+(?:ya|za|of|at)\s+$/i.test(words.slice(before.to, piece.from))) {
      const party: MentionedParty = { ...before.party, name: words.slice(before.from, piece.to), sorts: ['account'] };
      joined[joined.length - 1] = { ...before, to: piece.to, party };
    } else joined.push(piece);
  }
  return joined;
}

/** Is a supplier the only name in the text, as in "Kasumbalesa Transit Desk clearance 645000"? */
export function mentionsOnlySupplier(words: string, names: PartyNames): boolean {
  const parties = readCommandParts(words, names).flatMap(({ party }) => party ?? []);
  return parties.length === 1 && parties.every(({ sorts }) => sorts.join() === 'supplier');
}

/** The only name in a text, if it's an account such as "operations ya Pwani" (operations at Pwani). Otherwise empty. */
export function readSingleAccountName(words: string, names: PartyNames): string {
  const parties = readCommandParts(words, names).filter(({ is }) => is === 'party');
  const [first, last] = [parties[0], parties.at(-1)];
  const isAccount = parties.every(({ party }) => party?.sorts.join() === 'account');
  return first && last && isAccount ? words.slice(first.from, last.to) : '';
}
