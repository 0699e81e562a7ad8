import { wrapped } from '@/core/text/wrapped';
import { withoutPraise } from './readAnswer';

const UNDOES = new RegExp(
  wrapped`
    ^(?:actually\s+)?(?:
      (?:u(?:ni)?|tu|ku)?(?:i|li|zi|ki|m|wa)?(?:fut|ach|ondo|sitish|batilish)(?:a|e|we|lewe)|ghairi|usi(?:i|li|zi)?(?:tume|fanye)|
      remove|delete|cancel|undo|stop|drop
    )
    (?:\s+(?:
      hiyo|hii|hilo|hizo|huyo|ile|zote|ratiba|kabisa|kwanza|tu|basi|tafadhali|
      that|this|it|these|him|her|them|one|all|the|plans?|schedules?|please
    ))*$
  `,
  'i',
);
const PAUSE = /[,.;:!–—]+|\s-\s/;
/** "Ondoa hiyo nimebadilisha mawazo", "cancel that I need it no more": why stands behind it without a comma. */
const REASON = /\s+(?=(?:ni|si|tu|hatu)\p{L}{4}|i\s)/giu;
const CHANGED_MIND = /badili(?:sha)?\s+(?:mawazo|nia)\b|changed\s+(?:my|our)\s+minds?\b/gi;

/** What asks to undo what was just done, whatever the reason beside it: "nimebadili mawazo, futa hiyo", "boss hataki, ifute". */
export const undoingIn = (words: string): string | undefined =>
  words
    .replace(CHANGED_MIND, '$&,')
    .replace(REASON, ', ')
    .split(PAUSE)
    .map((clause) => withoutPraise(clause).trim())
    .find((clause) => UNDOES.test(clause));

const AS_DONE = /(?<!\p{L})(?:ni|tu)li(?:yo|zo|cho|lo)(to|wek|ongez|hamish|lip|tum)\p{L}+/iu;
const WAS_OTHER =
  /nimekosea|nilikosea|makosa|\d\S*(?:\s\S+){0,9}\s(?:ilikuwa|zilikuwa|ni|iwe)\s+(?:\S*\d|laki|elfu|mil)/iu;

/** "Nimekosea, ile 300k niliyotoa jana ilikuwa 200k": what was done is told to have been otherwise. The stem of the deed. */
export const deedPutRight = (words: string): string | undefined =>
  WAS_OTHER.test(words) ? AS_DONE.exec(words)?.[1]?.toLowerCase() : undefined;
