import { MONTHS } from '@/assistant/reading/amounts-days/readReplyDate';
import { wrapped } from '@/core/text/wrapped';
import { type Found, isMonth, monthOf, type Period, type PeriodForm } from './calendarPeriods';

const MONTH_STARTS = ['ja', 'f', 'ma[rc]', 'ap', 'm[ae][yi]', 'jun', 'jul', 'a[ug]', 's', 'o', 'n', 'd'];
/** "Mwezi wa tisa", from January to December. */
const COUNTED_MONTHS = ['kwanza', 'pili', 'tatu', 'nne', 'tano', 'sita', 'saba', 'nane', 'tisa', 'kumi'].concat(
  'kumi na moja',
  'kumi na mbili',
);
const numberOfMonth = (name: string) =>
  Number(name) ||
  COUNTED_MONTHS.indexOf(name.toLowerCase().replace(/\s+/g, ' ')) + 1 ||
  MONTH_STARTS.findIndex((start) => new RegExp(`^${start}`, 'i').test(name)) + 1;

/** "Novemba" is the last one that has begun. */
export function namedMonth([, name = '', ofYear]: Found, today: string): Period {
  const month = numberOfMonth(name);
  const year = Number(today.slice(0, 4));
  return monthOf(Number(ofYear) || (month > Number(today.slice(5, 7)) ? year - 1 : year), month);
}

/** Only where no day or range holds it, too. */
export const MONTHS_ALONE: readonly PeriodForm[] = [
  // "Mwisho wa Septemba"
  [
    new RegExp(
      String.raw`\b(?:mwisho(?:ni)?\s+[wm]a|end\s+of)\s+(?:mwezi\s+(?:wa\s+)?)?(${MONTHS})\b(?:\s+(20\d\d)\b)?`,
      'gi',
    ),
    (found, today) => {
      const { to } = namedMonth(found, today);
      return { from: to, to, name: to };
    },
  ],
  // "Mwezi wa tisa na wa kumi"
  [
    new RegExp(
      String.raw`(?<=\bmwezi\s+wa\s+\w+\s+(?:na|and|au|or|ama)\s+)(?:mwezi\s+)?wa\s+(${COUNTED_MONTHS.toReversed().join('|')})\b`,
      'gi',
    ),
    namedMonth,
  ],
  // "Mwezi huu wa 12" says it twice.
  [
    new RegExp(
      String.raw`(?<=\bmwezi\s+(?:huu|uliopita)\s+)wa\s+(${COUNTED_MONTHS.toReversed().join('|')}|1[0-2]|[1-9])\b`,
      'gi',
    ),
    namedMonth,
  ],
  // "Mwezi wa tisa vs huu wa kumi", "mwezi wa 9 kiasi gani na wa 10 kiasi gani"
  [
    new RegExp(
      wrapped`
        (?<=\bmwezi\s+(?:wa\s+)?\w+\b.*\b(?:na|and|au|or|vs\.?|versus|kuliko)\s+)(?:huu\s+|ule\s+)?wa\s+
        (sita|saba|nane|tisa|kumi(?:\s+na\s+(?:moja|mbili))?|1[0-2]|[1-9])\b
      `,
      'gi',
    ),
    namedMonth,
  ],
  [new RegExp(String.raw`\bmwezi\s+wa\s+(${COUNTED_MONTHS.toReversed().join('|')})\b`, 'gi'), namedMonth],
  [/\b(?:mwezi|month)\s+(?:wa\s+)?(1[0-2]|[1-9])\b(?:\s+(20\d\d)\b)?/gi, namedMonth],
  // "May I see …" and "we may get …" name no month.
  [
    new RegExp(
      String.raw`\b(?:mwezi\s+(?:wa\s+)?)?(?!may\s+(?:i|we)\b|(?<=\b(?:i|we|you|they|he|she|it|there)\s+)may\b)(${MONTHS})\b(?:\s+(20\d\d)\b)?`,
      'gi',
    ),
    namedMonth,
  ],
];

/** "Wa pili" is rather the second of a list. */
const ONLY_COUNTED =
  /^(\W*(?:(?:na|and|je|vipi)\s+)?(?:ule\s+)?)(?=wa\s+(?:sita|saba|nane|tisa|kumi(?:\s+na\s+(?:moja|mbili))?|1[0-2]|[6-9])(?:\s+je)?\W*$)/i;

/** "Wa tisa?" below the figures of August is September. */
export function withMonthNamed(words: string, asked: readonly Period[]): string {
  return asked.some(isMonth) ? words.replace(ONLY_COUNTED, '$1mwezi ') : words;
}
