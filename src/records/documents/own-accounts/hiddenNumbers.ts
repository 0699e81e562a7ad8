import { wrapped } from '@/core/text/wrapped';

/** What a paper shows of a number */
export interface HiddenNumber {
  readonly from: number;
  readonly to: number;
  /** Is it called an account? */
  readonly isLabelled: boolean;
  readonly head: string;
  readonly end: string;
}

const ACCOUNT = wrapped`
  \b(?:a\/?i?c|acc(?:oun)?t|acct|akaunti|account|(?:from|kutoka)(?=\W+\d{4}\b))\b[\s:.]*(?:(?:no|yako|yetu)\.?\s*)?
`;
/** "***", " -6980", whatever a photo sees in the stars, "...", "ending with", "inayoishia na", "(last 4 digits" */
const HIDES = wrapped`
  (?:
    [*x•¥+%#]{3,}|#|\.{3}|…|(?<=\s)(?:-{1,3}|\()(?=\d{4}(?!\d))|
    \(?(?:ending|ends|[a-z]{1,4}nayoishia|[a-z]{1,3}liyoishia|(?:tarakimu za )?mwisho|last (?:4|four)(?: digits)?)
    (?:\s+(?:with|in|is|na|ni|kwa))*[\s:.*]*
  )
`;
const HIDDEN = new RegExp(
  String.raw`(?<label>${ACCOUNT})?(?<![\d,.])(?<head>\d{0,5})\s?${HIDES}\s?(?<end>\d{3,4})(?![\d,.]*\d)`,
  'giu',
);

/** "Your A/C ***6980", "0661****980", "akaunti yako inayoishia na 6980": the numbers of which a paper hides the middle, or all but the end. */
export function hiddenNumbersIn(text: string): readonly HiddenNumber[] {
  return [...text.matchAll(HIDDEN)].map(({ 0: hidden, index, groups: { label = '', head = '', end = '' } = {} }) => ({
    from: index + label.length,
    to: index + hidden.length,
    isLabelled: label !== '',
    head,
    end,
  }));
}
