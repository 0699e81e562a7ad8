import { beginsWithVerb } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { wrapped } from '@/core/text/wrapped';

/** But "costs that have no category" */
const CLAUSES =
  /(?:,(?!\d)|[;!…]|\.+(?=\s|$))\s*|\s+(?:(?:a+h+|o+h+)\s+)?(?=(?:hapana|no(?!\s+(?!wait|don|leave|forget|stop|never|acha|usi)\p{L})|wait|subiri|ngoja)(?!\p{L}))|\s+(?:ila|lakini|but)\s+/iu;
/** "Usilipe chochote", "tusitume leo", "don't pay anything yet"; but "usiweke za Kopa" leaves them out of a list. */
const FORBIDS =
  /^(?:(?:basi|sasa|kwanza|please|tafadhali|sawa|ok)\s+)*(?:(?:u|tu|m)si(?!ku|jali|ogop|sahau|wek|hesab|jumu|onyesh|ongez)\p{L}+e(?:ni)?|(?:please )?(?:don['’]?t|do not|let['’]?s not)(?!\s+(?:include|show|count|put|list)))(?!\p{L})(?!.*\s[yz]a\s)/iu;
/** "Hapana acha", "subiri Daudi", "tuache hadi kesho" */
const CALLS_OFF =
  /^(?:(?:a+h+|o+h+|basi|sawa|ok|no|hapana)[\s,]*)*(?:hapana|no|(?:i|tu|tui)?ach[ae](?:ne)?|(?:tu)?subiri|(?:tu)?ngoj[ae]|wait|hold on|leave it|forget it|never ?mind)(?!\p{L})/iu;
/** "Tutalipa kesho", "Daudi hajarudi", "boss is away" */
const TELLS = new RegExp(
  wrapped`
    ^(?:\p{L}+\s+){0,2}(?:
      (?:ni|tu|a|wa)(?:ta|na|me)\p{L}{3,}|ha(?:tu|wa|i)?ja\p{L}{2,}|(?:we|i|he|she)(?:['’]ll| will)|is|isn['’]t|hasn['’]t|bado|yuko|hayupo
    )(?!\p{L})
  `,
  'iu',
);
/** "Usilipe chochote" asks for nothing. */
const ANYTHING = /(?<!\p{L})(?:cho|lo|yo|ye|wo|zo)(?:chote|lote|yote|wote|zote)(?!\p{L})/giu;
const SAYS_SOMETHING = /(?<!\p{L})(?!(?:a+h*|o+h*|basi)(?!\p{L}))\p{L}/iu;
const NOTHING_DONE = 'Sawa: sijafanya kitu.';

/** "Lipa 500,000… aah basi acha", but "lipa HL-0382, acha hiyo nyingine" */
const ENDS_IT =
  /(?<!\p{L})(?:(?:a+h+|o+h+|basi|hapana|no|wait|subiri|ngoja|(?:i|tu|tui)?ach[ae]|kwanza|tu|forget it|never ?mind|leave it)(?:\P{L}+|$)){1,6}$/iu;

/** Somebody says only what is not to be done, or takes back what he has just ordered: no record is asked about. */
export function replyToForbidden(words: string): string | undefined {
  if (words.includes('?') || hasQuestionWord(words.replace(ANYTHING, ''))) return undefined;
  const clauses = words.split(CLAUSES).filter((clause) => SAYS_SOMETHING.test(clause));
  const off = clauses.findLastIndex((clause) => CALLS_OFF.test(clause));
  const isNothing = (clause: string, at: number) =>
    FORBIDS.test(clause) || CALLS_OFF.test(clause) || TELLS.test(clause) || (at < off && beginsWithVerb(clause));
  // "Subiri, usitume" is an answer: whoever waits for one hears it.
  if (CALLS_OFF.test(clauses[0] ?? '')) return undefined;
  if (
    /\d|(?<!\p{L})(?:elfu|laki|milioni|million|thousand)(?!\p{L})/iu.test(words) &&
    !ENDS_IT.test(clauses.at(-1) ?? '')
  )
    return undefined;
  const isForbidden = clauses.some((clause) => FORBIDS.test(clause)) || off > 0;
  return isForbidden && clauses.every(isNothing) ? NOTHING_DONE : undefined;
}
