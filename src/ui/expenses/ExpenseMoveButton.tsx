import { useState } from 'react';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { useAuth } from '@/core/session/useAuth';
import { canMoveExpenses, readMovableExpenseId } from '@/records/expenses/booking/expenseMove';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

const MoveExpenseDialog = createLazyComponent(async () => (await import('./MoveExpenseDialog')).MoveExpenseDialog);

interface ExpenseMoveButtonProps {
  readonly expense: JsonRecord;
  onMoved?(): void;
}

/** Only administrators see this button. */
export function ExpenseMoveButton({ expense, onMoved }: ExpenseMoveButtonProps) {
  const { token, currentRoles } = useAuth();
  const expenseId = readMovableExpenseId(expense);
  /** The session and expense that the window was opened for. The card may show another expense now. */
  const [openFor, setOpenFor] = useState('');
  if (!token || !expenseId || !canMoveExpenses(currentRoles)) return null;
  const mine = `${token} ${expenseId}`;
  const close = () => setOpenFor('');
  return (
    <>
      <ActionButton label="Move expense" tone="quiet" onPress={() => setOpenFor(mine)} />
      {openFor === mine && (
        <MoveExpenseDialog
          token={token}
          expenseId={expenseId}
          onClose={close}
          onMoved={() => {
            close();
            onMoved?.();
          }}
        />
      )}
    </>
  );
}
