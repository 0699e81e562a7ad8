/** Quantity and price make a figure of their line: then it is an amount, however it goes on from the one above. */
export function isProduct(whole: number, figures: readonly number[]): boolean {
  return figures.some((one, at) => figures.slice(at + 1).some((other) => Math.abs(one * other - whole) < 1));
}

/** Do lines end with what is owed after them? Those that add up with the line before them show it. */
export function endInBalance(lines: readonly (readonly number[])[]): boolean {
  const steps = lines.flatMap((amounts, index) => {
    const before = lines[index - 1]?.at(-1);
    // "0.00" stands on the side that a line leaves empty.
    const [amount, balance] = amounts.filter((each, at) => each !== 0 || at === amounts.length - 1).slice(-2);
    if (before === undefined || amount === undefined || balance === undefined) return [];
    return Math.abs(balance - before) === Math.abs(amount) && !isProduct(balance, amounts.slice(0, -1));
  });
  return steps.filter(Boolean).length * 2 > steps.length;
}
