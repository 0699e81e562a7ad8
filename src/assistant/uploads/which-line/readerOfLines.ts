import { readLineNumber } from '@/assistant/imports/importWords';
import { isOnlyAmount, type ListReader } from './eachClause';
import { numberFirst } from './lineOrdinals';
import { commandForLine, linesNamedIn, type OrderOf, type SpokenLine } from './spokenLine';

const NAMES_ONLY = /^(?:\W*\b(?:z?ile|hiyo|hizo|ya|za|wa|la|the|those|ones?|mstari|line|na|and)\b)*\W*$/i;

const LETTERS =
  /^(?:(?:hiyo|hii|ile|that|the|kwenye|lori|gari|truck|plate|herufi|letters?)\s+)*(?:ni|iwe|is|are|should be)\s+([a-z]{3})(?:[\s,]+(?:si|sio|siyo|not)\s+[a-z]{3})?\W*$/i;
const sorted = (letters: string) => [...letters.toUpperCase()].sort().join('');

/** "T 919 DPB wamekosea, ni DBP": the letters of its plate, in their right order; or those that "T 632" lacks. */
function plateRightIn(rest: string, truck = ''): string | null {
  const letters = LETTERS.exec(rest)?.[1] ?? '';
  const [, digits = '', own = ''] = /^(T ?\d{3} ?)([a-z]{3})?$/i.exec(truck) ?? [];
  const isRight = letters !== '' && digits !== '' && (own === '' || sorted(letters) === sorted(own));
  return isRight ? `lori ${digits.trim()} ${letters.toUpperCase()}` : null;
}

/** Behind its number, a line may be named once more: "mstari 6 ya bridge toll 90,000 toa". */
export function orderOfNumbered(rest: string, line: SpokenLine | undefined, orderOf: OrderOf): string | null {
  if (!line) return null;
  const order = orderOf(rest, line.line, '');
  return order ?? (commandForLine(rest, [line], orderOf)?.replace(/^mstari \d+ /, '') || null);
}

/** "… ni lita 180 sio 280, 550,800", "… kwa hiyo ni dola 360": what it comes to. */
const SO = /^(?:kwa ?hiyo|hivyo|yaani|so|thus|that'?s|=)\s+/i;

const SAYS_LINE = /\b(?:mstari|line|row)\b/i;

/** Whichever list lies open, its lines are named by their numbers, or by what stands in them. */
export function readerOfLines(lines: readonly SpokenLine[], orderOfList: OrderOf): ListReader {
  const lineAt = (number: number) => lines.find(({ line }) => line === number);
  const orderOf: OrderOf = (rest, line, name) =>
    plateRightIn(rest, lineAt(line)?.truck) ?? orderOfList(rest, line, name);
  /** "Ya 222" is a truck where there aren't so many lines. */
  const numberedIn = (clause: string) => {
    const numbered = readLineNumber(numberFirst(clause));
    return numbered && (lineAt(numbered.line) || SAYS_LINE.test(clause)) ? numbered : null;
  };
  return {
    orderOfLine(clause) {
      const numbered = numberedIn(clause);
      const command = numbered ? null : commandForLine(clause, lines, orderOf);
      const [, line = numbered?.line, said = ''] = /^mstari (\d+) (.+)$/.exec(command ?? '') ?? [];
      const order = numbered ? orderOfNumbered(numbered.rest, lineAt(numbered.line), orderOf) : said;
      return order ? { line: Number(line), order } : null;
    },
    linesNamed(clause) {
      const numbered = numberedIn(clause);
      if (numbered)
        return { lines: [numbered.line], isPointed: true, isBare: numbered.rest === '', rest: numbered.rest };
      const [best] = linesNamedIn(clause, lines).toSorted((a, b) => a.lines.length - b.lines.length);
      return best ? { ...best, isBare: NAMES_ONLY.test(best.rest) } : null;
    },
    orderFor(clause, line) {
      const said = clause.replace(SO, '');
      return orderOfNumbered(isOnlyAmount(said) ? `ni ${said}` : said, lineAt(line), orderOf);
    },
  };
}

/** The lines that are spoken of by their number, or by what stands in them, whatever is said of them. */
export function linesPointedAt(words: string, lines: readonly SpokenLine[]): readonly number[] {
  const named = readerOfLines(lines, () => null).linesNamed(words);
  return named?.isPointed ? named.lines : [];
}

/** The same, where only one can be meant. */
export function onlyLineNamed(words: string, lines: readonly SpokenLine[]): number | undefined {
  const [only, another] = linesPointedAt(words, lines);
  return another ? undefined : only;
}

/** All lines that a remark names, whatever it says of them: "T 876 DGX nitauliza dereva". */
export function linesTouched(remark: string, lines: readonly SpokenLine[]): readonly number[] {
  const found: { readonly lines: readonly number[]; readonly isPointed: boolean }[] = [];
  for (let [named] = linesNamedIn(remark, lines); named; [named] = linesNamedIn(named.rest, lines)) found.push(named);
  const pointed = found.flatMap((named) => (named.isPointed ? named.lines : []));
  // "T 379 DMG alichelewa kutoka gereji": words that its own line has, too, name no others.
  const meant = found.filter((named) => named.isPointed || !named.lines.some((line) => pointed.includes(line)));
  const touched = new Set(meant.flatMap((named) => named.lines));
  return touched.size < lines.length ? [...touched] : [];
}
