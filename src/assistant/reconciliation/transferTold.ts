import { fieldText } from '@/core/json/jsonRecord';
import { onlyRecord } from '../imports/told/partsOfLine';
import { hasQuestionWord } from '../language/questionTests';
import { readRecordNames } from '../money/order-frame/recordNames';
import { readNamedAmounts } from '../reading/namedAmounts';
import { withoutDenied } from '../reading/withoutDenied';
import type { Turn } from '../turn/turn';
import { namesLineNumber } from '../uploads/lineOrdinals';
import { factsIn } from '../uploads/told/factsIn';
import { reviewableInOrder } from './reconciliationReport';
import type { BankReconDraft } from './reconciliationTypes';
import { amountOf, amountsIn, ofOnly, saidByWord } from './toldByRecords';

/**
 * "We sold the 3,000 at 2,600 and the shillings came into operations": where the bank leaves open to which of the company's
 * accounts money went, the one that a message names, as the command that says so.
 */
export async function transferTold(turn: Turn, { accountId, findings }: BankReconDraft): Promise<string | null> {
  const { words } = turn;
  const lines = reviewableInOrder(findings);
  const open = lines.filter(({ near, transfer }) => near === 'uhamisho' && !transfer);
  if (open.length === 0 || namesLineNumber(words) || hasQuestionWord(withoutDenied(words))) return null;
  const { facts } = factsIn(words, await readRecordNames(turn), []);
  const others = facts.flatMap((fact) => {
    const named = fact.is === 'party' && !fact.isDenied ? (fact.named.account?.records ?? []) : [];
    const records = named.filter(({ row }) => fieldText(row.id) !== accountId);
    return records.length > 0 ? [records] : [];
  });
  const account = onlyRecord(others);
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
