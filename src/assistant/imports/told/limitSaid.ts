import { waitingIn } from '@/assistant/imports/line-orders/lineCommand';
import { othersLeftOut } from '@/assistant/imports/trucks/othersTrucks';
import { saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';
import { countIn, linesAlone } from '@/assistant/uploads/line-orders/sortedLines';
import { wrapped } from '@/core/text/wrapped';
import { type ExpenseImportSession, lineAt, rowOf } from '../importTypes';
import { sharesWord } from './sharesWord';

const ONLY = /(?<!\p{L})(?:tu|pekee|only|just)(?!\p{L})/iu;
/** What a line may be or have become: "walioidhinishwa", "ambazo zimelipwa", "the approved ones" */
const WHICH = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:(?:wa|zi|ya|i|li)(?:li|na|si)?(?:zo|yo|lo|o)|amba[zyl]?o\s+\p{L}{2})\p{L}{4,}|
      (?:the|those|these)\s+(?:\p{L}+\s+){0,2}(?:ones?|lines?|people|drivers?|trucks?)|(?:the|those)\s+\p{L}+ed
    )(?!\p{L})
  `,
  'iu',
);

const LACKING = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}*kosekana\p{L}*|(?:zi|i|ya)si(?:zo|yo)?(?:po|mo|ku(?:we)?po|ku(?:we)?mo|ingi\p{L}+|wek\p{L}+|rekod\p{L}+)|
      ha(?:i|zi|ya)(?:po|mo|ko|ja(?:ingi|wek|rekod|andik|post)\p{L}+)|hatuna|mpya|zilizobaki|new|missing|remaining|
      (?:not|isn['’]?t|aren['’]?t)\s+(?:yet\s+)?(?:in|there|booked|entered|recorded|posted)|we\s+(?:lack|don['’]?t have)
    )(?!\p{L})
  `,
  'iu',
);
/** "Weka zinazokosekana tu", "only the missing ones": what the books have is booked by no order, so that this limits nothing. */
export const ordersLacking = (clause: string) => LACKING.test(clause) && saysPutIn(`weka ${clause.replace(ONLY, '')}`);

/** Does a message say that only some lines count, by what they are? */
export const isLimit = (words: string) =>
  words.split(/[,;.]\s+/).some((clause) => ONLY.test(clause) && WHICH.test(clause) && !ordersLacking(clause));

/** "Chukua za T 103 DQC tu", "nimewapa hawa tu": what is done with them names none. */
const DONE =
  /^\W*(?:(?:chukua|hesabu|lipa|weka|ingiza|take|book|post|pay|count|use|we paid|i paid|(?:ni|tu)(?:li|me)\p{L}{3,})\s+)+/iu;

/** "Only the T 103 DQC ones are ours" */
const ARE_OURS = /\s+(?:are|is|ni|ndi[yz]o)\s+(?:ours|[zyw]etu|za\s+kwetu)(?!\p{L})/iu;

/** "Walioidhinishwa" and "imeidhinishwa" say the same. */
const stemOf = (word: string) =>
  word.toLowerCase().replace(/^(?:wa|zi|ya|i|li|a)(?:li|me|na)?(?:zo|yo|lo|o)?(?=\p{L}{5})/u, '');
const LEAST_LETTERS = 5;
const wordsOf = (text: string) => (text.match(/\p{L}{5,}/gu) ?? []).map(stemOf);

/** Those in which a word of the clause stands beside the cost, such as its status: "the approved ones" */
function markedLines(clause: string, { rows }: ExpenseImportSession): readonly number[] {
  const said = wordsOf(clause).filter((word) => word.length >= LEAST_LETTERS);
  const marked = rows.flatMap((row, at) =>
    sharesWord(clause, row.file.beside ?? '') || wordsOf(row.file.beside ?? '').some((word) => said.includes(word))
      ? lineAt(rows, at)
      : [],
  );
  return marked.length < rows.length ? marked : [];
}

/**
 * What a clause leaves out that lets only some lines count: "only ours", "za T 103 DQC tu", "hawa walioidhinishwa tu". Null where it
 * limits nothing, `unclear` where nobody can tell which ones are meant.
 */
export function linesLimited(clause: string, open: ExpenseImportSession): readonly string[] | 'unclear' | null {
  if (!ONLY.test(clause) || ordersLacking(clause)) return null;
  const ofOthers = othersLeftOut(clause, open);
  if (ofOthers) return ofOthers;
  const waiting = waitingIn(open);
  const named = linesAlone(clause.replace(DONE, '').replace(ARE_OURS, '').replace(ONLY, ' '), waiting);
  // "Frank alikula sahani 3 tu", "we got only one" say how many, and not which lines count.
  const isCount = /\d/.test(clause) || clause.split(/\W+/).some((word) => countIn(word) > 0);
  const marked = isCount ? [] : markedLines(clause, open);
  const meant = named.length > 0 && named.length < waiting.length ? named : marked;
  if (meant.length === 0) return WHICH.test(clause) ? 'unclear' : null;
  return waiting.flatMap(({ line }) =>
    meant.includes(line) || rowOf(open.rows, line) === undefined ? [] : `mstari ${line} ruka`,
  );
}
