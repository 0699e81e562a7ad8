import { readPageMarks } from './pageMarks';

const LINES = ['Border clearance ', 'on the way ', 'to Lubumbashi'];
const LINE_HEIGHT = 12;

/** As Safari lays out a text: the boxes of two lines overlap, and a line begins with an empty box on the line above. */
function findBoxes({ startOffset, endOffset }: Range): DOMRect[] {
  let end = 0;
  return LINES.flatMap((line, row) => {
    const begin = end;
    end += line.length;
    const from = Math.max(startOffset, begin);
    const width = Math.min(endOffset, end) - from;
    if (width <= 0) return [];
    const box = new DOMRect(from - begin, row * LINE_HEIGHT, width, LINE_HEIGHT + 2);
    return row > 0 && from === begin ? [new DOMRect(99, box.top - LINE_HEIGHT, 0, box.height), box] : [box];
  });
}

it('reads each line of a text at its own height', () => {
  Range.prototype.getClientRects = function (this: Range) {
    return Object.assign(findBoxes(this), { item: () => null });
  };
  const note = document.createElement('p');
  note.textContent = LINES.join('');
  note.getBoundingClientRect = () => new DOMRect(0, 0, 20, LINES.length * LINE_HEIGHT);
  document.body.append(note);

  const lines = readPageMarks(note).flatMap((mark) => (mark.kind === 'text' ? [[mark.text, mark.top]] : []));
  expect(lines).toEqual(LINES.map((line, row) => [line.trim(), row * LINE_HEIGHT]));
});
