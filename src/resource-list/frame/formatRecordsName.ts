import type { OpenList } from '@/resource-list/contract/openList';

/** The records in a sentence: "trips" for "Ripoti: Trips" (report: trips), "invoices" for "My Invoices (owner)". */
export function formatRecordsName(list: OpenList): string {
  const { title } = list.getSetup().props;
  return title
    .toLowerCase()
    .replace(/^.*: | \(.*\)$/g, '')
    .replace(/^(all|my) /, '');
}
