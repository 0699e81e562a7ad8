import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstPresentText } from '@/core/json/recordFields';

import type { ServerRows } from '../load/dashboardData';

export interface DashboardLookupHit {
  readonly id: string;
  readonly kind: 'Supplier' | 'Creditor';
  readonly title: string;
  readonly subtitle?: string;
  readonly raw: JsonRecord;
}

interface Party {
  readonly kind: DashboardLookupHit['kind'];
  readonly id: FieldList;
  readonly name: FieldList;
}

const SUPPLIER: Party = { kind: 'Supplier', id: fieldList('id'), name: fieldList('supplier_name', 'name') };
const CREDITOR: Party = {
  kind: 'Creditor',
  id: fieldList('id', 'owner_id'),
  name: fieldList('full_name', 'owner_name', 'name'),
};
const PHONE = fieldList('phone_number');

/** Suppliers and truck owners whose name or phone number contains the text. */
export function searchParties(
  text: string,
  suppliers: ServerRows,
  creditors: ServerRows,
): readonly DashboardLookupHit[] {
  const wanted = text.trim().toLowerCase();
  if (!wanted) return [];
  return [...hits(wanted, suppliers, SUPPLIER), ...hits(wanted, creditors, CREDITOR)];
}

function hits(wanted: string, rows: ServerRows, party: Party): readonly DashboardLookupHit[] {
  const searched = (row: JsonRecord) => `${firstPresentText(row, party.name)} ${firstPresentText(row, PHONE)}`;
  return rows
    .filter((row) => searched(row).toLowerCase().includes(wanted))
    .map((row) => {
      const id = firstPresentText(row, party.id);
      const phone = firstPresentText(row, PHONE);
      return {
        id,
        kind: party.kind,
        title: firstPresentText(row, party.name) || id || '-',
        ...(phone && { subtitle: `Phone: ${phone}` }),
        raw: row,
      };
    });
}
