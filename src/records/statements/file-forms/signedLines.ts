import { cellAmount, saysSum } from '@/records/documents/sheets/sheetCells';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { narratedSide } from '@/records/statements/narratedSide';
import { isFrame } from '@/records/statements/printed-lines/narrationsApart';
import { AMOUNT } from '@/records/statements/printed-lines/printedAmounts';
import { BEGINS, DAY, ONLY_DAY } from '@/records/statements/printed-lines/printedDays';
import type { Row } from '@/records/statements/tableHeadings';

const FIGURE = String.raw`\d{1,3}(?:,\d{3})+(?:\.\d\d)?|\d{1,7}(?:\.\d\d)?`;
/** A sign tells an amount also where it has neither groups nor cents: "-550". */
const SIGNED = String.raw`([+-])\s*(?:[a-z]{2,3}\.?\s?|[$€£]\s?)?(${FIGURE})(?:\s?(?:tzs|tshs?|shs?|usd|kes|ugx|rwf|zmw|[cd]r)\b|/=)?`;
const IN_FRONT = new RegExp(String.raw`^${SIGNED}(?:\s+(\D.*))?$`, 'i');
const BEHIND = new RegExp(String.raw`^(.*\S)\s+${SIGNED}$`, 'i');
const FEE = new RegExp(
  String.raw`\b(?:fees?|charges?|makato|ada|tozo)\b[\s:.=-]*(?:[a-z]{2,3}\.?\s?|\$)?(${FIGURE})(?=\s?(?:$|[·•|;]))`,
  'i',
);
const AMOUNTS = new RegExp(AMOUNT, 'gi');
const UNSIGNED = new RegExp(String.raw`^(.*\S\s+)(${AMOUNT})$`, 'i');
const AMOUNT_IN = new RegExp(AMOUNT, 'i');
const NAMES_BALANCE = /\b(?:bal(?:ance)?|salio|open(?:ed|ing)|clos(?:ed|ing))\b/i;
/** "Kumb: pancha T379DMG      Salio 1,468,500" */
const BESIDE_BALANCE = new RegExp(String.raw`^(.*?\S)\s{3,}${NAMES_BALANCE.source}`, 'i');
/** "- TZS 2,360.00   bal. 104,410,140.00" */
const BALANCE_BEHIND = new RegExp(String.raw`^(.*\d.*?)\W+(?:bal(?:ance)?|salio)\b[\s.:=]*(${AMOUNT})$`, 'i');
const ANY_DAY = new RegExp(DAY, 'i');
/** "11:40 · Declined" */
const NOT_DONE = /(?:^|[·•|,-] ?|\d )(declined|failed|pending|cancelled|unsuccessful|imeshindikana)(?= ?(?:$|[·•|,]))/i;
const DAY_AND_TIME = new RegExp(String.raw`^(?:${DAY})\W+(?:\w+ )?\d{1,2}[:.]\d\d(?::\d\d)?(?:\s?[ap]m)?$`, 'i');

const HEADINGS = ['Date', 'Details', 'Debit', 'Credit', 'Fee', 'Status', 'Balance'];

/** What a printed line says. */
interface Said {
  readonly amount: number;
  readonly day: string;
  readonly hasTime: boolean;
  readonly balance: number | null;
  readonly fee: number;
  readonly words: string;
  /** It has an amount of which nobody knows what it is. */
  readonly isUnread?: boolean;
}

/** The entries of an app's list. */
interface SignedLines {
  readonly rows: readonly Row[];
  /** No amount between them was left out. */
  readonly areWhole: boolean;
}

const NOTHING: Said = { amount: 0, day: '', hasTime: false, balance: null, fee: 0, words: '' };

const numberIn = (digits = '') => Number(digits.replaceAll(',', ''));

/** "Mon 19 Oct", "20 October 2026, 11:40" */
function dayOfLine(line: string): string {
  const named = /^\W*(today|yesterday|leo|jana)\W*$/i.exec(line)?.[1];
  return named ?? (ONLY_DAY.test(line) || DAY_AND_TIME.test(line) ? (ANY_DAY.exec(line)?.[0] ?? '') : '');
}

/** The signs that a list prints. */
type Signs = 'both' | 'minus' | 'none';

/** "Sent to Omary Kessy TSh 45,000", where no line has a sign; where only a minus is printed, what has none came in. */
function withoutSign(printed: string, signs: Signs): Said | null {
  const [, text = '', size = ''] = UNSIGNED.exec(printed.trimEnd()) ?? [];
  const words = text.trim();
  const told = NAMES_BALANCE.test(words) ? 0 : narratedSide(words);
  const isApart = /\s{3}$/.test(text) && !AMOUNT_IN.test(words);
  const side = signs === 'minus' && isApart && words && told >= 0 ? 1 : signs === 'none' ? told : 0;
  return side === 0 || NAMES_BALANCE.test(words)
    ? null
    : { ...NOTHING, amount: side * Math.abs(cellAmount(size)), words };
}

/** "85,000-" is "-85,000", but "ada 1,100-" tells a fee. */
const SIGN_BEHIND = new RegExp(String.raw`(?<!\b(?:fees?|charges?|makato|ada|tozo):? ?)(?<=\s)(${FIGURE})([-+])$`, 'i');

/** "2,596,000.00 CR", "TZS 1,200,000.00 debited" */
const MARK_BEHIND = new RegExp(
  String.raw`(?<=^|\s)((?:[a-z]{3}\s)?(?:${FIGURE}))\s?(?:(cr|credited)|dr|debited)\.?$`,
  'i',
);

const withSignBefore = (line: string) =>
  line
    .trimEnd()
    .replace(SIGN_BEHIND, '$2$1')
    .replace(/(?<=\d)[-+]$/, '')
    .replace(MARK_BEHIND, (_, amount: string, into?: string) => `${into ? '+' : '-'}${amount}`);

function readLine(line: string, signs: Signs): Said {
  const printed = withSignBefore(line);
  const [, before = '', balance] = BALANCE_BEHIND.exec(printed.trim()) ?? [];
  const entry = balance ? readPart(before, signs) : NOTHING;
  return isEntry(entry) ? { ...entry, balance: cellAmount(balance) } : readPart(printed, signs);
}

function readPart(printed: string, signs: Signs): Said {
  const line = printed
    .replace(/[–−]/g, '-')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/^(?:today|yesterday|leo|jana)\W+(?=[a-z\d]+ [a-z\d])/i, '');
  const [, sign, size, behind = ''] = IN_FRONT.exec(line) ?? [];
  const [, before = '', itsSign, itsSize] = BEHIND.exec(line) ?? [];
  // What moved on a day in all may stand beside it.
  const day = dayOfLine(before || line);
  if (day) return { ...NOTHING, day, hasTime: DAY_AND_TIME.test(line) };
  const amount = numberIn(size ?? itsSize);
  if (amount > 0 && !NAMES_BALANCE.test(before)) {
    return { ...NOTHING, amount: (sign ?? itsSign) === '-' ? -amount : amount, words: behind || before };
  }
  const told = withoutSign(printed, signs);
  if (told) return told;
  const [balance, another] = line.match(AMOUNTS) ?? [];
  if (balance && !another && NAMES_BALANCE.test(line)) {
    const words = BESIDE_BALANCE.exec(printed.trim())?.[1] ?? '';
    return { ...NOTHING, day: line.match(DAY_IN_LINE)?.[0] ?? '', balance: cellAmount(balance), words };
  }
  const fee = numberIn(FEE.exec(line)?.[1]);
  // "USD 100.00 at 2,530.00", below "-253,000.00"
  const isDetail = signs === 'both' && !/\S\s{3,}\S+$/.test(printed.trimEnd());
  return { ...NOTHING, fee, words: line, isUnread: balance !== undefined && fee === 0 && !isDetail };
}

/** What is below zero has its sign, too. */
const withSign = (balance: number) => `${balance < 0 ? '' : '+'}${balance}`;

const isEntry = ({ amount }: Said) => amount !== 0;
const isDay = ({ day }: Said) => day !== '';
/** "Money in", above the first day */
const isSummary = ({ words }: Said) => saysSum(words) || /^(?:\w+ )?(?:in|out|spent|received|sent)$/i.test(words);
const hasWords = ({ words }: Said) => /[a-z]{3}/i.test(words);

/** The lines around each amount that say whose it was; null where they may belong to the one before it as well. */
function wordsOfEntries(said: readonly Said[], entries: readonly number[]): readonly (readonly Said[])[] | null {
  const isOther = (line: Said) => isEntry(line) || isDay(line) || line.balance !== null;
  const goesOn = (line: Said) => !isEntry(line) && line.balance !== null && line.words !== '';
  const below = entries.map((at) => {
    const end = said.findIndex((line, next) => next > at && isOther(line) && !goesOn(line));
    return said.slice(at, end < 0 ? undefined : end);
  });
  if (entries.some((at) => hasWords(said[at] ?? NOTHING))) return below;
  const above = entries.map((at) =>
    said.slice(said.findLastIndex((line, before) => before < at && isOther(line)) + 1, at),
  );
  const [areBelow, areAbove] = [below, above].map((parts) => parts.every((part) => part.some(hasWords)));
  if (areBelow !== areAbove) return areBelow ? below : above;
  if (!areBelow) return null;
  // A title or a foot is unlike the others.
  const [oddBelow = 0, oddAbove = 0] = [below, above].map((parts) => oddOnes(parts, said, entries));
  return oddBelow === oddAbove ? null : oddBelow < oddAbove ? below : above;
}

const HAS_TIME = /^\d{1,2}[:.]\d\d\b/;

/** How many texts lack the time that others have, or say that the money went the other way. */
function oddOnes(parts: readonly (readonly Said[])[], said: readonly Said[], entries: readonly number[]): number {
  const texts = parts.map((part) => part.find(hasWords)?.words ?? '');
  const haveTimes = texts.some((text) => HAS_TIME.test(text));
  return texts.filter((text, place) => {
    const { amount } = said[entries[place] ?? 0] ?? NOTHING;
    return (haveTimes && !HAS_TIME.test(text)) || narratedSide(text) * amount < 0 || isFrame(text);
  }).length;
}

/** A day stands above its entries, or below each of them. */
function daysOfEntries(said: readonly Said[], entries: readonly number[]): readonly string[] {
  const below = entries.map((at, place) => said.slice(at, entries[place + 1]).find(isDay));
  const areOwn = below.every((line) => line?.hasTime) || !said.slice(0, entries[0]).some(isDay);
  return entries.map((at, place) => (areOwn ? below[place] : said.slice(0, at).findLast(isDay))?.day ?? '');
}

/** "Net movement of the day", below each day: words that come again, and always with what moved since they stood there last. */
function sumsOfDays(said: readonly Said[], entries: readonly number[]): ReadonlySet<string> {
  const amounts = entries.map((at) => said[at] ?? NOTHING);
  const areSums = (words: string) => {
    const places = amounts.flatMap((line, at) => (line.words === words ? at : []));
    const sums = places.map((place, at) =>
      amounts.slice((places[at - 1] ?? -1) + 1, place).reduce((sum, { amount }) => sum + amount, 0),
    );
    // Two who get as much each day are no sum of each other.
    const haveSeveral = places.some((place, at) => place - (places[at - 1] ?? -1) > 2);
    return haveSeveral && places.every((place, at) => sums[at] !== 0 && sums[at] === amounts[place]?.amount);
  };
  return new Set(amounts.flatMap(({ words }) => (words && areSums(words) ? words : [])));
}

/**
 * "+ 250.00 Jengo Cement Works", "Jengo Cement Works +250.00" and below it its time and its invoice, as apps list what
 * moved: as a table; null where the lines look otherwise.
 */
export function readSignedLines(lines: readonly string[]): SignedLines | null {
  const amounts = lines.map((line) => readLine(line, 'both').amount);
  const hasPlus = amounts.some((amount) => amount > 0);
  const signs = hasPlus ? 'both' : amounts.some((amount) => amount < 0) ? 'minus' : 'none';
  const said = lines.map((line) => readLine(line, signs));
  const firstDay = said.findIndex(isDay);
  const listed = said.flatMap((line, at) => (isEntry(line) && !(at < firstDay && isSummary(line)) ? at : []));
  const sums = sumsOfDays(said, listed);
  const entries = listed.filter((at) => !sums.has(said[at]?.words ?? ''));
  // Lines with days of their own are those of a plain statement.
  if (entries.some((at) => BEGINS.test(lines[at]?.trim() ?? ''))) return null;
  const [first = 0] = entries;
  const words = entries.length > 1 && wordsOfEntries(said, entries);
  const days = daysOfEntries(said, entries);
  if (!words || !days.every(Boolean)) return null;
  const areBeside = entries.every((at) => said[at]?.balance !== null);
  const balances = entries.map((at, place) =>
    said.slice(at, areBeside ? at + 1 : entries[place + 1]).flatMap(({ balance }) => balance ?? []),
  );
  const haveOwn = balances.every(({ length }) => length === 1);
  const rows = said.flatMap((line, at): readonly Row[] => {
    const day = said.slice(0, at + 1).findLast(isDay)?.day ?? days[0];
    if (line.balance !== null && !isEntry(line)) {
      return haveOwn && !areBeside && at > first ? [] : [[day, 'Balance', '', '', '', '', withSign(line.balance)]];
    }
    const place = entries.indexOf(at);
    if (place < 0) return [];
    const own = words[place] ?? [];
    const fee = own.reduce((sum, each) => sum + each.fee, 0);
    const [out, into] = line.amount < 0 ? [-line.amount, ''] : ['', line.amount];
    const status = own.flatMap((each) => NOT_DONE.exec(each.words)?.[1] ?? [])[0] ?? 'Completed';
    return [
      [
        days[place],
        own.flatMap((each) => each.words || []).join(' '),
        out,
        into,
        fee || '',
        status,
        haveOwn ? withSign(balances[place]?.[0] ?? 0) : '',
      ],
    ];
  });
  return {
    rows: [...lines.slice(0, first).map((line) => [line]), HEADINGS, ...rows],
    areWhole: !said.slice(first).some(({ isUnread }) => isUnread),
  };
}
