import { createDesk, type Desk } from '@/core/desks/desk';
import { parseApiError } from '@/core/http/errorSentences';

import { FIRST_STATE, type OwnerPayoutState, SILENT } from './ownerPayoutState';

/** What a failure is called when the server has no words. */
type Fallback = string | ((error: unknown) => string);

/** What all parts of the desk work with. */
export type OwnerRoom = ReturnType<typeof createOwnerRoom>;

export function createOwnerRoom(token: string, formStep: OwnerPayoutState['formStep']) {
  const desk: Desk<OwnerPayoutState> = createDesk({ ...FIRST_STATE, formStep });
  const { getState, setState } = desk.store;
  const say = (text: string, isError = false) => setState({ line: { text, isError } });

  /** What was said of the last press goes with the next one. */
  function begin(): void {
    const { account } = getState();
    setState({ line: SILENT, errors: {}, account: account.error ? { ...account, error: '' } : account });
  }

  /** One write at a time: none goes out beside another. What `work` gives is the good news. */
  async function press(button: string, work: () => Promise<string>, failure: Fallback): Promise<boolean> {
    if (getState().busy.size > 0) return false;
    begin();
    return desk.press(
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

  return { token, desk, say, begin, press };
}
