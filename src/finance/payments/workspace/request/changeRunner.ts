import { ALREADY_WORKING_MESSAGE } from '../../queue/queueTexts';
import type { PaymentOperation, PaymentWorkspaceInternals } from '../paymentWorkspaceInternals';

export interface ChangeRunner {
  /** Runs one change at a time, and never during a payment. Returns false if it couldn't start. */
  run(call: PaymentOperation, work: (token: string) => Promise<void>): Promise<boolean>;
  /** Reloads the queue after a change. The message about the change stays, even if reloading fails. */
  loadAgain(): Promise<void>;
}

export function createChangeRunner(
  { store, guard, set }: PaymentWorkspaceInternals,
  load: () => Promise<void>,
): ChangeRunner {
  const get = store.getState;
  return {
    async run(call, work) {
      const { token } = get();
      const pass = token && guard.leavePreview() ? guard.enter(call) : null;
      if (!token || !pass) {
        set({ message: ALREADY_WORKING_MESSAGE });
        return false;
      }
      try {
        await work(token);
      } finally {
        pass.leave();
      }
      return true;
    },
    async loadAgain() {
      const said = get().message;
      await load();
      const { message } = get();
      if (said && message && message !== said) set({ message: `${said} ${message}` });
    },
  };
}
