import { hasQuestionWord } from '@/assistant/language/questionTests';
import { linesNamedIn, type SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { wrapped } from '@/core/text/wrapped';

/** "Muache nje kwanza", "itoe", "leave him out", "skip the tyre for now" */
const LEAVES_OUT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:i|li|zi|ya|mu?|wa)?(?:ache|achwe|toe|ondoe|ruke|futwe|subiri|subirie|ngoje)|acha(?:na na\p{L}*)?|toa|ondoa|ruka|
      usi(?!ku(?!\p{L}))\p{L}{3,}|(?:do not|don['’]?t) (?:post|book|enter|include|add|put|save)|
      skip|leave|drop|exclude|remove|hold
    )(?!\p{L})(?!.*(?<!\p{L})(?:(?:i|zi|ya)livyo|hivyo|as (?:it|they) (?:is|are))(?!\p{L}))
  `,
  'iu',
);
/** "Muache", "leave him out", "usiweke": the one that was spoken of. "Hapana acha" takes back what was said. */
const REFERS_BACK = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:i|li|zi|ya|mu?|wa)(?:ache|achwe|toe|ondoe|ruke|futwe|subiri|subirie|ngoje)|achana na(?:[yzl]o|ye|o)|
      usi(?!ku(?!\p{L}))\p{L}{3,}|(?:skip|leave|drop|exclude|remove|hold|post|book|enter|include)\s+(?:him|her|it|them|that|this)
    )(?!\p{L})
  `,
  'iu',
);
/** "Subiri, …", before a question, asks for patience. */
const ONLY_WAITS = /^\W*(?:subiri|ngoja|hold on|wait)(?:\s+(?:kwanza|kidogo|a bit))?\W*$/i;
const CLAUSES = /(?<=\?)\s+|(?<=\p{L}{2}|\d)[.;!]\s+|,\s+(?!\d)/u;

interface LeftOutBeside {
  /** With their numbers in the file */
  readonly lines: readonly number[];
  readonly question: string;
}

/** The fewest that a text can mean, but never all. */
function linesOf(text: string, open: readonly SpokenLine[]): readonly number[] | undefined {
  const named = linesNamedIn(text, open).filter(({ lines }) => lines.length < open.length || open.length === 1);
  const rank = ({ isPointed, lines }: (typeof named)[number]) => (isPointed ? 0 : open.length) + lines.length;
  return named.toSorted((one, other) => rank(one) - rank(other))[0]?.lines;
}

/**
 * "Deogratias hana safari mbona? Muache nje kwanza": whatever is asked before it, the line is left out. It has its own name,
 * or is the one that was asked about.
 */
export function leftOutBesideQuestion(words: string, open: readonly SpokenLine[]): LeftOutBeside | null {
  const clauses = words.split(CLAUSES);
  const at = clauses.findIndex(
    (clause) => LEAVES_OUT.test(clause) && !ONLY_WAITS.test(clause) && !clause.includes('?'),
  );
  const asked = clauses.slice(0, Math.max(0, at));
  if (!asked.some((clause) => clause.includes('?') || hasQuestionWord(clause))) return null;
  const question = asked.join(', ');
  const order = clauses[at] ?? '';
  const lines = linesOf(order, open) ?? (REFERS_BACK.test(order) ? linesOf(question, open) : undefined);
  return lines ? { lines, question } : null;
}
