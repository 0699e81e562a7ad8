const LETTERS = 26;

/** The letters of a column. 0 is "A", 25 is "Z" and 26 is "AA". */
export function columnLetters(column: number): string {
  const last = String.fromCharCode(65 + (column % LETTERS));
  return column < LETTERS ? last : columnLetters(Math.floor(column / LETTERS) - 1) + last;
}

/** Such as "B3". `row` and `column` start at 0. */
export function cellAddress(row: number, column: number): string {
  return columnLetters(column) + (row + 1);
}

/** Quotes the name of a sheet for use in formulas and links. */
export function quoteSheetName(name: string): string {
  return `'${name.replaceAll("'", "''")}'`;
}
