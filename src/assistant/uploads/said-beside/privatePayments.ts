import { wrapped } from '@/core/text/wrapped';

/** "Nyingine zangu binafsi", "the others are my private ones", "zilizobaki ni mambo yangu" */
const OTHERS_ARE_OWN = new RegExp(
  wrapped`
    (?:^|[,.;]\s+|\s+(?:na|and|but|ila|lakini)\s+)(?:hizo\s+|the\s+)?
    (?:(?:z|ny)ingine(?:zo)?|zilizobaki|zilizosalia|others?|rest|remaining)(?!\p{L})[^,.;]*?
    (?<!\p{L})(?:[yzw]angu|binafsi|my own|mine|my|private|personal)(?!\p{L})[^,.;]*
  `,
  'iu',
);

/** What is said of a picture, without the payments on it that are nobody's business: they tell nothing of the one that is meant. */
export const withoutOthersOwn = (words: string) => words.replace(OTHERS_ARE_OWN, '').trim() || words;
