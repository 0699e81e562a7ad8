/*
 * Tells whether a sentence asks if the open list agrees with the books, by taking away the words
 * that such a question may hold and seeing whether anything but the owner's name remains.
 */
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { wrapped } from '@/core/text/wrapped';

const AGREES = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:tu|i|zi|ya|wa)(?:na|ta)?(?:lingan|kubalian|fanan|endan)\p{L}+|(?:i|zi|ya|tu)ko sawa|sawa|sahihi|kweli|
      agrees?|match(?:es)?|tall(?:y|ies)|correct|right|the same|linganisha|compare|hakiki|kagua|check|
      in (?:our|the) (?:books|system)|kwenye (?:vitabu|mfumo)
    )(?!\p{L})
  `,
  'giu',
);
const COMPARES = /(?<!\p{L})(?:linganisha|compare|hakiki|kagua|check)(?!\p{L})/iu;
const BESIDE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      je|na|ni|(?:i|zi)[pk]o|nao|naye|wao|yao|zao|h(?:ii|izi|iyo|izo|aya|ivi|ayo)|kwetu|[yzwv]y?etu|vitabu|mfumo|orders?|oda|kwenye|kwa|ya|za|
      hesabu|list|orodha|statement|taarifa|faili|file|deni|all|zote|yote|do|does|is|are|it|this|that|these|those|please|tafadhali|they|their|them|we|with|our|ours|
      us|books?|system|the|what|have|has|got|to|and
    )(?!\p{L})|[^\p{L}]+
  `,
  'giu',
);
const CLAUSES = /[,.;!]\s+/;

/** "Je tunalingana nao?", "Kibaha wametuma hii, iko sawa?", "linganisha na order zetu": does the open list agree with our books? */
export function asksIfAgreed(words: string, isOwner: (word: string) => boolean): boolean {
  const isAsked = (clause: string) => hasQuestionWord(clause) || COMPARES.test(clause);
  // Each clause must pass by itself, so "usipost kitu" after a comma doesn't spoil "linganisha na
  // order zetu".
  return words.split(CLAUSES).some((clause) => {
    const rest =
      clause
        .toLowerCase()
        .replace(AGREES, ' ')
        .replace(BESIDE, ' ')
        .match(/\p{L}+/gu) ?? [];
    // An empty rest passes: "je tunalingana nao" leaves no word. In "bei ya diesel iko sawa?" the
    // words "bei" and "diesel" stay, so it asks of something else.
    return clause.match(AGREES) !== null && isAsked(clause) && rest.every(isOwner);
  });
}
