import { beginsWithCommand } from '@/assistant/language/commandWords';
import { amountsInDigits, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { lineFixIn } from '@/assistant/reconciliation/reconciliationCommands';
import { findingAt } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { NAMES_INVOICE, withLineSaid } from '@/assistant/reconciliation/which-line/lineSaid';
import { asksAboutLines, linesMeantIn, onlyPoints, openLines } from '@/assistant/reconciliation/which-line/lineWords';
import { toldByRecords } from '@/assistant/reconciliation/which-line/toldByRecords';
import { LEAVES } from '@/assistant/uploads/told/putOff';
import type { SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { sortedOf } from './sortedLines';
import { invoicesPaired } from './toldOfEach';

/** What a message tells of several lines. */
export interface ToldOfLines {
  /** As commands, with the numbers of their lines. */
  readonly commands: readonly string[];
  /** The lines of which something else was said. */
  readonly unheard: readonly number[];
}

interface Part {
  readonly line: number;
  readonly text: string;
}

const CLAUSE_ENDS =
  /(?:[,;:]|(?<=\p{L}{2}|\d)[.!])\s+(?:(?:na|and|lakini|but|while|halafu|pia)\s+)*|\s+(?:na|and|lakini|but|while|halafu)\s+/giu;

interface Clause {
  readonly text: string;
  /** What parts it from the clause before. */
  readonly joint: string;
}

/** "Juma na Asha ziko sawa": what is told of the one is told of the other. */
const onlyNames = (text: string, lines: readonly SpokenLine[]) =>
  linesMeantIn(text, lines).some(({ rest }) => onlyPoints(rest));

/** No clause ends inside an amount, such as "laki tano na nusu". */
function clausesOf(words: string): readonly Clause[] {
  const amounts = readNamedAmounts(words);
  const ends = [...words.matchAll(CLAUSE_ENDS)].filter(
    ({ index }) => !amounts.some(({ from, to }) => from < index && index < to),
  );
  return [null, ...ends].map((end, at) => ({
    joint: end?.[0] ?? '',
    text: words.slice(end ? end.index + end[0].length : 0, ends[at]?.index),
  }));
}

/** The line of which a clause tells: by its number, its amount or cheque, or the words that it begins with. */
function lineOf(clause: string, lines: readonly SpokenLine[]): number | undefined {
  const numbered = lineFixIn(clause);
  if (numbered) return numbered.lineIndex;
  const named = linesMeantIn(clause, lines).filter((each) => each.lines.length === 1);
  // "Ulinzi ililipwa mara moja, ya kwanza ilirudi" counts only Ulinzi's.
  const pointed = named.filter(({ isPointed, name }) => isPointed && /\d/.test(name));
  const byWords = named.filter(
    ({ isPointed, name }) => !isPointed && onlyPoints(clause.slice(0, clause.indexOf(name))),
  );
  const [line, another] = new Set((pointed.length > 0 ? pointed : byWords).flatMap((each) => each.lines));
  return another === undefined ? line : undefined;
}

const TELLS_WHAT = /\b(?:ni|nd[io]y?o|ilikuwa|zilikuwa|is|was|were|are)\b/i;

/** "Ni ya fundi, radiator ya T 619 DKW" goes on with its line, though another one paid a shop for spares. */
function goesOn(clause: string, lines: readonly SpokenLine[]): boolean {
  if (TELLS_WHAT.test(clause) || lineFixIn(clause) || readNamedAmounts(clause).length > 0) return false;
  const named = linesMeantIn(clause, lines).filter((each) => each.lines.length === 1);
  return !named.some(({ name, lines: [number] }) =>
    lines.some(({ line, words }) => line === number && words.toLowerCase().includes(name.toLowerCase())),
  );
}

function partsOf(words: string, draft: BankReconDraft): readonly Part[] {
  const lines = openLines(draft);
  const parts: Part[] = [];
  for (const { text, joint } of clausesOf(words)) {
    const last = parts.at(-1);
    // "…, invoice HC-0190" names no other line that is called an invoice's.
    const named = text.replace(NAMES_INVOICE, '');
    const line = last && goesOn(named, lines) ? undefined : lineOf(named, lines);
    if (line !== undefined && line !== last?.line) parts.push({ line, text });
    else if (last) parts[parts.length - 1] = { ...last, text: `${last.text}${joint}${text}` };
    else if (!onlyPoints(text)) return [];
  }
  return parts.some(({ text }) => onlyNames(text, lines)) ? [] : parts;
}

/**
 * "Laki tano ya Msham ni mauzo ya chuma, na hundi 412 ilienda petty cash": each clause is heard for itself, and a line of which
 * something was said that nobody understands waits.
 */
export function toldOfLines(said: string, draft: BankReconDraft): ToldOfLines | null {
  const isOrder = beginsWithCommand(said) || sortedOf(said, draft) !== null;
  if (isOrder || asksAboutLines(said)) return null;
  const paired = LEAVES.test(said) ? [] : invoicesPaired(withoutDenied(said), openLines(draft));
  if (paired.length > 0) return { commands: paired, unheard: [] };
  const parts = partsOf(amountsInDigits(said), draft);
  const numbers = new Set(parts.map(({ line }) => line));
  const areOpen = parts.every(({ line }) => findingAt(draft, line));
  if (!areOpen || parts.length < 2 || numbers.size < parts.length) return null;
  const heard = parts.map(({ line, text }) => {
    const command = lineFixIn(text) ? text : (toldByRecords(text, draft) ?? withLineSaid(text, draft));
    return { line, command: command && lineFixIn(command)?.lineIndex === line ? command : null };
  });
  return {
    commands: heard.flatMap(({ command }) => command ?? []),
    unheard: heard.flatMap(({ command, line }) => (command === null ? line : [])),
  };
}
