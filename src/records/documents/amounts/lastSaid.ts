import { wrapped } from '@/core/text/wrapped';

import { withoutAsides } from './explainedAside';
import { figuresIn } from './printedFigures';

/** "Samahani, nimerekebisha, ni 2,400,000", "ni 850,000 sio 800,000": what somebody writes holds until it is put right. */
const PUT_RIGHT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}*(?:rekebish|sahihish)a|nimekosea|corrected(?: it)?|correction|my mistake|
      (?:changed|revised|amended|reduced) to|imebadilika(?: kuwa)?
    )(?!\p{L})[^\d]{0,40}(?=\d{1,3}(?:,\d{3})+)|(?<![\d,])(?=\d{1,3}(?:,\d{3})+\W{1,3}(?:sio|siyo|si|not)\s+\d)
  `,
  'giu',
);
/** "USD 3,900 as before", "no, we agreed 3,700 for this one", "6,600 is the last price", "agreed, 6,600" */
const AGREED =
  /(?<!\p{L})(?:we (?:had )?agreed(?!\p{L})[^\d]{0,20}|tuli?(?:me)?kubaliana(?!\p{L})[^\d]{0,20}|agreed\W{1,3})(?=(\d{1,3}(?:,\d{3})+)(?!\d))/giu;

/** Where the last price was agreed on that is still to be billed: both say it. */
function agreedIn(text: string): readonly RegExpMatchArray[] {
  return [...text.matchAll(AGREED)].filter(([, price = '']) => figuresSaid(text, price) > 1);
}

const figuresSaid = (text: string, figure: string) =>
  (text.match(new RegExp(`(?<![\\d,])${figure}(?![\\d,])`, 'g')) ?? []).length;
const DENIED = /(?<!\p{L})(?:sio|siyo|si|not)\s+\d{1,3}(?:,\d{3})+/giu;

/** "On Sat, 17 Oct 2026 HARBO LOGISTICS wrote:" What stands below it is the mail that was answered. */
const EARLIER_MAIL = /^\W*(?:on|tarehe)\b[^\n]{8,90}\b(?:wrote|aliandika)\s*:[\s\S]*/im;

function withoutEarlierMail(text: string): string {
  const own = text.replace(EARLIER_MAIL, '');
  return own !== text && figuresIn(own).some(({ currency }) => currency) ? own : text;
}

/** What still holds of a message or a mail: without the one that it answers, and from the last amount that was put right. */
export function lastSaidIn(printed: string, { isBill }: { readonly isBill?: boolean }) {
  const own = withoutAsides(withoutEarlierMail(printed));
  const putRight = [...own.matchAll(PUT_RIGHT), ...(isBill ? agreedIn(own) : [])].at(-1);
  return {
    text: putRight ? own.slice(putRight.index).replace(DENIED, ' ') : own,
    isPutRight: putRight !== undefined,
  };
}
