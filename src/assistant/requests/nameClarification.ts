import type { NameMention } from '@/records/matching/mentions';

import { readBankName } from '../language/bankWords';
import { collapseWhitespace } from '../language/phrases';
import { loadCompanyNames } from '../lists/companyNames';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { findAnswer } from './question-frame/findAnswer';
import { readRequest, type UnderstoodRequest } from './readRequest';
import { isVerb } from './wordMeanings';

const KINDS = {
  customer: 'mteja',
  supplier: 'supplier',
  bank: 'benki',
  owner: 'mmiliki',
  driver: 'dereva',
  company: 'kampuni yetu',
  employee: 'mfanyakazi',
  job: 'kazi',
  item: 'stoo',
  make: 'aina ya lori',
  place: 'mahali',
  origin: 'mahali',
  destination: 'mahali',
} as const;

/** Words before a name in a suggested question. */
const LABELS = {
  customer: 'mteja ',
  supplier: 'supplier ',
  bank: 'benki ',
  owner: 'mmiliki ',
  driver: 'dereva ',
  company: 'kampuni ',
  employee: 'mfanyakazi ',
  job: '',
  item: '',
  make: '',
  place: '',
  origin: '',
  destination: '',
} as const;

const NO_NAME = /\b(?:pdf|excel|xlsx|csv|picha|picture|tafadhali|please)\b|[?!.]+/gi;
const LONGEST_NAME = 4;
/** A name follows these words. */
const NAMES_NEXT =
  /\b(?:mteja|customer|client|supplier|msambazaji|owner|mmiliki|report|kulipa|pay|[wylz]a|kwa|of|for)\s*$/i;
/** Kinds of names with a complete list: the kind, the meaning that announces it, and its word in replies. */
const LISTED = [
  ['customer', 'customers', 'mteja'],
  ['supplier', 'suppliers', 'supplier'],
  ['supplier', 'orders', 'supplier'],
  ['supplier', 'canPay', 'supplier'],
  ['owner', 'owners', 'mmiliki'],
] as const;

/** Asks for the right name if the company has no customer, supplier or owner with the typed one. */
export async function askForKnownName(read: UnderstoodRequest, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, says, left, names } = read;
  const listed = LISTED.find(([, meaning]) => says.has(meaning));
  const [first] = left;
  if (!listed || !first || names.length > 0 || left.some(isVerb)) return null;
  const [kind, meaning, called] = listed;
  const from = words.toLowerCase().indexOf(first);
  const typed = collapseWhitespace(words.slice(from).replace(NO_NAME, ' '));
  const asks = ['count', 'amount', 'which', 'who'] as const;
  if (typed.split(' ').length > LONGEST_NAME || asks.some((said) => readRequest(typed).says.has(said))) return null;
  const meant = [{ kind, name: typed, id: '' }];
  const asked = readRequest(words.slice(0, from));
  const isBehind = asked.left.length === 0 && asked.says.has(meaning) && NAMES_NEXT.test(asked.words);
  const isQuestion = isBehind && findAnswer({ ...asked, names: [{ from, to: words.length, meant }] });
  // A name may be listed several times, with a word in each language.
  const known = new Set((await loadCompanyNames(turn)).flatMap((each) => (each.kind === kind ? each.name : [])));
  if (!isQuestion || known.size === 0) return null;
  return {
    message: `Sijapata ${called} "${typed}" kwenye mfumo. Andika jina lake kamili, au bonyeza moja hapa chini.`,
    session: turn.session,
    answeredBy: 'unknown name',
    suggestions: [...known].slice(0, 4).map((name) => words.slice(0, from) + name),
  };
}

const OF_BALANCE: readonly string[] = ['balance', 'money', 'count', 'amount', 'which'];

/** The reply to a question about the balance at a bank where the company has no account. Null for any other message. */
export async function missingBankAccountMessage({ says, left }: UnderstoodRequest, turn: Turn): Promise<string | null> {
  const bank = readBankName(left.join(' '));
  const asked = says.size > 0 ? [...says] : (turn.session.conversationMemory.lastAsked?.says ?? []);
  const subject = asked.filter((said) => said !== 'banks');
  if (!bank || subject.length === 0 || !subject.every((said) => OF_BALANCE.includes(said))) return null;
  const hasAccounts = (await loadCompanyNames(turn)).some(({ kind }) => kind === 'bank');
  return hasAccounts ? `Kampuni haina akaunti ya ${bank} kwenye mfumo.` : null;
}

export function askWhichNameIsMeant(
  { from, to, meant }: NameMention,
  { words }: UnderstoodRequest,
  { session }: Turn,
): AssistantTurnResult {
  const typed = words.slice(from, to);
  return {
    message: [`"${typed}" ni yupi?`, ...meant.slice(0, 6).map(({ kind, name }) => `• ${name} (${KINDS[kind]})`)].join(
      '\n',
    ),
    session,
    // An owner and a driver may have the same name.
    suggestions: meant
      .slice(0, 4)
      .map(({ kind, name }) => `${words.slice(0, from)}${LABELS[kind]}${name}${words.slice(to)}`),
  };
}
