import { joinFilled } from '@/core/json/recordFields';
import { countWithNoun } from '@/core/text/countWithNoun';
import type { EmployeeProfilePanelProps } from '@/hr/shell/hrPanelProps';
import { getDefaultPayrollMonth } from '@/records/payroll/defaultPayrollMonth';
import { INSTALLMENT_NAMES } from '@/records/payroll/installmentNames';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { Notice } from '@/ui/pages/Notice';

import { useEmployeePanel, useWorkforceState } from '../EmployeePanelContext';
import { isControlMonth, type PayrollMonth } from './workforceInternals';

/** Titles of the overview cards, by the keys that the cards use. */
const CARDS: ReadonlyMap<string, string> = new Map([
  ['fifteenth', INSTALLMENT_NAMES['15th'].title],
  ['month-end', INSTALLMENT_NAMES['Month end'].title],
  ['monthly', INSTALLMENT_NAMES.Monthly.title],
]);

interface MonthBoardProps {
  /** If false, nothing is shown, but the cards' data is still loaded for the list. */
  readonly isShown: boolean;
  readonly onOpenPayroll: EmployeeProfilePanelProps['onOpenPayroll'];
}

/** Overview cards of the payroll month. Pressing one can filter the list to its employees. */
export function MonthBoard({ isShown, onOpenPayroll }: MonthBoardProps) {
  const { token, canPay, onMessage, panels, workforce } = useEmployeePanel();
  const { OctoberControlPanel } = panels;
  const payroll = useWorkforceState((state) => state.payroll);
  const isSameMonth = isControlMonth(payroll);
  return (
    <>
      {isShown && !isSameMonth && (
        <Notice message={{ text: otherMonthText(payroll, canPay), isError: false, isWarning: true }} />
      )}
      <OctoberControlPanel
        token={token}
        variant={isShown ? 'overview' : 'data'}
        canPay={canPay && isSameMonth}
        onPay={onOpenPayroll}
        onMessage={onMessage}
        onSummary={workforce.hearSummary}
        onFocus={(subject, ids) => {
          const title = CARDS.get(subject) ?? subject;
          workforce.focusOn(title, ids);
          // The list may be below the visible part of the page.
          if (ids) onMessage(`The list below shows ${countWithNoun(ids.length, 'employee')}: ${title}.`, 'ok');
        }}
      />
    </>
  );
}

function otherMonthText(listed: PayrollMonth | null, canPay: boolean): string {
  const month = payrollMonthPeriod(getDefaultPayrollMonth().start)?.label ?? '';
  return joinFilled(
    [
      `These cards show ${month}.`,
      listed && `The list below shows ${listed.period.label}.`,
      canPay && `To pay from the cards, change the month to ${month}.`,
    ],
    ' ',
  );
}
