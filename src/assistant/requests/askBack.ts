import { type CompanyName, type TextWord, textWords } from '@/records/matching/mentions';
import { bankIn } from '../language/bankWords';
import { tidy } from '../language/phrases';
import { companyNames } from '../lists/companyNames';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { isVerb, meaningAt } from './askedWords';
import { toRemember } from './followUp';
import type { Meaning } from './meanings';
import { findAnswer } from './question-frame/findAnswer';
import { type ReadRequest, readRequest } from './readRequest';

const NO_NAME = /\b(?:pdf|excel|xlsx|csv|picha|picture|tafadhali|please)\b|[?!.]+/gi;
const LONGEST_NAME = 4;
/** Behind one of these stands a name. */
const NAMES_NEXT =
  /\b(?:mteja|customer|client|supplier|msambazaji|owner|mmiliki|report|kulipa|pay|a(?:na|ye|naye)itwa|wanaitwa|called|named|[wylz]a|kwa|of|for)\s*$/i;
/** Of these, the company has a list: who isn't there is nobody. */
const LISTED = [
  ['customer', 'customers', 'mteja'],
  ['supplier', 'suppliers', 'supplier'],
  ['supplier', 'orders', 'supplier'],
  ['supplier', 'canPay', 'supplier'],
  ['owner', 'owners', 'mmiliki'],
  // "Balance ya CRDB" may be anybody's.
  ['bank', 'balance', 'akaunti wala jina'],
] as const;

const OF_ACCOUNTS: readonly Meaning[] = ['balance', 'money', 'banks', 'amount', 'count', 'received', 'wentOut'];

/** "Hali ya mteja KOPEL", where nobody is called so, and "CRDB tuna ngapi?" without an account there. */
export async function askForKnownName(read: ReadRequest, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, says, left, names } = read;
  const bank = left.length === 1 && names.length === 0 ? bankIn(left[0]) : undefined;
  if (bank && OF_ACCOUNTS.some((said) => says.has(said))) {
    const at = words.toLowerCase().indexOf(left[0] ?? '');
    return askForName(turn, 'bank', bank, (name) => words.slice(0, at) + name + words.slice(at + bank.length));
  }
  const unknown = await unknownParty(read, turn);
  if (unknown) return unknown;
  const listed = LISTED.find(([, meaning]) => says.has(meaning));
  const [first] = left;
  if (!listed || !first || names.length > 0 || left.some(isVerb)) return null;
  const [kind, meaning] = listed;
  const from = words.toLowerCase().indexOf(first);
  const typed = tidy(words.slice(from).replace(NO_NAME, ' '));
  const asks = ['count', 'amount', 'which', 'who'] as const;
  if (typed.split(' ').length > LONGEST_NAME || asks.some((said) => readRequest(typed).says.has(said))) return null;
  const meant = [{ kind, name: typed, id: '' }];
  const asked = readRequest(words.slice(0, from));
  const isBehind = asked.left.length === 0 && asked.says.has(meaning) && NAMES_NEXT.test(asked.words);
  // "Tuna mteja anaitwa X?" asks only whether there is one.
  const isOnlyAsked = [...asked.says].every((said) => said === meaning || said === 'that');
  const isQuestion = isBehind && (isOnlyAsked || findAnswer({ ...asked, names: [{ from, to: words.length, meant }] }));
  return isQuestion ? askForName(turn, kind, typed, (name) => words.slice(0, from) + name) : null;
}

const CAPITALS = /^(?:\p{Lu}[\p{L}&]+\s*)+$/u;

/** Words that say nothing of the records, where they are written like a name, or begin the question with a part of a known one. */
function strangeName({ words, names }: ReadRequest): { readonly from: number; readonly to: number } | null {
  const all = textWords(words);
  const isStrange = ({ word }: TextWord) => !isVerb(word) && !meaningAt([word]);
  const first = all.findIndex(isStrange);
  const behind = all.findIndex((word, at) => at > first && !isStrange(word));
  const [begin, end] = [all[first], all.at(behind < 0 ? -1 : behind - 1)];
  if (!begin || !end) return null;
  const sounds = first === 0 && names.some(({ from, to }) => begin.from < to && from < end.to);
  return sounds || CAPITALS.test(words.slice(begin.from, end.to)) ? { from: begin.from, to: end.to } : null;
}

/** "Wana deni gani kwetu?" */
const OWED_TO_US = /\b(?:kwetu|[ly]etu|to us)\b/i;

function partyOfDebt({ says, words }: ReadRequest): 'customer' | 'supplier' | null {
  if (says.has('owed') || (says.has('debt') && OWED_TO_US.test(words))) return 'customer';
  return says.has('owing') ? 'supplier' : null;
}

/** "Simba Cement wanadaiwa ngapi?": no customer is called so. Whoever is named next is asked about in his place. */
async function unknownParty(read: ReadRequest, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, names } = read;
  const place = strangeName(read);
  if (!place) return null;
  const name = words.slice(place.from, place.to);
  const [before, rest] = [words.slice(0, place.from), words.slice(place.to)];
  // "Simba Cement" is no Jengo Cement Works.
  const isKnown = names.some(({ from, to }) => words.slice(from, to) === name);
  const asked = readRequest(before + rest.trimStart());
  const kind = partyOfDebt(asked);
  if (isKnown || !kind || asked.left.length > 0) return null;
  const says = new Set([...asked.says].filter((said) => said !== 'that'));
  const named = [{ from: 0, to: 0, meant: [{ kind, name, id: '' }] }];
  if (!findAnswer({ ...asked, says, names: named }, 'loosely')) return null;
  const alike = names.flatMap(({ meant }) => meant);
  const reply = await askForName(turn, kind, name, (known) => before + known + rest, alike);
  const { conversationMemory } = turn.session;
  const lastAsked = toRemember(asked);
  return reply && { ...reply, session: { ...turn.session, conversationMemory: { ...conversationMemory, lastAsked } } };
}

async function askForName(
  turn: Turn,
  kind: (typeof LISTED)[number][0],
  typed: string,
  withName: (name: string) => string,
  alike: readonly CompanyName[] = [],
): Promise<AssistantTurnResult | null> {
  const all = [...alike, ...(await companyNames(turn))].flatMap((each) => (each.kind === kind ? each.name : []));
  const known = [...new Set(all)].slice(0, 4);
  const called = LISTED.find(([listed]) => listed === kind)?.[2];
  if (known.length === 0) return null;
  const moduleId = kind === 'customer' ? 'customers' : kind === 'supplier' ? 'suppliers' : null;
  // "Basi muongeze" means whoever wasn't found.
  const handsOut = moduleId && ({ kind: 'navigate_module', moduleId, searchQuery: typed, hint: 'create_row' } as const);
  return {
    message: `Sijapata ${called} "${typed}" kwenye mfumo. Andika jina lake lilivyo, au gusa moja hapa chini.`,
    session: { ...turn.session, handsOut },
    answeredBy: 'unknown name',
    suggestions: known.map(withName),
  };
}
