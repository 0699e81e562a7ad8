/** "2 700 000", "80 000,00", in a column or a cell of its own: the French part its thousands by blanks. */
const SPACED_AMOUNT = /(?<= {2}|^)([1-9]\d{0,2}(?:[ \u00a0\u202f]\d{3})+)(?:[,.](\d\d))?(?= {2}|\s*$)/gm;

/** Each as long as before, so that it stays in its column. */
export const withBlanksAsCommas = (text: string) =>
  text.replace(SPACED_AMOUNT, (_, whole: string, cents?: string) =>
    [whole.replace(/\s/g, ','), cents].filter(Boolean).join('.'),
  );
