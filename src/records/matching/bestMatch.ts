export interface BestMatch<Row> {
  readonly row: Row;
  readonly score: number;
  /** Points ahead of the second best. Infinity if nothing else matched. */
  readonly lead: number;
}

/** The row with the highest score above 0. If several have that score, the first one. */
export function findBestMatch<Row>(rows: readonly Row[], calculateScore: (row: Row) => number): BestMatch<Row> | null {
  let best: { row: Row; score: number } | null = null;
  let runnerUp = 0;
  for (const row of rows) {
    const score = calculateScore(row);
    if (score > (best?.score ?? 0)) {
      runnerUp = best?.score ?? 0;
      best = { row, score };
    } else if (score > runnerUp) {
      runnerUp = score;
    }
  }
  return best && { ...best, lead: runnerUp > 0 ? best.score - runnerUp : Number.POSITIVE_INFINITY };
}
