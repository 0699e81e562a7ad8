import { tidy } from '@/assistant/language/phrases';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { linesNamedIn, type SpokenLine } from '@/assistant/uploads/which-line/spokenLine';

/** "Parking 30,000 na 45,000 ya fundi | ni za T 103 DQC" */
const TOLD = /^(.+?)(?:\s+(?:zote|both|all|mbili))*\s+(?:ni|zilikuwa|are|were)\s+(?:(?:za|ya|of|for)\s+)?(.+)$/i;
const NAMES = /,\s+|\s+(?:na|and)\s+/i;
const JOINS = /^(?:ile|hiyo|hizo|zile|the|ya|za|wa|for|of)(?:\s+|$)|\s+(?:ya|za|wa|for|of)$/gi;

interface Named {
  readonly line: number;
  /** What else its name says: "parking", "fundi". */
  readonly what: string;
}

function namedByAmount(name: string, lines: readonly SpokenLine[]): Named | null {
  const [amount, another] = readNamedAmounts(name);
  const [line, ...others] = new Set(
    linesNamedIn(name, lines).flatMap((named) => (named.isPointed && named.lines.length === 1 ? named.lines : [])),
  );
  if (!amount || another || line === undefined || others.length > 0) return null;
  return { line, what: tidy(`${name.slice(0, amount.from)} ${name.slice(amount.to)}`).replace(JOINS, '') };
}

const wordsIn = (text: string): readonly string[] => text.toLowerCase().match(/\p{L}{4,}/gu) ?? [];
const shareWord = (one: string, other: string) => wordsIn(one).some((word) => wordsIn(other).includes(word));

/**
 * "Parking 30,000 na 45,000 ya fundi ni za T 103 DQC, fundi aliziba pancha": the same is told of several lines, each of which
 * has a name of its own, and what follows is about the one whose word it has.
 */
export function toldOfEach(words: string, lines: readonly SpokenLine[]): string | null {
  const [, subject = '', told = ''] = TOLD.exec(words) ?? [];
  const named = subject.split(NAMES).map((name) => namedByAmount(name, lines));
  const known = named.flatMap((each) => each ?? []);
  if (known.length < 2 || known.length < named.length || new Set(known.map(({ line }) => line)).size < known.length)
    return null;
  const [whose = '', ...more] = told.split(/[,;]\s+/);
  const isOfOne = (clause: string) => known.some(({ what }) => shareWord(clause, what));
  return known
    .map(({ line, what }) => {
      const own = more.filter((clause) => !isOfOne(clause) || shareWord(clause, what));
      return `mstari ${line} ni ${[[what, whose].filter(Boolean).join(' ya '), ...own].join(', ')}`;
    })
    .join(' na ');
}
