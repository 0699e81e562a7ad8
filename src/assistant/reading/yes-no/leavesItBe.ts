import { hasQuestionWord } from '@/assistant/language/questionTests';
import { withoutPoliteness } from '@/assistant/reading/left-out/withoutPoliteness';
import { movesMoney } from '@/assistant/reading/moneyVerbs';
import { wrapped } from '@/core/text/wrapped';

const CLAUSES =
  /[,.;!–—]+(?:\s+|$)|\s+(?=(?:ni(?!achi?e|ngoj)[mwi]?\p{L}+e|nita\p{L}+|let me|i(?:['’]ll| will))(?!\p{L}))/iu;
const OPENS =
  /^(?:(?:basi|ok(?:ay)?|sawa|poa|haya|a+h+|o+h+|hapana|no|yes|ndiy?o|so|then|alright|fine)(?!\p{L})[\s,]*)+/iu;
/** "Iache kwanza", "niachie", "usiweke chochote", "usiingize mara mbili", "don't book it twice" */
const LEAVES = new RegExp(
  wrapped`
    ^(?:
      (?:i|zi|ni|tu|tui)?ach(?:a|e|ia|ie|ana nayo)|
      (?:u|tu|m)si(?:i|zi)?(?:wek|ingiz|andik|rekod|post|fany|book|record)\p{L}*|
      (?:please )?(?:don['’]?t|do not|no need to|let['’]?s not) (?:book|record|enter|post|put|add|save|write|do)|
      leave|hold|park
    )(?:\s+(?:
      (?:cho|ki|lo|yo)(?:chote|lote|yote)|kitu|tena|mara (?:mbili|ya pili)|hiyo|hii|hizi|hizo|kwanza|tu|basi|sasa|hapo|hivyo|bado|
      (?:kama )?(?:i|zi)livyo|it|this|that|them|anything|twice|again|for now|now|yet|then|there|in|as it is|double
    ))*$
  `,
  'iu',
);
/** "Nitaongea na boss", "nilitaka kujua tu", "nimuulize Grace kwanza", "I only wanted to know" */
const TELLS_WHY = new RegExp(
  wrapped`
    ^(?:
      (?:ni|tu)(?:ta|li|na|me)?(?:ku|mu?|wa|i)?(?:ongea|uliz|taka|kuwa|angali|check|cheki|hakiki|thibitish|subiri|ngoj|wasilian|jua|rudi|pigi)\p{L}*|
      (?:i|we)(?:['’]ll| will| just| only)*\s+(?:ask|talk|speak|check|wanted|want|was|were|call|come)|let me (?:ask|check|talk|call)|
      (?:just|only) (?:asking|checking|wanted)
    )(?!\p{L})
  `,
  'iu',
);

/**
 * "Basi iache kwanza, nitaongea na boss", "ok usiweke chochote, nilitaka kujua tu": nothing is to be done with what was handed
 * over or told, whatever the reason.
 */
export function leavesItBe(typed: string): boolean {
  if (/[\d?]/.test(typed) || hasQuestionWord(typed.replace(/(?<!\p{L})chochote(?!\p{L})/giu, ''))) return false;
  const clauses = withoutPoliteness(typed)
    .split(CLAUSES)
    .map((clause) => clause.replace(OPENS, '').trim())
    .filter(Boolean);
  const leaves = (clause: string) => LEAVES.test(clause);
  return (
    clauses.some(leaves) && clauses.every((clause) => leaves(clause) || (TELLS_WHY.test(clause) && !movesMoney(clause)))
  );
}
