/**
 * How many characters must be added, removed or changed to turn one text into the other. Counting stops early above
 * `limit`.
 */
export function levenshtein(a: string, b: string, limit = Number.POSITIVE_INFINITY): number {
  const fewestEdits = Math.abs(a.length - b.length);
  if (fewestEdits > limit) return fewestEdits;
  // costs[column]: changes that turn the part of `a` read so far into the first `column` characters of `b`.
  const costs: number[] = [];
  for (let column = 0; column <= b.length; column += 1) costs.push(column);

  for (let row = 1; row <= a.length; row += 1) {
    const letter = a.charCodeAt(row - 1);
    let diagonal = row - 1;
    let left = row;
    let fewest = row;
    costs[0] = row;
    for (let column = 1; column <= b.length; column += 1) {
      const above = costs[column] ?? 0;
      const change = letter === b.charCodeAt(column - 1) ? diagonal : diagonal + 1;
      left = Math.min(change, above + 1, left + 1);
      costs[column] = left;
      diagonal = above;
      if (left < fewest) fewest = left;
    }
    if (fewest > limit) return fewest;
  }
  return costs[b.length] ?? 0;
}
