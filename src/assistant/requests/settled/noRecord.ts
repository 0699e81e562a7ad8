import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { wrapped } from '@/core/text/wrapped';
import { ASKS, KINDS_OF_PAPER, type Settling, saysAny, saysOnly } from './settling';

/** They ask for advice, for the news, or for whoever wrote something down: no list tells of it. */
const OF_NO_RECORD: readonly RegExp[] = [
  // "Tunahitaji madereva wangapi zaidi?"
  /\btunahitaji\b.*\w*ngapi\b|\bdo we need\b/i,
  // "Gari gani zinahitaji service?", "when is its next service?"
  /\b(?:(?:i|zi|ya|li)na(?:hitaji|takiwa)|(?<!\b(?:i|we) )needs?|due|next)\b.*\b(?:service|sevisi|servicing)\b|\b(?:service|sevisi)\s+(?:ijayo|inayofuata|due)\b/i,
  // "What is the best truck to buy?", "tairi gani ni nzuri?"
  /\b(?:best|good|bora|nzuri)\b.*\b(?:to buy|to use|kununua|kutumia)\b|\b(?:tairi|mafuta|diesel|spea) (?:gani|ipi|zipi)\s+(?:ni\s+|yaliyo\s+)?(?:nzuri|bora|mazuri)\b/i,
  // "Nani aliingiza expense ya jana?", but "nani ameingiza zaidi?" asks who has earned it.
  /\b(?:nani|who)\s+(?:(?:ali|ame|ka)(?:(?:ye)?ingiza(?!\s+(?:hela|pesa|fedha|kiasi|zaidi|nyingi|sana)\b)|andika|rekodi|post|weka|idhinisha)|entered|recorded|approved|posted)\b/i,
  // "TRA tumelipa kiasi gani?": who is mostly said aside has got money here, and what others got is no answer.
  /\b(?:tra|landlord|landlady|boss|bosi|director|chairman) tu(?:li|me(?:sha)?|na)(?:m|wa)?(?:lip|dai)\w*|\btu(?:li|me(?:sha)?|na)(?:m|wa)?lip\w* (?:tra|landlord|landlady|boss|bosi|director|chairman)\b/i,
  // "Faida ya kuwa na malori mengi": what is good about it
  /\b(?:faida|hasara)\s+(?:ya|za)\s+ku[a-z]+/i,
  // "Dereva anaweza kufanya nini?", "nikubali?", "how do I …": whoever asks so wants advice.
  new RegExp(
    wrapped`
      \b(?:
        (?:a|ni|tu|wa|u)na?weza\s+ku\w+\s+nini|(?:ni|tu)(?:m|wa)?(?:fanyeje|fanye nini|seme nini|jibuje|mjibuje)|
        should (?:i|we)|how (?:do|can|should) (?:i|we|you)|what (?:should|would|can) (?:i|we|you|he|she|they)
      )\b|\b(?:ni|tu)(?:m|wa)?(?:kubali|kubalie|katae|katalie)\b
    `,
    'i',
  ),
  // "Unanishauri nini kuhusu wateja wasiolipa?"
  /\bu(?:na|nge)(?:ni|tu)shauri\b.*\bkuhusu\b/i,
  // "Congo wanatumia hela gani?"
  /\bwa?na?tumia\s+(?:hela|pesa|fedha|sarafu)\s+(?:gani|ipi)\b|\bhutumia\s+(?:hela|pesa|fedha|sarafu)\s+(?:gani|ipi)\b|\bcurrency\b/i,
  // "GPS inafanyaje kazi?", "how does a letter of credit work?"
  /\b[a-z]+fanyaje kazi\b|\bhow (?:does|do|did) .*\bworks?\b|\b(?:inafanya|hufanya) kazi (?:vipi|je|namna gani)\b/i,
  // "What is a good profit margin?"
  /\ban?\s+(?:good|fair|normal|reasonable|healthy)\b/i,
  // "Border ya Rusumo inafungwa saa ngapi?", "what time does the bank close?"
  /\b(?:mpaka|border|boda|ofisi|benki|bank|forodha)\b.*\b(?:\p{L}{1,2}na|hu)fung\p{L}*\b.*\b(?:saa ngapi|lini)\b|\bwhat time\b.*\b(?:opens?|closes?)\b/iu,
  // "What time is it in Lubumbashi?", "huko sasa hivi ni saa ngapi?", but "what time did it arrive?"
  new RegExp(
    wrapped`
      (?<!\p{L})(?:
        what time is it|what(?:['’]?s| is) the time|
        (?:sasa(?: hivi)?|saa hi[iz]i|sahivi|saivi|huko|kule)\s+ni\s+saa ngapi|ni saa ngapi\s+(?:sasa|saa hi[iz]i|huko|kule)
      )(?!\p{L})
    `,
    'iu',
  ),
  // "Have we ever charged that to anyone?": what we charge is no fee of a bank.
  /(?<!\b(?:were|are)\s)\bwe\s+(?:ever\s+|also\s+|usually\s+|already\s+)?charged?\s+(?:it|that|this|those|them for)\b/i,
  // "Zimepangwa kuanza siku hiyo", "planned to start on Friday": trips are told from their first day on.
  /\b\p{L}+pangwa\s+kuanza\b|\b(?:planned|scheduled|due)\s+to\s+(?:start|begin|leave)\b/iu,
  // "Payments zinazotakiwa kutoka kesho"
  /\b(?:malipo|payments?|hela|pesa)\b.*\b(?:zi|ya|i)na(?:[zy]o)?takiwa\s+kutoka(?=\W*$|\s*[,.;?]|\s+(?:leo|kesho|wiki|mwezi)\b)/i,
  // "Tunduma leo kuna foleni kubwa?": of all that stand there, ours are a few.
  /\bfoleni\s+(?:kubwa|ndefu)\b(?!.*\b(?:[yz]etu|yapi|zipi|gani|\p{L}*ngapi)\b)|\b(?:big|long) queue\b(?!.*\b(?:our|which|how many)\b)/iu,
  // "Mpaka uko wazi?", "is the road at Mikumi open today?": only our trips are open in the records.
  new RegExp(
    wrapped`
      \bmpaka(?:ni)?\b.*\b(?:u(?:ko|po|takuwa|nakuwa)\s+wazi|u(?:me|na|ta|li)(?:sha)?fung\w+)\b|
      \b(?:road|border|bridge|port|highway)\s+(?:(?:at|in|to|near|from)\s+\w+\s+)?(?:is\s+)?(?:still\s+)?(?:open|closed|blocked)\b
    `,
    'i',
  ),
];

const DOLLAR_TRADED = new RegExp(
  wrapped`
    \b(?:dola|dollars?|usd)\b.*\b(?:wa|i|u)na(?:nunu|uz)\w+|
    \b(?:wa|i|u)na(?:nunu|uz)\w+\s+(?:dola|dollars?|usd)\b|
    \bbanks?\b.*\b(?:pay|giv|buy|sell)ing\b.*\b(?:dollars?|usd)\b
  `,
  'i',
);

/** What no record tells: advice, news, and whoever wrote something down. */
export const TOLD_BY_NO_RECORD: readonly Settling[] = [
  // "Ambazo tarehe bado haijafika": a day comes by itself.
  {
    written: /\b(?:tarehe|siku|muda|wakati)\s+(?:\w+\s+)?ha\w+jafika\b/i,
    isSo: (says) => says.has('notArrived'),
    drops: 'notArrived',
    adds: 'other',
  },
  // "Due this week": no invoice tells until when it shall be paid.
  {
    written:
      /\bdue\s+(?:by|on(?!\s+(?:\w+\s+)?(?:\p{L}{2}-\d|orders?|invoices?|trips?))|before|in|this|next|today|tomorrow|wiki|mwezi|leo|kesho)\b/iu,
    isSo: (says) => says.has('unpaid'),
    adds: 'other',
  },
  // "Hayana bima halali" asks for what is over, and who has a valid one, no list tells.
  {
    written: /\b(?:valid|hai|halali)\b/i,
    isSo: (says) => says.has('expired') && says.has('expiring'),
    drops: 'expiring',
  },
  {
    written:
      /^(?!.*\b[a-z]\s?\d{3}).*\b(?:with|have|[yzwl]enye|(?:zi|ya|i|li)na)\s+(?:\w+\s+){0,2}(?:valid|hai|halali)\b/i,
    isSo: (says) => says.has('expiring') && saysAny(says, ['papers', ...KINDS_OF_PAPER]),
    adds: 'other',
  },
  // "Dola leo benki wananunua kwa ngapi?": what others give for money
  {
    written: DOLLAR_TRADED,
    isSo: (says) => !saysAny(says, COST_TYPES),
    adds: 'other',
  },
  ...OF_NO_RECORD.map((written): Settling => ({ written, isSo: () => true, adds: 'other' })),
  // "Unafika lini?": no record tells what will be.
  { written: /\b(?:u|i|zi|a|wa|ya|li)na(?:fika|wasili)\b(?! mwisho).*\blini\b/i, isSo: () => true, adds: 'other' },
  // "Wangapi wana gari moja tu?": no list counts what each one has.
  {
    written: /\b(?:ana|wana|has|have)\s+\w+\s+(?:moja|mbili|tatu|one|two|three|\d+)\s+(?:tu|only)\b/i,
    isSo: (says) => says.size > 0,
    adds: 'other',
  },
  // "Risiti ya kupokelewa mzigo ipo?": whether somebody has signed for a load
  {
    written:
      /\b(?:risiti|hati|stakabadhi|receipts?)\b.*\b(?:ku|ili|ime)?pokele\w+\s+(?:kwa\s+)?mi?zigo\b|\b(?:proof of delivery|signed delivery|pod)\b/i,
    isSo: (says) => saysAny(says, ['received', 'payments', 'trips']) && !says.has('tasks'),
    adds: 'other',
  },
  // "COMESA ni nini?" asks what it is, and for none of the company's.
  {
    written: /^\W*(?:[a-z]+ ni (?:nini|kitu gani)|what(?:['’]?s| is) (?:an? |the )?[a-z]+)\W*$/i,
    isSo: (says) => saysAny(says, KINDS_OF_PAPER),
    adds: 'other',
  },
  // "Umri wa Juma"
  {
    written: /\bumri\b/i,
    isSo: (says) =>
      saysOnly(says, ['howLong', 'that', 'drivers', 'staff', 'trucks', 'trailers', 'most', 'least', ...ASKS]),
    adds: 'other',
  },
];
