/** Splits an amount into whole parts that differ by at most 1, the larger ones first. */
export function splitAmountAcrossCount(amount: number, count: number): readonly number[] {
  if (count <= 0) return [];
  const total = Math.max(0, Math.round(amount));
  const each = Math.floor(total / count);
  const rest = total - each * count;
  return Array.from({ length: count }, (_, at) => (at < rest ? each + 1 : each));
}
