import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { accountNames, rateNeeded } from '@/assistant/money/names/accounts';
import { partyNames } from '@/assistant/money/names/knownNames';
import { accountIn } from '@/assistant/money/names/namedParties';
import { fundsNamed, isPaidFromFunds } from '@/assistant/reading/costs/supplierFunds';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { accountCurrencyOf } from '@/records/treasury/accountCurrency';
import { loadBanks } from '../../lists/moneyLists';
import type { Turn } from '../../turn/turn';
import type { Resolved } from '../moneyKind';
import { lacksPayer, type MonthlyExpenseDraft } from './monthlyDraft';
import { resolveMonthlyExpenseDraft } from './resolveMonthly';

type Draft = MonthlyExpenseDraft;

const MAY_NOT_TOP_UP =
  'Gharama hii hukatwa kwenye salio letu kwa supplier wake, na huna ruhusa ya kuongeza salio hilo. Kama pesa imo tayari, andika "kutoka salio lao".';
const OF_ACCOUNT = /^(?:\s|(?:ku)?toka|from|benki?|bank|akaunti|account|[yk]wa|ya)*$/i;
const MOST_ACCOUNTS = 3;

/** "Balance ya Bima Salama", below what they are paid for. Money that is owed is taken out of that anyway. */
export function namesItsFunds({ mode, expense, supplierLabel = '' }: Draft, words: string): boolean {
  const isKnown = mode === 'pay' || (mode === 'create' && supplierLabel !== '');
  return isKnown && fundsNamed(words, expense?.supplier ?? supplierLabel) !== null;
}

/** What pays a cost, however a reply was read: an account, or what the company has with its supplier. */
export function withFundsSaid(draft: Draft, words: string): Draft {
  if (draft.mode === 'edit') return draft;
  if (isPaidFromFunds(readNote(words).rest)) {
    return { ...draft, isFromFunds: true, accountLabel: undefined, accountId: undefined };
  }
  return draft.accountLabel ? { ...draft, isFromFunds: undefined } : draft;
}

/** "Petty cash Dar", "kutoka operations". Of a payment, whatever else is said: no account pays what its supplier's funds do. */
export async function payerIn({ mode }: Draft, turn: Turn): Promise<string> {
  const { rest } = readNote(turn.words);
  const account = accountIn(rest, await partyNames(turn));
  return mode === 'pay' || OF_ACCOUNT.test(turn.words.replace(account, ' ')) ? account : '';
}

/** Only its supplier's funds pay such a cost: can money of this account come there? */
export async function checkPayer(at: Resolved<Draft>, turn: Turn): Promise<Resolved<Draft>> {
  const { mode, accountId, accountLabel = '' } = at.draft;
  if (mode !== 'pay' || !accountId) return at;
  const refusal = moneyRefusal(turn, ['supplier-topups'], { signIn: '', refusal: MAY_NOT_TOP_UP });
  const account = (await loadBanks(turn.options.token ?? '')).find(({ id }) => fieldText(id) === accountId);
  const error = refusal ?? (isInDollars(account) ? rateNeeded(accountLabel, 'supplier-topups') : null);
  return error === null ? at : { ...at, errors: [error], names: ['kutoka salio lao'] };
}

const isInDollars = (account: JsonRecord | undefined) => accountCurrencyOf(account?.currency) === 'USD';

/** Of several costs, the books have every other name. */
export async function withPayerNamed(at: Resolved<Draft>, token: string): Promise<Resolved<Draft>> {
  const { mode, date, accountId, accountLabel } = at.draft;
  const {
    draft: payer,
    errors,
    names,
  } = await resolveMonthlyExpenseDraft({ mode, date, accountId, accountLabel }, token);
  const draft = { ...at.draft, accountId: payer.accountId, accountLabel: payer.accountLabel };
  return { ...at, draft, errors, names: [...names, ...(await payersOffered(draft, token))] };
}

/** What may have paid what a slip shows */
export async function payersOffered(draft: Draft, token: string): Promise<readonly string[]> {
  if (!lacksPayer(draft)) return [];
  const accounts = accountNames(await loadBanks(token).catch(() => []), '', 'TZS');
  return [...accounts.filter((name) => name.endsWith('TZS')).slice(0, MOST_ACCOUNTS), 'kutoka salio lao'];
}
