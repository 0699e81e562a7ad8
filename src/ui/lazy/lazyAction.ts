import { errorText } from '@/core/text/errorText';
import { showAlert } from '@/platform/dialogs';

import { lazyCode } from './lazyCode';

/** The action's code is downloaded at the first press. */
export function lazyAction<Inputs extends readonly unknown[]>(
  fetchCode: () => Promise<(...inputs: Inputs) => unknown>,
): (...inputs: Inputs) => Promise<void> {
  const action = lazyCode(fetchCode);
  return async (...inputs) => {
    const run = await action.load().catch((error: unknown) => {
      void showAlert('Not loaded', errorText(error, "Couldn't load this part of the app."));
    });
    await run?.(...inputs);
  };
}
