import { useState } from 'react';

import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { MonthlyExpenseInstallmentPlansPanel } from '@/finance/expenses/plans/MonthlyExpenseInstallmentPlansPanel';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ReviewRows } from '../kit/ReviewRows';

const optionsOf = (rows: readonly JsonRecord[], name: string) =>
  rows.map((row) => ({ id: fieldText(row.id), label: fieldText(row[name]) }));

/** Monthly costs that are posted automatically, with or without the form for new ones. */
export default function ExpensePlans() {
  const [viewOnly, setViewOnly] = useState(false);
  return (
    <ReviewRows paths={['/trucks', '/suppliers']}>
      {(token, [trucks = [], suppliers = []]) => (
        <>
          <ActionButton
            label={viewOnly ? 'With the form' : 'View only'}
            tone="quiet"
            onPress={() => setViewOnly(!viewOnly)}
          />
          <MonthlyExpenseInstallmentPlansPanel
            token={token}
            canMutate
            visible
            viewOnly={viewOnly}
            truckOptions={optionsOf(trucks, 'registration_number')}
            supplierOptions={optionsOf(suppliers, 'supplier_name')}
          />
        </>
      )}
    </ReviewRows>
  );
}
