import { wholeWords } from './documentWords';

/** Somebody has the money (`done`), has it no more (`back`) or never got it (`failed`), or it is still to be sent. */
type PaymentStep = 'done' | 'back' | 'failed' | 'waiting';

const CARRIED_OUT =
  'successful(?:ly)?|success|completed?|approved|authori[sz]ed|executed|processed|settled|posted|sent';
const APPROVAL =
  '(?:(?:approv|authori[sz]|confirm|verif|releas)\\w*|signature|signatory|checker|execution|processing|review|idhini|uthibitisho|sahihi|saini|ku(?:idhini|thibiti)shwa)';
/** "Muamala", "malipo", "hundi" and "pesa" agree with their verbs. */
const IT = '(?:u|i|ya|li|zi)';
const CARRIED_OUT_SW = '(?:ka)?(?:kamilika|fanikiwa|fanyika|idhinishwa|thibitishwa|tumwa|chakatwa)';

/** What the first have heard is nothing for those below: "not completed" says "completed", too. */
const STEPS: readonly (readonly [PaymentStep, RegExp])[] = [
  said(
    'waiting',
    `not yet (?:been )?(?:${CARRIED_OUT}), (?:is|are|has|have) yet to be, ha${IT}ja(?!fanikiwa)${CARRIED_OUT_SW}`,
  ),
  said(
    'failed',
    `(?:not|n't) (?:been |be )?(?:${CARRIED_OUT}), unsuccessful, ha${IT}(?:ja|ku)?${CARRIED_OUT_SW}, cash returned`,
  ),
  said(
    'back',
    `(?:been|was|were|successfully|transaction|payment|transfer) (?:reversed|refunded|returned|recalled), refund (?:processed|completed|successful), (?:returned|credited back) to your, returned by (?:[a-z]+ )?(?:[a-z]+ )?bank, returned (?:transfer|payment|funds?), ${IT}(?:me|li)(?:rejeshwa|rudishwa|batilishwa), umerudishiwa`,
  ),
  said(
    'failed',
    'partially (?:processed|completed|successful), fail(?:ed|ure), declined, rejected, reversed, cancell?ed, do not honou?r, timed? ?out, no response, (?:returned|bounced|dishonou?red|unpaid) cheque, cheque (?:returned|bounced|unpaid), payment stopped, (?:payment|transaction|transfer|request) expired, refer to drawer, try again, insufficient (?:funds|balance), names? do(?:es)? not (?:agree|match), \\w+(?:shindikana|kataliwa|ghairiwa|sitishwa), ha\\w+toshi, muda \\w*meisha, jaribu tena',
  ),
  said(
    'waiting',
    `(?:awaiting|waiting for|pending|\\w*nasubiri|subject to|sent for|submitted for|needs|requires) (?:[\\w']+ )?(?:[\\w']+ )?${APPROVAL}, partially (?:approved|authori[sz]ed)`,
  ),
  said(
    'waiting',
    '(?:payment|transaction|transfer|instruction|it) (?:will|shall|is to) be (?:sent|executed|processed|debited|made), we will (?:send|execute|process|make) (?:this|the|your) (?:payment|transfer), to be (?:sent|executed|processed|debited) (?:on|at), scheduled (?:for|on), (?:scheduled|future|future dated) (?:payment|transfer)s?, (?:payment|transaction|transfer)\\W+(?:is )?(?:scheduled|pending(?! payment)|processing|queued|initiated|on hold|being processed), is being processed, instructed (?:our|the|my) bank to [a-z]+, pre-?authori[sz]ation',
  ),
  // Screens on which somebody has still to confirm, and whoever asks for money
  said(
    'waiting',
    `(?:are|is) about to, unakaribia ku\\w+, (?:enter|ingiza) (?:your |namba ya )?(?:pin|siri), (?:review|confirm) (?:payment|transfer|transaction), before (?:you )?confirm(?:ing)?, kabla ya ku(?:thibitisha|tuma), anaomba, anakuomba, is requesting, (?:ombi|maombi|your request|your instruction) [^.]*(?:(?:li|ya)mepokelewa|received|submitted|registered), \\w*shughulikiwa, ${IT}ta${CARRIED_OUT_SW}, ${IT}mepangwa`,
  ),
  said('done', `${CARRIED_OUT}, confirmed, imethibitishwa, \\w+(?:fanikiwa|kamilika)`),
];

function said(step: PaymentStep, phrases: string): readonly [PaymentStep, RegExp] {
  return [step, new RegExp(wholeWords(phrases), 'gi')];
}

/** Terms and advice tell of nothing that took place: "If this transfer fails …" */
const IN_CONDITION = /\b(?:if|unless|in case|should|once|when|kama|endapo|ikiwa|iwapo|pindi)\b[^.\n]*$/i;

const blanked = (words: string) => words.replace(/[^\n]/g, ' ');

/** Each step that a text tells of, with the place where it does so first. */
function stepsIn(text: string): ReadonlyMap<PaymentStep, number> {
  const steps = new Map<PaymentStep, number>();
  let rest = text;
  for (const [step, phrases] of STEPS) {
    for (const { 0: phrase, index } of rest.matchAll(phrases)) {
      if (!steps.has(step) && !IN_CONDITION.test(text.slice(0, index))) steps.set(step, index);
      rest = rest.slice(0, index) + blanked(phrase) + rest.slice(index + phrase.length);
    }
  }
  return steps;
}

/** "Status: …", "Hali ya muamala …", "Second approver …": what stands there is said of the payment, in any words. */
const STATUS =
  /^[^\n:]{0,24}?\b(?:status|hali|(?:second|2nd|next|final) (?:approv|authori[sz]|signat)\w+|checker)\b(?: (?:ya|of) \w+)?[ \t]*[:\-–|]?[ \t]*\n?(.+)$/gim;
const STILL_OPEN =
  /^\W*(?:pending|queued|submitted|initiated|processing|in progress|scheduled|on hold|held|draft|awaiting|waiting|not yet|bado|future|\w*nasubiri)\b(?! payment)/i;
/** Alone on a line, as a stamp or on a card's slip */
const STAMPED_BACK =
  /^\W*(?:void|refund|reversal)(?:\s+(?:of\s+)?(?:sale|transaction|purchase|payment|advice|notice))?\W*(?:$|(?:tzs|tshs?|usd)\W*\d)/im;
const STAMPED_OPEN = /^\W*(?:pending|scheduled|queued|on hold|in progress|processing|draft|\w*nasubiri)\W*$/im;
/** "1 of 2 approvals", "Sahihi 1/2" */
const PARTLY_APPROVED = new RegExp(
  `\\b(?:0 ?(?:of|/|kati ya) ?\\d|1 ?(?:of|/|kati ya) ?[2-9])\\b[^\\n\\d]*${APPROVAL}|${APPROVAL}\\W+(?:0 ?(?:of|/|kati ya) ?\\d|1 ?(?:of|/|kati ya) ?[2-9])\\b(?!/)`,
  'i',
);

/** "Processed 41, failed 0" */
const NONE_FAILED = /\b(?:failed|rejected|pending)\W{1,4}0\b/gi;

/** `unclear` where a paper says both that a payment was made and that it failed. */
export interface SaidOfPayment {
  readonly is: 'back' | 'failed' | 'waiting' | 'unclear';
  /** The line that says so */
  readonly says: string;
}

function lineAt(text: string, at: number): string {
  const start = text.lastIndexOf('\n', at - 1) + 1;
  return (text.slice(start).split('\n')[0] ?? '').replace(/\s+/g, ' ').trim();
}

/** What a paper says of a payment that didn't take place, or not yet; nothing for any other. */
export function paymentStateIn(paper: string): SaidOfPayment | undefined {
  const text = paper.replace(NONE_FAILED, blanked);
  const told = (is: SaidOfPayment['is'], at: number) => ({ is, says: lineAt(paper, at) });
  const steps = stepsIn(text);
  const back = steps.get('back') ?? text.search(STAMPED_BACK);
  if (back >= 0) return told('back', back);
  const open = [STAMPED_OPEN, PARTLY_APPROVED].map((sign) => text.search(sign)).find((at) => at >= 0);
  if (open !== undefined) return told('waiting', open);
  for (const { 0: line, 1: value = '', index } of text.matchAll(STATUS)) {
    const ofStatus = stepsIn(`payment ${value}`);
    const is = ofStatus.has('back')
      ? 'back'
      : STILL_OPEN.test(value) || ofStatus.has('waiting')
        ? 'waiting'
        : undefined;
    if (is) return told(is, index + line.length - value.length);
    if (ofStatus.has('done') && !ofStatus.has('failed')) return undefined;
  }
  const [failed, waiting] = [steps.get('failed'), steps.get('waiting')];
  if (failed !== undefined) return told(steps.has('done') ? 'unclear' : 'failed', failed);
  return waiting === undefined ? undefined : told('waiting', waiting);
}
