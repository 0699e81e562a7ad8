import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';

/** The records themselves, which the server searches and gives page by page; reports about them come whole. */
export function isPersonalListExact({ path }: EndpointFlags): boolean {
  return path === '/personal-expenses' || path === '/personal-revenues';
}

/** What the list counts. */
export function personalRecordsWord(flags: EndpointFlags): string {
  return isPersonalRevenues(flags) ? 'revenues' : 'expenses';
}

export function isPersonalRevenues({ lower }: EndpointFlags): boolean {
  return lower.includes('/personal-revenues');
}

export function personalRecordLabel({ lower }: EndpointFlags): string {
  if (lower.includes('revenue')) return 'Personal Revenue';
  return lower.includes('expense') ? 'Personal Expense' : 'Personal Record';
}
