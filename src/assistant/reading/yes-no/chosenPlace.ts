import { wholly } from '@/assistant/language/phrases';
import { IS_LEFT_OUT, LEAVES_OUT } from '@/assistant/reading/left-out/leavesOut';
import { wrapped } from '@/core/text/wrapped';
import { normalizeAssistantText } from '@/records/matching/assistantText';

const BESIDE = wholly(
  'ya, wa, la, za, cha, ni, ile, lile, yule, huyu, hiyo, hilo, gari, lori, namba, the, of, number, truck, one',
);
const PLACES = ['1, kwanza, first', '2, pili, second', '3, tatu, third', '4, nne, fourth'].map((words) =>
  wholly(words),
);

/** "Ya pili", "the second one": which of those that were offered, counted from 0. Null for what counts none. */
export function chosenPlace(reply: string): number | null {
  const [ordinal, another] = normalizeAssistantText(reply)
    .split(' ')
    .filter((word) => word && !BESIDE.test(word));
  const place = ordinal && !another ? PLACES.findIndex((words) => words.test(ordinal)) : -1;
  return place < 0 ? null : place;
}

const ORDINALS = [/^(?:kwanza|first)/i, /^(?:pili|second)/i, /^(?:tatu|third)/i, /^(?:nne|fourth)/i];
const IS_LAST = /^(?:mwisho|last)/i;
const IS_MIDDLE = /^(?:kati|middle)/i;
/** "Mara ya mwisho" and "ya mwisho wa mwezi" are times. */
const EACH_ORDINAL = new RegExp(
  wrapped`
    (?<!(?:mara|siku|wiki|tarehe)\s+)(?<!\p{L})(?:(?:hiyo|hii|ile|that|this)\s+)?(?:[ywlz]a|the)\s+(
      kwanza|pili|tatu|nne|kati(?:kati)?(?!\s+(?:ya|yake))|mwisho(?!\s+wa)|first|second|third|fourth|middle|
      last(?=\s+one|\W*$)
    )(?:\s+one)?(?!\p{L})
  `,
  'giu',
);

const MANY = [/^$/, /^(?:mbili|two)/i, /^(?:tatu|three)/i, /^(?:nne|four)/i];
/** "Mbili za kwanza", "the last two" */
const EACH_ROW = new RegExp(
  wrapped`
    (?<!\p{L})(?:(?:hizo|zile|the|those)\s+)?(?:
      (?<many>mbili|tatu|nne)\s+za\s+(?<end>kwanza|mwisho)|
      (?<side>first|last)\s+(?<count>two|three|four)(?:\s+ones)?
    )(?!\p{L})
  `,
  'giu',
);

function rowsNamed(words: string, names: readonly (string | undefined)[]): string {
  return words.replace(EACH_ROW, (said, many = '', end = '', side = '', count = '') => {
    const length = MANY.findIndex((each) => each.test(many || count)) + 1;
    const row = IS_LAST.test(end || side) ? names.slice(-length) : names.slice(0, length);
    return row.length === length && row.every(Boolean) ? row.join(' na ') : said;
  });
}

const OTHER = String.raw`(?:(?:ile|hiyo|hizo|zile|the|all)\s+)*(?:(?:ny|z)ingine|zilizobaki|others?(?:\s+one)?)`;
const OTHERS = new RegExp(
  String.raw`(?<!\p{L})${OTHER}(?=\s+(?:(?:ni|iwe|is)\s+)?(?:\d|${IS_LEFT_OUT}(?!\p{L})))|(?<=(?<!\p{L})${LEAVES_OUT}\s+)${OTHER}(?=\W*$)`,
  'iu',
);

/** "HC-0282 1.2m, nyingine iache" with the names of those that it doesn't name. */
export function withOthersNamed(words: string, names: readonly (string | undefined)[]): string {
  const others = names.filter((name) => name && !words.includes(name));
  return others.length > 0 && others.length < names.length ? words.replace(OTHERS, others.join(' na ')) : words;
}

/** "Ya pili bado", "ya mwisho iache" with the name of what stands in that place. */
export function withPlacesNamed(words: string, names: readonly (string | undefined)[]): string {
  return rowsNamed(words, names).replace(EACH_ORDINAL, (said, ordinal: string) => {
    // Of an even number, none is in the middle.
    if (IS_MIDDLE.test(ordinal)) return names[(names.length - 1) / 2] ?? said;
    const place = IS_LAST.test(ordinal) ? names.length - 1 : ORDINALS.findIndex((each) => each.test(ordinal));
    return names[place] ?? said;
  });
}
