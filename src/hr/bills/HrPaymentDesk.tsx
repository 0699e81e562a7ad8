import { useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import type { HrPaymentDeskProps } from '@/hr/shell/hrPanelProps';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { lazyPart } from '@/ui/lazy/lazyPart';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';

import { HrMonthlyExpensePanel } from './HrMonthlyExpensePanel';
import { PersonalRentPayPanel } from './PersonalRentPayPanel';

const PostedSalaryTruckCostPanel = lazyPart(
  async () => (await import('@/hr/salary-costs/month/PostedSalaryTruckCostPanel')).PostedSalaryTruckCostPanel,
);

const LISTS = { monthly: 'HR monthly expenses', personal: 'Personal expenses', salaries: 'Employee payments' } as const;
const LIST_ORDER = ['monthly', 'personal', 'salaries'] as const;

/** All that HR pays, one list at a time. */
export function HrPaymentDesk(props: HrPaymentDeskProps) {
  const { token, canPay, viewsSalaries, salaryVisits, onMessage, children } = props;
  const styles = useStyles(buildCardPageStyles);
  const [list, setList] = useState<keyof typeof LISTS>(salaryVisits > 0 ? 'salaries' : 'monthly');
  const [visits, setVisits] = useState(salaryVisits);
  if (visits !== salaryVisits) {
    setVisits(salaryVisits);
    setList('salaries');
  }
  return (
    <View style={styles.section}>
      <PageHead
        title="HR & Payroll payments"
        help="Choose one list. Search and totals stay on that list. Selecting a row does not move money."
      />
      <View role="group" aria-label="Payment lists" style={styles.row}>
        {LIST_ORDER.map((each) => (
          <ChoiceChip key={each} label={LISTS[each]} selected={each === list} onPress={() => setList(each)} />
        ))}
      </View>
      {list === 'monthly' && (
        <>
          <HrMonthlyExpensePanel token={token} canPay={canPay} onMessage={onMessage} />
          {viewsSalaries && <PostedSalaryTruckCostPanel token={token} />}
        </>
      )}
      {list === 'personal' &&
        (canPay ? (
          <PersonalRentPayPanel token={token} onMessage={onMessage} personalOnly />
        ) : (
          <Text style={styles.hint}>Personal expense payment is limited to payroll recording roles.</Text>
        ))}
      {list === 'salaries' && children}
    </View>
  );
}
