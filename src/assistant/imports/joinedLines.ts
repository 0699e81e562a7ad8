import { wrapped } from '@/core/text/wrapped';

import { withoutDays } from '../reading/readReplyDate';
import { linesTouched } from '../uploads/readerOfLines';
import { analyseRows } from './expenseComparison';
import { type ExpenseImportSession, isRowAlreadyPosted, lineAt, rowOf } from './importTypes';
import { spokenLines } from './lineCommand';
import { asOneCost } from './oneCost';
import { withUnheard } from './remarkHeld';
import { plateOfLine } from './routeResolution';

/** "… ziwe mstari mmoja", "… ni kitu kimoja", "put … as one line", "unganisha …" */
const AS_ONE = new RegExp(
  wrapped`
    [\s,;]*(?<!\p{L})(?:
      (?:(?:na|and)\s+)?(?:(?:zi|ya|i)(?:we|wekwe|andikwe|weke|andike|unganishwe|unganishe)|ni)\s+(?:(?:kwenye|kama|kuwa|katika)\s+)?
      (?:(?:mstari|gharama|entry|line)\s+m?moja|kitu\s+kimoja)|
      (?:(?:and\s+)?(?:put|make|book|write|enter|join)\s+(?:them\s+)?)?(?:as|into?|on)\s+(?:one|a\s+single)\s+(?:line|entry|cost|expense|row)
    )(?!\p{L})
  `,
  'iu',
);
const NUMBERED =
  /(?<!\p{L})((?:mi?stari|lines?|rows?)\s+\d+)(?:\s*(?:,|na|and|&|\+)\s*(?:(?:mstari|line|row)\s+)?\d+)+/giu;

const IS = /\s(?:ni|iwe|ziwe|yawe|zilikuwa|are|were|is)\s/iu;

const numbersIn = (words: string) =>
  [...words.matchAll(NUMBERED)].flatMap(({ 0: said }) => said.match(/\d+/g)?.map(Number) ?? []);

/** "Chakula na vocha ni posho, ziwe mstari mmoja tarehe 28": what they shall be, and have afterwards, names no others. */
function linesNamed(words: string, open: ExpenseImportSession): readonly number[] {
  const [before = ''] = words.split(AS_ONE);
  const [names = ''] = before.replace(/^\W*(?:put|make|book|write|enter|join|weka|andika)\s/iu, '').split(IS);
  return numbersIn(names).length > 0 ? numbersIn(names) : linesTouched(withoutDays(names), spokenLines(open));
}

/** Several lines shall be one, and nobody knows which, or they can't be: those that are named wait. */
export const withOthersHeld = (open: ExpenseImportSession, words: string): ExpenseImportSession | null =>
  AS_ONE.test(words) && !words.includes('?')
    ? { ...withUnheard(open, words, linesNamed(words, open)), awaitingBulkConfirm: false }
    : null;

/** "Chakula na vocha ziwe mstari mmoja": lines of one truck become the first of them; `rest` is what else was said. */
export function withLinesJoined(open: ExpenseImportSession, words: string) {
  const unchanged = { open, rest: words };
  const said = words.replace(AS_ONE, '');
  if (said === words) return unchanged;
  const lines = linesNamed(words, open);
  const rows = lines.flatMap((line) => rowOf(open.rows, line) ?? []);
  const [first] = rows;
  const areAlike =
    new Set(rows.map(({ file, dollars }) => `${plateOfLine(file)} ${file.currency} ${dollars?.rate}`)).size === 1;
  const areOpen = rows.every((row) => !isRowAlreadyPosted(row) && !row.isSkipped);
  if (!first || rows.length < 2 || rows.length < lines.length || !areAlike || !areOpen) return unchanged;
  const joined = { ...asOneCost(rows, first), unheard: undefined };
  const left = open.rows.flatMap((row, at) => {
    // The others keep their numbers.
    const line = lineAt(open.rows, at);
    return row === first ? { ...joined, line } : rows.includes(row) ? [] : { ...row, line };
  });
  return {
    open: analyseRows({ ...open, rows: left, index: 0 }),
    rest: said.replace(NUMBERED, '$1 ni').replace(/(?<=\d ni)\s+(?:[yzw]a|ni)(?!\p{L})/iu, ''),
  };
}
