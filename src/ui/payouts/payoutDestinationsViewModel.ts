import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { saveOnce } from '@/core/http/saveOnce';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { DriverText } from '@/core/language/driverTexts';
import { formatRequestFailure } from '@/core/requests/formatRequestFailure';
import { readTokenUserId } from '@/core/requests/storedDraft';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { waitUntilLoaded } from '@/core/view-models/waitUntilLoaded';
import { buildDestinationBody, type PayableInstitutionDraft } from '@/records/payouts/destinationDraft';
import { type PayoutDestination, readPayoutDestinations } from '@/records/payouts/payoutDestination';

interface OwnDestinationsState {
  readonly saved: Loaded<readonly PayoutDestination[]>;
  /** Why the last change failed. `pressed` is the id of the account that it was for. */
  readonly error: string;
  readonly pressed: string;
}

interface DestinationChange {
  readonly is_default?: true;
  readonly is_favourite?: boolean;
  readonly nickname?: string;
}

export interface PayoutDestinationsViewModel extends ViewModel<OwnDestinationsState> {
  add(draft: PayableInstitutionDraft, t: DriverText): Promise<boolean>;
  /** `button` is the label of the pressed button, which shows that it is working. */
  change(id: string, change: DestinationChange, button: string, t: DriverText): Promise<boolean>;
}

const DESTINATIONS = '/payments/selcom/destinations';

/** Used instead of an id for the account that the user is adding. */
export const NEW_DESTINATION_ID = 'new';

export function createPayoutDestinationsViewModel(token: string, unread: string): PayoutDestinationsViewModel {
  const first: OwnDestinationsState = { saved: LOADING, error: '', pressed: '' };
  const viewModel = createViewModel(first, (error) => viewModel.store.setState({ error }));

  const read = autoLoadField(viewModel, 'saved', {
    dependsOn: [DESTINATIONS],
    withoutBlocking: true,
    load: async (options) =>
      readPayoutDestinations(await withReadableError(fetchAuthedResource(DESTINATIONS, token, options), unread)),
  });

  /** Finds the accounts that may be the one that was sent. Lists only contain masked numbers, such as 255••••678. */
  const findSimilar = ({ account_or_msisdn }: JsonRecord) =>
    (viewModel.store.getState().saved.value ?? []).filter(({ account, accountMasked }) =>
      (account || accountMasked).endsWith(fieldText(account_or_msisdn).slice(-3)),
    );

  /** Sends one change at a time, because their order decides which account is the default. */
  function write(
    pressed: string,
    button: string,
    failure: (error: unknown) => string,
    send: () => Promise<unknown>,
  ): Promise<boolean> {
    if (viewModel.store.getState().busy.size === 0) viewModel.store.setState({ pressed, error: '' });
    return viewModel.runAction(DESTINATIONS, async () => void (await send()), failure, button);
  }

  return {
    ...viewModel,
    add(draft, t) {
      const { saved } = viewModel.store.getState();
      const { nickname, ...account } = buildDestinationBody(draft);
      const body = {
        nickname,
        ...account,
        is_favourite: true,
        // Only a first account becomes the default. If loading the list has failed, there may already be others.
        is_default: saved.status === 'ready' && saved.value.length === 0,
      };
      const failure = wordsFor(
        t,
        'Namba haikuhifadhiwa. Hakuna ombi lililotumwa.',
        'Destination was not saved. No request was created.',
      );
      return write(NEW_DESTINATION_ID, NEW_DESTINATION_ID, failure, async () => {
        const end = await saveOnce(
          token,
          {
            path: DESTINATIONS,
            form: NEW_DESTINATION_ID,
            user: readTokenUserId(token),
            // With another nickname, it's still the same account.
            content: account,
            send: (once) => mutateAuthedResource('POST', DESTINATIONS, token, body, once),
          },
          {
            findSimilar,
            readId: ({ id }) => id,
            reload: () => waitUntilLoaded(viewModel.store, 'saved', read),
          },
        );
        // The user has corrected the number after a lost answer, but the server may have saved the first one. If both
        // end with the same digits, the list doesn't show which one it is.
        if (end.status === 'found' && !end.isAsSent && (end.row || findSimilar(account).length === 0))
          throw new Error(
            t(
              'Huenda namba uliyotuma kwanza ndiyo iliyohifadhiwa. Iangalie kwenye orodha, na kama si sahihi, izime. Kisha bonyeza tena ili kuhifadhi hii.',
              "The number you sent first may have been saved instead. Check the list, and deactivate it if it's wrong. Then press again to save this one.",
            ),
          );
      });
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
    const inSwahili = isUnconfirmedWriteError(error) ? unclear : formatRequestFailure(error, (text) => text, [sw, en]);
    return t(inSwahili, parseApiError(error, en));
  };
}
