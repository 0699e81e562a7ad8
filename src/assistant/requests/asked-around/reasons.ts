import { wrapped } from '@/core/text/wrapped';
import { any, I_WILL, IT, KNOW, KNOW_IN_ENGLISH, TELL, TELL_HIM, TELL_ME, WORD, whole } from './asking';

const IS_THERE = `${any('zi, i, yu, wa, ya, li, u, ki, vi')}${any('po, ko')}`;
/** "… kama zipo", "if there are any" */
const IF_ANY = new RegExp(
  String.raw`[\s,]+(?:(?:na|and)\s+)?(?:kama|if)\s+(?:${IS_THERE}|there\s+(?:is|are)(?:\s+(?:one|any))?|any)(?=\s*(?:$|[,.;?!]|ni\s))`,
  'giu',
);

/** "Are there any trucks without a driver? If so, which ones?": they are told anyway. */
const IF_SO = new RegExp(
  wrapped`
    [\s,.;?]+(?:(?:na|and)\s+)?(?:if (?:so|yes|there (?:is|are)(?: any)?)|kama (?:ndi(?:y)?o|${IS_THERE}))[\s,]+
    (?:(?:please|naomba|basi)\s+)?(?:${TELL_ME}\s+|(?:tell|give|show|send) me\s+|w?ana(?:taka|omba|hitaji)\s+)?(?:ni\s+)?
    ${any('which(?: ones?| they are)?, who(?: they are)?, what are they, ipi, [yz]ipi, yapi, gani, nani, (?:a)?kina nani, wepi, (?:the )?names, majina, namba(?: z(?:ake|ao))?')}[\s.?!]*$
  `,
  'iu',
);

/** What is to be said to whoever waits for it: "…, nimjibu nini?" */
const TO_SAY = new RegExp(
  String.raw`[\s,;.–-]+(?:${[
    String.raw`(?:(?:ili|so)\s+)?${TELL_HIM}(?:je)?(?:\s+${any('nini, vipi, je, namba, kiasi, gani, ngapi, sasa, hivi, yuko, yupo, hapa, mteja, wateja, dereva')})*`,
    '(?:can|could) you (?:please )?(?:tell|help|check)(?: me| us)?',
    '(?:can|could) you (?:please )?(?:look|find|check|work) (?:it|that|this) (?:up|out)(?: for (?:me|us))?',
    '(?:what|how) (?:do|should|shall|can) (?:i|we) (?:tell|say|answer|reply)(?: to)?(?: (?:him|her|them))?',
    'nisaidie',
    // "… na kumpa kiasi chake"
    `na\\s+ku(?:m|wa)${TELL}(?:\\s+${any('kiasi, jumla, idadi, namba, majina')})?(?:\\s+(?:ch|y|z|l)a(?:ke|o))?`,
    // "…, naomba umtengenezee"
    `(?:naomba\\s+)?u?(?:mw?|wa)${any('tengeneze, andali, tumi, fanyi')}e(?:\\s+${any('tafadhali, basi, please')})?`,
    '(?:please|tafadhali) (?:check|help|angalia|cheki)',
  ].join('|')})[\s.!?]*$`,
  'iu',
);

/** "Anasubiri", "wanaitaka", "anataka kulipa", "is waiting", "needs it" */
const SOMEBODY_WAITS = whole(
  `${any('a, wa')}na${IT}?${any('subiri, ngoja, ngojea')}`,
  `${any('a, wa')}na${IT}${any('taka, hitaji')}`,
  String.raw`${any('a, wa')}na${any('taka, omba, hitaji')}\s+ku\p{L}+`,
  `${any('a, wa, ka')}${any('na, me, li, ta, ')}${any('ni, tu, ')}uliza`,
  // "…, wanasema wasipoipata leo hawalipi"
  String.raw`${any('a, wa')}na${any('sema, dai, tishi')}a?\s+${any('a, wa, tu')}sipo\p{L}+`,
  String.raw`(?:says?|said)\s+(?:he|she|they)\s+(?:won['’]?t|will not)`,
  String.raw`(?:is|are)\s+(?:waiting|asking|here|on the (?:line|phone))`,
  String.raw`(?:will|has|have|just|keeps?)\s+ask(?:ed|ing)?`,
  String.raw`(?:wants?|needs?)\s+(?:it|them|that|one|the (?:figure|answer|number)|to\s+\p{L}+)`,
);
const I_MUST = whole(
  String.raw`nika\p{L}{3,}`,
  String.raw`${any('na, nina, tuna')}${any('taka, hitaji')}\s+ku${any('m, wa, zi, i')}\p{L}+`,
  String.raw`(?:i|we)\s+(?:want|need|have|must)\s+(?:it|them|to\s+\p{L}+)`,
);
const WHY = new RegExp(
  String.raw`(?:\s*[,;–-]|(?<=[.!?]))\s+(?:(?:na|and)\s+)?(?:(?:${WORD}\s+){0,5}?${SOMEBODY_WAITS}|${I_MUST})(?:\s+[^\s,.;?!]+){0,8}[\s.!?]*$`,
  'iu',
);

/** Without what says nothing behind a question: "kama zipo", "nimjibu nini?" */
export function withoutEnd(words: string): string {
  const plain = words.replace(IF_SO, '?').replace(IF_ANY, '');
  const question = plain.replace(TO_SAY, '');
  return question.trim().includes(' ') ? question : plain;
}

/** Why somebody asks, behind his question: "…, their manager is waiting", "…, nataka kumjibu". */
export const whyBehind = (words: string) => WHY.exec(words)?.[0] ?? '';

const DOES_NEXT = whole(
  String.raw`${any('na, nina, tuna, ana, wana')}${any('taka, hitaji')}\s+ku(?!${KNOW})\p{L}+`,
  String.raw`(?:wants?|needs?|have|would like)\s+to\s+(?!(?:${KNOW_IN_ENGLISH}|get|have|find)\s)\p{L}+`,
  I_WILL,
);
const ABOUT_TO = new RegExp(String.raw`^\W*(?:${WORD}\s+){0,5}?${DOES_NEXT}`, 'iu');

/** "Nataka kufunga hesabu za leo. …", "I want to settle with Twiga today, so …": somebody is about to do something. */
export const beginsWithPlan = (words: string) => ABOUT_TO.test(words);
