export type PayMethod = 'bank' | 'mobile_money' | 'cash';

const LABELS: ReadonlyMap<unknown, string> = new Map([
  ['bank', 'Bank'],
  ['mobile_money', 'Mobile Money'],
  ['cash', 'Cash'],
]);

/** Only the exact codes: "Bank" isn't one. */
export function isPayMethod(method: unknown): method is PayMethod {
  return LABELS.has(method);
}

export function methodLabel(method: string | null | undefined): string {
  return LABELS.get(method) ?? 'Not stored';
}

type MethodCounts = Readonly<Record<PayMethod | 'missing', number>>;

export function countPayMethods(items: readonly { readonly method?: string | null }[]): MethodCounts {
  const counts = { cash: 0, mobile_money: 0, bank: 0, missing: 0 };
  for (const { method } of items) counts[isPayMethod(method) ? method : 'missing'] += 1;
  return counts;
}
