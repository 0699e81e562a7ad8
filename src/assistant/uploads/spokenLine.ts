import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';

import { dayPlacesIn } from '../reading/readReplyDate';
import { platePlacesIn } from '../reading/readReplyPlate';

/** What a line of an open file says, as far as replies name it by that. */
export interface SpokenLine {
  /** From 1. */
  readonly line: number;
  readonly words: string;
  readonly amount: number;
  readonly truck: string;
  readonly day: string;
}

/** Lines that a reply names by what stands in them, and what else the reply says. */
interface NamedLines {
  readonly lines: readonly number[];
  readonly rest: string;
  /** By its place, truck, day or amount: words alone may belong to what else is said. */
  readonly isPointed: boolean;
}

interface Token {
  readonly text: string;
  readonly plate?: string;
  readonly day?: string;
}

/** They stand between the words that name a line: "ile ya parking ya Mbeya". */
const JOINS = /^(?:na|and|ya|wa|la|za|kwa|lori|gari|of|for|on|the|truck)$/i;
const ORDINALS = [
  ...[/^(?:kwanza|first)$/, /^(?:pili|second)$/, /^(?:tatu|third)$/, /^(?:nne|fourth)$/, /^(?:tano|fifth)$/],
  ...[/^(?:sita|sixth)$/, /^(?:saba|seventh)$/, /^(?:nane|eighth)$/, /^(?:tisa|ninth)$/, /^(?:kumi|tenth)$/],
];
const LAST = /^(?:mwisho|last)$/;
const LEAST_LETTERS = 3;

const plain = (text: string) => text.toLowerCase().replace(/^[^\p{L}\d]+|[^\p{L}\d]+$/gu, '');

/** Plates and days are one token each, whatever blanks they have. */
function tokensOf(words: string): readonly Token[] {
  const places = [...platePlacesIn(words), ...dayPlacesIn(words)].sort((a, b) => a.from - b.from);
  const tokens: Token[] = [];
  let end = 0;
  const take = (until?: number) => {
    for (const text of words.slice(end, until).match(/\S+/g) ?? []) tokens.push({ text });
  };
  for (const { from, to, ...place } of places) {
    if (from < end) continue;
    take(from);
    tokens.push({ text: words.slice(from, to), ...place });
    end = to;
  }
  take();
  return tokens;
}

function pointsTo({ text, plate, day }: Token, before: Token | undefined, named: SpokenLine, isLast: boolean): boolean {
  if (plate) return truckPlatesMatch(named.truck, plate);
  if (day) return named.day === day;
  const token = plain(text);
  if (/^\d[\d,]{3,}$/.test(token)) return Number(token.replaceAll(',', '')) === named.amount;
  // "Iache kwanza" leaves it for now.
  const isPlace = before !== undefined && JOINS.test(before.text);
  return isPlace && (ORDINALS[named.line - 1]?.test(token) === true || (LAST.test(token) && isLast));
}

/** The lines that have the word itself, else those of its kind: "kuchomelea" is one of several repairs. */
function thoseThatSay({ text, plate, day }: Token, lines: readonly SpokenLine[]): readonly SpokenLine[] {
  const token = plain(text);
  if (plate || day || token.length < LEAST_LETTERS) return [];
  const literal = lines.filter(({ words }) =>
    words
      .toLowerCase()
      .split(/[^\p{L}\d]+/u)
      .includes(token),
  );
  const kind = costKindIn(token);
  return literal.length > 0 || kind === null ? literal : lines.filter(({ words }) => costKindIn(words) === kind);
}

/** Every way to take some words of a reply for the name of lines: "toa ile ya repair", "parking sio 9,000". */
export function linesNamedIn(words: string, lines: readonly SpokenLine[]): readonly NamedLines[] {
  const tokens = tokensOf(words);
  return tokens.flatMap((_, start): NamedLines | readonly NamedLines[] => {
    let fitting = lines;
    let end = start;
    let isPointed = false;
    for (const [offset, token] of tokens.slice(start).entries()) {
      const at = start + offset;
      if (end > start && JOINS.test(token.text)) continue;
      const pointed = fitting.filter((each) => pointsTo(token, tokens[at - 1], each, each === lines.at(-1)));
      const left = pointed.length > 0 ? pointed : thoseThatSay(token, fitting);
      if (left.length === 0) break;
      isPointed ||= pointed.length > 0;
      fitting = left;
      end = at + 1;
    }
    if (end === start) return [];
    // "Ondoa clutch, tutalipa baadaye": the comma still parts what is left.
    const mark = /[,;.]$/.exec(tokens[end - 1]?.text ?? '')?.[0] ?? '';
    const [before, behind] = [tokens.slice(0, start), tokens.slice(end)].map((each) =>
      each.map(({ text }) => text).join(' '),
    );
    const rest = `${before}${behind && mark} ${behind}`.trim();
    return { lines: fitting.map(({ line }) => line), rest, isPointed };
  });
}

/** What is said of a single line, as a command for it; null where it may be several, or several things. */
export function commandForLine(
  words: string,
  lines: readonly SpokenLine[],
  orderOf: (rest: string, line: number) => string | null,
): string | null {
  const commands = linesNamedIn(words, lines).flatMap(({ lines: [line, another], rest, isPointed }) => {
    const order = line === undefined || another !== undefined ? null : orderOf(rest, line);
    return order ? { command: `mstari ${line} ${order}`, isPointed } : [];
  });
  const pointed = commands.filter(({ isPointed }) => isPointed);
  const [only, another] = new Set((pointed.length > 0 ? pointed : commands).map(({ command }) => command));
  return only && !another ? only : null;
}
