import { isAssistantChitchat } from '@/assistant/language/beside-requests/smallTalk';
import { beginsWithVerb } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { LABELS } from '@/assistant/requests/followUp';
import type { Meaning } from '@/assistant/requests/meanings';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';
import { wrapped } from '@/core/text/wrapped';
import { textWords } from '@/records/matching/mentions';

const OPENING =
  /^(?:(?:ok(?:ay)?|sawa(?: ?sawa)?|poa|haya|basi|ah+|aa+h|h+m+|oh|well|alright|all right|dah|duh|aisee|asante|thanks)(?:\s+|$))+/i;
/** "So we paid less than half", "kumbe wamelipa": what somebody makes of the answer. */
const CONCLUDES = /^(?:so|then|kumbe|kwa ?hiyo)\s/i;

/** "Nataka", "nimesema", "nimesahau": whoever speaks so wants something yet, and who has paid may want it booked. */
const WANTS = wrapped`
  (?:ku|m|wa|i|zi|li|ya)?(?:
    tak|hitaj|omb|uliz|sem|maanish|tafut|sahau|shindw|kwam|chang|shang|pote|kose[aw]|lip|to[al]|tum|nunu|wek|chuku|hamish|
    pok|pew|pat|ibi|andik|fik|ingi|vuk|pit|ondok|paki|shush|toka
  )
`;
/** "Nimemjibu", "nilidhani …", "tumeelewana", "imenisaidia": what the speaker has done or thought, or what was done to him. */
const HAS_DONE = new RegExp(
  wrapped`
    (?<!\p{L})(?:(?:ni|tu)(?:me|mesha|li|sha)|(?:si|hatu)ku|(?:a|wa|i|u)(?:me|li|na)ni)(?!${WANTS})\p{L}{3,}|
    \b(?:i|we)(?:['’]ve| have| had)?\s+(?:already\s+|just\s+)?
    (?:told|thought|feared|expected|guessed|hoped|knew|figured|called|talked|spoke|replied|answered|agreed|met)\b
  `,
  'iu',
);
/** "Nitamkumbusha", "tutalipa januari", "tuiangalie mwezi ujao", "I'll remind her", "will check with them": what he will do himself. */
const WILL_DO = new RegExp(
  wrapped`
    (?<!\p{L})(?:(?:ni|tu)ta(?!fadhali|hitaj|tak|omb|penda)|(?:ngoja|acha)\s+(?:ni|tu))\p{L}{2,}[aeiou](?!\p{L})|
    (?<!\p{L})tu\p{L}{3,}e(?=\s.*\b(?:kesho|baada?ye|later|ujao|ijayo|mwakani)\W*$)|
    \b(?:i|we)(?:['’]ll| will)\s+(?!need|want|have|be\b|like)\p{L}+|\blet me (?:call|tell|talk|ask|go)\b|
    ^will\s+(?:check|call|phone|ask|tell|inform|remind|talk|speak|follow up|look into|get back|let (?:him|her|them) know)\b
  `,
  'iu',
);
/** "Namjulisha sasa hivi", "tunapunguza", "naweza kwenda nyumbani", "I'm calling them": what the speaker does. */
const DOES = new RegExp(
  wrapped`
    (?<!\p{L})(?:(?:nina|tuna)(?=\p{L})|na(?!dhani|mba|mna|fasi|kala|uli|faka|(?:ni|o|ye|yo|zo|lo)(?!\p{L})))(?!dai|on(?!gea)|wez|${WANTS})\p{L}{3,}|
    (?<!\p{L})(?:na|tuna)weza\s+k[uw](?!jua|pata|ona|lip|ku)\p{L}{3,}|(?<!\p{L})(?:na|nina)hisi(?!\p{L})|
    \bi(?:['’]m| am)\s+(?!looking|asking|trying|missing|waiting|checking|after)\p{L}+ing\b|\bi(?:['’]d| had)? better\s+\p{L}+
  `,
  'iu',
);
/** "Asiondoke bila hiyo", "tusubiri tuone", "akikamatwa ni shida": what shall be, or would come of it. */
const WOULD_BE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      w?asi(?!o\p{L}*i(?!\p{L})|ye|we[pm]o|ingi|onek|hesab|limia)(?:\p{L}{3,}[ei]|je)|
      tu(?:si)?(?:endelee|subiri|ngoj[ae]e?|vumilie|one|pumzike|tulie|ombe)|
      (?:a|wa|i|zi|ya|li)ki(?!lip|baki|to[ae]|pat)(?:m|wa|tu|ni|i)?\p{L}{3,}(?=\s+(?:ni|tuta|ita|ata|wata|nita|tuna|hatu)\p{L}*)
    )(?!\p{L})
  `,
  'iu',
);
/** "Perfect", "good people", "hawa watu wazuri", "iko sawa", "pole sana na kazi": how he likes it. */
const LIKES = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      good|great|perfect|brilliant|excellent|lovely|wonderful|amazing|awesome|super|impressive|interesting|nice|bad|
      afadhali|angalau|(?:wa|m|ma|vi|ki|i)?zuri|(?:wa|m|ma)?baya|n[zj]ema|safi|vizuri|vyema|shwari|hongera|pole(?:ni)?|samahani|sorry|wow|haha\w*|lol|inshallah|kweli kweli|
      (?:(?:i|zi|ya|u|hi|yu)ko|hapo)\s+(?:sawa|poa|safi)|ni\s+sawa|h?(?:a|wa)?ta(?:furahi|penda|kasirika)|makes sense|explains (?:it|that|a lot)
    )(?!\p{L})|
    ^(?:(?:that|it|all)(?:['’]s| is)?\s+)?(?:fine|clear|cool)(?:\s+then)?$|
    ^(?:u|m)(?:we|lale|pumzike|safiri|fike|amke)\p{L}*\s+(?:na\s+\p{L}+\s+)?(?:salama|vyema|mwema|njema|vizuri)
  `,
  'iu',
);
/** "Ametulia", "wamekubali", "hajapokea" */
const TELLS_OF_OTHERS = /^(?:\p{L}+\s+)?(?:(?:a|wa|i|zi|ya|li)(?:me|mesha|li|na|ta)|ha(?:wa|i|zi)?ja)\p{L}{3,}/iu;
/** "Ukinipa", "nionyeshe", "unitumie": something is wanted. */
const FOR_ME =
  /(?<!\p{L})(?:u(?:ki|ta|na)?ni\p{L}{2,}|ni\p{L}{2,}(?:she|kee|ie)|(?:ni|tu|u)(?:ta|na|me)\p{L}{3,}je|\p{L}*maanish\p{L}*|meant?|kuna|lakini|ila|but)(?!\p{L})/iu;

const NOTHING_ASKED: readonly Meaning[] = ['that'];
/** Of whom or what he will see to, he asks nothing. */
const OF_WILL: readonly Meaning[] = [...LABELS, 'that', 'call', 'contact', 'pay', 'willPay', 'most', 'other', 'others'];
/** "Nilidhani ni zaidi ya hapo", "lower than I feared" */
const OF_DONE: readonly Meaning[] = [...LABELS, 'that', 'call', 'contact', 'willPay', 'most', 'least', 'other', 'free'];
/** "Angalau tunapunguza", "sasa naweza kwenda nyumbani" */
const OF_DOING: readonly Meaning[] = [...OF_DONE, 'goingTo', 'underWay', 'changed', 'billedTwice'];
/** "Pole sana na kazi" */
const OF_LIKING: readonly Meaning[] = ['that', 'standing'];
const saysOnly = (words: string, among: readonly Meaning[]) =>
  [...readRequest(words).says].every((said) => among.includes(said));

/** But "safi za dola", "sorry the november ones" */
const choosesNothing = (clause: string) =>
  !/\s[ywzl]a\s/i.test(clause) && readRequest(clause).periods.length === 0 && saysOnly(clause, OF_LIKING);

const WORK = /(?<!\p{L})kazi(?:ni)?(?:\s+(?:nyingine|[yz]angu|[yz]etu))?(?!\p{L})/iu;

/** "Safi nipe ya jana" */
export const ordersSomewhere = (clause: string) =>
  textWords(clause).some(({ from }) => beginsWithVerb(clause.slice(from)));

function isToldByItself(clause: string): boolean {
  // What stands before it is its object, or when that will be: "nusu nyingine nitamkumbusha", "Juma akirudi nitamuuliza".
  const will = WILL_DO.exec(clause);
  const rest = will ? clause.slice(will.index + will[0].length) : clause;
  if (ordersSomewhere(rest)) return false;
  if (will) return saysOnly(rest, OF_WILL);
  if (WOULD_BE.test(clause)) return true;
  if (DOES.test(clause)) return saysOnly(clause.replace(WORK, ''), OF_DOING);
  if (HAS_DONE.test(clause)) return saysOnly(clause, OF_DONE);
  return LIKES.test(clause) && choosesNothing(clause.replace(/\b(?:na kazi|sana|kweli)\b/gi, ''));
}

/**
 * "Ok nimemjibu, ametulia", "so we paid less than half. Fine": somebody tells what he did or will do, or how he likes it, and
 * asks or orders nothing.
 */
export function asksNothing({ words, names, plates, numbers }: ReadRequest): boolean {
  const mayAsk = /[?\d]/.test(words) || hasQuestionWord(words) || FOR_ME.test(words);
  if (mayAsk || plates.length + numbers.length > 0 || isAssistantChitchat(words)) return false;
  const clauses = words
    .split(/[,.;!]+\s*/)
    .map((clause) => clause.replace(OPENING, '').trim())
    .filter((clause) => clause !== '');
  const told = clauses.map(isToldByItself);
  const speaksOfHimself = clauses.some((clause) => [WILL_DO, HAS_DONE, DOES].some((form) => form.test(clause)));
  const isOfOthers = !speaksOfHimself && names.some(({ meant }) => meant.some(({ kind }) => kind !== 'employee'));
  return (
    !isOfOthers &&
    told.includes(true) &&
    clauses.every(
      (clause, at) =>
        told[at] ||
        (CONCLUDES.test(clause) && told[at + 1]) ||
        (TELLS_OF_OTHERS.test(clause) && saysOnly(clause, NOTHING_ASKED.concat('willPay'))),
    )
  );
}
