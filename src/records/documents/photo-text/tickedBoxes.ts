/** "[X]", "(x)", "☑", and the empty ones, which photos see as "[]", "[1" or "( )" */
const BOX = /\[\s?([x×✓✔√v/])\s?\]?|\(\s?([x×✓✔√v])\s?\)|([☑☒✓✔])|\[[\s1Il|]{0,2}\]?|\(\s{0,3}\)|[☐□]/giu;
/** "TZS", "Cash deposit" */
const OPTION = /^\s*\p{L}+(?:[ /]\p{L}+)*/u;
const OPTION_BEFORE = /\p{L}+(?:[ /]\p{L}+)*\s*$/u;

/** "[ ] TZS [X] USD [ ] EUR 3,900.00" chooses dollars: what stands beside an empty box says nothing. */
function onlyTickedIn(line: string): string {
  const boxes = [...line.matchAll(BOX)];
  const isTicked = boxes.map(([, ...ticks]) => ticks.some(Boolean));
  if (boxes.length < 2 || isTicked.filter(Boolean).length !== 1) return line;
  const ends = boxes.map(({ 0: box, index }) => index + box.length);
  // "TZS [ ] USD [X]" has its boxes behind.
  const isBehind = !/\p{L}/u.test(line.slice(ends.at(-1)));
  const pieces = boxes.map(({ index }, at) =>
    isBehind ? line.slice(ends[at - 1] ?? 0, index) : line.slice(ends[at], boxes[at + 1]?.index),
  );
  const left = pieces.map((piece, at) =>
    isTicked[at] ? piece : piece.replace(isBehind ? OPTION_BEFORE : OPTION, ' '),
  );
  const around = isBehind ? ['', line.slice(ends.at(-1))] : [line.slice(0, boxes[0]?.index), ''];
  return [around[0], ...left, around[1]].join(' ').replace(/ {2,}/g, ' ').trim();
}

export function withOnlyTicked(text: string): string {
  return text.replace(/[^\n\f]+/g, onlyTickedIn);
}
