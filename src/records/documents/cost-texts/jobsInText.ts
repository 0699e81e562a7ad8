import { endInBalance } from '@/records/documents/columns/runningBalance';
import { SAYS_SUM } from '@/records/documents/entries/jobs';
import { costKindIn } from '@/records/expenses/costKind';

/** A line of a paper's text. */
export interface TextLine {
  readonly text: string;
  readonly rowIndex: number;
  readonly day: string | null;
  readonly plate: string | undefined;
  /** Without day, plate and references: their digits are no money. */
  readonly rest: string;
  readonly document: string | undefined;
  /** Further numbers, such as that of our order. */
  readonly others: readonly string[];
  readonly amounts: readonly number[];
  /** It names the truck, and maybe the day, of the costs below it. */
  readonly isTitle?: true;
}

type Lines = readonly TextLine[];

const isMoney = (rest = '') => /\d[,.]\d{3}/.test(rest);

/**
 * "Matumizi ya safari 1267 - T 742 DZG", above dated lines, has the number of a trip, and "12/10 JC 1402 T 133 DPA", above
 * what was done on that truck, the number of a job: neither is an amount.
 */
function withTitles(lines: Lines): Lines {
  const dated = lines.flatMap(({ day, amounts }, at) => (day && amounts.length > 0 ? at : []));
  const isAboveOwn = ({ rest }: TextLine, below: TextLine | undefined) =>
    below !== undefined &&
    !below.plate &&
    !below.day &&
    isMoney(below.rest) &&
    !SAYS_SUM.test(below.rest) &&
    costKindIn(rest) === null;
  return lines.map((line, at) => {
    if (!line.plate || isMoney(line.rest)) return line;
    if (isAboveOwn(line, lines[at + 1])) return { ...line, amounts: [], isTitle: true };
    return dated.length > 1 && at < (dated[0] ?? 0) ? { ...line, amounts: [] } : line;
  });
}

/** "Jumla ya kazi 470,000 salio 9,135,000" */
const BALANCE_BEHIND = /(?<=\d.*)\b(?:salio|balance|bal)\b\D*[\d,.]+\W*$/i;

/** Where only some lines tell what was owed after them, a word says so. */
function withoutBalances(lines: Lines): Lines {
  if (endInBalance(lines.map(({ amounts }) => amounts))) return lines;
  return lines.map((line) => {
    const rest = line.rest.replace(BALANCE_BEHIND, ' ');
    return rest === line.rest ? line : { ...line, rest, amounts: line.amounts.slice(0, -1) };
  });
}

/** With what stands as a title above the costs of a truck told from them. */
export function withJobs(lines: Lines): Lines {
  return withoutBalances(withTitles(lines));
}

/** For each line, the truck of the title above it: it holds until a total, or until another line names its own. */
export function trucksOfTitles(lines: Lines): readonly (string | undefined)[] {
  let truck: string | undefined;
  return lines.map(({ plate, rest, isTitle }) => {
    if (plate || SAYS_SUM.test(rest)) truck = isTitle && plate;
    return truck;
  });
}
