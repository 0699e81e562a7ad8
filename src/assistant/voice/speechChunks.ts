import { collapseWhitespace } from '../language/phrases';

const PICTURES = /[\u{2600}-\u{27BF}\u{1F300}-\u{1FAFF}]/gu;

/**
 * Divides a text into short parts that are read aloud one after the other. It divides between sentences, if possible.
 */
export function splitForSpeech(text: string, max = 200): readonly string[] {
  const spoken = text
    .replace(/[•·]/g, ', ')
    .replace(/→/g, ' kwenda ')
    .replace(/\bTZS\b/g, 'shilingi')
    .replace(/[*_#`]/g, '')
    .replace(PICTURES, '');
  const chunks: string[] = [];
  let chunk = '';
  for (const sentence of collapseWhitespace(spoken).split(/(?<=[.!?])\s+/)) {
    const joined = `${chunk} ${sentence}`.trim();
    if (joined.length <= max) {
      chunk = joined;
      continue;
    }
    chunks.push(chunk);
    chunk = sentence;
    while (chunk.length > max) {
      const end = cutIn(chunk, max) + 1;
      chunks.push(chunk.slice(0, end).trim());
      chunk = chunk.slice(end).trim();
    }
  }
  return [...chunks, chunk].filter(Boolean);
}

/** Where to divide a sentence that is too long: after a comma or, if there is none, after a word. */
function cutIn(sentence: string, max: number): number {
  const comma = sentence.lastIndexOf(',', max);
  if (comma >= max / 2) return comma;
  const blank = sentence.lastIndexOf(' ', max);
  return blank >= 20 ? blank : max;
}
