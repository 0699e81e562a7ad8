import { groupThousands } from '@/core/money/moneyText';
import { isOnlyLabel } from '@/records/documents/amounts/figureRoles';
import { thingIn } from '@/records/documents/receipts/thingOnLine';
import { type CostKind, costKindIn } from '../../expenses/costKind';
import { type Piece, type PieceKind, piecesIn, wordsBetween } from './linePieces';

const IS_LABOUR = /\b(?:labou?r|ufundi|workmanship)\b/i;
export const SAYS_SUM = /\b(?:totals?|jumla)\b/i;
/** "Job card 7712, reg. T 403 DGH" */
const OF_TITLE = /\b(?:job|jc|card|date|tarehe|reg|vehicle|truck|gari|lori|no)\b\W*/gi;

interface Line {
  readonly text: string;
  readonly pieces: readonly Piece[];
}

interface Job {
  readonly start: number;
  /** Behind the line that tells what it comes to. */
  readonly end: number;
  /** Several costs, and labour among them: what else could such a file list? */
  readonly isProven: boolean;
  readonly joined: string;
}

const has = ({ pieces }: Line, ...kinds: readonly PieceKind[]) => pieces.some(({ kind }) => kinds.includes(kind));
/** "Maelezo Kiasi", above parts and their prices */
const isHeading = (line: Line) => !has(line, 'money') && isOnlyLabel(thingIn(line.text));
const amountOf = ({ pieces }: Line) => pieces.findLast(({ kind }) => kind === 'money')?.value ?? 0;
const wordsOf = ({ text, pieces }: Line) => wordsBetween(text, pieces);

/** The line that tells what the job comes to: behind its VAT, where there is one. */
function endOfJob(lines: readonly Line[], at: number): number {
  let [sum, stated, end] = [0, 0, -1];
  for (const [place, line] of lines.entries()) {
    if (place <= at) continue;
    if (has(line, 'truck', 'day')) break;
    if (!SAYS_SUM.test(line.text)) sum += amountOf(line);
    else if (sum !== stated && line.pieces.some(({ kind, value }) => kind === 'money' && value === sum))
      [stated, end] = [sum, place];
  }
  return end;
}

/** What a garage charges for; null where the words don't tell. */
const OF_GARAGE: ReadonlySet<CostKind | null> = new Set<CostKind | null>(['repair', 'spares', 'oil', 'tyres', null]);

/** The job whose title stands there: its truck, and below it parts and labour up to their total. */
function jobAt(lines: readonly Line[], at: number): Job | null {
  const title = lines[at];
  if (!title || !has(title, 'truck') || has(title, 'money')) return null;
  const end = endOfJob(lines, at);
  const ofJob = lines.slice(at + 1, end).filter((line) => !SAYS_SUM.test(line.text) && !isHeading(line));
  const costs = ofJob.filter((line) => has(line, 'money'));
  const hasLabour = ofJob.some(({ text }) => IS_LABOUR.test(text));
  const isOfGarage = hasLabour || costs.every((line) => OF_GARAGE.has(costKindIn(wordsOf(line))));
  if (end < 0 || costs.length === 0 || (costs.length > 1 && !isOfGarage)) return null;
  const sum = costs.reduce((all, line) => all + amountOf(line), 0);
  const facts = title.pieces.map(({ kind, text }) =>
    kind === 'number' ? text.replace(/^(?:job\W*)?(?:card\W*)?(?:no\b\W*)?|\s/gi, '') : text,
  );
  const words = [wordsOf(title).replace(OF_TITLE, ''), ...ofJob.map(wordsOf)].filter(Boolean);
  const isProven = hasLabour && costs.length > 1;
  // Written as an amount: behind "fuse box" or "brake fluid ltr", a bare figure would count or name something.
  const joined = [...facts, [...words, groupThousands(String(sum))].join(', ')].join(' ');
  return { start: at, end: end + 1, isProven, joined };
}

function jobsIn(lines: readonly Line[]): readonly Job[] {
  const jobs: Job[] = [];
  for (let at = 0; at < lines.length; ) {
    const job = jobAt(lines, at);
    if (job) jobs.push(job);
    at = job?.end ?? at + 1;
  }
  return jobs;
}

/**
 * Parts and labour below the truck of a job, with a total of their own, are one cost: the books have it as one, too. Beside
 * such a job, one of parts alone is read the same way.
 */
export function withJobsJoined(texts: readonly string[]): readonly string[] {
  const jobs = jobsIn(texts.map((text): Line => ({ text, pieces: piecesIn(text) })));
  if (!jobs.some(({ isProven }) => isProven)) return texts;
  return texts.flatMap((text, at) => {
    const job = jobs.find(({ start, end }) => start <= at && at < end);
    if (!job) return text;
    return job.start === at ? job.joined : [];
  });
}
