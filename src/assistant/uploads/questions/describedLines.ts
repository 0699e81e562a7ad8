import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn, readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { Meaning } from '@/assistant/requests/meanings';
import { readRequest } from '@/assistant/requests/readRequest';
import { isRoughly, LEAST_AMOUNT } from '@/assistant/uploads/which-line/spokenLine';
import { costKindIn } from '@/records/expenses/costKind';
import { truckPlatesMatch } from '@/records/trucks/plates';
import type { FileEntry } from './fileEntries';
import { isBesideNames } from './linesAskedFor';

/** A line as questions describe it; of a bank's statement, more is known. */
export interface DescribedLine extends FileEntry {
  /** Its own words say that it came back. */
  readonly isReturn?: boolean;
  /** The bank's balance shows that it moved the account. */
  readonly isProven?: boolean;
  /** Of the account after it. */
  readonly balance?: number;
}

export interface Described {
  readonly lines: readonly DescribedLine[];
  /** Anything but a side was said of them. */
  readonly isNamed: boolean;
  /** By an amount, or as what came back: it speaks of the statement, whatever was spoken of last. */
  readonly isSure: boolean;
  /** Of a truck, the books know more. */
  readonly isOfTruck: boolean;
}

const CAME_BACK =
  /(?<!\p{L})(?:(?:i|zi|ya|li|ki|u)(?:li|me)(?:yo|zo|lo|cho)?(?:rudi|rejea|rejesh)\p{L}*|returned|reversed|refunded|bounced|dishonou?red|(?:came|come|sent|gave) (?:it )?back)(?!\p{L})/giu;
/** "1.1m mbili", "laki moja mbili": so much, twice. */
const SO_MANY = /(?<=(?:laki|elfu|milioni)\s+\p{L}+|\d\s?[mk]?)\s+(?:mbili|tatu|nne)(?!\p{L})/giu;
/** "Ile laki" is one. */
const LONE_UNIT =
  /(?<!\p{L})(laki|milioni)(?!\s+(?:moja|mbili|tatu|nne|tano|sita|saba|nane|tisa|kumi|na|\d))(?!\p{L})/giu;
/** What may be said of any line, and chooses none. */
const OF_ANY: readonly Meaning[] = [
  ...(['amount', 'count', 'which', 'that', 'who', 'why', 'when', 'money', 'payments', 'movements', 'banks'] as const),
  ...(['received', 'wentOut', 'paidOut', 'took', 'paid', 'withdrawals', 'statement', 'file', 'or', 'without'] as const),
  ...(['overpaid', 'compare'] as const),
];
const CAME_IN: readonly Meaning[] = ['received'];
/** "Nani amepokea?" is asked of what we have sent. */
const THEY_GOT = /(?<!\p{L})(?:a|wa)(?:me|li)(?:pokea|pata|lipwa|pewa|tumiwa)(?!\p{L})/iu;
const WENT_OUT: readonly Meaning[] = ['wentOut', 'paidOut', 'withdrawals', 'took'];

const CHEQUES = /(?<!\p{L})(?:che(?:que|ck|ki)s?|chqs?|hundi)(?!\p{L})/iu;

const wordsIn = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];
const textOf = ({ name, words = '' }: DescribedLine) => `${name} ${words}`;

const IN_LITRES = /\d\s*(?:l|lita|lit(?:re|er)s?|ltrs?)(?!\p{L})/iu;
const kindOf = (line: DescribedLine) => costKindIn(textOf(line)) ?? (IN_LITRES.test(textOf(line)) ? 'fuel' : null);

/** Those that a word names, by itself or as the kind of cost that it means. */
function linesWith(word: string, lines: readonly DescribedLine[]): readonly DescribedLine[] {
  const own = lines.filter((line) => wordsIn(textOf(line)).includes(word));
  const kind = own.length > 0 ? null : costKindIn(word);
  return kind === null ? own : lines.filter((line) => kindOf(line) === kind);
}

/**
 * The lines that a text describes, by amount, day, truck, side, or as what came back, and by their own words. Null where it says
 * anything else: that may choose others.
 */
export function described(text: string, lines: readonly DescribedLine[]): Described | null {
  let left = lines;
  let rest = text.replace(SO_MANY, ' ').replace(LONE_UNIT, '$1 moja');
  const take = (said: string, has: (line: DescribedLine) => boolean) => {
    rest = rest.replace(said, ' ');
    left = left.filter(has);
  };
  const days = dayPlacesIn(rest).map(({ from, to }) => rest.slice(from, to));
  for (const said of days) {
    const day = readReplyDate(said) ?? '';
    const isWhole = lines.some((line) => line.day === day);
    // "Tar 22" is that of the statement's month.
    take(said, (line) => line.day === day || (!isWhole && line.day?.slice(8) === day.slice(8)));
  }
  const plates = platesIn(rest);
  for (const plate of plates) {
    take(plate, (line) => platesIn(textOf(line)).some((own) => truckPlatesMatch(own, plate)));
  }
  const sums = readNamedAmounts(rest).filter(({ value }) => value !== null && value >= LEAST_AMOUNT);
  const typed = sums.map(({ from, to, value }) => ({ said: rest.slice(from, to), value }));
  for (const { said, value } of typed)
    take(said, ({ amount = 0 }) => Math.abs(amount) === value || isRoughly(said, Math.abs(amount)));
  const back = rest.match(CAME_BACK) ?? [];
  for (const said of back) take(said, ({ isUndone, isReturn }) => isUndone === true || isReturn === true);
  const [cheque] = CHEQUES.exec(rest) ?? [];
  if (cheque) take(cheque, (line) => CHEQUES.test(textOf(line)));
  const names = wordsIn(rest).filter(
    (word) => word.length > 2 && !isBesideNames(word) && linesWith(word, lines).length > 0,
  );
  for (const name of names) {
    const having = linesWith(name, lines);
    take(new RegExp(`(?<!\\p{L})${name}(?!\\p{L})`, 'iu').exec(rest)?.[0] ?? '', (line) => having.includes(line));
  }
  const read = readRequest(rest);
  const isOther = read.names.length + read.numbers.length + read.periods.length + read.plates.length > 0;
  const isKnown = [...read.says].every((each) => OF_ANY.includes(each)) && read.left.every(isBesideNames);
  if (isOther || !isKnown) return null;
  const cameIn = CAME_IN.some((each) => read.says.has(each));
  const wentOut = WENT_OUT.some((each) => read.says.has(each));
  const side = THEY_GOT.test(text) ? -1 : Number(cameIn) - Number(wentOut);
  const isSure = sums.length + back.length > 0;
  return {
    lines: side === 0 ? left : left.filter(({ amount = 0 }) => amount * side > 0),
    isSure,
    isOfTruck: plates.length > 0,
    isNamed: isSure || days.length + plates.length + names.length > 0,
  };
}
