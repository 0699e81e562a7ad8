import type { Mention } from '@/records/matching/mentions';

import { bankIn } from '../language/bankWords';
import { tidy } from '../language/phrases';
import { companyNames } from '../lists/companyNames';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { isVerb } from './askedWords';
import { findAnswer } from './question-frame/findAnswer';
import { type ReadRequest, readRequest } from './readRequest';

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

/** As they stand before a name in a question. */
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
/** Behind one of these stands a name. */
const NAMES_NEXT =
  /\b(?:mteja|customer|client|supplier|msambazaji|owner|mmiliki|report|kulipa|pay|[wylz]a|kwa|of|for)\s*$/i;
/** Of these, the company has a list: who isn't there is nobody. */
const LISTED = [
  ['customer', 'customers', 'mteja'],
  ['supplier', 'suppliers', 'supplier'],
  ['supplier', 'orders', 'supplier'],
  ['supplier', 'canPay', 'supplier'],
  ['owner', 'owners', 'mmiliki'],
] as const;

/** "Hali ya mteja KOPEL", where nobody is called so. */
export async function askForKnownName(read: ReadRequest, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, says, left, names } = read;
  const listed = LISTED.find(([, meaning]) => says.has(meaning));
  const [first] = left;
  if (!listed || !first || names.length > 0 || left.some(isVerb)) return null;
  const [kind, meaning, called] = listed;
  const from = words.toLowerCase().indexOf(first);
  const typed = tidy(words.slice(from).replace(NO_NAME, ' '));
  const asks = ['count', 'amount', 'which', 'who'] as const;
  if (typed.split(' ').length > LONGEST_NAME || asks.some((said) => readRequest(typed).says.has(said))) return null;
  const meant = [{ kind, name: typed, id: '' }];
  const asked = readRequest(words.slice(0, from));
  const isBehind = asked.left.length === 0 && asked.says.has(meaning) && NAMES_NEXT.test(asked.words);
  const isQuestion = isBehind && findAnswer({ ...asked, names: [{ from, to: words.length, meant }] });
  const known = (await companyNames(turn)).filter((each) => each.kind === kind).slice(0, 4);
  if (!isQuestion || known.length === 0) return null;
  return {
    message: `Sijapata ${called} "${typed}" kwenye mfumo. Andika jina lake lilivyo, au gusa moja hapa chini.`,
    session: turn.session,
    answeredBy: 'unknown name',
    suggestions: known.map(({ name }) => words.slice(0, from) + name),
  };
}

const OF_BALANCE: readonly string[] = ['balance', 'money', 'count', 'amount', 'which'];

/** "Salio la NMB", or "na NMB?" below another balance, where the company has no account there. */
export async function tellOfNoAccount({ says, left }: ReadRequest, turn: Turn): Promise<string | null> {
  const bank = bankIn(left.join(' '));
  const asked = says.size > 0 ? [...says] : (turn.session.conversationMemory.lastAsked?.says ?? []);
  const subject = asked.filter((said) => said !== 'banks');
  if (!bank || subject.length === 0 || !subject.every((said) => OF_BALANCE.includes(said))) return null;
  const hasAccounts = (await companyNames(turn)).some(({ kind }) => kind === 'bank');
  return hasAccounts ? `Kampuni haina akaunti ya ${bank} kwenye mfumo.` : null;
}

export function askWhich({ from, to, meant }: Mention, { words }: ReadRequest, { session }: Turn): AssistantTurnResult {
  const typed = words.slice(from, to);
  return {
    message: [`"${typed}" ni yupi?`, ...meant.slice(0, 6).map(({ kind, name }) => `• ${name} (${KINDS[kind]})`)].join(
      '\n',
    ),
    session,
    // An owner and a driver may have one name.
    suggestions: meant
      .slice(0, 4)
      .map(({ kind, name }) => `${words.slice(0, from)}${LABELS[kind]}${name}${words.slice(to)}`),
  };
}
