/*
 * Answers questions about the lines of an open account statement, from that statement alone.
 * tellOfLinesAsked turns away a sentence with no question word or with a foreign currency, then
 * tries its readers in a fixed order; the first text that comes back is the reply. Readers test
 * the sentence with patterns and hand what is left of it to described, which picks the lines. Null
 * from a reader passes the question on, and null from the last leaves it to the caller. They count
 * on lines in order of time and on signed amounts, below 0 for money out.
 */
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { formatWithCents } from '@/core/money/moneyText';
import { currenciesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { type Described, type DescribedLine, described } from './describedLines';
import { entryText, summedUp } from './fileEntries';
import { ASKS_SUM } from './linesAskedFor';

export interface OpenStatement {
  readonly title: string;
  readonly currency: string;
  /** The last reply was about it. */
  readonly isSpokenOf: boolean;
  /** In the order of time. */
  readonly lines: readonly DescribedLine[];
}

/**
 * Group 1 is what to leave out. It ends before a word that asks for the sum, before a comma and a
 * verb of moving or remaining, or at the end of the sentence, so that "bila ile iliyorudi, imetoka
 * ngapi" doesn't swallow its own question.
 */
const WITHOUT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      bila|isipokuwa|kasoro|(?:u|tu|ni)k(?:i)?(?:to|ach|ondo)a|without|except(?: for)?|excluding|not counting|leaving out|apart from
    )\s+(.+?)(?=,?\s+(?:(?:ni|ilikuwa)\s+)?(?:jumla|kiasi|ngapi|shilingi|how)(?!\p{L})|,\s+\p{L}*(?:toka|ingia|baki)(?!\p{L})|[?;.]|$)
  `,
  'iu',
);
/**
 * Group 1 is what is asked, group 2 the event. Verbs and "was how much" around the event are
 * matched outside the group, as they would describe no line.
 */
const AFTER =
  /^(.*?)(?<!\p{L})(?:baada ya|after)(?:\s+(?:ku\p{L}+|paying|we paid))?\s+(.+?)(?:\s+(?:kutoka|kuingia|kulipwa))?(?:\s+(?:ni|ilikuwa|was)\s+(?:sh\p{L}*\s+)?(?:ngapi|kiasi gani|how much))?\W*$/iu;
const LEFT = /(?<!\p{L})(?:\p{L}*baki\p{L}*|salio|balance|left|remain\p{L}*|have|tulikuwa na)(?!\p{L})/iu;
const BELOW_ZERO = /(?<!\p{L})(?:minus|negative|overdra\p{L}+|below zero|chini ya sifuri)(?!\p{L})/iu;
const WHY = /(?<!\p{L})(?:mbona|kwa ?nini|why|how come)(?!\p{L})/iu;
/**
 * Global, to take out every mention at once. Use it with match and replace: test would keep
 * lastIndex between calls and could miss on the next sentence. The same goes for ARE_THEY_ONE.
 */
const TWICE = /(?<!\p{L})(?:mara (?:mbili|2)|twice|mbili|two|both|double|duplicated?)(?!\p{L})/giu;
/** "Is that a mistake?", "zina tofauti gani?", "ni kitu kimoja?" */
const ARE_THEY_ONE =
  /(?<!\p{L})(?:(?:is|are) (?:that|it|this|they) (?:a )?(?:mistakes?|errors?)|(?:ni )?(?:a )?(?:mistakes?|errors?|makosa|kosa)(?: (?:ya|la|of|by) (?:the )?ben[ck]i?|(?: of| by)? the bank)?|\p{L}*tofauti|difference|different|(?:ni )?kitu kimoja|the same(?: thing| payment)?|kweli)(?!\p{L})/giu;
const TIMES = /(?<!\p{L})(?:mara\s+ngapi|how\s+(?:many\s+times|often))(?!\p{L})/iu;
const WHICH =
  /(?<!\p{L})(?:nani|nini|lini|wapi|gani|[iz]+pi|who|whom|whose|what|which|when|why|kwa ?nini|mbona)(?!\p{L})/iu;

const money = ({ currency }: OpenStatement, amount: number) => `${currency} ${formatWithCents(amount)}`;
const listOf = (lines: readonly DescribedLine[]) => lines.map((line) => `• ${entryText(line)}`);

/** "Salio lilikuwa ngapi baada ya mishahara?" */
function tellLeftAfter(words: string, statement: OpenStatement): string | null {
  const [, asked = '', event = ''] = AFTER.exec(words) ?? [];
  // Before "after" there may be a balance and nothing else that chooses lines. Where that part
  // names a line, a day or an amount, or can't be read (null), the question isn't about the
  // account's balance.
  const isOfBalance = LEFT.test(asked) && described(asked.replace(LEFT, ' '), statement.lines)?.isNamed === false;
  const meant = isOfBalance ? described(event, statement.lines) : null;
  // Of several lines that fit, the latest one counts, since its balance has taken in the others.
  const last = meant?.isNamed ? meant.lines.at(-1) : undefined;
  return last?.balance === undefined
    ? null
    : `Salio baada ya hiyo, ${statement.title}: ${money(statement, last.balance)}.\n${listOf([last]).join('')}`;
}

/** "Kwa nini tar 22 ilienda minus?": what had been there, and what took it below zero. */
function tellWhyBelow(words: string, statement: OpenStatement): string | null {
  if (!BELOW_ZERO.test(words) || !WHY.test(words)) return null;
  // The words for "below zero" say nothing of a line, and described gives null for words that it
  // can't account for.
  const meant = described(words.replace(BELOW_ZERO, ' '), statement.lines);
  // Gives only the day. A line without a balance counts as 0 here, so it can't be taken for one
  // below zero.
  const since = meant?.lines.find(({ balance = 0 }) => balance < 0);
  const ofDay = statement.lines.filter(({ day }) => day === since?.day);
  // The last one below zero on that day, even if the question described an earlier line.
  const below = ofDay.findLast(({ balance = 0 }) => balance < 0);
  if (!since || !below) return null;
  const [first] = ofDay;
  // What the day began with: after a first line of -300,000 the balance is 200,000, so before it
  // there were 500,000.
  const before = (first?.balance ?? 0) - (first?.amount ?? 0);
  const till = ofDay.slice(0, ofDay.indexOf(below) + 1);
  return [
    `Tarehe ${below.day} akaunti ilianza na ${money(statement, before)}, na baada ya hizi ikawa na ${money(statement, below.balance ?? 0)}:`,
    ...listOf(till),
  ].join('\n');
}

/** "Mbona Jengo wapo mara mbili?": whether one came back, or each is a payment of its own. */
function tellWhyTwice(words: string, { title, lines, isSpokenOf }: OpenStatement): string | null {
  const isDoubted = WHY.test(words) || words.match(ARE_THEY_ONE) !== null;
  if (!isDoubted || words.match(TWICE) === null) return null;
  const meant = described(words.replace(TWICE, ' ').replace(ARE_THEY_ONE, ' '), lines);
  // Without an amount or a word of coming back, the statement must have been spoken of last; else
  // the name may belong to something else.
  if (!meant?.isNamed || meant.lines.length === 0 || !(isSpokenOf || meant.isSure)) return null;
  const kept = meant.lines.filter(({ isUndone, isReturn }) => !isUndone && !isReturn);
  // What has come back, and nobody knows to whom it had gone, is one of those that were sent before it, or was sent with others.
  const [first] = kept;
  // Returns with no known partner that stand later than the first kept line. Each takes one off:
  // two payments and then such a return leave 1. A return that stands before the first kept line
  // takes nothing off, as that payment was sent again afterwards.
  const lost = meant.lines.filter(
    (line) => line.isReturn && !line.isUndone && first && lines.indexOf(first) < lines.indexOf(line),
  ).length;
  const count = kept.length - lost;
  // One line that the balance doesn't bear out is enough to drop the bank's word from the reply.
  const isProven = meant.lines.every((each) => each.isProven);
  const head =
    kept.length < meant.lines.length
      ? `Moja ilirudi, kwa hiyo ${count === 1 ? 'iliyobaki ni moja' : `zilizobaki ni ${count}`}`
      : count === 1
        ? 'Ipo mara moja tu'
        : `Ni miamala ${count} tofauti${isProven ? ', na salio la benki linathibitisha kila moja' : ''}`;
  return [`${head}, ${title}:`, ...listOf(meant.lines)].join('\n');
}

/** "Hela ya Mpaka imetoka mara ngapi?": what came back wasn't paid. */
export function tellTimes(words: string, { title, lines }: Pick<OpenStatement, 'title' | 'lines'>): string | null {
  // Takes the first sentence only, so "mara ngapi hapo? naona mara mbili" is read without its
  // remark. The two letters required before the mark keep a single letter with a full stop from
  // ending it.
  const meant = TIMES.test(words)
    ? described(words.split(/(?<=\p{L}{2})[?.,;]\s/u)[0]?.replace(TIMES, ' ') ?? '', lines)
    : null;
  if (!meant?.isNamed || meant.lines.length === 0) return null;
  // Two lines of which one is undone give "Mara 1", with the other told as come back; both are
  // still listed below.
  const back = meant.lines.filter(({ isUndone }) => isUndone).length;
  const ofBack = back > 0 ? `, na ${back === 1 ? 'nyingine ilirudi' : `nyingine ${back} zilirudi`}` : '';
  return [`Mara ${meant.lines.length - back}${ofBack}, kwenye ${title}:`, ...listOf(meant.lines)].join('\n');
}

/** "Iliyotoka kwenye akaunti", "out of the account", right below its statement */
const THE_ACCOUNT =
  /(?<!\p{L})(?:kwenye|katika|kwa|ya|from|of|in|into)\s+(?:(?:the|this|that|hiyo|hii)\s+)?(?:akaunti|account|statement)(?!\p{L})(?!\s+(?:zote|zetu|ya|za|gani|ipi))/iu;

/**
 * An amount or a word of coming back is enough by itself. Any other name needs the statement to be
 * the last thing spoken of, and a truck isn't enough even then.
 */
const isOpenTo = ({ isSure, isNamed, isOfTruck }: Described, { isSpokenOf }: OpenStatement) =>
  isSure || (isSpokenOf && isNamed && !isOfTruck);

/** "Kimetoka kiasi gani bila ile iliyorudi?": what was to be left out of one side may stand on the other. */
function tellSum(words: string, statement: OpenStatement): string | null {
  if (!ASKS_SUM.test(words)) return null;
  // behind is the whole phrase, to be cut from the question; without is just the thing left out.
  // Both are empty where nothing is excluded.
  const [behind = '', without = ''] = WITHOUT.exec(words) ?? [];
  const all = described(words.replace(behind, ' '), statement.lines);
  const out = without ? described(without, statement.lines) : null;
  // An exclusion that can't be tied to lines gives null, as a sum that ignored it would be wrong.
  if (!all || all.lines.length === 0 || (without && !out?.isNamed)) return null;
  const isOfAccount = statement.isSpokenOf && THE_ACCOUNT.test(words);
  if (!isOfAccount && !isOpenTo(all, statement) && !(out && isOpenTo(out, statement))) return null;
  // Compares by identity, which works because described filters the statement's own line objects
  // and doesn't copy them.
  const left = all.lines.filter((line) => !out?.lines.includes(line));
  // Returns that the first sum couldn't hold, such as money back in when the question is of money
  // out. Those marked isUndone stay out.
  const others = (out?.lines ?? []).filter((line) => !all.lines.includes(line) && line.isReturn && !line.isUndone);
  // Signed, so a return lessens what went out: -352,000 + 40,000 = -312,000, told as 312,000.
  const sum = [...left, ...others].reduce((total, { amount = 0 }) => total + amount, 0);
  const told = summedUp(`Kwenye ${statement.title}`, left);
  return others.length === 0
    ? told
    : [told, ...listOf(others), `Ukiondoa na hiyo iliyorudi: ${money(statement, Math.abs(sum))}.`].join('\n');
}

/** "Kuna cheki imerudi?" */
const IS_THERE = /(?<!\p{L})(?:kuna|ipo|zipo|(?:is|are|was|were) there|any)(?!\p{L})/iu;

function tellWhich(words: string, statement: OpenStatement): string | null {
  const meant = WHICH.test(words) || IS_THERE.test(words) ? described(words, statement.lines) : null;
  // A name or a day isn't enough here, since such broad question words would catch questions meant
  // for others.
  if (!meant?.isSure || meant.lines.length === 0) return null;
  return [`Kwenye ${statement.title}:`, ...listOf(meant.lines)].join('\n');
}

/** Answers a question that describes lines of an account, by what they are: null for any other. */
export function tellOfLinesAsked(words: string, statement: OpenStatement): string | null {
  const isOfOthers = currenciesIn(words).some((each) => each !== statement.currency);
  if (!hasQuestionWord(words) || isOfOthers) return null;
  // The order matters. WHICH also matches "why", so tellWhich, if it came earlier, could answer
  // "why is this amount there twice?" with a bare list.
  const readers = [tellLeftAfter, tellWhyBelow, tellWhyTwice, tellTimes, tellSum, tellWhich];
  for (const tell of readers) {
    const told = tell(words, statement);
    if (told) return told;
  }
  return null;
}
