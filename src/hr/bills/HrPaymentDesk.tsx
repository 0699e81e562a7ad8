import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import type { HrPaymentDeskProps } from '@/hr/shell/hrPanelProps';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { KeptPanels } from '@/ui/pages/KeptPanels';
import { PageHead } from '@/ui/pages/PageHead';

import { HrMonthlyExpensePanel } from './HrMonthlyExpensePanel';
import { PersonalRentPayPanel } from './PersonalRentPayPanel';

const PostedSalaryTruckCostPanel = createLazyComponent(
  async () => (await import('@/hr/salary-costs/month/PostedSalaryTruckCostPanel')).PostedSalaryTruckCostPanel,
);

const LISTS = [
  { value: 'salaries', label: 'Employee payments' },
  { value: 'monthly', label: 'HR monthly expenses' },
  { value: 'personal', label: 'Personal expenses' },
] as const;
type List = (typeof LISTS)[number]['value'];

/** Everything that HR pays. Shows one list at a time. */
export function HrPaymentDesk(props: HrPaymentDeskProps) {
  const { token, canPay, viewsSalaries, salaryVisits, onMessage, children } = props;
  const styles = useStyles(buildCardPageStyles);
  const { isCompact } = useLayoutBreakpoint();
  const [list, setList] = useState<List>(salaryVisits > 0 ? 'salaries' : 'monthly');
  const [visits, setVisits] = useState(salaryVisits);
  if (visits !== salaryVisits) {
    setVisits(salaryVisits);
    setList('salaries');
  }
  const panels: Readonly<Record<List, ReactNode>> = {
    salaries: children,
    monthly: (
      <>
        <HrMonthlyExpensePanel token={token} canPay={canPay} onMessage={onMessage} />
        {viewsSalaries && <PostedSalaryTruckCostPanel token={token} />}
      </>
    ),
    personal: canPay ? (
      <PersonalRentPayPanel token={token} onMessage={onMessage} personalOnly />
    ) : (
      <Text style={styles.hint}>Personal expense payment is limited to payroll recording roles.</Text>
    ),
  };
  return (
    <View style={styles.section}>
      {!isCompact && (
        <PageHead
          title="HR & Payroll payments"
          help="Choose one list. Search and totals stay on that list. Selecting a row does not move money."
        />
      )}
      <FilterChips<List>
        withoutMargin
        label="Payment lists"
        wraps={!isCompact}
        choices={LISTS}
        chosen={list}
        onChoose={setList}
      />
      <KeptPanels shown={list} renderPanel={(each) => panels[each]} />
    </View>
  );
}
