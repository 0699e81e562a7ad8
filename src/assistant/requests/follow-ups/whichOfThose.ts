import { wrapped } from '@/core/text/wrapped';
import type { Meaning } from '../meanings';
import { findAnswer } from '../question-frame/findAnswer';
import type { ReadRequest } from '../readRequest';
import { restOf, type Step } from '../talkBefore';
import { eachOneAsked, requestsBefore } from './allOfThem';

const RANKS: readonly Meaning[] = ['most', 'least'];
/** "Ipi kubwa?" is one of the rows, and "gari ipi?" any truck. */
const WHICH_DOES = new RegExp(
  wrapped`
    ^\W*(?:(?:na|sasa|basi|and|so)\s+)*(?:kati\s+(?:yao|ya\s+\p{L}+(?:\s+(?:mbili|wawili|mawili|tatu|watatu))?)[\s,]+)?
    (?:(?:ni\s+)?(?:ipi|lipi|yupi)|which(?:\s+ones?)?(?:\s+of\s+(?:them|these|those))?)\s+
    (?!(?:(?:ni|iko|is|was)\s+)?(?:the\s+)?(?:kubwa|ndogo|largest|biggest|smallest|[ywl]a)\b)
  `,
  'iu',
);

/** "Ipi imetumia zaidi?" below the costs of one truck, and then of another, holds these two against each other. */
export const whichOfThose: Step = ({ read, before, asked, subject, saidBefore, isNamed }) => {
  const isRank = (said: Meaning) => RANKS.includes(said);
  if (isNamed || read.periods.length > 0 || !subject.some(isRank) || !WHICH_DOES.test(read.words)) return undefined;
  const requests = [...requestsBefore(before), before];
  const all = eachOneAsked(requests) ?? eachOneAsked(requests.slice(-2));
  if (!all || requests.length < 2) return undefined;
  const isSame = subject.every((said) => isRank(said) || saidBefore.includes(said));
  const says = new Set([...(isSame ? saidBefore : []), ...asked]);
  const whole: ReadRequest = { ...read, ...restOf(before, read), ...all, periods: before.periods, says };
  return findAnswer(whole, 'loosely') ? whole : undefined;
};
