import { onlyRecord } from '@/assistant/imports/told/partsOfLine';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readRecordNames } from '@/assistant/money/order-frame/recordNames';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { reviewableInOrder } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft, BankReconFinding } from '@/assistant/reconciliation/reconciliationTypes';
import type { Turn } from '@/assistant/turn/turn';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';
import { wrapped } from '@/core/text/wrapped';
import { chequeOf, linesByWords } from './lineFacts';
import { amountOf, amountsIn, ofOnly } from './toldByRecords';

/** "Nyongeza ya salio letu", "prepayment", "to keep as our deposit with them", "walipokea mapema" */
const IS_FUND = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      top[ -]?up|advance|prepa(?:y\p{L}*|id)|float|amana|akiba|mapema|(?:our|a) (?:funds?|deposit|credit|balance)|
      (?:ku|tume|tuli)(?:wa)?(?:jaz|ongez)\p{L}*\s+salio|salio letu
    )(?!\p{L})
  `,
  'iu',
);
/** "Waongezee kwenye salio lao", "put it on their account with us", "iwe salio letu kwao" */
const INTO_FUND = new RegExp(
  wrapped`
    (?<!\p{L})(?:\p{L}{0,5}(?:ongez|jaz|wek|end|ingi)\p{L}+|(?:i|zi)we|kwenye|into|onto|on|to|add|put)\s+(?:\p{L}+\s+){0,2}?
    (?:(?:salio|balance|akaunti|funds?)\s+(?:[ylz]ao|[ylz]ake|[ylz]etu)|(?:their|his|our|\p{L}+['’]s)\s+(?:balance|account|funds?|credit)|
    (?:salio|balance|funds?)\W*$)(?!\p{L})
  `,
  'iu',
);
/** How little a name may as well be something else: "fundi" alone is somebody who repairs, unless he has a balance. */
const MOST_DOUBT = 0.5;
const MOST_DOUBT_WITH_BALANCE = 2;

/** The payments that are meant: by their cheque, their amount or their words, else any. */
function meantBy(words: string, wentOut: readonly BankReconFinding[], draft: BankReconDraft) {
  const numbers: readonly string[] = words.match(/\d+/g) ?? [];
  const byCheque = wentOut.filter(({ bankLine }) => bankLine && numbers.includes(chequeOf(bankLine)));
  if (byCheque.length > 0) return byCheque;
  const sums = amountsIn(words);
  if (sums.length > 0) return wentOut.filter((each) => sums.includes(amountOf(each)));
  const lines = wentOut.flatMap(({ bankLine }) => bankLine ?? []);
  const byWords = linesByWords(words, lines, draft);
  return byWords.length > 0 ? wentOut.filter(({ bankLine }) => bankLine && byWords.includes(bankLine)) : wentOut;
}

/** Money that was put into the funds with a supplier, in whatever words: as the command that says so of its line. */
export async function fundsTold(turn: Turn, draft: BankReconDraft): Promise<string | null> {
  const { words } = turn;
  const hasBalance = INTO_FUND.test(words);
  const isFund = hasBalance || IS_FUND.test(words);
  if (!isFund || namesLineNumber(words) || hasQuestionWord(withoutDenied(words))) return null;
  const { facts } = factsIn(words, await readRecordNames(turn), []);
  const most = hasBalance ? MOST_DOUBT_WITH_BALANCE : MOST_DOUBT;
  const named = facts.flatMap((fact) =>
    fact.is === 'party' && !fact.isDenied && fact.named.supplier && fact.named.supplier.doubt <= most
      ? [fact.named.supplier.records]
      : [],
  );
  const supplier = onlyRecord(named);
  const wentOut = reviewableInOrder(draft.findings).filter(
    ({ bankLine, status }) => (bankLine?.debit ?? 0) > 0 && status !== 'bank_charge',
  );
  return supplier && ofOnly(meantBy(words, wentOut, draft), `ni topup ya ${supplier.label}`);
}
