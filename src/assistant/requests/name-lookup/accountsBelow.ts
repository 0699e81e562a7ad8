import { currencyOf } from '@/assistant/answers/records/accounts-debts/balances';
import { loadBanks } from '@/assistant/lists/moneyLists';
import type { Meaning } from '@/assistant/requests/meanings';
import { findAnswer, listOf } from '@/assistant/requests/question-frame/findAnswer';
import type { Place } from '@/assistant/requests/reader/places';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';
import { isCommonWord } from '@/assistant/requests/said-with/askedWords';
import { currencyOfAccount } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { wrapped } from '@/core/text/wrapped';
import { type CompanyName, textWords } from '@/records/matching/mentions';

/** Accounts are called in English after what they are for. */
const IN_SWAHILI: Readonly<Record<string, readonly string[]>> = {
  salary: ['mshahara', 'mishahara'],
  fuel: ['mafuta'],
};

const OF_BALANCES: readonly string[] = ['banks', 'balance', 'money', 'cash', 'count', 'amount', 'which', 'each'];

const OF_IT = new RegExp(
  wrapped`
    ^\W*((?:(?:u|i|zi)?(?:ki)?(?:to|ondo|ach)[ae]|remove|bila|without)\s+)?(?:(?:na|vipi|je|and|what about|how about)\s+)?
    (?:(?:(?:ile|hiyo)\s+)?[yl]a|the\s+one\s+(?:in|at|for))\s+(\p{L}{3,})(?=\W|$)
  `,
  'iu',
);

/** What else is said where only a balance is asked for. */
const OF_MONEY: readonly Meaning[] = [
  'banks',
  'balance',
  'money',
  'cash',
  'amount',
  'count',
  'others',
  'that',
  'which',
  'closed',
  'topUps',
];

/** "Kule Tunduma kumebaki kiasi gani?": what is said beside a name, where it asks only for what is there; else null. */
export function askedOfMoney(words: string, { from, to }: Place): ReadonlySet<Meaning> | null {
  const { says, left, periods, plates, numbers } = readRequest(words.slice(0, from) + words.slice(to));
  const isOnlyMoney = [...says].every((said) => OF_MONEY.includes(said));
  return isOnlyMoney && left.length + periods.length + plates.length + numbers.length === 0 ? says : null;
}

const HOLDS = /\b(?:[iz]+na|kuna|holds?|has|have|left|\p{L}*baki)\b/iu;

const isCalled = (name: string, called: string, inSwahili: boolean) =>
  textWords(name).some(({ word }) => [word, ...((inSwahili && IN_SWAHILI[word]) || [])].includes(called));

/** "Ya Mbeya?": none is called so, and one is kept there. */
const isKeptAt = ({ branch_name }: JsonRecord, called: string) =>
  textWords(fieldText(branch_name)).some(({ word }) => word === called);

/**
 * "Kule Tunduma kumebaki kiasi gani?", "how much is in the Tunduma one?": the one account that is called so. None is
 * called "Arusha", so "the closed one in Arusha" is the one that is kept there.
 */
function balanceOfAnother(words: string, accounts: readonly JsonRecord[], before: AskedBefore): string | null {
  const others = accounts.filter(({ account_name }) => !before.names.some(({ name }) => account_name === name));
  const called = textWords(words).flatMap(({ word, from, to }) => {
    if (isCommonWord(word)) return [];
    const named = others.filter(({ account_name }) => isCalled(fieldText(account_name), word, false));
    const [one, another] = named.length > 0 ? named : others.filter((each) => isKeptAt(each, word));
    return one && !another ? { account: fieldText(one.account_name), from, to } : [];
  });
  const [one, another] = called;
  return one && !another && askedOfMoney(words, one) ? `salio la ${one.account}` : null;
}

/** "Ilijazwa lini?", "jana tumelipa nini pale?", "what did it pay out?" */
const SPEAKS_OF_IT = /(?<!\p{L})(?:i(?:li|me)(?:sha)?\p{L}{3,}|pale|hapo|humo|there|it)(?!\p{L})/iu;
const OF_ACCOUNT: readonly (string | undefined)[] = ['moves', 'banks'];

/**
 * What is asked of the account that was told, without its name, is read as if it had that: what an account pays goes out,
 * and what it was filled with came in.
 */
function withAccountMeant(words: string, before: AskedBefore): string {
  const [account, another] = before.names;
  if (account?.kind !== 'bank' || another) return words;
  const alone = readRequest(words);
  const isNamed = alone.names.length + alone.plates.length + alone.numbers.length > 0;
  // "Ndogo ilitoka kwa nani?" is one of the lines.
  const isOfLines = alone.says.has('most') || alone.says.has('least');
  if (isNamed || isOfLines || !(SPEAKS_OF_IT.test(words) || alone.left.length > 0)) return words;
  const named = joinFilled([account.name, currencyOfAccount(before), words.replace(/^\W*(?:na|and)\s+/i, '')], ' ');
  const known = { ...account, words: textWords(account.name).map(({ word }) => word) };
  const whole = readRequest(named, [known]);
  return whole.left.length === 0 && OF_ACCOUNT.includes(listOf(findAnswer(whole))) ? named : words;
}

/** "Ya Dar?", "toa ya mishahara" and "bila ya mishahara" below a balance mean the account that has the word in its name. */
export async function withAccountNamed(
  words: string,
  before: AskedBefore | undefined,
  token: string | null | undefined,
): Promise<string> {
  const wasOfAccounts =
    before?.says.includes('banks') || (before?.names.length && before.names.every(({ kind }) => kind === 'bank'));
  if (!before || !wasOfAccounts || !token) return words;
  const accounts = await loadBanks(token).catch(() => []);
  const names = accounts.map(({ account_name }) => fieldText(account_name));
  // Below what was spent from one, "ya mafuta" is a part of that.
  const isOfBalance = before.says.every((said) => OF_BALANCES.includes(said));
  const [said = '', takesOff, called = ''] = OF_IT.exec(words) ?? [];
  const named = said ? names.filter((name) => isCalled(name, called.toLowerCase(), isOfBalance)) : [];
  const kept = said && isOfBalance ? accounts.filter((each) => isKeptAt(each, called.toLowerCase())) : [];
  const [account, another] = named.length > 0 ? named : kept.map(({ account_name }) => fieldText(account_name));
  // Below its number, or what it has paid, only "ina kitu?" asks for the balance.
  const holds = HOLDS.test(words);
  const balance = isOfBalance || holds ? balanceOfAnother(words, accounts, before) : null;
  if (balance && (holds || !account || another)) return balance;
  if (!account || another) return withAccountMeant(words, before);
  // A balance that was asked for by a bare name is asked for so again.
  const joined = takesOff ? 'bila ' : before.says.length > 0 ? 'na ' : '';
  return `${joined}${account}${words.slice(said.length)}`;
}

const companyOf = (account: string) => account.replace(/\s+\S+$/, '');

/** "Na ile ya dola?" below an account in shillings: the one that the same company has for dollars. */
export async function accountBeside(
  { currency }: Pick<ReadRequest, 'currency'>,
  before: AskedBefore | undefined,
  token: string | null | undefined,
): Promise<CompanyName | undefined> {
  const [told, another] = before?.names ?? [];
  if (!currency || !token || told?.kind !== 'bank' || another) return undefined;
  const accounts = await loadBanks(token).catch(() => []);
  const [own] = accounts.filter(({ account_name }) => account_name === told.name);
  if (!own || currencyOf(own) === currency) return undefined;
  const [beside, more] = accounts
    .filter((account) => currencyOf(account) === currency)
    .map(({ account_name }) => fieldText(account_name))
    .filter((name) => companyOf(name) === companyOf(told.name));
  return beside && !more ? { kind: 'bank', name: beside, id: '' } : undefined;
}
