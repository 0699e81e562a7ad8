import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import { type ExpenseImportSession, isRowAlreadyPosted, lineAt, rowOf } from '@/assistant/imports/importTypes';
import { spokenLines } from '@/assistant/imports/line-orders/lineCommand';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { withUnheard } from '@/assistant/imports/unheard/remarkHeld';
import { withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { linesTouched } from '@/assistant/uploads/which-line/readerOfLines';
import { wrapped } from '@/core/text/wrapped';
import { asOneCost } from './oneCost';

/** "… ziwe mstari mmoja", "… ni kitu kimoja", "put … as one line", "unganisha …" */
const AS_ONE = new RegExp(
  wrapped`
    [\s,;]*(?<!\p{L})(?:
      (?:(?:na|and)\s+)?(?:(?:zi|ya|i)(?:we|wekwe|andikwe|weke|andike|unganishwe|unganishe)|ni)\s+(?:(?:kwenye|kama|kuwa|katika)\s+)?
      (?:(?:mstari|gharama|entry|line)\s+m?moja|kitu\s+kimoja)|
      (?<=[,;]\s*)(?:one\s+(?:line|entry)|mstari\s+mmoja(?=\W*$))|
      (?:(?:and\s+)?(?:put|make|book|write|enter|join)\s+(?:them\s+)?)?(?:(?:into?|on)\s+(?:one|a\s+single)\s+(?:line|entry|cost|expense|row)|as\s+(?:one|a\s+single)(?:\s+(?:line|entry|cost|expense|row))?)
    )(?!\p{L})
  `,
  'iu',
);
const NUMBERED =
  /(?<!\p{L})((?:mi?stari|lines?|rows?)\s+\d+)(?:\s*(?:,|na|and|&|\+)\s*(?:(?:mstari|line|row)\s+)?\d+)+/giu;

const IS = /\s(?:ni|iwe|ziwe|yawe|zilikuwa|are|were|is|=)\s/iu;

const numbersIn = (words: string) =>
  [...words.matchAll(NUMBERED)].flatMap(({ 0: said }) => said.match(/\d+/g)?.map(Number) ?? []);

const VERB = /^\W*(?:put|make|book|write|enter|join|weka|andika)\s/iu;

/** Which lines are named, and what they shall be. */
function partsOf(words: string) {
  const at = AS_ONE.exec(words);
  const before = words.slice(0, at?.index).replace(VERB, '');
  const [names = '', ...told] = before.split(IS);
  const behind = words
    .slice((at?.index ?? 0) + (at?.[0].length ?? 0))
    .replace(/^[\s,;]*(?:(?:[yzw]a|kama|of|for|as)\s+)?/iu, '');
  const said = [told.join(' ni '), behind].filter((part) => /\p{L}/u.test(part)).join(', ');
  return { names, said };
}

/** "Chakula na vocha ni posho, ziwe mstari mmoja tarehe 28": what they shall be, and have afterwards, names no others. */
function linesNamed(words: string, open: ExpenseImportSession): readonly number[] {
  const { names } = partsOf(words);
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
  if (!AS_ONE.test(words)) return unchanged;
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
  const { said } = partsOf(words);
  const isOfField = /^(?:tarehe|siku|date|lori|bei|jumla)(?!\p{L})/iu.test(said);
  return {
    open: analyseRows({ ...open, rows: left, index: 0 }),
    rest: said && `mstari ${lineAt(open.rows, open.rows.indexOf(first))} ${isOfField ? '' : 'ni '}${said}`,
  };
}
