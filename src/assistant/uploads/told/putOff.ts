import { wrapped } from '@/core/text/wrapped';

/** "Bado yuko hospitali" is still there. */
const NOT_YET = String.raw`bado(?!\s+(?:yu|wa|u|tu|ni)(?:ko|po|mo)\b)|not yet`;
const LATER =
  '(?:i|zi|u|ya)?subiri\\w*|(?:i|zi|u|ya)?ngoj(?:a|e)\\w*|ba+da[ey]+|kesho|tomorrow|(?:put |on )?hold(?: on)?|(?:can |must |should |to )?wait|later';
export const WAITS = new RegExp(String.raw`\b(?:${NOT_YET}|${LATER})\b`, 'i');
export const LEAVES = new RegExp(
  wrapped`
    \b(?:
      (?:i|zi|ya|u)?(?:ache|achwe|kuacha|toe|ondoe|puuze|ruke|fute)|achana na\w*|acha|toa|ondoa|puuza|ruka|futa|
      usi(?!ku\b|\w+\s+kama\s+\w{1,3}melip)\w+|(?:i|zi|ya)si(?!we\b)\w{2,}e|hapana|ignore|skip|leave|drop|remove|delete|
      (?:don['’]?t|do not|never)\s+(?:touch|post|book|enter|record|include|add|put|save)
    )\b
  `,
  'i',
);
/** "Tutaziweka", "we'll do" */
const PLANNED = wrapped`
  (?:tu|ni|u)ta(?:i|zi|ya)?(?:wek|ingiz|rekod|post|andik|chapish|fany)\w+|
  (?:we|i)(?:['’]ll| will) (?:do|put|post|book|enter|record|add)
`;
/** "Mpaka rate itoke", "when the rate is out", "ikitoka", "wiki ijayo" */
const OCCASION = wrapped`
  mpaka|hadi|baada ya|until|till|once|when|after|(?:i|zi|ya|ni|tu|wa|a|u)ki(?:sha)?\w{3,}|
  (?:i|zi|ya|ni|tu|wa|a|u)takapo\w{3,}|(?:wiki|mwezi|week|month) [iu]jao|(?:wiki|mwezi) [iu]jayo|next (?:week|month)
`;
const PUTS_OFF = new RegExp(String.raw`\b(?:${LATER}|${PLANNED}|${OCCASION})\b|${LEAVES.source}`, 'i');
const IS_LATER = new RegExp(String.raw`\b(?:${LATER}|${OCCASION})\b`, 'i');
const IS_PUT_OFF = new RegExp(String.raw`\b(?:${LATER}|${PLANNED})\b|${LEAVES.source}`, 'i');
/** "Iache kama ilivyo" leaves it as it is. */
const CHANGES = /\d|\b(?:kama|as)\b/i;

/** What shall be booked another day, whatever it waits for: "za dola" of "za dola tutaweka baadaye, rate ikitoka". */
export function putOffIn(text: string): string {
  const [name = '', ...occasion] = text.split(PUTS_OFF).filter((part) => /\p{L}/u.test(part));
  const isPutOff = IS_LATER.test(text) && IS_PUT_OFF.test(text);
  return isPutOff && !CHANGES.test(occasion.join(' ')) ? name.trim() : '';
}
