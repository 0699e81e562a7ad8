import { anywhere, wholly } from './phrases';

const PERIODS =
  'leo, jana, juzi, today, yesterday, wiki, wiki hii, wiki iliyopita, mwezi, mwezi huu, mwezi uliopita, mwaka, mwaka huu, ' +
  'mwaka uliopita, this week, last week, this month, last month, this year, last year';

export const PERIOD = anywhere(PERIODS);
export const ONLY_PERIOD = wholly(PERIODS);

/** Matches periods, such as "jana" (yesterday), in requests for a list that contains all days. */
export const SOME_DAYS = /\b(?:jana|yesterday|(?:za|ya) leo|(?<!kila )(?:wiki|mwezi|mwaka)|week|month|year)\b/i;
