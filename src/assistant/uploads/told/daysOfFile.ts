import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import type { SpokenLine } from '@/assistant/uploads/which-line/spokenLine';

/** "Since jana", "za tarehe 28": what joins the days to what stands before them. */
const BEFORE =
  /[\s,(]*(?:(?<!\p{L})(?:since|toka|tangu|kuanzia|from|of|for|[ywz]a|kwa|siku|tar(?:ehe)?\.?|dates?)\s+)*$/iu;
const BETWEEN = /^[\s,]*(?:(?:na|and|&|-|–|hadi|mpaka|to|till|until)[\s,]*)?$/iu;
/** "25-27", "28 & 29" */
const BARE = /(?<![\d.,/-])(\d{1,2})\s*(?:-|–|&|na|and|hadi|mpaka|to)\s*(\d{1,2})(?![\d/]|[.,-]\d|\s*\p{L})/iu;

/**
 * What a file is called by the days that all of its lines lie in, "nuru isaka, mafuta 25-27", tells none of them apart, and gives none
 * another day.
 */
export function withoutDaysOfFile(caption: string, lines: readonly SpokenLine[]): string {
  const days = lines.map(({ day }) => day).sort();
  const [first, last] = [days[0], days.at(-1)];
  if (!first || !last) return caption;
  const bare = BARE.exec(caption);
  const isOfAll =
    bare !== null && Number(bare[1]) === Number(first.slice(-2)) && Number(bare[2]) === Number(last.slice(-2));
  const places = isOfAll
    ? [{ from: bare.index, to: bare.index + bare[0].length, period: { from: first, to: last } }]
    : periodPlacesIn(caption);
  const [start, end] = [places[0], places.at(-1)];
  const areJoined = places.every(({ from }, at) => at === 0 || BETWEEN.test(caption.slice(places[at - 1]?.to, from)));
  const covers = [first, last].every((day) => places.some(({ period }) => period.from <= day && day <= period.to));
  if (!start || !end || !areJoined || !covers) return caption;
  return `${caption.slice(0, start.from).replace(BEFORE, '')}${caption.slice(end.to)}`.trim();
}
