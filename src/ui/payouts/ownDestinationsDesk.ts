import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { sendOnce } from '@/core/desks/postOnce';
import { inWords, readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { patiently } from '@/core/http/patiently';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import type { DriverText } from '@/core/language/driverTexts';
import { failureWords } from '@/core/requests/failureWords';
import { newDestinationBody, type PayableInstitutionDraft } from '@/records/payouts/destinationDraft';
import { type PayoutDestination, readPayoutDestinations } from '@/records/payouts/payoutDestination';

interface OwnDestinationsState {
  readonly saved: Loaded<readonly PayoutDestination[]>;
  /** Why the last press changed nothing, and on which account it was. */
  readonly error: string;
  readonly pressed: string;
}

interface DestinationChange {
  readonly is_default?: true;
  readonly is_favourite?: boolean;
  readonly nickname?: string;
}

export interface OwnDestinationsDesk extends Desk<OwnDestinationsState> {
  add(draft: PayableInstitutionDraft, t: DriverText): Promise<boolean>;
  /** `button` names the press that shows that it works. */
  change(id: string, change: DestinationChange, button: string, t: DriverText): Promise<boolean>;
}

const DESTINATIONS = '/payments/selcom/destinations';

/** Stands for the account that is being entered. */
export const NEW_DESTINATION = 'new';

/** The accounts on which the company pays its user. */
export function createOwnDestinationsDesk(token: string, unread: string): OwnDestinationsDesk {
  const first: OwnDestinationsState = { saved: LOADING, error: '', pressed: '' };
  const desk = createDesk(first, (error) => desk.store.setState({ error }));

  const readSaved = readInto(desk, 'saved', {
    of: [DESTINATIONS],
    ask: patiently(
      async (options) =>
        readPayoutDestinations(await inWords(fetchAuthedResource(DESTINATIONS, token, options), unread)),
      () => void readSaved(),
    ),
  });

  /** One at a time: which account is the default depends on their order. */
  function write(
    pressed: string,
    button: string,
    failure: (error: unknown) => string,
    send: () => Promise<unknown>,
  ): Promise<boolean> {
    if (desk.store.getState().busy.size === 0) desk.store.setState({ pressed, error: '' });
    return desk.press(DESTINATIONS, async () => void (await send()), failure, button);
  }

  return {
    ...desk,
    add(draft, t) {
      const { saved } = desk.store.getState();
      const account = newDestinationBody(draft);
      const body = {
        ...account,
        is_favourite: true,
        // A list that couldn't be read may hold an account that is paid already.
        is_default: saved.status === 'ready' && saved.value.length === 0,
      };
      const failure = wordsFor(
        t,
        'Namba haikuhifadhiwa. Hakuna ombi lililotumwa.',
        'Destination was not saved. No request was created.',
      );
      // After a lost answer the list may hold it: it is still the same account, default or not.
      return write(NEW_DESTINATION, NEW_DESTINATION, failure, () =>
        sendOnce(`${DESTINATIONS} ${JSON.stringify(account)}`, (once) =>
          mutateAuthedResource('POST', DESTINATIONS, token, body, once),
        ),
      );
    },
    change: (id, change, button, t) =>
      write(
        id,
        button,
        wordsFor(t, 'Mabadiliko ya namba hii hayakuhifadhiwa.', "Your changes to this account weren't saved."),
        () => mutateAuthedResource('PATCH', apiPath`/payments/selcom/destinations/${id}`, token, change),
      ),
  };
}

function wordsFor(t: DriverText, sw: string, en: string) {
  return (error: unknown) => {
    const unclear = 'Hatuna uhakika kama namba hii imehifadhiwa. Angalia orodha kabla ya kujaribu tena.';
    const inSwahili = isUnclearWriteError(error) ? unclear : failureWords(error, (text) => text, [sw, en]);
    return t(inSwahili, parseApiError(error, en));
  };
}
