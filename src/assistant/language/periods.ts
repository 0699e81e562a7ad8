import { createExactPhraseRegex, createPhraseRegex } from './phrases';

const PERIODS =
  'leo, jana, juzi, today, yesterday, wiki, wiki hii, wiki iliyopita, mwezi, mwezi huu, mwezi uliopita, mwaka, mwaka huu, ' +
  'mwaka uliopita, this week, last week, this month, last month, this year, last year';

export const PERIOD_PHRASE = createPhraseRegex(PERIODS);
export const ONLY_PERIOD_PHRASE = createExactPhraseRegex(PERIODS);

/** Matches periods, such as "jana" (yesterday), in requests for a list that contains all days. */
export const LIMITED_PERIOD_PHRASE =
  /\b(?:jana|yesterday|(?:za|ya) leo|(?<!kila )(?:wiki|mwezi|mwaka)|week|month|year)\b/i;
