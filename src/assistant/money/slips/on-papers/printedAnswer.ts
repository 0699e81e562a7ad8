import { hasQuestionWord } from '@/assistant/language/questionTests';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { wrapped } from '@/core/text/wrapped';
import { documentNumberIn } from '@/records/documents/truck-papers/truckPaper';
import { validityDates } from '@/records/documents/truck-papers/validityDates';

/** What people ask of a paper, the labels under which papers print it, and what stands behind them. */
interface PrintedFact {
  readonly asked: RegExp;
  readonly label: RegExp;
  readonly value: RegExp;
  /** Where no label has it beside or below it */
  readonly else?: (text: string) => string | undefined;
}

const asks = (pattern: string) => new RegExp(String.raw`(?<!\p{L})(?:${pattern})(?!\p{L})`, 'iu');
const DAY = /\d{1,2}[\s./-]+(?:\d{1,2}|\p{L}{3,9})[\s./-]+\d{2,4}|\d{4}-\d\d-\d\d/u;
const PLATE = /\bT ?\d{3} ?[A-Z]{3}\b/;
const LETTERS = /\p{L}{3}/u;

/** "Control number ni ipi", "namba ya leseni", "the policy no please" */
function numberOf(things: string, labels = things): PrintedFact {
  const number = '(?:no|nos|number|namba|nambari)';
  return {
    asked: asks(String.raw`(?:${things})\s+(?:\p{L}+\s+)?${number}|${number}\s+(?:\p{L}+\s+){0,2}(?:${things})`),
    label: asks(labels),
    value: /(?=\S*\d{3})[\w/-]{4,}|\d{3,4}(?: \d{3,4}){2}/,
  };
}

const saidAs = (label: string, value: string | undefined) => value && `${label} ${value}`;
const numberOfPaper = (text: string) => saidAs('Namba', documentNumberIn(text));

const FACTS: readonly PrintedFact[] = [
  // "Ni ya gari gani?" is about the paper, also where that only names a trailer; "gari gani ziko njiani?" isn't.
  {
    asked: new RegExp(
      wrapped`
        (?:^|[,;]\s|\s(?:na|and)\s)\W*(?:(?:sawa|ok(?:ay)?|poa|basi|na|je|hii|hiyo|ni|and|so|is|this|it|for|of)\W+)*
        (?:(?:tr?ela\s+)?(?:(?:[yl]a|kwa)\s+)?(?:gari|lori|tr?ela)\s+(?:gani|ipi|lipi)|(?:what|which)\s+(?:truck|vehicle|trailer|lorry))
        (?:\s+(?:hii|hiyo|hilo|is\s+(?:it|this|that)|for))?(?=\W*$|[?,;]|\s+(?:na|and)\s)
      `,
      'iu',
    ),
    label: asks(String.raw`gari|lori|tr?ela|truck|vehicle|trailer|reg(?:istration)?(?:\s+no)?`),
    value: PLATE,
    else: (text) => saidAs('Gari', PLATE.exec(text)?.[0]),
  },
  {
    asked: asks(wrapped`
      (?:hadi|mpaka|until|till|kabla ya|before)\s+(?:lini|when|tarehe)|mwisho\s+(?:\p{L}+\s+)?lini|
      lini\s+(?:\p{L}+\s+)?mwisho|(?:ina|ita|zina|una)(?:isha|malizika|expire)\p{L}*\s+lini|lini\s+(?:ina|ita)isha|
      expir(?:y|es?|ing)|deadline|due(?:\s+date)?|(?:ku|tu|ni)lip[ae]\s+lini|valid\s+(?:to|till|until)|
      when\s+(?:does|do|must|should)\s+\p{L}+\s+(?:expire|end|pay)
    `),
    label:
      /(?<!\p{L})(?:expir\p{L}*|valid\s+(?:to|until|till)|due(?:\s+date)?|pay(?:able)?\s+(?:by|before)|lip(?:a|we)\s+kabla|kabla\s+ya|mwisho|(?:ina|ita)isha|hadi|mpaka)(?!\p{L})/iu,
    value: DAY,
    else: (text) => saidAs('Hadi', validityDates(text).to[0]),
  },
  {
    asked: asks(wrapped`
      (?:i|ya|li)litolewa\s+lini|(?:ime|ili|ina)anza\s+lini|(?:kuanzia|toka|tangu)\s+lini|issued\s+when|
      when\s+was\s+\p{L}+\s+issued|issue\s+date|valid\s+from
    `),
    label:
      /(?<!\p{L})(?:issued?(?:\s+date)?|date\s+of\s+issue|(?:ime|ku|ili)tolewa|valid\s+from|kuanza|inaanza)(?!\p{L})/iu,
    value: DAY,
    else: (text) => saidAs('Kuanzia', validityDates(text).from[0]),
  },
  numberOf(
    'control|malipo|kulipia|kumbukumbu',
    String.raw`control\s+(?:no|number)|namba\s+ya\s+(?:malipo|kumbukumbu|udhibiti)`,
  ),
  { ...numberOf('policy|bima|cover', String.raw`policy|cover\s+note|certificate|sticker`), else: numberOfPaper },
  { ...numberOf('leseni|licen[cs]e|kibali|permit'), else: numberOfPaper },
  { ...numberOf('card|kadi|comesa', 'card'), else: numberOfPaper },
  numberOf('invoice|ankara|bill'),
  numberOf('order|oda|lpo'),
  numberOf('account|akaunti|a/c'),
  numberOf('lipa|till|paybill'),
  {
    asked: asks(String.raw`kosa\s+(?:gani|lipi|ni)|(?:what|which)\s+offen[cs]e`),
    label: /(?<!\p{L})(?:kosa|offen[cs]e|violation)(?!\p{L})/iu,
    value: LETTERS,
  },
  {
    asked: asks(wrapped`
      kampuni\s+(?:gani|ipi)|(?:insurer|bima)\s+(?:ni\s+)?(?:nani|who|ya\s+nani)|who\s+(?:issued|insures)|
      nani\s+(?:ame|ali)i?toa
    `),
    label: /(?<!\p{L})(?:insurer|issued\s+by|issuing\s+company|authority|imetolewa\s+na|kampuni)(?!\p{L})/iu,
    value: LETTERS,
  },
];

/** "Namba yake?", of whatever the paper is */
const OWN_NUMBER: PrintedFact = {
  asked: asks(String.raw`(?:namba|number)\s+(?:yake|ipi|gani|ni\s+(?:ipi|ngapi))`),
  label: /(?!)/,
  value: LETTERS,
  else: numberOfPaper,
};

function factsAsked(clause: string): readonly PrintedFact[] {
  const named = FACTS.filter(({ asked }) => asked.test(clause));
  return named.length > 0 ? named : [OWN_NUMBER].filter(({ asked }) => asked.test(clause));
}

/** "Replaces cover note IN-15010, which expires on 11 January 2027" */
const OF_REPLACED = /\b(?:replac\w+|supersed\w+|previous|renewal of|badala ya|ya (?:zamani|awali))\b/i;

/** The line that has it, or the two where its label stands alone above it. */
function printedLine({ label, value, ...fact }: PrintedFact, text: string): string | undefined {
  const lines = text.split(/[\n\f]/).map((line) => line.replace(/\s+/g, ' ').trim());
  const labelled = lines.flatMap((line, at) => {
    const { 0: found, index } = label.exec(line) ?? {};
    return found === undefined || OF_REPLACED.test(line)
      ? []
      : { line, behind: line.slice((index ?? 0) + found.length), below: lines[at + 1] ?? '' };
  });
  const beside = labelled.find(({ behind }) => value.test(behind));
  const above = labelled.find(({ behind, below }) => !/\d/.test(behind) && value !== LETTERS && value.test(below));
  return beside?.line ?? (above && `${above.line} ${above.below}`) ?? fact.else?.(text);
}

const PAPERS = [
  /(?<!\p{L})(?:bima|insur\p{L}+|cover note|policy)(?!\p{L})/iu,
  /(?<!\p{L})(?:latra|leseni|licen[cs]e)(?!\p{L})/iu,
  /(?<!\p{L})(?:comesa|yellow card)(?!\p{L})/iu,
  /(?<!\p{L})(?:inspect\p{L}+|ukaguzi)(?!\p{L})/iu,
];
const OLD = /(?<!\p{L})(?:ya|la|the|its?|our)?\s*(?:zamani|awali|iliyopita|old|previous|last)(?:\s+one)?(?!\p{L})/iu;

/** "Bima yake ya zamani", or "leseni ya T 103 DQC" while its insurance lies there: the books know these. */
const asksOfOther = (words: string, text: string) =>
  OLD.test(words) || PAPERS.some((paper) => paper.test(words) && !paper.test(text));

const withoutBlanks = (text: string) => text.replace(/\s/g, '');

/** "LATRA ya T 810 DVD": the truck of the paper says no more than "yake". */
const withoutOwnTruck = (words: string, text: string) =>
  platesIn(words)
    .filter((plate) => withoutBlanks(text).includes(withoutBlanks(plate)))
    .reduce((left, plate) => left.replace(plate, 'yake'), words);

const WANTS = /(?<!\p{L})(?:naomba|nipe|niambie|nitajie|please|pls|plz|tafadhali|give\s+me|tell\s+me)(?!\p{L})/iu;
const LONGEST_LINE = 120;

/**
 * "Mwisho lini? Na control number ni ipi?", while a paper lies open: its own lines answer. Null where they lack anything that
 * is asked, and for what speaks of others.
 */
export function printedAnswer(typed: string, text: string): string | null {
  const words = withoutOwnTruck(typed, text);
  const clauses = words.split(/(?<=[?!;])\s+/).filter((clause) => /\p{L}/u.test(clause));
  const isAsked = words.includes('?') || hasQuestionWord(words) || WANTS.test(words);
  if (!isAsked || asksOfOther(words, text) || /\d{3}/.test(words) || platesIn(words).length > 0) return null;
  const facts = clauses.map(factsAsked);
  const lines = facts.flat().map((fact) => printedLine(fact, text)?.slice(0, LONGEST_LINE));
  const isWhole = facts.every(({ length }) => length > 0) && lines.every(Boolean);
  return isWhole ? [...new Set(lines)].join('\n') : null;
}
