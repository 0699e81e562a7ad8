import { bankIn } from '@/assistant/language/bankWords';
import { tidy } from '@/assistant/language/phrases';
import { companyNames } from '@/assistant/lists/companyNames';
import { toRemember } from '@/assistant/requests/followUp';
import type { Meaning } from '@/assistant/requests/meanings';
import { findAnswer } from '@/assistant/requests/question-frame/findAnswer';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';
import { isVerb, meaningAt } from '@/assistant/requests/said-with/askedWords';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { type CompanyName, isNearWord, type TextWord, textWords } from '@/records/matching/mentions';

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

/** "Deni la faru plastics": only somebody has debts, and "malipo ya umeme" are for something. */
const OF_DEBTS: readonly Meaning[] = ['debt', 'owed', 'owing'];
/** Behind one of these, a name needs no capitals. */
const OF_WHOM = /(?:^|\s)(?:[ywl]a|za|kwa|of|for|from|does|do|has|have|did)\s+$/i;

/** Neighbouring words that nobody knows, or that sound like a part of a known name. */
function strangeRuns({ words, names, left }: ReadRequest): readonly { readonly from: number; readonly to: number }[] {
  const isOfName = ({ from, to }: TextWord) => names.some((name) => name.from < to && from < name.to);
  const isStrange = (each: TextWord) =>
    !isVerb(each.word) && !meaningAt([each.word]) && (left.includes(each.word) || isOfName(each));
  const all = textWords(words);
  return all.flatMap((first, at) => {
    const isBegin = isStrange(first) && !all.slice(at - 1, at).some(isStrange);
    const behind = all.findIndex((each, place) => place > at && !isStrange(each));
    const last = all.at(behind < 0 ? -1 : behind - 1);
    return isBegin && last ? { from: first.from, to: last.to } : [];
  });
}

/** The first of them that stands where a name does, or is written like one. */
function strangeName(read: ReadRequest): { readonly from: number; readonly to: number } | null {
  const { words, names, says } = read;
  const isOfDebt = OF_DEBTS.some((said) => says.has(said));
  const sounds = (to: number) => names.some((name) => name.from < to);
  const isName = ({ from, to }: { readonly from: number; readonly to: number }) =>
    CAPITALS.test(words.slice(from, to)) || (from === 0 ? sounds(to) : isOfDebt && OF_WHOM.test(words.slice(0, from)));
  return strangeRuns(read).find(isName) ?? null;
}

/** "Wana deni gani kwetu?" */
const OWED_TO_US = /\b(?:kwetu|[ly]etu|to us)\b/i;

const OF_CUSTOMERS: readonly Meaning[] = ['invoices', 'statement', 'received'];
const OF_EITHER: readonly Meaning[] = ['debt', 'unpaid', 'paid', 'payments'];

/** Whom a question about money means, and what he is called where nobody has that name. */
function partyMeant({ says, words }: ReadRequest): readonly ['customer' | 'supplier', called: string] | null {
  const isOfCustomer = says.has('owed') || (says.has('debt') && OWED_TO_US.test(words));
  if (isOfCustomer || OF_CUSTOMERS.some((said) => says.has(said))) return ['customer', 'mteja'];
  if (says.has('owing')) return ['supplier', 'supplier'];
  return OF_EITHER.some((said) => says.has(said)) ? ['customer', 'mteja wala supplier'] : null;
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
  const party = partyMeant(asked);
  if (isKnown || !party || asked.left.length > 0) return null;
  const [kind, called] = party;
  const says = new Set([...asked.says].filter((said) => said !== 'that'));
  const named = [{ from: 0, to: 0, meant: [{ kind, name, id: '' }] }];
  if (!findAnswer({ ...asked, says, names: named }, 'loosely')) return null;
  const alike = names.flatMap(({ meant }) => meant);
  const reply = await askForName(turn, kind, name, (known) => before + known + rest, { alike, called });
  const { conversationMemory } = turn.session;
  const lastAsked: AskedBefore = { ...toRemember(asked), isOfUnknown: true };
  return reply && { ...reply, session: { ...turn.session, conversationMemory: { ...conversationMemory, lastAsked } } };
}

const isNearName = (typed: string, name: string) =>
  textWords(typed).some(({ word }) => textWords(name).some((own) => isNearWord(word, own.word)));

async function askForName(
  turn: Turn,
  kind: (typeof LISTED)[number][0],
  typed: string,
  withName: (name: string) => string,
  {
    alike = [],
    called = LISTED.find(([listed]) => listed === kind)?.[2],
  }: { readonly alike?: readonly CompanyName[]; readonly called?: string } = {},
): Promise<AssistantTurnResult | null> {
  const all = [...alike, ...(await companyNames(turn))].flatMap((each) => (each.kind === kind ? each.name : []));
  const known = [...new Set([...all.filter((name) => isNearName(typed, name)), ...all])].slice(0, 4);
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
