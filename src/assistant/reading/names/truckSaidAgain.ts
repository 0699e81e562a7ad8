import { wrapped } from '@/core/text/wrapped';

import { platePlacesIn } from './readReplyPlate';

/** "Gari hilo hilo", "hiyo gari", "gari yake", "the same truck", "its" */
const THAT_TRUCK = wrapped`
  (?:gari|lori)\s+(?:hi[yl]o|hi[il]i?|hilohilo|hiyohiyo|[yl]ake)(?:\s+hi[yl]o)?|hi[yl]o\s+(?:gari|lori)|
  (?:the\s+|that\s+)?same\s+(?:truck|lorry|vehicle|one)|that\s+(?:truck|lorry|vehicle)|its
`;
const SAID_AGAIN = new RegExp(String.raw`(?<!\p{L})(?:${THAT_TRUCK}|([yzwl])ake)(?!\p{L})`, 'giu');
const ONLY_SAID_AGAIN = new RegExp(String.raw`^(?:${THAT_TRUCK}|[yzwl]ake)\W*$`, 'iu');

/** "Ya T 977 DCF sio yake, ni T 742 DZG": it isn't that truck's, and the other one is told. */
const IS_NOT_ITS =
  /(?<=T ?\d{3} ?[A-Z]{3}),?\s+(?:si|sio|siyo|is\s?n['’]t|is not|not)\s+(?:[yzwl]ake|its|his|hers|theirs)(?=\W.*T ?\d{3})/giu;

/** "Kapiri ni dizeli ya T 744 DBK. Parking nayo ni yake": the truck that was named last is named once more. */
export function withTruckSaidAgain(typed: string): string {
  const words = typed.replace(IS_NOT_ITS, '');
  const plates = platePlacesIn(words);
  if (plates.length === 0) return words;
  return words.replace(SAID_AGAIN, (typed: string, whose: string | undefined, at: number) => {
    const named = plates.findLast(({ to }) => to <= at);
    if (!named) return typed;
    return whose ? `${whose}a ${named.plate}` : named.plate;
  });
}

const SAME_TRUCK = new RegExp(String.raw`(?<!\p{L})(?:${THAT_TRUCK})(?!\p{L})`, 'giu');
/** "Gari yake" is that of whoever drives it. */
const OF_PERSON = /ake$|^its$/i;

/** "Hose ya gari hiyo hiyo", of the truck that an earlier message has named */
export const withSameTruck = (words: string, plate: string) =>
  plate === '' || platePlacesIn(words).length > 0
    ? words
    : words.replace(SAME_TRUCK, (typed) => (OF_PERSON.test(typed) ? typed : plate));

/** "Yake", where nobody knows whose: that says nothing. */
export const onlyPointsAtTruck = (text: string) => ONLY_SAID_AGAIN.test(text.trim());
