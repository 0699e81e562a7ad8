import { wrapped } from '@/core/text/wrapped';
import { withoutPraise } from './readAnswer';

const UNDOES = new RegExp(
  wrapped`
    ^(?:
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
