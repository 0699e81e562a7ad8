import { oneOf } from '@/assistant/language/phrases';
import type { AmountLimit } from '@/assistant/requests/assistantAction';

const SUBJECT = '(?:wa|a|i|zi|ya|li|ki|vi|u)';
const WHICH = '(?:yo|zo|lo|o|ye|cho|vyo)';

/** "Linalozidi", "zimevuka", "kuzidi" */
const EXCEEDS = `(?:ku|${SUBJECT}(?:li|na|me|mesha)?${WHICH}?)(?:zidi|vuka)`;
/** "Zisizozidi", "halijavuka" */
const NOT_EXCEEDS = `(?:${SUBJECT}si${WHICH}|ha${SUBJECT}?(?:ja|ku)?)(?:zidi|vuka)`;

/** Behind them stands an amount, or how many. */
export const IS_OVER = `(?:${EXCEEDS}|${oneOf(
  'kubwa kuliko, bigger than, larger than, higher than, zaidi ya, zaid ya, over, above, more than, greater than, ' +
    'exceed, exceeds, exceeding, in excess of',
)})`;
/** "Isipokuwa wale wa chini ya milioni 50", "except those who owe less than …": people, who owe so much in all. */
const EXCEPT_THOSE =
  '(?<=\\w\\W+)(?:isipokuwa|bila|ukiacha|ukitoa|except(?:\\s+for)?|excluding|leaving\\s+out|without)\\s+' +
  '(?:wale|wenye|wanaodaiwa|those|anyone|anybody|customers|wateja)(?:\\s+(?:wa|wenye|wanaodaiwa|who|owe|owing|that))*';
/** "Zisizo chini ya 600,000": what is denied of an amount is the other way round. */
const DENIED = `(?:not|no|si|sio|siyo|${SUBJECT}si(?:yo|zo|lo|o)|${EXCEPT_THOSE})\\s+`;
const IS_AT_MOST = `(?:${NOT_EXCEEDS}|${DENIED}(?:zaidi ya|more than|over|above|exceeding)|at most)`;
const IS_BELOW = oneOf(
  'ndogo kuliko, smaller than, lower than, limeshuka chini ya, imeshuka chini ya, zimeshuka chini ya, ' +
    'yameshuka chini ya, fell below, dropped below, fallen below, chini ya, pungufu ya, below, under, less than, ' +
    'fewer than',
);
export const IS_UNDER = `(?:${IS_AT_MOST}|${IS_BELOW})`;

/** "Za juu ya dola 5000", but "ongeza 20,000 juu ya 50,000"; "zinazopita milioni 3", but "withdrawal iliyopita 500,000" */
const OVER_MONEY = `(?<!\\d\\S*\\s+)juu ya|${SUBJECT}na${WHICH}pita`;
/** "Zisizofika laki tano", where "hazijafika tano" are five trucks. */
const BELOW_MONEY = `${SUBJECT}si${WHICH}fik(?:a|ia|isha)`;

/** "600,000 kwenda juu", "5m au zaidi" */
export const OR_MORE =
  /^\s*(?:(?:na )?kwenda juu|(?:au|na) zaidi|na kuendelea|or more|(?:and|or) (?:above|over|up|higher)|upwards?)(?!\p{L})/iu;

/** "Matumizi yamefika milioni 400?", "tumefikisha …", where "hela imefika" has come in. */
const REACHES =
  `(?:(?:${SUBJECT}|tu)(?:me(?:sha)?|li|na)fiki(?:a|sha)|` +
  `(?<=\\b(?:ma)?(?:deni|gharama|matumizi|pato|faida|mishahara|jumla)\\s(?:[^,.?]*\\s)?)${SUBJECT}(?:me(?:sha)?|li|na)fika)`;

interface LimitWords {
  readonly before: RegExp;
  /** What it is called in the title of an answer. */
  readonly called: string;
  readonly bound: (value: number) => Pick<AmountLimit, 'over' | 'under'>;
}

/** What stands before an amount that only limits. The first that fits is meant: "not more than" holds a "more than". */
export const LIMITS: readonly LimitWords[] = [
  {
    before: new RegExp(`\\b(?:${DENIED}${IS_BELOW}|angalau|at least|${REACHES})\\s*$`, 'i'),
    called: 'kuanzia',
    bound: (value) => ({ over: value - 1 }),
  },
  { before: new RegExp(`\\b${IS_AT_MOST}\\s*$`, 'i'), called: 'hadi', bound: (value) => ({ under: value + 1 }) },
  {
    before: new RegExp(`(?:\\b(?:${IS_BELOW}|${BELOW_MONEY})|(?<!\\S)<)\\s*$`, 'i'),
    called: 'chini ya',
    bound: (under) => ({ under }),
  },
  {
    before: new RegExp(`(?:\\b(?:${IS_OVER}|${OVER_MONEY})|(?<!\\S)>)\\s*$`, 'i'),
    called: 'zaidi ya',
    bound: (over) => ({ over }),
  },
];
