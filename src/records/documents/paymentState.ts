import { wholeWords } from './documentWords';

/** "Umeshindikana", "imekataliwa", "haikufanikiwa", "haukufanyika", "halitoshi", "muda umeisha" */
const FAILED = new RegExp(
  wholeWords(
    'fail(?:ed|ure), declined, rejected, reversed, unsuccessful, cancelled, do not honou?r, timed? ?out, no response, (?:returned|bounced|dishonou?red) cheque, cheque (?:returned|bounced), refer to drawer, try again, could not be (?:processed|completed|sent), insufficient (?:funds|balance), not (?:been )?(?:successful|completed|processed|approved|authori[sz]ed), \\w+(?:shindikana|kataliwa), ha\\w+(?:fanikiwa|fanyika|kamilika|thibitishwa|toshi), cash returned, names? do(?:es)? not (?:agree|match), muda \\w*meisha, jaribu tena',
  ),
  'gi',
);
/** The money came back, which went well. */
const REVERSED = wholeWords(
  '(?:been|was|successfully) (?:reversed|refunded), refund (?:processed|completed|successful), (?:returned|credited back) to your, returned by, [uiz]\\w*me(?:rejeshwa|rudishwa|batilishwa)',
);
/** Alone on a line of a card's slip. */
const TAKEN_BACK =
  /^\W*(?:void|refund|reversal)(?:\s+(?:of\s+)?(?:sale|transaction|purchase))?\W*(?:$|(?:tzs|tshs?|usd)\W*\d)/im;
const WAITING = wholeWords(
  [
    'instructed (?:our|the|my) bank to [a-z]+, is being processed, pre-?authori[sz]ation',
    'anaomba, anakuomba, is requesting, \\w*shughulikiwa, (?:payment|transaction|transfer)\\W+(?:is )?(?:pending|processing|being processed)',
    // Screens on which somebody has still to confirm
    '(?:are|is) about to, unakaribia ku\\w+, (?:enter|ingiza) (?:your |namba ya )?(?:pin|siri), (?:review|confirm) (?:payment|transfer|transaction)',
    'before (?:you )?confirm(?:ing)?, kabla ya ku(?:thibitisha|tuma)',
    '(?:scheduled|future) payments?, scheduled (?:for|on), payment\\W+scheduled, (?:will|to) be sent on, itatumwa',
    '(?:awaiting|waiting for|pending|inasubiri) (?:\\w+ )?(?:\\w+ )?\\w*(?:approval|authori[sz]ation|confirmation|execution|signature|idhini|uthibitisho)',
    '(?:payment|transfer|transaction) initiated, status\\W+(?:pending|queued|submitted|initiated|processing|in progress)(?! payment)',
  ].join(','),
);
const SUCCEEDED = wholeWords('success(?:ful|fully)?, confirmed, completed, approved, imethibitishwa, \\w+fanikiwa');

/** "Processed 41, failed 0" */
const NONE_FAILED = /\b(?:failed|rejected)\W{1,4}0\b/gi;

/** `unclear` where a paper says both. */
export type PaymentState = 'failed' | 'waiting' | 'unclear';

/** What a paper says of a payment that didn't take place, or not yet; nothing for any other. */
export function paymentStateIn(paper: string): PaymentState | undefined {
  const text = paper.replace(NONE_FAILED, ' ');
  if (REVERSED.test(text) || TAKEN_BACK.test(text)) return 'failed';
  const rest = text.replace(FAILED, ' ');
  if (rest === text) return WAITING.test(text) ? 'waiting' : undefined;
  return SUCCEEDED.test(rest) ? 'unclear' : 'failed';
}
