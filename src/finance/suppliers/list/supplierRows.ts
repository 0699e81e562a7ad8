import { fieldList, fieldTexts } from '@/core/json/recordFields';
import type { RowPipeline } from '@/resource-list/contract/recordKind';

import { isSuppliersListExact, supplierSlice } from './supplierSlice';

const IDS = fieldList('id', 'supplier_id', 'uuid');

interface SupplierInputs {
  readonly isDirectory: boolean;
  readonly focusedSupplierId: string;
}

export const supplierRows: RowPipeline<SupplierInputs> = {
  getInputs: (list) => ({
    isDirectory: isSuppliersListExact(list.getSetup().flags),
    focusedSupplierId: list.read(supplierSlice).focusedSupplierId.trim(),
  }),
  // Show the chosen supplier even if its name doesn't match the search text.
  search: (rows, _text, { isDirectory, focusedSupplierId }) => (isDirectory && focusedSupplierId ? rows : undefined),
  present(rows, { isDirectory, focusedSupplierId }) {
    if (!isDirectory || !focusedSupplierId) return rows;
    const focused = rows.filter((row) => fieldTexts(row, IDS).includes(focusedSupplierId));
    return focused.length > 0 ? focused : rows;
  },
};
