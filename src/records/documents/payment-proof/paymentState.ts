import { wrapped } from '@/core/text/wrapped';
import { payoutRows } from '@/records/documents/payment-lists/payoutRows';
import { withoutMenus } from '@/records/documents/payment-lists/screenMenus';
import { wholeWords } from '@/records/documents/wholeWords';
import { withNothingPaid } from './paidNothing';

/**
 * Somebody has the money (`done`), has it no more (`back`) or never got it (`failed`), or it is still to be sent. `undone`
 * leaves open which of both: "Funds have not been sent".
 */
type PaymentStep = 'done' | 'back' | 'failed' | 'waiting' | 'undone';

const CARRIED_OUT_BY_BANK = 'completed?|approved|authori[sz]ed|executed|processed|settled|posted|sent|released|debited';
const CARRIED_OUT = `successful(?:ly)?|success|${CARRIED_OUT_BY_BANK}`;
const APPROVAL =
  '(?:(?:approv|authori[sz]|confirm|verif|releas)\\w*|signature|signatory|checker|execution|processing|review|signed|idhini|uthibitisho|sahihi|saini|ku(?:idhini|thibiti)shwa)';
/** "Muamala", "malipo", "hundi" and "pesa" agree with their verbs. */
const IT = '(?:u|i|ya|li|zi)';
/** "Hujafanikiwa", "hatukufanikiwa": a message may say it of whoever has sent the money. */
const NOBODY_HAS = `(?:(?:si|hu)(?:ja|ku)|ha(?:${IT}|tu|m|wa)?(?:ja|ku)?)`;
const CARRIED_OUT_SW = '(?:ka)?(?:kamilika|fanikiwa|fanyika|idhinishwa|thibitishwa|tumwa|chakatwa)';

/** What the first have heard is nothing for those below: "not completed" says "completed", too. */
const STEPS: readonly (readonly [PaymentStep, RegExp])[] = [
  said(
    'waiting',
    `not yet (?:been )?(?:${CARRIED_OUT}), (?:not|n't) (?:yet )?(?:been )?confirmed, (?:is|are|has|have) yet to be, ha${IT}ja(?!fanikiwa)${CARRIED_OUT_SW}`,
  ),
  said('undone', `(?:not|n't) (?:been |be )?(?:${CARRIED_OUT_BY_BANK})`),
  said(
    'failed',
    `(?:not|n't) (?:been |be )?(?:${CARRIED_OUT}), unsuccessful, ${NOBODY_HAS}${CARRIED_OUT_SW}, cash returned, (?:unable to|could ?n[o']t|cannot) (?:be )?(?:process|complete|execute|send|transfer|perform|make)(?:ed)?, (?:do|did|does)(?: not|n't) have enough, hu(?:na|kuwa na) (?:salio|pesa|fedha) [lyz]a kutosha`,
  ),
  said(
    'back',
    `(?:been|was|were|successfully|transaction|payment|transfer) (?:reversed|refunded|returned|recalled), refund (?:processed|completed|successful), (?:returned|credited back) to your, returned by (?:[a-z]+ )?(?:[a-z]+ )?bank, returned (?:transfer|payment|funds?), ${IT}?(?:me|li)(?:rejeshwa|rudishwa|batilishwa), umerudishiwa`,
  ),
  said(
    'failed',
    'fail(?:ed|ure), declined, rejected, reversed, cancell?ed, do not honou?r, timed? ?out, no response, (?:returned|bounced|dishonou?red|unpaid) cheque, cheque (?:returned|bounced|unpaid), payment stopped, (?:payment|transaction|transfer|request) expired, refer to drawer, try again, insufficient (?:funds|balance), names? do(?:es)? not (?:agree|match), \\w+(?:shindikana|kataliwa|ghairiwa|sitishwa), ha\\w+toshi, muda \\w*meisha, jaribu tena',
  ),
  said(
    'waiting',
    `(?:awaiting|waiting for|pending|\\w*nasubiri|subject to|sent for|submitted for|needs|requires) (?!no |any )(?:[\\w']+ )?(?:[\\w']+ )?${APPROVAL}, partially (?:approved|authori[sz]ed)`,
  ),
  said(
    'waiting',
    '(?:payment|transaction|transfer|instruction|it) (?:will|shall|is to) be (?:sent|executed|processed|debited|made), we will (?:send|execute|process|make) (?:this|the|your) (?:payment|transfer), (?:to|will) be (?:sent|executed|processed|debited|paid) (?:on|at), scheduled (?:for|on), (?:scheduled|future|future dated) (?:payment|transfer)s?, (?:payment|transaction|transfer)\\W+(?:is )?(?:scheduled|pending(?! payment)|processing|queued|initiated|on hold|being processed), is being (?:processed|arranged|prepared), instructed (?:our|the|my) bank to [a-z]+, pre-?authori[sz]ation',
  ),
  // Screens on which somebody has still to confirm, and whoever asks for money
  said(
    'waiting',
    `(?:are|is) about to, unakaribia ku\\w+, (?:enter|ingiza) (?:your |namba ya )?(?:pin|siri), (?:review|confirm) (?:payment|transfer|transaction), before (?:you )?confirm(?:ing)?, kabla ya ku(?:thibitisha|tuma), anaomba, anakuomba, is requesting, (?:ombi|maombi|your request|your instruction) [^.]*(?:(?:li|ya)mepokelewa|received|submitted|registered), \\w*shughulikiwa, ${IT}ta${CARRIED_OUT_SW}, ${IT}mepangwa, ${IT}meanzishwa`,
  ),
  // Only the handing in went well.
  said(
    'waiting',
    '(?:request|instruction|transfer|payment|order|batch|file)s? (?:\\w+ )?(?:\\w+ )?(?:submitted|initiated|scheduled|created|registered|captured|saved|queued|uploaded|lodged)(?: successfully)?, successfully (?:submitted|initiated|scheduled|created|registered|captured|saved|queued|uploaded|lodged)',
  ),
  said(
    'done',
    `${CARRIED_OUT}, payment (?:paid|umelipa|imelipwa|yamelipwa), confirmed, imethibitishwa, ${IT}meidhinishwa, \\w+(?:fanikiwa|kamilika)`,
  ),
];

function said(step: PaymentStep, phrases: string): readonly [PaymentStep, RegExp] {
  return [step, new RegExp(wholeWords(phrases), 'gi')];
}

/** "If this transfer fails …", "after approver 2 has confirmed" tell of nothing that took place. */
const IN_CONDITION =
  /\b(?:if|unless|in case|should|once|when|until|kama|endapo|ikiwa|iwapo|pindi|(?:after|baada ya) (?:[\w']+ ){0,2}(?:approver|authori[sz]er|signatory|checker|muidhinishaji))\b[^.\n]*$|\b(?:will|shall|may|can|must|to) (?:not )?be $/i;

/** "Utakapokamilika", "ukishindikana": so a verb itself says "when" and "if". */
const SAYS_IF = /^(?:ni|tu|[uaiwylzm][aiw]?)(?:ki|sipo|napo|takapo)/i;

const blanked = (words: string) => words.replace(/[^\n]/g, ' ');

/**
 * What a word is worth by its place: what a paper advises or says of payments in general is heard where nothing else
 * speaks, and above what it `tells` stand its status line, a dated stamp, and money that was booked.
 */
const WORTH = { advice: 1, told: 2, stated: 3 } as const;

interface Telling {
  readonly step: PaymentStep;
  readonly at: number;
  readonly worth: number;
}

/** "Hakiki jina kabla ya kutuma", "Failed payments are returned within 24 hours" */
const ADVICE = new RegExp(
  wrapped`
    \b(?:
      hakiki(?:sha)?|angalia|ingiza|kabla|enter|review|confirm|before|kumbuka|kamwe|usi[a-z]{3,}|check|verify|
      ensure|make sure|keep|never|always|any|all|every|kila|yoyote|may|can|must|should|payments|transactions|
      transfers|orders|cheques|instructions|refunds|reversals|forms|goods|miamala|malipo (?:yaliyo|yote|yoyote)\w*
    )\b
  `,
  'i',
);
/** "Rejected payments are listed", "Miamala iliyoshindikana hurejeshwa": so it is with all of them, and says nothing of this one. */
const OF_ANY =
  /(?<!\byour[^.\n]*)\b(?:payments|transactions|transfers|orders|cheques|instructions|refunds)\b[^.\n]*\bare\b|\bmiamala\b[^.\n]*\bhu[a-z]+(?:w|sh)a\b/i;
/** A message breaks its lines anywhere, but goes on in small letters. */
const SENTENCES = /[.!?](?:\s|$)|\n\s*(?=[A-Z\d\n])/;
const LONGEST_SENTENCE = 300;

/** Each step that a text tells of, with the places where it does so. */
function stepsIn(text: string): readonly Telling[] {
  const steps: Telling[] = [];
  let rest = text;
  for (const [step, phrases] of STEPS) {
    for (const { 0: phrase, index } of rest.matchAll(phrases)) {
      const end = index + phrase.length;
      const before = text.slice(Math.max(0, index - LONGEST_SENTENCE), index);
      const [behind = ''] = text.slice(end, end + LONGEST_SENTENCE).split(SENTENCES);
      const sentence = `${before.split(SENTENCES).at(-1)}${phrase}${behind}`;
      const isAdvice = ADVICE.test(sentence);
      if (!IN_CONDITION.test(before) && !SAYS_IF.test(phrase) && !OF_ANY.test(sentence))
        steps.push({ step, at: index, worth: isAdvice ? WORTH.advice : WORTH.told });
      rest = rest.slice(0, index) + blanked(phrase) + rest.slice(end);
    }
  }
  return steps;
}

/** "Status: …", "Hali ya muamala …", "Second approver …": what stands there is said of the payment, in any words. */
const STATUS = new RegExp(
  wrapped`
    ^[^\n:]{0,24}?\b
    (?:status|state|hali|result|matokeo|(?:second|2nd|next|final) (?:approv|authori[sz]|signat)\w+|checker)\b
    (?: (?:ya|of) \w+)?[ \t]*[:\-–|]?[ \t]*\n?(.+)$
  `,
  'gim',
);
const STILL_OPEN =
  /^\W*(?:pending|queued|submitted|initiated|processing|in progress|scheduled|on hold|held|draft|awaiting|waiting|not yet|bado|future|\w*nasubiri)\b(?! payment)/i;

/** The sentence behind its label: "Status: PROCESSED. This advice needs no signature" */
function statedIn(text: string): readonly Telling[] {
  return [...text.matchAll(STATUS)].flatMap(({ 0: line, 1: behind = '', index }) => {
    const [value = ''] = behind.split(/[.;](?:\s|$)/);
    const at = index + line.length - behind.length;
    const steps = STILL_OPEN.test(value) ? [{ step: 'waiting' as const }] : stepsIn(`payment ${value}`);
    return steps.map(({ step }) => ({ step, at, worth: WORTH.stated }));
  });
}

/** "1 of 2 approvals", "Sahihi 1/2" */
const PARTLY_APPROVED = new RegExp(
  `\\b(?:0 ?(?:of|/|kati ya) ?\\d|1 ?(?:of|/|kati ya) ?[2-9])\\b[^\\n\\d]*${APPROVAL}|${APPROVAL}\\W+(?:0 ?(?:of|/|kati ya) ?\\d|1 ?(?:of|/|kati ya) ?[2-9])\\b(?!/)`,
  'i',
);
/** Alone on a line, as a stamp or on a card's slip */
const STAMPS: readonly (readonly [PaymentStep, RegExp])[] = [
  [
    'back',
    new RegExp(
      wrapped`
        ^\W*(?:void|refund(?:ed)?|reversal|reversed|returned|recalled|(?:i|ya|u)me(?:rejeshwa|rudishwa))
        (?:\s+(?:of\s+)?(?:sale|transaction|purchase|payment|advice|notice))?\W*
        (?:$|\d{1,2}[\s./-]|(?:tzs|tshs?|usd)\W*\d)
      `,
      'im',
    ),
  ],
  ['waiting', /^\W*(?:pending|scheduled|queued|on hold|in progress|processing|draft|\w*nasubiri)\W*$/im],
  ['waiting', PARTLY_APPROVED],
  // "PROCESSED 16 OCT 2026", "PROCESSED 16OCT26", "Paid on Tuesday 20 October 2026"
  [
    'done',
    /^\W*(?:processed|executed|posted|settled|completed|paid|imelipwa)\b\W*(?:on\W+)?(?:[a-z]{3,9}day\W+)?\d{1,2}(?:[ ./-]+(?:\d{1,2}\b|[a-z]{3})|[a-z]{3}\d)/im,
  ],
  // Alone, or with its teller, as a bank stamps it
  ['done', /^\W*(?:PROCESSED|EXECUTED)(?:\W+T[O\d]\d)?\W*$/m],
  // "Signature 2: PROCESSED 28DEC26"
  ['done', /:\W*(?:PROCESSED|EXECUTED|POSTED)\W+\d{1,2}(?:[\s./-]|[A-Z]{3}\d)/],
  // The same stamp with its day above: "29 DEC 2026", "PROCESSED"
  ['done', /(?<=\b\d{1,2}[ ./-](?:[A-Z]{3}|\d\d)[ ./-]20\d\d\W*\n[^\n]*)\b(?:PROCESSED|EXECUTED|POSTED|PAID)\W*$/m],
  // What the teller's machine prints on a form, to the second: "09:41:27", "DR 0189****371 4,000,000.00"
  ['done', /(?<=\b\d\d:\d\d:\d\d\b[^\n]*\n)DR\W+[\dX*]{6,}\W+\d{1,3}(?:,\d{3})+/im],
  // "Umetuma TSh 90,000 … Salio lako ni TSh 12,300": a balance stands behind what was booked.
  [
    'done',
    new RegExp(
      wrapped`
        \b(?:
          ume(?:fanikiwa ku)?(?:tuma|lipa|toa)|(?:i|ya|zi)me(?:tumwa|lipwa|hamishwa)|
          you have (?:successfully )?(?:sent|paid|transferred)|sent to|
          paid to|been debited
        )\b(?=[\s\S]{0,400}\b(?:salio|balance|bal)\b[^\d\n]*\n?[^\d\n]*\d)(?![^.]{0,80}\bombi\b)
      `,
      'i',
    ),
  ],
];

/** A button below a payment: whoever can still call it off hasn't sent it. */
const BUTTON = /^\W*(?:cancel|ghairi|sitisha)\W*$/im;

function stampsIn(text: string): readonly Telling[] {
  return STAMPS.flatMap(([step, stamp]) => {
    const at = text.search(stamp);
    return at < 0 ? [] : { step, at, worth: WORTH.stated };
  });
}

/** "Processed 41, failed 0" */
const NONE_FAILED = /\b(?:failed|rejected|pending)\W{1,4}0\b/gi;

/** "Bulk payment: partially processed" */
const PARTLY = /\bpart(?:ial)?ly (?:processed|completed|successful|paid|sent|executed)\b/i;

const COUNT_BEFORE = /(?<![\w,./:-])[1-9]\d{0,3}\s+$/;
const COUNT_BEHIND = /^[a-z]+\W{1,4}[1-9]\d{0,3}(?![\w,./:-]|\s*(?:of|kati|hours?|minutes?|days?)\b)/i;

/** "Successful 41", "2 failed": said of so many payments of one order */
const isCounted = ({ at }: Telling, text: string) =>
  COUNT_BEHIND.test(text.slice(at)) || COUNT_BEFORE.test(text.slice(Math.max(0, at - 6), at));

/** `unclear` where a paper says that a payment was made, and something else against it; `partly` where only a part was. */
export interface SaidOfPayment {
  readonly is: 'back' | 'failed' | 'waiting' | 'partly' | 'unclear';
  /** The line that says so */
  readonly says: string;
  /** It is the payment's own status, and nothing else says as much for it. */
  readonly isStated?: true;
}

function lineAt(text: string, at: number): string {
  const start = Math.max(text.lastIndexOf('\n', at - 1), text.lastIndexOf('\f', at - 1)) + 1;
  return (text.slice(start).split(/[\n\f]/)[0] ?? '').replace(/\s+/g, ' ').trim();
}

const NOTHING: Telling = { step: 'done', at: -1, worth: 0 };

function clearestIn(tellings: readonly Telling[], step: PaymentStep): Telling {
  const ofStep = tellings.filter((telling) => telling.step === step).toSorted((one, other) => other.worth - one.worth);
  return ofStep[0] ?? NOTHING;
}

/** "10:05 ✓✓": a screen on which people write to each other has them alone on their lines. */
const TIME_ALONE = /^\W*\d{1,2}:\d\d(?:\s?[ap]m)?\W*[v\s]*$/gim;
const FEWEST_TIMES = 3;
/** "Salio la agent halitoshi, hamisha …": there, whoever lacks money is to get some. */
const LACKS = /\bha\w+toshi\b|\binsufficient (?:funds|balance)\b/gi;

/** "Sababu: Salio halitoshi", also with what stands below its label */
const REASON = /^\W*(?:sababu|reason)\b[^\n:]{0,20}?[ \t]*[:\-–|]?[ \t]*\n?(.+)$/im;

/** "Daily transfer limit exceeded": beside it, a "reason" is what the payment was for. */
const STOPPED_BY =
  /\b(?:exceed\w*|limit reached|expired|(?:wrong|invalid|incorrect) (?:pin|password|account)|timed out|kuzidi\w*|\w{1,4}mezidi\w*|kikomo)\b/i;

/** Why a payment failed, where its paper says so. */
export function reasonOfFailure(paper: string): string | undefined {
  const [stopped, lacking] = [STOPPED_BY, LACKS].map((says) => paper.search(says));
  if (stopped !== undefined && stopped >= 0) return lineAt(paper, stopped);
  return REASON.exec(paper)?.[1]?.trim() ?? (lacking === undefined || lacking < 0 ? undefined : lineAt(paper, lacking));
}

function isTalk(paper: string): boolean {
  return (paper.match(TIME_ALONE) ?? []).length >= FEWEST_TIMES;
}

function tellingsIn(printed: string): readonly Telling[] {
  // Above each part of a picture, a line has ended.
  const paper = withNothingPaid(printed.replaceAll('\f', '\n'));
  const said = isTalk(paper) ? paper.replace(LACKS, blanked) : paper;
  const text = withoutMenus(said).replace(NONE_FAILED, blanked);
  const told = [...statedIn(text), ...stampsIn(text), ...stepsIn(text)];
  // "Transaction failed", above "Try again" and "Cancel"
  const hasEnded = told.some(({ step, worth }) => (step === 'failed' || step === 'back') && worth > WORTH.advice);
  const button = hasEnded ? -1 : text.search(BUTTON);
  const tellings = button < 0 ? told : [...told, { step: 'waiting' as const, at: button, worth: WORTH.stated }];
  // What isn't sent while somebody has still to approve it only waits.
  const waits = tellings.some(({ step, worth }) => step === 'waiting' && worth > WORTH.advice);
  const undone = tellings.filter(({ step }) => step === 'undone');
  return [
    ...tellings.filter((telling) => !undone.includes(telling)),
    ...undone.map((telling) => ({ ...telling, step: waits ? ('waiting' as const) : ('failed' as const) })),
  ];
}

/**
 * Whether a paper says that a payment was made, and nothing against it. It is `stated` by its status, a dated stamp or the
 * money booked, and else only told.
 */
export function showsPaid(paper: string, how: 'told' | 'stated' = 'stated'): boolean {
  return clearestIn(tellingsIn(paper), 'done').worth >= WORTH[how] && !paymentStateIn(paper);
}

/** What a paper that tells of a failed or waiting payment would say, had that gone through. */
export function asCarriedOut(paper: string): string {
  return [...STEPS, ...STAMPS]
    .filter(([step]) => step !== 'done')
    .reduce((left, [, phrases]) => left.replace(phrases, ' '), paper.replace(STATUS, ' '));
}

/** What a paper says of a payment that didn't take place, or not yet; nothing for any other. */
export function paymentStateIn(paper: string): SaidOfPayment | undefined {
  const partly = paper.search(PARTLY);
  if (partly >= 0) return { is: 'partly', says: lineAt(paper, partly), isStated: true };
  const payouts = payoutRows(paper);
  const failed = payouts.find(({ went }) => went === 'badly');
  if (failed && payouts.some(({ went }) => went === 'well')) return { is: 'partly', says: failed.line };
  const tellings = tellingsIn(paper);
  const counted = tellings.filter((telling) => isCounted(telling, paper));
  const missed = counted.find(({ step }) => step === 'failed');
  if (missed && counted.some(({ step }) => step === 'done'))
    return { is: 'partly', says: lineAt(paper, missed.at), isStated: true };
  const { worth: done } = clearestIn(tellings, 'done');
  // What came back had gone out, and what was handed in well still waits: the same words say less for them.
  const against = [
    { ...clearestIn(tellings, 'back'), step: 'back' as const, isClear: (worth: number) => worth >= WORTH.told },
    { ...clearestIn(tellings, 'failed'), step: 'failed' as const, isClear: (worth: number) => worth > done },
    {
      ...clearestIn(tellings, 'waiting'),
      step: 'waiting' as const,
      isClear: (worth: number) => worth > done || (worth === done && done < WORTH.stated),
    },
  ];
  // "Status PENDING", above what becomes of orders that nobody approves
  for (const { step, worth, at, isClear } of against.toSorted((one, other) => other.worth - one.worth)) {
    if (worth === 0 || (worth === WORTH.advice && done >= WORTH.told)) continue;
    const isStated = worth === WORTH.stated && done < worth;
    return {
      is: isClear(worth) || done === 0 ? step : 'unclear',
      says: lineAt(paper, at),
      ...(isStated && { isStated }),
    };
  }
  return undefined;
}
