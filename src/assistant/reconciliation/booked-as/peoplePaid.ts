import { wrapped } from '@/core/text/wrapped';
import { levenshtein } from '@/records/matching/editDistance';

/** How money was paid, and the numbers beside that. */
const HOW = new RegExp(
  wrapped`
    \b(?:
      che(?:que|ck)|chq|hundi|cash|taslimu|withdraw(?:al|n)?|wdl|paid|payment|malipo|transfer|trf|eft|rtgs|tiss|ft|
      tt|to|kwa|by|no|ref|staff|mfanyakazi
    )\b|[^\p{L}]+
  `,
  'giu',
);

const wordsOf = (text: string): readonly string[] => text.toLowerCase().match(/\p{L}+/gu) ?? [];

/** "CHQ 000412 CASH J MASSAWE" says which of these people got it, and nothing else. "JUMA" alone may be anybody, or a shop. */
export function onlyPersonReader(names: readonly string[]): (narration: string) => boolean {
  const people = names.map(wordsOf);
  return (narration) => {
    const said = wordsOf(narration.replace(HOW, ' '));
    const isOf = (word: string, name: readonly string[]) =>
      name.some((part) => part === word || (word.length === 1 && part.startsWith(word)));
    return (
      said.length > 1 &&
      said.some((word) => word.length > 1) &&
      people.some((name) => said.every((word) => isOf(word, name)))
    );
  };
}

const MOST_PARTS = 4;
const ANY_NAME = String.raw`\p{L}+(?: \p{L}+){1,2}`;

/** "OMARY" is Omari, and "J" may be Josephine. */
function isPartOf(name: readonly string[], word: string): boolean {
  const limit = word.length > 4 ? 1 : 0;
  return name.some((part) => (word.length === 1 ? part.startsWith(word) : levenshtein(word, part, limit) <= limit));
}

/** What stands around somebody's name: "sal dec …" */
function aroundName(words: readonly string[], name: readonly string[]): string | undefined {
  const places = words.flatMap((word, at) => (isPartOf(name, word) ? at : []));
  const [first = 0, last = 0] = [places[0], places.at(-1)];
  const isNamed = places.length > 1 && last - first < MOST_PARTS;
  return isNamed ? [...words.slice(0, first), ANY_NAME, ...words.slice(last + 1)].join(' ') : undefined;
}

/**
 * Among lines that pay people by name, such as "SAL DEC26 ZUBERI MALIMA", finds those with a name there that nobody has: only
 * a person knows who got that money.
 */
export function strangerReader(
  narrations: readonly string[],
  names: readonly string[],
): (narration: string) => boolean {
  const people = names.map(wordsOf);
  const frameOf = (narration: string) => {
    const words = wordsOf(narration);
    return people.map((name) => aroundName(words, name)).find((frame) => frame !== undefined);
  };
  const frames = narrations.flatMap((narration) => frameOf(narration) ?? []);
  // A single line may be like another by chance.
  const usual = [...new Set(frames)].filter(
    (frame) => frame !== ANY_NAME && frames.indexOf(frame) < frames.lastIndexOf(frame),
  );
  const [paysPeople] = usual.length > 0 ? [new RegExp(`^(?:${usual.join('|')})$`, 'u')] : [];
  return (narration) => paysPeople?.test(wordsOf(narration).join(' ')) === true && frameOf(narration) === undefined;
}
