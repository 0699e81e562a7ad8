/** "2 700 000", "80 000,00", in a column or a cell of its own: the French part its thousands by blanks. */
const SPACED_AMOUNT = /(?<= {2}|^)([1-9]\d{0,2}(?:[ \u00a0\u202f]\d{3})+)(?:[,.](\d\d))?(?= {2}|\s*$)/gm;

/** Each as long as before, so that it stays in its column. */
export const withBlanksAsCommas = (text: string) =>
  text.replace(SPACED_AMOUNT, (_, whole: string, cents?: string) =>
    [whole.replace(/\s/g, ','), cents].filter(Boolean).join('.'),
  );

/** Groups of digits with one blank between them: one figure, or several. */
const RUN = /(?<![\w.,/-]|\d{5} )[1-9]\d{0,2}(?: \d{1,3})+(?![\w.,/-])/g;
const ENDS_FIGURE = /(?<= 000) (?!000)/;
const FIGURE = /^[1-9]\d{0,2}(?: \d{3}){0,2}$/;
const HAS_THOUSANDS = /(?<![\w.,/-])[1-9]\d{0,2} 000(?![\w.,/-])/;

const amountOf = (figure = '') => Number(figure.replaceAll(' ', ''));

/** An amount and the balance that it leaves; else a figure ends with "000", or is all there is. */
function figuresIn(run: string, before: number): readonly string[] {
  const groups = run.split(' ');
  const pairs = groups.map((_, at) => [groups.slice(0, at).join(' '), groups.slice(at).join(' ')]);
  const moved = pairs.find(
    ([amount, balance]) =>
      [amount, balance].every((figure = '') => FIGURE.test(figure)) &&
      Math.abs(amountOf(balance) - before) === amountOf(amount),
  );
  return moved ?? run.split(ENDS_FIGURE);
}

/** "Péage 80 000 520 000", where only one blank parts the columns, too. */
export function withThousandsJoined(lines: readonly string[]): readonly string[] {
  if (!lines.some((line) => HAS_THOUSANDS.test(line))) return lines;
  let balance = 0;
  return lines.map((line) =>
    line.replace(RUN, (run) => {
      const figures = figuresIn(run, balance);
      balance = amountOf(figures.at(-1));
      return figures.map((figure) => (FIGURE.test(figure) ? figure.replaceAll(' ', ',') : figure)).join(' ');
    }),
  );
}
