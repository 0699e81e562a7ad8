import { joinFilled } from '@/core/json/recordFields';
import type { EmployeeProfilePanelProps } from '@/hr/shell/hrPanelProps';
import { controlMonth } from '@/records/payroll/controlMonth';
import { INSTALLMENTS } from '@/records/payroll/installmentNames';
import { counted } from '@/records/payroll/payrollAmounts';
import { payrollMonthPeriod } from '@/records/payroll/payrollMonth';
import { Notice } from '@/ui/pages/Notice';

import { useEmployeePanel, useWorkforce } from '../EmployeePanelContext';
import { isControlMonth, type PayrollMonth } from './workforceRoom';

/** The board names its cards by their keys. */
const CARDS: ReadonlyMap<string, string> = new Map([
  ['fifteenth', INSTALLMENTS['15th'].title],
  ['month-end', INSTALLMENTS['Month end'].title],
  ['monthly', INSTALLMENTS.Monthly.title],
]);

interface MonthBoardProps {
  /** Otherwise it only tells the list what it knows. */
  readonly isShown: boolean;
  readonly onOpenPayroll: EmployeeProfilePanelProps['onOpenPayroll'];
}

/** The board of the payroll month. It may narrow the list to some people. */
export function MonthBoard({ isShown, onOpenPayroll }: MonthBoardProps) {
  const { token, canPay, onMessage, panels, workforce } = useEmployeePanel();
  const { OctoberControlPanel } = panels;
  const payroll = useWorkforce((state) => state.payroll);
  const isSameMonth = isControlMonth(payroll);
  return (
    <>
      {isShown && !isSameMonth && (
        <Notice told={{ text: otherMonthText(payroll, canPay), isError: false, isWarning: true }} />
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
          // The list may be out of sight.
          if (ids) onMessage(`The list below shows ${counted(ids.length, 'employee')}: ${title}.`, 'ok');
        }}
      />
    </>
  );
}

function otherMonthText(listed: PayrollMonth | null, canPay: boolean): string {
  const month = payrollMonthPeriod(controlMonth().start)?.label ?? '';
  return joinFilled(
    [
      `These cards show ${month}.`,
      listed && `The list below shows ${listed.period.label}.`,
      canPay && `To pay from the cards, change the month to ${month}.`,
    ],
    ' ',
  );
}
