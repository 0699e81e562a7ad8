import { createWholeWordRegex } from './documentWords';

/**
 * `done`: the money has arrived. `back`: it was returned. `failed`: it never arrived. `waiting`: it is still to be
 * sent.
 */
type PaymentStep = 'done' | 'back' | 'failed' | 'waiting';

const CARRIED_OUT =
  'successful(?:ly)?|success|completed?|approved|authori[sz]ed|executed|processed|settled|posted|sent';
const APPROVAL =
  '(?:(?:approv|authori[sz]|confirm|verif|releas)\\w*|signature|signatory|checker|execution|processing|review|idhini|uthibitisho|sahihi|saini|ku(?:idhini|thibiti)shwa)';
/** Swahili verb prefixes for "muamala" (transaction), "malipo" (payment), "hundi" (cheque) and "pesa" (money). */
const IT = '(?:u|i|ya|li|zi)';
const CARRIED_OUT_SW = '(?:ka)?(?:kamilika|fanikiwa|fanyika|idhinishwa|thibitishwa|tumwa|chakatwa)';

/** The order matters: matching phrases are removed, because "not completed" also contains "completed". */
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
    'fail(?:ed|ure), declined, rejected, reversed, cancell?ed, do not honou?r, timed? ?out, no response, (?:returned|bounced|dishonou?red|unpaid) cheque, cheque (?:returned|bounced|unpaid), payment stopped, (?:payment|transaction|transfer|request) expired, refer to drawer, try again, insufficient (?:funds|balance), names? do(?:es)? not (?:agree|match), \\w+(?:shindikana|kataliwa|ghairiwa|sitishwa), ha\\w+toshi, muda \\w*meisha, jaribu tena',
  ),
  said(
    'waiting',
    `(?:awaiting|waiting for|pending|\\w*nasubiri|subject to|sent for|submitted for|needs|requires) (?!no |any )(?:[\\w']+ )?(?:[\\w']+ )?${APPROVAL}, partially (?:approved|authori[sz]ed)`,
  ),
  said(
    'waiting',
    '(?:payment|transaction|transfer|instruction|it) (?:will|shall|is to) be (?:sent|executed|processed|debited|made), we will (?:send|execute|process|make) (?:this|the|your) (?:payment|transfer), to be (?:sent|executed|processed|debited) (?:on|at), scheduled (?:for|on), (?:scheduled|future|future dated) (?:payment|transfer)s?, (?:payment|transaction|transfer)\\W+(?:is )?(?:scheduled|pending(?! payment)|processing|queued|initiated|on hold|being processed), is being processed, instructed (?:our|the|my) bank to [a-z]+, pre-?authori[sz]ation',
  ),
  // Screens on which the user still has to confirm, and requests for money.
  said(
    'waiting',
    `(?:are|is) about to, unakaribia ku\\w+, (?:enter|ingiza) (?:your |namba ya )?(?:pin|siri), (?:review|confirm) (?:payment|transfer|transaction), before (?:you )?confirm(?:ing)?, kabla ya ku(?:thibitisha|tuma), anaomba, anakuomba, is requesting, (?:ombi|maombi|your request|your instruction) [^.]*(?:(?:li|ya)mepokelewa|received|submitted|registered), \\w*shughulikiwa, ${IT}ta${CARRIED_OUT_SW}, ${IT}mepangwa`,
  ),
  // A request was submitted successfully, but the payment hasn't been made yet.
  said(
    'waiting',
    '(?:request|instruction|transfer|payment|order|batch|file)s? (?:\\w+ )?(?:\\w+ )?(?:submitted|initiated|scheduled|created|registered|captured|saved|queued|uploaded|lodged)(?: successfully)?, successfully (?:submitted|initiated|scheduled|created|registered|captured|saved|queued|uploaded|lodged)',
  ),
  said(
    'done',
    `${CARRIED_OUT}, payment (?:paid|umelipa|imelipwa|yamelipwa), confirmed, imethibitishwa, \\w+(?:fanikiwa|kamilika)`,
  ),
];

function said(step: PaymentStep, phrases: string): readonly [PaymentStep, RegExp] {
  return [step, new RegExp(createWholeWordRegex(phrases), 'gi')];
}

/** Words before a mere possibility, as in "If this transfer fails …". */
const IN_CONDITION =
  /\b(?:if|unless|in case|should|once|when|kama|endapo|ikiwa|iwapo|pindi)\b[^.\n]*$|\b(?:will|shall|may|can|must|to) (?:not )?be $/i;

const blanked = (words: string) => words.replace(/[^\n]/g, ' ');

/**
 * `advice`: general remarks, used only if there is nothing else. `told`: a sentence about this payment. `stated`: a
 * status line, a dated stamp or recorded money.
 */
const WORTH = { advice: 1, told: 2, stated: 3 } as const;

interface Telling {
  readonly step: PaymentStep;
  readonly at: number;
  readonly worth: number;
}

/** Words in general advice, such as "Hakiki jina kabla ya kutuma" (check the name before sending). */
const ADVICE =
  /\b(?:hakiki(?:sha)?|angalia|ingiza|kabla|enter|review|confirm|before|kumbuka|kamwe|usi[a-z]{3,}|check|verify|ensure|make sure|keep|never|always|any|all|every|kila|yoyote|may|can|must|should|payments|transactions|transfers|cheques|instructions|refunds|reversals|forms|goods|miamala|malipo (?:yaliyo|yote|yoyote)\w*)\b/i;
/** Messages may break a line anywhere. If the next line begins in lower case, the sentence continues. */
const SENTENCES = /[.!?](?:\s|$)|\n\s*(?=[A-Z\d\n])/;
const LONGEST_SENTENCE = 300;

function stepsIn(text: string): readonly Telling[] {
  const steps: Telling[] = [];
  let rest = text;
  for (const [step, phrases] of STEPS) {
    for (const { 0: phrase, index } of rest.matchAll(phrases)) {
      const end = index + phrase.length;
      const before = text.slice(Math.max(0, index - LONGEST_SENTENCE), index);
      const [behind = ''] = text.slice(end, end + LONGEST_SENTENCE).split(SENTENCES);
      const isAdvice = ADVICE.test(`${before.split(SENTENCES).at(-1)}${phrase}${behind}`);
      if (!IN_CONDITION.test(before)) steps.push({ step, at: index, worth: isAdvice ? WORTH.advice : WORTH.told });
      rest = rest.slice(0, index) + blanked(phrase) + rest.slice(end);
    }
  }
  return steps;
}

/** Text after labels such as "Status" or "Hali ya muamala" (state of the transaction) is about this payment. */
const STATUS =
  /^[^\n:]{0,24}?\b(?:status|hali|result|matokeo|(?:second|2nd|next|final) (?:approv|authori[sz]|signat)\w+|checker)\b(?: (?:ya|of) \w+)?[ \t]*[:\-–|]?[ \t]*\n?(.+)$/gim;
const STILL_OPEN =
  /^\W*(?:pending|queued|submitted|initiated|processing|in progress|scheduled|on hold|held|draft|awaiting|waiting|not yet|bado|future|\w*nasubiri)\b(?! payment)/i;

/** Only the first sentence after the label counts, as in "Status: PROCESSED. This advice needs no signature". */
function statedIn(text: string): readonly Telling[] {
  return [...text.matchAll(STATUS)].flatMap(({ 0: line, 1: behind = '', index }) => {
    const [value = ''] = behind.split(/[.;](?:\s|$)/);
    const at = index + line.length - behind.length;
    const steps = STILL_OPEN.test(value) ? [{ step: 'waiting' as const }] : stepsIn(`payment ${value}`);
    return steps.map(({ step }) => ({ step, at, worth: WORTH.stated }));
  });
}

/** An incomplete approval, such as "1 of 2 approvals" or "Sahihi 1/2" (signatures). */
const PARTLY_APPROVED = new RegExp(
  `\\b(?:0 ?(?:of|/|kati ya) ?\\d|1 ?(?:of|/|kati ya) ?[2-9])\\b[^\\n\\d]*${APPROVAL}|${APPROVAL}\\W+(?:0 ?(?:of|/|kati ya) ?\\d|1 ?(?:of|/|kati ya) ?[2-9])\\b(?!/)`,
  'i',
);
/** Words on a line of their own, as on a stamp or a card slip. */
const STAMPS: readonly (readonly [PaymentStep, RegExp])[] = [
  [
    'back',
    /^\W*(?:void|refund|reversal)(?:\s+(?:of\s+)?(?:sale|transaction|purchase|payment|advice|notice))?\W*(?:$|(?:tzs|tshs?|usd)\W*\d)/im,
  ],
  ['waiting', /^\W*(?:pending|scheduled|queued|on hold|in progress|processing|draft|\w*nasubiri)\W*$/im],
  ['waiting', PARTLY_APPROVED],
  // A dated stamp, such as "PROCESSED 16 OCT 2026".
  [
    'done',
    /^\W*(?:processed|executed|posted|settled|completed|paid|imelipwa)\b\W*(?:on\W+)?(?:[a-z]{3,9}day\W+)?\d{1,2}[\s./-]/im,
  ],
  // A balance after the amount shows that the money was recorded, as in "Umetuma TSh 90,000 … Salio lako ni TSh 12,300"
  // (you have sent …, your balance is …).
  [
    'done',
    /\b(?:ume(?:tuma|lipa|toa)|(?:i|ya|zi)me(?:tumwa|lipwa|hamishwa)|you have (?:sent|paid|transferred)|sent to|paid to|been debited)\b(?=[\s\S]{0,400}\b(?:salio|balance|bal)\b[^\d\n]*\n?[^\d\n]*\d)(?![^.]{0,80}\bombi\b)/i,
  ],
];

function stampsIn(text: string): readonly Telling[] {
  return STAMPS.flatMap(([step, stamp]) => {
    const at = text.search(stamp);
    return at < 0 ? [] : { step, at, worth: WORTH.stated };
  });
}

/** Nothing has failed, as in "Processed 41, failed 0". */
const NONE_FAILED = /\b(?:failed|rejected|pending)\W{1,4}0\b/gi;

/** Only some payments were made, as in "Bulk payment: partially processed". */
const PARTLY = /\bpartially (?:processed|completed|successful|paid)\b/i;

/**
 * `unclear`: the document says that the payment was made, but also something against it. `partly`: only a part was
 * paid.
 */
export interface PaymentProblem {
  readonly is: 'back' | 'failed' | 'waiting' | 'partly' | 'unclear';
  readonly sourceLine: string;
}

function lineAt(text: string, at: number): string {
  const start = text.lastIndexOf('\n', at - 1) + 1;
  return (text.slice(start).split('\n')[0] ?? '').replace(/\s+/g, ' ').trim();
}

const NOTHING: Telling = { step: 'done', at: -1, worth: 0 };

function clearestIn(tellings: readonly Telling[], step: PaymentStep): Telling {
  const ofStep = tellings.filter((telling) => telling.step === step).toSorted((one, other) => other.worth - one.worth);
  return ofStep[0] ?? NOTHING;
}

function tellingsIn(paper: string): readonly Telling[] {
  const text = paper.replace(NONE_FAILED, blanked);
  return [...statedIn(text), ...stampsIn(text), ...stepsIn(text)];
}

/** `stated`: a status, a dated stamp or recorded money says so, not just any sentence. */
export function hasPaymentConfirmation(text: string, requiredEvidence: 'told' | 'stated' = 'stated'): boolean {
  return clearestIn(tellingsIn(text), 'done').worth >= WORTH[requiredEvidence] && !findPaymentProblem(text);
}

/** Undefined if nothing speaks against the payment. */
export function findPaymentProblem(paper: string): PaymentProblem | undefined {
  const partly = paper.search(PARTLY);
  if (partly >= 0) return { is: 'partly', sourceLine: lineAt(paper, partly) };
  const tellings = tellingsIn(paper);
  const { worth: done } = clearestIn(tellings, 'done');
  // `back` needs less to be clear, because returned money was sent first. So does `waiting`, because the request may
  // have been submitted successfully.
  for (const [step, isClear] of [
    ['back', (worth: number) => worth >= WORTH.told],
    ['failed', (worth: number) => worth > done],
    ['waiting', (worth: number) => worth > done || (worth === done && done < WORTH.stated)],
  ] as const) {
    const { worth, at } = clearestIn(tellings, step);
    if (worth === 0 || (worth === WORTH.advice && done >= WORTH.told)) continue;
    return { is: isClear(worth) || done === 0 ? step : 'unclear', sourceLine: lineAt(paper, at) };
  }
  return undefined;
}
