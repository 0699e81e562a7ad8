import { errorText } from '@/core/text/errorText';
import { showAlert } from '@/platform/dialogs';

import { lazyCode } from './lazyCode';

/** What a press does, with code that is fetched for the first one. When it can't be fetched, the user reads so. */
export function lazyAction<Inputs extends readonly unknown[]>(
  fetchCode: () => Promise<(...inputs: Inputs) => unknown>,
): (...inputs: Inputs) => Promise<void> {
  const action = lazyCode(fetchCode);
  return async (...inputs) => {
    const run = await action.load().catch((error: unknown) => {
      void showAlert('Not loaded', errorText(error, 'This part of the app could not be loaded.'));
    });
    await run?.(...inputs);
  };
}
