import { useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';

import { ExpenseSplitForm } from './ExpenseSplitForm';
import {
  HrMonthEndReconPanel,
  MonthEndCostPreviewPanel,
  MonthlyCostBatchPanel,
  OctoberControlPanel,
  PostedSalaryTruckCostPanel,
  SalaryCostAllocationPanel,
  SalaryCostGroupPanel,
} from './hrPanels';
import { useHrLists, useHrShell, useHrState } from './hrShellContext';

const BATCH_HELP =
  'Visible to Admin, Accountant, and HR Manager. Preparer submits; a different authorized person approves; the system posts. No salary/bank payment from this screen.';

/** Shows what the month's salaries cost each truck, and edits the groups that share these costs. */
export function TruckCostTab() {
  const styles = useStyles(buildCardPageStyles);
  const { token, onMessage } = useHrShell();
  const { employees, trucks } = useHrLists();
  const month = useHrState(({ payrollMonth }) => payrollMonth.slice(0, 7));
  const [wanted, setWanted] = useState({ focusName: '', removalName: '', wish: 0 });
  const [isRevealed, setRevealed] = useState(true);
  const groups = useScrollIntoView(!isRevealed, () => setRevealed(true));
  // Used as the key of the list of groups, so that a change loads the list again.
  const [changes, setChanges] = useState(0);
  const want = (name: { readonly focusName?: string; readonly removalName?: string }) => {
    setWanted(({ wish }) => ({ focusName: '', removalName: '', ...name, wish: wish + 1 }));
    setRevealed(false);
  };
  return (
    <>
      <View role="group" aria-label="HR Truck cost Monthly cost batch" style={styles.section}>
        <PageHead title="HR & Payroll → Truck cost → Monthly cost batch" help={BATCH_HELP} />
        <MonthlyCostBatchPanel token={token} month={month} />
      </View>
      <OctoberControlPanel
        key={changes}
        token={token}
        variant="allocations"
        onMessage={onMessage}
        onFocus={() => {}}
        onEditGroup={(focusName) => want({ focusName })}
        onRemoveGroup={(removalName) => want({ removalName })}
      />
      <Text style={styles.hint}>
        Direct allocations stay on each employee. Group membership and truck lists are edited below.
      </Text>
      <MonthEndCostPreviewPanel token={token} month={month} />
      <HrMonthEndReconPanel token={token} month={month} />
      <PostedSalaryTruckCostPanel token={token} />
      <View ref={groups}>
        <SalaryCostGroupPanel
          token={token}
          employees={employees}
          trucks={trucks}
          {...wanted}
          onChanged={() => setChanges(changes + 1)}
        />
      </View>
      <SalaryCostAllocationPanel token={token} employees={employees} trucks={trucks} place="truck" />
    </>
  );
}

/** Costs that no truck carries yet, or that several trucks share. */
export function SharedCostTab() {
  const styles = useStyles(buildCardPageStyles);
  const { token } = useHrShell();
  const { employees, trucks } = useHrLists();
  return (
    <>
      <SalaryCostGroupPanel token={token} employees={employees} trucks={trucks} />
      <Text role="heading" style={styles.heading}>
        Unallocated employees
      </Text>
      <Text style={styles.hint}>
        This list is separate from the saved groups above. Employees with no salary-cost allocation stay here until you
        assign them from their row or add them to a group.
      </Text>
      <SalaryCostAllocationPanel token={token} employees={employees} trucks={trucks} place="shared" />
      <ExpenseSplitForm />
    </>
  );
}
