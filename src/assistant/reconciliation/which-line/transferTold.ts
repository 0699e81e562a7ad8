import { onlyRecord } from '@/assistant/imports/told/partsOfLine';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { sideOfAccount } from '@/assistant/money/names/namedParties';
import { readRecordNames } from '@/assistant/money/order-frame/recordNames';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { reviewableInOrder } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import type { Turn } from '@/assistant/turn/turn';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';
import { fieldText } from '@/core/json/jsonRecord';
import { amountOf, amountsIn, ofOnly, saidByWord } from './toldByRecords';

/** The only other account of the company that a message names, and where. */
async function otherAccount(turn: Turn, accountId: string) {
  const { facts } = factsIn(turn.words, await readRecordNames(turn), []);
  const others = facts.flatMap((fact) => {
    const named = fact.is === 'party' && !fact.isDenied ? (fact.named.account?.records ?? []) : [];
    const records = named.filter(({ row }) => fieldText(row.id) !== accountId);
    return records.length > 0 ? [{ from: fact.from, records }] : [];
  });
  const account = onlyRecord(others.map(({ records }) => records));
  return account && { label: account.label, from: others[0]?.from ?? 0 };
}

/**
 * "The 500k Saidi put in came from Petty cash Dar": money that one line has moved came from another account of the company, or went
 * there, as the command that says so.
 */
export async function otherSideTold(turn: Turn, { accountId, findings }: BankReconDraft): Promise<string | null> {
  const { words } = turn;
  if (namesLineNumber(words) || hasQuestionWord(withoutDenied(words)) || beginsWithCommand(words)) return null;
  const account = await otherAccount(turn, accountId);
  const before = words.slice(0, account?.from);
  const side = account && sideOfAccount(before);
  const moved = reviewableInOrder(findings).filter(({ bankLine, status }) => {
    const isSide = side === 'from' ? bankLine?.credit : side === 'to' ? bankLine?.debit : 0;
    return (isSide ?? 0) > 0 && status !== 'bank_charge';
  });
  const sums = amountsIn(words);
  const named = sums.length > 0 ? moved.filter((each) => sums.includes(amountOf(each))) : saidByWord(before, moved);
  return account && ofOnly(named, `${side === 'from' ? 'ilitoka' : 'ilienda'} ${account.label}`);
}

/**
 * "We sold the 3,000 at 2,600 and the shillings came into operations": where the bank leaves open to which of the company's
 * accounts money went, the one that a message names, as the command that says so.
 */
export async function transferTold(turn: Turn, { accountId, findings }: BankReconDraft): Promise<string | null> {
  const { words } = turn;
  const lines = reviewableInOrder(findings);
  const open = lines.filter(({ near, transfer }) => near === 'uhamisho' && !transfer);
  if (open.length === 0 || namesLineNumber(words) || hasQuestionWord(withoutDenied(words))) return null;
  const account = await otherAccount(turn, accountId);
  const sums = amountsIn(words);
  const ofSum = open.filter((each) => sums.includes(amountOf(each)));
  const ofWord = saidByWord(words, open);
  const named = [ofSum, ofWord].find(({ length }) => length > 0);
  const besides = lines.filter((each) => !open.includes(each) && each.status !== 'bank_charge');
  // "Hela ya wakala ilienda petty cash Dar" is said of another line.
  if (!named && (saidByWord(words, besides).length > 0 || besides.some((each) => sums.includes(amountOf(each)))))
    return null;
  const meant = named ?? open;
  // What else is said of money tells the rate: "one dollar is 2,600", or "they were 10,000 dollars".
  const rest = readNamedAmounts(words).flatMap(({ value, currency, isDoubtful }) => {
    const isOther = value && value > 1 && !isDoubtful && !meant.some((each) => amountOf(each) === value);
    return isOther ? (currency === 'USD' ? `USD ${value}` : `kwa ${value}`) : [];
  });
  return account && ofOnly(meant, ['ilienda', account.label, ...rest].join(' '));
}
