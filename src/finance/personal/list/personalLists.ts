import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';

/** True for the lists of expenses and revenues, which the server searches and sends in pages. */
export function isPersonalListExact({ path }: EndpointFlags): boolean {
  return path === '/personal-expenses' || path === '/personal-revenues';
}

/** The plural noun for counts, such as "12 expenses". */
export function personalRecordPlural(flags: EndpointFlags): string {
  return isPersonalRevenues(flags) ? 'revenues' : 'expenses';
}

export function isPersonalRevenues({ lower }: EndpointFlags): boolean {
  return lower.includes('/personal-revenues');
}

export function personalRecordLabel({ lower }: EndpointFlags): string {
  if (lower.includes('revenue')) return 'Personal Revenue';
  return lower.includes('expense') ? 'Personal Expense' : 'Personal Record';
}
