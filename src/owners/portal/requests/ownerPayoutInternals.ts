import { parseApiError } from '@/core/http/errorSentences';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';

import { EMPTY_PANEL_MESSAGE, INITIAL_OWNER_PAYOUT_STATE, type OwnerPayoutState } from './ownerPayoutState';

/** Shown if the server gives no reason for a failure. */
type Fallback = string | ((error: unknown) => string);

/** State and helpers that all parts of the view model use. */
export type OwnerPayoutInternals = ReturnType<typeof createOwnerPayoutInternals>;

export function createOwnerPayoutInternals(token: string, formStep: OwnerPayoutState['formStep']) {
  const viewModel: ViewModel<OwnerPayoutState> = createViewModel({ ...INITIAL_OWNER_PAYOUT_STATE, formStep });
  const { getState, setState } = viewModel.store;
  const say = (text: string, isError = false) => setState({ line: { text, isError } });

  /** Call this before each action. Clears the messages of the last one. */
  function begin(): void {
    const { account } = getState();
    setState({ line: EMPTY_PANEL_MESSAGE, errors: {}, account: account.error ? { ...account, error: '' } : account });
  }

  /** Runs an action, unless another one is running. Shows the text that `work` returns as a success. */
  async function press(button: string, work: () => Promise<string>, failure: Fallback): Promise<boolean> {
    if (getState().busy.size > 0) return false;
    begin();
    return viewModel.runAction(
      'panel',
      async () => {
        say(await work());
        return undefined;
      },
      (error) => {
        say(typeof failure === 'function' ? failure(error) : parseApiError(error, failure), true);
        return undefined;
      },
      button,
    );
  }

  return { token, viewModel, say, begin, press };
}
