/** A picture as a canvas gives it: four bytes for each pixel. */
interface Pixels {
  readonly data: Uint8ClampedArray;
  readonly width: number;
  readonly height: number;
}

/** In pixels around each one: how bright the paper is there. */
const REACH = 16;
/** Ink is darker than what is around it by such a share. */
const INK = 0.85;
/** In pixels: what is longer than the letters of a word that touch each other is a line, if it is thin as well. */
const LONGEST_LETTERS = 90;
const THICKEST_LINE = 10;
/** How much of its frame a table without its words fills. */
const MOST_FILLED = 0.12;
/** How many of its pixels have others on all sides: the edge of a paper is thicker. */
const MOST_INNER = 0.5;

/** How bright each pixel is, and those around it. */
function brightnessOf({ data, width, height }: Pixels) {
  const own = new Uint8Array(width * height);
  const sums = new Float64Array((width + 1) * (height + 1));
  for (let y = 0; y < height; y += 1) {
    let row = 0;
    for (let x = 0; x < width; x += 1) {
      const at = y * width + x;
      own[at] = 0.3 * (data[4 * at] ?? 0) + 0.6 * (data[4 * at + 1] ?? 0) + 0.1 * (data[4 * at + 2] ?? 0);
      row += own[at] ?? 0;
      sums[(y + 1) * (width + 1) + x + 1] = row + (sums[y * (width + 1) + x + 1] ?? 0);
    }
  }
  const sumTo = (x: number, y: number) => sums[y * (width + 1) + x] ?? 0;
  const around = (at: number) => {
    const [x, y] = [at % width, Math.floor(at / width)];
    const [left, right] = [Math.max(0, x - REACH), Math.min(width, x + REACH + 1)];
    const [top, bottom] = [Math.max(0, y - REACH), Math.min(height, y + REACH + 1)];
    const sum = sumTo(right, bottom) - sumTo(left, bottom) - sumTo(right, top) + sumTo(left, top);
    return sum / ((right - left) * (bottom - top));
  };
  return { own, around };
}

/** From the least to the greatest. */
function extentOf(places: readonly number[]): number {
  let [least, greatest] = [Number.POSITIVE_INFINITY, 0];
  for (const place of places) [least, greatest] = [Math.min(least, place), Math.max(greatest, place)];
  return greatest - least + 1;
}

const [NEW, SEEN] = [1, 2];

/** Takes the lines of tables, boxes and forms off a picture: readers see no words between them. */
export function eraseRuledLines(picture: Pixels): void {
  const { data, width } = picture;
  const { own, around } = brightnessOf(picture);
  const ink = own.map((brightness, at) => (brightness < INK * around(at) ? NEW : 0));
  const isInner = (at: number) => [at - 1, at + 1, at - width, at + width].every((next) => ink[next]);

  /** All ink that touches the one at this place. */
  function pieceAt(start: number): readonly number[] {
    const piece = [start];
    ink[start] = SEEN;
    for (const at of piece) {
      for (const row of [at - width, at, at + width]) {
        for (const next of [row - 1, row, row + 1]) {
          const isBeside = Math.abs((next % width) - (at % width)) <= 1;
          if (ink[next] !== NEW || !isBeside) continue;
          ink[next] = SEEN;
          piece.push(next);
        }
      }
    }
    return piece;
  }

  function isOfLines(piece: readonly number[]): boolean {
    const across = extentOf(piece.map((at) => at % width));
    const down = extentOf(piece.map((at) => Math.floor(at / width)));
    const isThin = Math.min(across, down) < THICKEST_LINE || piece.length < MOST_FILLED * across * down;
    return (
      Math.max(across, down) >= LONGEST_LETTERS && isThin && piece.filter(isInner).length < MOST_INNER * piece.length
    );
  }

  for (const start of ink.keys()) {
    const piece = ink[start] === NEW ? pieceAt(start) : [];
    if (piece.length < LONGEST_LETTERS || !isOfLines(piece)) continue;
    for (const at of piece) data.fill(1.05 * around(at), 4 * at, 4 * at + 3);
  }
}
