import { normalizeHeader } from '@/records/documents/sheets/sheetCells';
import { columnFigures, type FigureLine, type Side } from '@/records/statements/figureLine';
import { narratedSide } from '@/records/statements/narratedSide';
import { sideInWords } from '@/records/statements/tableHeadings';
import { SAYS_SUM } from './settleLines';

const inCents = (amount: number) => Math.round(amount * 100);

/** The amount of a line of which nothing but its section says which way the money went. */
function bareSize(line: FigureLine): number | null {
  const [figure] = columnFigures(line);
  return line.balance === null && figure?.side === 0 ? figure.size : null;
}

/** A total without a word is that of the section in which it stands. */
function sideOf({ narration, sectionSide = 0 }: FigureLine): Side {
  return narration ? sideInWords(normalizeHeader(narration)) || narratedSide(narration) : sectionSide;
}

interface Section {
  readonly from: number;
  /** The place of its last line. */
  readonly to: number;
}

/** Lines without a side that follow each other and come to the total: those right above it, else the only ones. */
function sectionOf(lines: readonly FigureLine[], at: number, total: number): Section | null {
  const found: Section[] = [];
  let sum = 0;
  let starts = new Map([[0, 0]]);
  let last = -1;
  for (const [place, line] of lines.entries()) {
    if (!line.hasOwnDay) continue;
    const size = bareSize(line);
    if (size === null) {
      [sum, starts] = [0, new Map([[0, place + 1]])];
      continue;
    }
    sum += inCents(size);
    const from = starts.get(sum - inCents(total));
    if (from !== undefined) found.push({ from, to: place });
    starts.set(sum, place + 1);
    if (place < at) last = place;
  }
  const [only = null, another] = found;
  return found.find(({ to }) => to === last) ?? (another ? null : only);
}

/**
 * Some banks list what came in and what went out below each other. "Total deposits" says it of the lines that come to it,
 * wherever it stands.
 */
export function withSectionSides(lines: readonly FigureLine[]): readonly FigureLine[] {
  const sides = new Map<FigureLine, Side>();
  const totals = new Set<FigureLine>();
  for (const [at, line] of lines.entries()) {
    const side = line.hasOwnDay ? 0 : sideOf(line);
    const total = columnFigures(line).reduce((sum, { size }) => sum + size, 0);
    const section = side === 0 || total === 0 ? null : sectionOf(lines, at, total);
    // "Sent to Juma 45,000", right below another payment of 45,000, is one, too.
    const isAnother = section?.from === section?.to && line.narration !== '' && !SAYS_SUM.test(line.narration);
    if (!section || isAnother) continue;
    totals.add(line);
    for (const each of lines.slice(section.from, section.to + 1)) {
      if (each.hasOwnDay) sides.set(each, (sides.get(each) ?? side) === side ? side : 0);
    }
  }
  return lines.map((line) => {
    if (totals.has(line)) return { ...line, figures: [] };
    const side = sides.get(line) ?? 0;
    return side === 0
      ? line
      : {
          ...line,
          figures: columnFigures(line)
            .slice(0, 1)
            .map((each) => ({ ...each, side })),
        };
  });
}
