import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { reviewableInOrder } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { choosesLines } from '@/assistant/uploads/line-orders/sortedLines';
import { LEAVES } from '@/assistant/uploads/told/putOff';
import { SENTENCES } from '@/assistant/uploads/which-line/eachClause';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';
import { wrapped } from '@/core/text/wrapped';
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
