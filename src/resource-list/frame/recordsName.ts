import type { OpenList } from '@/resource-list/contract/openList';

/** The list's records, as a sentence names them: "Ripoti: Trips" lists trips, and "My Invoices (owner)" invoices. */
export function recordsName(list: OpenList): string {
  const { title } = list.opening().props;
  return title
    .toLowerCase()
    .replace(/^.*: | \(.*\)$/g, '')
    .replace(/^(all|my) /, '');
}
