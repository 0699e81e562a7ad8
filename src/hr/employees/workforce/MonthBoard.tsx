import type { EmployeeProfilePanelProps } from '@/hr/shell/hrPanelProps';
import { INSTALLMENTS } from '@/records/payroll/installmentNames';
import { counted } from '@/records/payroll/payrollAmounts';

import { useEmployeePanel } from '../EmployeePanelContext';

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
  return (
    <OctoberControlPanel
      token={token}
      variant={isShown ? 'overview' : 'data'}
      canPay={canPay}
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
  );
}
