import { useEmployeePanel } from '../EmployeePanelContext';

interface MonthBoardProps {
  /** Otherwise it only tells the list what it knows. */
  readonly isShown: boolean;
  onOpenPayroll(): void;
}

/** The board of the payroll month. It may narrow the list to some people. */
export function MonthBoard({ isShown, onOpenPayroll }: MonthBoardProps) {
  const { token, canPay, onMessage, panels, workforce } = useEmployeePanel();
  const { OctoberControlPanel } = panels;
  if (!OctoberControlPanel) return null;
  return (
    <OctoberControlPanel
      token={token}
      variant={isShown ? 'overview' : 'data'}
      canPay={canPay}
      onPay={onOpenPayroll}
      onMessage={onMessage}
      onSummary={workforce.hearSummary}
      onFocus={workforce.focusOn}
    />
  );
}
