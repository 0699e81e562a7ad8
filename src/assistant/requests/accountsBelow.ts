import { fieldText } from '@/core/json/jsonRecord';
import { textWords } from '@/records/matching/mentions';
import { loadBanks } from '../lists/moneyLists';
import type { AskedBefore } from '../turn/conversationMemory';

/** Accounts are called in English after what they are for. */
const IN_SWAHILI: Readonly<Record<string, readonly string[]>> = {
  salary: ['mshahara', 'mishahara'],
  fuel: ['mafuta'],
};

const OF_BALANCES: readonly string[] = ['banks', 'balance', 'money', 'cash', 'count', 'amount', 'which', 'each'];

const OF_IT =
  /^\W*((?:(?:u|i|zi)?(?:ki)?(?:to|ondo|ach)[ae]|remove)\s+)?(?:(?:na|vipi|je|and|what about|how about)\s+)?(?:(?:(?:ile|hiyo)\s+)?[yl]a|the\s+one\s+(?:in|at|for))\s+(\p{L}{3,})(?=\W|$)/iu;

/** "Ya Dar?" and "toa ya mishahara" below a balance mean the account that has the word in its name. */
export async function withAccountNamed(
  words: string,
  before: AskedBefore | undefined,
  token: string | null | undefined,
): Promise<string> {
  const [said = '', takesOff, called = ''] = OF_IT.exec(words) ?? [];
  const wasOfAccounts =
    before?.says.includes('banks') || (before?.names.length && before.names.every(({ kind }) => kind === 'bank'));
  if (!said || !wasOfAccounts || !token) return words;
  // Below what was spent from one, "ya mafuta" is a part of that.
  const isOfBalance = before?.says.every((said) => OF_BALANCES.includes(said));
  const isCalled = (name: string) =>
    textWords(name).some(({ word }) =>
      [word, ...((isOfBalance && IN_SWAHILI[word]) || [])].includes(called.toLowerCase()),
    );
  const names = (await loadBanks(token).catch(() => [])).map(({ account_name }) => fieldText(account_name));
  const [account, another] = names.filter(isCalled);
  if (!account || another) return words;
  // A balance that was asked for by a bare name is asked for so again.
  const joined = takesOff ? 'bila ' : before?.says.length ? 'na ' : '';
  return `${joined}${account}${words.slice(said.length)}`;
}
