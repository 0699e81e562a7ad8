import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { NAMES_KIND } from '../followUp';
import { AMONG_THEM, asksSum, NO_SUBJECT, type Step, SUM } from '../talkBefore';
import { eachOneAsked, requestsBefore } from './allOfThem';

/** "Hizo gari", "those trucks": of what one truck has, "hizo" says something else. */
const THOSE_TRUCKS =
  /\b(?:hizo|hizi|hayo|haya|those|these)\s+(?:ma)?(?:gari|lori|trucks)\b|\b(?:ma)?(?:gari|lori)\s+(?:hizo|hizi|hayo|haya)\b/i;
const THOSE = /\b(?:hizo|hizi|zile|those|these|hapo|the (?:unpaid|paid|open) ones)\b/i;
const FEWEST = 2;
const MOST = 3;

/**
 * "Yupi kati yao anaenda Mwanza?" after one truck and another, "zile ambazo hazijalipwa nijumlishie" after three invoices:
 * who speaks of several means all that were asked for one by one.
 */
export const thoseAskedOneByOne: Step = ({ read, before, asked, saidBefore }) => {
  const isOfPlace = read.names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));
  if (!isOfPlace || read.plates.length + read.numbers.length > 0) return undefined;
  const all = [...requestsBefore(before), before];
  for (let count = MOST; count >= FEWEST; count -= 1) {
    const those = all.length >= count ? eachOneAsked(all.slice(-count)) : null;
    if (!those || those.names.length > 0) continue;
    const areMeant = AMONG_THEM.test(read.words) || (those.plates.length > 0 ? THOSE_TRUCKS : THOSE).test(read.words);
    if (!areMeant) return undefined;
    const own = asked.every((said) => NO_SUBJECT.includes(said)) ? [...saidBefore, ...asked] : asked;
    // Of several, "unpaid" chooses, and doesn't ask how one stands.
    const says = [...own, 'which' as const];
    const periods = read.periods.length > 0 ? read.periods : before.periods;
    return { ...read, ...those, names: read.names, periods, says: new Set(says), pointsBack: false };
  }
  return undefined;
};

const OF_SEVERAL = /(?<!\p{L})(?:[yz]ao|[yz]ote|hizo|hizi|all|these|those|them)(?!\p{L})/iu;

/** "Jumla yao?" after one invoice and then another, whatever was asked of each */
const sumOfInvoices: Step = ({ read, before, saidBefore }) => {
  const all = [...requestsBefore(before), before];
  const first = all.findLastIndex(({ numbers }) => numbers.length !== 1) + 1;
  const those = OF_SEVERAL.test(read.words) && all.length - first >= FEWEST ? eachOneAsked(all.slice(first)) : null;
  return those
    ? { ...read, ...those, says: new Set([...saidBefore, 'amount']), periods: [], pointsBack: false }
    : undefined;
};

/** "Jumla yao?" after one firm and then another */
const THEIR_SUM = /^\W*(?:na\s+)?(?:jumla|total)\s+(?:yao|zao|of both)(?:\s+(?:ni\s+)?(?:\w*ngapi|kiasi gani))?\W*$/i;

/** "So total usd?" after one account and then another: what a single line tells needs no adding up. */
export const sumOfOneByOne: Step = (talk) => {
  const { read, before, saidBefore } = talk;
  if (!asksSum(talk) || !SUM.test(read.words)) return undefined;
  if (before.numbers.length === 1) return sumOfInvoices(talk);
  if (before.shown?.lines.length !== 1 && !THEIR_SUM.test(read.words)) return undefined;
  const all = [...requestsBefore(before), before];
  const subjectOf = ({ says }: { readonly says: readonly string[] }) =>
    says.filter((said) => ![...NO_SUBJECT, ...NAMES_KIND].some((each) => each === said)).join();
  const first = all.findLastIndex((one) => subjectOf(one) !== subjectOf(before)) + 1;
  const those = all.length - first >= FEWEST ? eachOneAsked(all.slice(first)) : null;
  return those ? { ...read, ...those, says: new Set([...saidBefore, 'amount']), periods: before.periods } : undefined;
};
