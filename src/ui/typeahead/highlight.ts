export interface HighlightSegment {
  readonly text: string;
  readonly match: boolean;
}

/** Splits a text into parts that match one of the typed words and parts that don't. */
export function splitQueryHighlight(text: string, query: string): readonly HighlightSegment[] {
  const marks = markWords(text.toLowerCase(), new Set(query.toLowerCase().split(/\s+/).filter(Boolean)));
  const runs: HighlightSegment[] = [];
  let start = 0;
  for (let at = 1; at <= text.length; at += 1) {
    if (at < text.length && marks.has(at) === marks.has(start)) continue;
    runs.push({ text: text.slice(start, at), match: marks.has(start) });
    start = at;
  }
  return runs;
}

function markWords(text: string, words: ReadonlySet<string>): ReadonlySet<number> {
  const marks = new Set<number>();
  for (const word of words) {
    for (let at = text.indexOf(word); at >= 0; at = text.indexOf(word, at + word.length)) {
      for (let letter = at; letter < at + word.length; letter += 1) marks.add(letter);
    }
  }
  return marks;
}
