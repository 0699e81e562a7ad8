import { wrapped } from '@/core/text/wrapped';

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

const wordsOf = (text: string) => text.toLowerCase().split(/\s+/).filter(Boolean);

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
