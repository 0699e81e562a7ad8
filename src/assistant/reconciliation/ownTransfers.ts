import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import { moduleTitle } from '../actions/moduleAccess';
import { isNumberIn, plainNumber } from './accountNumbers';
import { scoreAccount } from './accountSaid';
import type { BankReconDraft, BankReconFinding, BankReconLine } from './reconciliationTypes';

/** What isn't booked from a statement: the module writes both of its sides. */
export type Elsewhere = 'cash-transfers' | 'order-payments';

const WHY: Readonly<Record<Elsewhere, string>> = {
  'cash-transfers': 'Ni uhamisho kati ya akaunti zenu?',
  'order-payments': 'Ni malipo ya order?',
};
const ORDER = /\bSO[- ]?\d{3,}\b/i;
const LONGEST = 45;

const wordsOf = (text: string) => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];

/** "HARBO LOGISTICS operations" is an account of Harbo Logistics, "Petty cash Tunduma" one of the petty cash. */
function ownerOf(account: JsonRecord): string {
  return wordsOf(fieldText(account.account_name)).slice(0, 2).join(' ');
}

/** Names of both sides may stand there: "from Kopa to Harbo Logistics" comes from a customer. */
function isOtherSide(text: string, owner: string, { credit }: BankReconLine): boolean {
  const words = ` ${wordsOf(text).join(' ')} `;
  const at = words.indexOf(` ${owner} `);
  const before = words.slice(0, at + 1);
  return (
    owner.includes(' ') &&
    at >= 0 &&
    !(credit > 0 ? / (?:to|kwenda|for) /.test(before) : / (?:from|kutoka|by) /.test(before))
  );
}

/** Does a line name another account of the company, or one of its orders? */
export function bookedInModule(
  line: BankReconLine,
  accountId: string,
  accounts: readonly JsonRecord[],
): Elsewhere | null {
  const { narration, debit } = line;
  if (debit > 0 && ORDER.test(narration)) return 'order-payments';
  const own = accounts.find(({ id }) => fieldText(id) === accountId);
  const isOther = (account: JsonRecord) => {
    const owner = ownerOf(account);
    const isNumbered = isNumberIn(narration, plainNumber(account.account_number));
    return isNumbered || (owner !== ownerOf(own ?? {}) && isOtherSide(narration, owner, line));
  };
  return accounts.some((account) => account !== own && isOther(account)) ? 'cash-transfers' : null;
}

/** Such a line waits for its user: the module may be about to book it. */
export function leftToModule(finding: BankReconFinding, module: Elsewhere | null): BankReconFinding {
  if (!module || !finding.bankLine || finding.status !== 'unmatched_bank' || finding.isDoubtful) return finding;
  const { narration } = finding.bankLine;
  const note = `${narration.slice(0, LONGEST)} — ${WHY[module]} Irekodi kwenye ${moduleTitle(module)}.`;
  return { ...finding, isDoubtful: true, near: 'uhamisho', note };
}

/** So many words tell that another account is meant: "Tunduma" alone may be a supplier's. */
const LEAST_SCORE = 4;
const SAYS_ACCOUNT = /\b(?:akaunti|account|a\/c|petty|cash|uhamisho|transfer\w*|tumehamisha)\b/i;

/** "Imeenda petty cash dar": the other account that a reply names. */
export function otherAccountSaid(
  words: string,
  { accountId }: BankReconDraft,
  accounts: readonly JsonRecord[],
): boolean {
  const scores = accounts.map((account) => ({ account, score: scoreAccount(account, words) }));
  const most = Math.max(0, ...scores.map(({ score }) => score));
  const best = scores.filter(({ score }) => score === most);
  const isOther = best.every(({ account }) => fieldText(account.id) !== accountId);
  return isOther && (most >= LEAST_SCORE || (most > 0 && SAYS_ACCOUNT.test(words)));
}
