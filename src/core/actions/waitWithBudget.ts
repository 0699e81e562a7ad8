export type BudgetedResult<T> =
  { readonly timedOut: false; readonly value: T } | { readonly timedOut: true; readonly value?: undefined };

/** Waits for a result, but no longer than `budgetMs`. The work itself goes on after that. */
export async function waitWithBudget<T>(pending: Promise<T>, budgetMs: number): Promise<BudgetedResult<T>> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const budget = new Promise<BudgetedResult<T>>((resolve) => {
    timer = setTimeout(() => resolve({ timedOut: true }), Math.max(0, budgetMs));
  });
  try {
    return await Promise.race([pending.then((value) => ({ timedOut: false, value }) as const), budget]);
  } finally {
    clearTimeout(timer);
  }
}
