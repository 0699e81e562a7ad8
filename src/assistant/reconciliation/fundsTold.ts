import { wrapped } from '@/core/text/wrapped';
import { onlyRecord } from '../imports/told/partsOfLine';
import { hasQuestionWord } from '../language/questionTests';
import { readRecordNames } from '../money/order-frame/recordNames';
import { withoutDenied } from '../reading/withoutDenied';
import type { Turn } from '../turn/turn';
import { namesLineNumber } from '../uploads/lineOrdinals';
import { factsIn } from '../uploads/told/factsIn';
import { reviewableInOrder } from './reconciliationReport';
import type { BankReconDraft } from './reconciliationTypes';
import { amountOf, amountsIn, ofOnly, saidByWord } from './toldByRecords';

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
/** How little a name may as well be something else: "fundi" alone is somebody who repairs. */
const MOST_DOUBT = 1;

/** Money that was put into the funds with a supplier, in whatever words: as the command that says so of its line. */
export async function fundsTold(turn: Turn, { findings }: BankReconDraft): Promise<string | null> {
  const { words } = turn;
  if (!IS_FUND.test(words) || namesLineNumber(words) || hasQuestionWord(withoutDenied(words))) return null;
  const { facts } = factsIn(words, await readRecordNames(turn), []);
  const named = facts.flatMap((fact) =>
    fact.is === 'party' && !fact.isDenied && fact.named.supplier && fact.named.supplier.doubt < MOST_DOUBT
      ? [fact.named.supplier.records]
      : [],
  );
  const supplier = onlyRecord(named);
  const wentOut = reviewableInOrder(findings).filter(
    ({ bankLine, status }) => (bankLine?.debit ?? 0) > 0 && status !== 'bank_charge',
  );
  const sums = amountsIn(words);
  const ofWord = saidByWord(words, wentOut);
  const meant =
    sums.length > 0 ? wentOut.filter((each) => sums.includes(amountOf(each))) : ofWord.length > 0 ? ofWord : wentOut;
  return supplier && ofOnly(meant, `ni topup ya ${supplier.label}`);
}
