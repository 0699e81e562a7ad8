import { CALLED } from '@/assistant/imports/told/partsOfLine';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { isOfFile } from '@/assistant/reconciliation/whole-statement/saidOfStatement';
import { countIn, leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { SENTENCES } from '@/assistant/uploads/which-line/eachClause';
import { costKindIn } from '@/records/expenses/costKind';

/** "Madereva wanne", "the four drivers" */
const DRIVERS = /(?:(\p{L}+)\s+)?(?<!\p{L})(?:madereva|drivers)(?!\p{L})(?:\s+(\p{L}+))?/iu;
/** "Za madereva tu ndio za ofisi", "only the drivers are ours": nothing else is. */
const ONLY_THEY =
  /(?<!\p{L})(?:madereva|drivers)\s+(?:tu|pekee|peke yao|only)(?!\p{L})|(?<!\p{L})only\s+(?:the\s+)?drivers(?!\p{L})/iu;

interface ToldOfDrivers {
  /** As commands, with the numbers of their lines. */
  readonly commands: readonly string[];
  /** What else the message says. */
  readonly rest: string;
}

/** "Posho za madereva wanne nimewatumia leo": what was sent to people who drive the company's trucks, where there are so many. */
export function driversTold(words: string, draft: BankReconDraft): ToldOfDrivers | null {
  const sentences = words.split(SENTENCES);
  const at = sentences.findIndex((sentence) => DRIVERS.test(sentence) && costKindIn(sentence) !== null);
  const told = sentences[at] ?? '';
  const cost = costKindIn(told);
  if (cost === null || hasQuestionWord(words) || leaves(told) || /\d{3}/.test(told)) return null;
  const open = draft.findings.flatMap(({ bankLine }) => (bankLine && bankLine.debit > 0 ? bankLine : []));
  const theirs = open.filter(({ driven, narration }) => driven && !/\b(?:fee|ada|charge|tozo)\b/i.test(narration));
  const [, before = '', behind = ''] = DRIVERS.exec(told) ?? [];
  const count = Math.max(countIn(before), countIn(behind));
  if (theirs.length < 2 || (count > 0 && count !== theirs.length)) return null;
  const others = ONLY_THEY.test(told) ? open.filter((line) => !theirs.includes(line)).map(({ number }) => number) : [];
  return {
    commands: [
      ...(others.length > 0 ? [`mstari ${others.join(' na ')} iache`] : []),
      ...theirs.map(({ number }) => `mstari ${number} ni ${CALLED[cost]}`),
    ],
    rest: sentences.filter((sentence, place) => place !== at && !isOfFile(sentence, draft)).join('. '),
  };
}
