import { watchOutdatedAnswers } from '@/core/server-calls/autoReload';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import { listExportDateFilterSummary } from '@/reports/writers/exportDates';
import type { OpenList } from '@/resource-list/contract/openList';
import type { DateFilterRules, RecordKind } from '@/resource-list/contract/recordKind';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { loadSupplierDetail, markSupplierDetailsOutdated } from '../details/supplierDetail';
import { markSupplierLedgersOutdated } from '../ledger/supplierLedger';
import { SupplierBars, SupplierWorkspace } from '../panel/SupplierWorkspace';
import { SupplierCreateForm } from '../records/SupplierCreateForm';
import { supplierForms } from '../records/supplierWrites';
import { SupplierSummary } from '../totals/SupplierTotals';
import { SupplierSearchHits } from './SupplierSearchHits';
import { supplierCard } from './supplierCard';
import { supplierExports } from './supplierExports';
import { restoreSupplierFocus } from './supplierFocus';
import { supplierRows } from './supplierRows';
import { watchSupplierSearch } from './supplierSearch';
import { isSuppliersListExact } from './supplierSlice';
import { watchOpenSupplier } from './watchOpenSupplier';
import { watchSupplierRollups } from './watchSupplierRollups';

const SupplierDetails = createLazyComponent(async () => (await import('../details/SupplierDetails')).SupplierDetails);

function doubtSuppliers(list: OpenList): void {
  markSupplierDetailsOutdated(list);
  markSupplierLedgersOutdated(list);
}

/** The dates filter only the exported expenses, not the suppliers. */
const supplierDates: DateFilterRules = {
  hidesNoRows: true,
  help: 'These dates only choose which expenses are exported to PDF, Excel and CSV. The list always shows all suppliers.',
  inWords: (filter) => listExportDateFilterSummary(filter.mode, filter, { expenseRowsOnly: true }),
};

export const supplierKind: RecordKind = {
  start(list) {
    if (!isSuppliersListExact(list.getSetup().flags)) return () => {};
    const stops = [
      watchSupplierRollups(list),
      watchSupplierSearch(list),
      watchOpenSupplier(list),
      watchOutdatedAnswers(
        () => ['/suppliers'],
        () => doubtSuppliers(list),
      ),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  },
  onFocus(list) {
    // Colleagues may have changed something meanwhile.
    doubtSuppliers(list);
    if (isSuppliersListExact(list.getSetup().flags)) void restoreSupplierFocus(list);
  },
  dates: () => supplierDates,
  opensCompact: isSuppliersListExact,
  rowId: readSupplierId,
  rows: supplierRows,
  header: { belowSearch: SupplierSearchHits, createForm: SupplierCreateForm },
  summary: SupplierSummary,
  bars: SupplierBars,
  card: {
    ...supplierCard,
    details: SupplierDetails,
    workspace: SupplierWorkspace,
    onOpen: (supplier, list) => void loadSupplierDetail(list, readSupplierId(supplier)),
  },
  create(list) {
    if (list.getSetup().rights.canMutate) supplierForms.getForm(list, NEW_RECORD_ID).open();
  },
  exports: supplierExports,
};
