import { onlyRecord } from '@/assistant/imports/told/partsOfLine';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { sideOfAccount } from '@/assistant/money/names/namedParties';
import { readRecordNames } from '@/assistant/money/order-frame/recordNames';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { reviewableInOrder } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft, BankReconFinding } from '@/assistant/reconciliation/reconciliationTypes';
import type { Turn } from '@/assistant/turn/turn';
import { choosesLines } from '@/assistant/uploads/line-orders/sortedLines';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { LEAVES } from '@/assistant/uploads/told/putOff';
import { SENTENCES } from '@/assistant/uploads/which-line/eachClause';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';
import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { chequeOf, linesByWords } from './lineFacts';
import { amountOf, amountsIn, ofOnly, saidByWord } from './toldByRecords';

/**
 * "Karudisha chenji ya posho", "aliuza chuma chakavu", "sold old tyres", "ni betri mbovu aliuza": why money comes in that nobody
 * owes
 */
const SOLD_OR_RETURNED = new RegExp(
  wrapped`
    (?:(?<=\s(?:ni|ilikuwa|zilikuwa|is|was|were)\s)[^,;.\d]+\s)?
    (?<!\p{L})(?:(?:a|ka|wa|tu|u|m)?(?:li|me|ka|na)?(?:tu)?(?:rudish|rejesh|uz)(?:a|ia|ea)|
    (?:sold|returned|refunded|gave back|brought back|paid back))(?!\p{L}).*
  `,
  'iu',
);
const THOUSAND = 1000;

/**
 * "Hamisi karudisha chenji ya posho", "480 ya Juma aliuza chuma chakavu": what the only money was for that came in from him, or of
 * that amount, as the command that says so.
 */
export function cameInFor(said: string, { findings }: BankReconDraft): string | null {
  const words = withoutDenied(said);
  const [what = ''] = SOLD_OR_RETURNED.exec(words) ?? [];
  const isOther = namesLineNumber(words) || hasQuestionWord(words) || beginsWithCommand(words) || LEAVES.test(words);
  // "… aliuza chuma. Weka zote": what is ordered beside it is heard, too.
  if (words.split(SENTENCES).some(choosesLines)) return null;
  if (!what || isOther) return null;
  const cameIn = reviewableInOrder(findings).filter(({ bankLine }) => (bankLine?.credit ?? 0) > 0);
  const short =
    words.match(/(?<![\d.,])\d{1,3}(?![\d.,]*\d|\p{L})/gu)?.map((figure) => Number(figure) * THOUSAND) ?? [];
  const ofSum = cameIn.filter((each) => [...amountsIn(words), ...short].includes(amountOf(each)));
  const named = ofSum.length > 0 ? ofSum : saidByWord(words.slice(0, words.indexOf(what)), cameIn);
  return ofOnly(named, `ni ${what}`);
}

/** "Hapana samahani, sio chuma chakavu, ni matairi yaliyotumika", "not scrap, it was tyres" */
const CORRECTS =
  /(?<!\p{L})(?:sio|siyo|si|not)\s+([^,;\d]{3,}?)\s*[,;]?\s+(?:ni|ilikuwa|zilikuwa|it['’]s|it is|it was|but|they were)\s+([^,;]+)$/iu;

/** What its user has said of a line was wrong: the words that he takes back tell which one. */
export function saidOtherwise(words: string, { findings }: BankReconDraft): string | null {
  const [, before = '', now = ''] = CORRECTS.exec(words) ?? [];
  const isOther = !before || namesLineNumber(words) || hasQuestionWord(withoutDenied(words));
  const meant = reviewableInOrder(findings).filter(({ about = '' }) =>
    about.toLowerCase().includes(before.toLowerCase()),
  );
  return isOther ? null : ofOnly(meant, `ni ${now}`);
}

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
