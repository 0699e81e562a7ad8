/** True if the number is quantity times price. Then it is an amount, not a balance. */
export function isProductOfTwo(whole: number, figures: readonly number[]): boolean {
  return figures.some((one, at) => figures.slice(at + 1).some((other) => Math.abs(one * other - whole) < 1));
}

/** True if most lines end with a running balance, which changes by the line's amount. */
export function hasBalanceAtLineEnds(lines: readonly (readonly number[])[]): boolean {
  const steps = lines.flatMap((amounts, index) => {
    const before = lines[index - 1]?.at(-1);
    // An empty debit or credit column may contain "0.00".
    const [amount, balance] = amounts.filter((each, at) => each !== 0 || at === amounts.length - 1).slice(-2);
    if (before === undefined || amount === undefined || balance === undefined) return [];
    return Math.abs(balance - before) === Math.abs(amount) && !isProductOfTwo(balance, amounts.slice(0, -1));
  });
  return steps.filter(Boolean).length * 2 > steps.length;
}
