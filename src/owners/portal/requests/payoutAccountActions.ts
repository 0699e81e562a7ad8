/*
 * Manages the payout account an owner is entering, and the favourites it can be filled from or
 * saved to. Loading a full number and looking up a holder take time, so both compare the account
 * in the store with the one they started from before they write to it. `editing` links the fields
 * to a stored favourite: `editFavourite` sets it, and `saveFavourite` uses it to choose between
 * changing that favourite and adding a new one. The favourites are read again after a save or a
 * removal.
 */
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { hasErrorStatus } from '@/core/http/errorTests';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { postOnce } from '@/core/view-models/postOnce';
import { type PayableInstitutionDraft, prepareDestinationDraft } from '@/records/payouts/destinationDraft';
import type { PayoutChannel } from '@/records/payouts/institutions';
import {
  isSameAccount,
  type PayoutAccountDraft,
  withAccountHolder,
  withEditedAccount,
  withFavouriteAccount,
  withPayoutChannel,
} from '@/records/payouts/payoutAccountDraft';
import { type PayoutDestination, readPayoutDestinations } from '@/records/payouts/payoutDestination';
import { loadFullSavedAccount } from '@/records/payouts/savedAccount';
import type { OwnerPayoutInternals } from './ownerPayoutInternals';
import { buildOwnerDestinationBody, validatePayoutAccount } from './ownerPayoutState';
import { parseOwnerAmount, readPayoutAccountLookup } from './ownerRequestRules';

const FAVOURITES = '/payments/selcom/destinations';
const NO_NAME = 'Selcom did not return an account-holder name.';

/** Lets the owner enter an account, look up the holder's name, and save the account as a favourite. */
export function createPayoutAccountActions({ token, viewModel, begin, press }: OwnerPayoutInternals) {
  const { getState, setState } = viewModel.store;
  const setAccount = (account: PayoutAccountDraft) => setState({ account });

  // Destinations that are inactive or not marked as favourites are left out of the list.
  const readFavourites = autoLoadField(viewModel, 'favourites', {
    dependsOn: [FAVOURITES],
    load: async () =>
      readPayoutDestinations(await fetchAuthedResource(FAVOURITES, token)).filter(
        ({ isActive, isFavourite }) => isActive && isFavourite,
      ),
    failure: "Couldn't load your favourites.",
  });

  /**
   * Fills the fields from a favourite while its full number loads. What the owner enters meanwhile isn't overwritten.
   */
  async function fillFrom(favourite: PayoutDestination): Promise<boolean> {
    // This very object is kept, because the check after loading compares by identity.
    const filled = withNamedFavouriteAccount(getState().account, favourite);
    // Ends any earlier edit. Otherwise a later save could still refer to the favourite edited
    // before.
    setState(({ form }) => ({ account: filled, editing: null, form: { ...form, through: 'account' } }));
    const saved = await loadFullSavedAccount(token, FAVOURITES, favourite);
    // Each change to the account puts a new object in the store, so a different one means the
    // owner went on typing or chose something else. The loaded number is then dropped.
    if (getState().account !== filled) return false;
    if ('problem' in saved) {
      // The name and the other details stay filled in. Only the loading mark goes, and the problem
      // is shown with them.
      setAccount({ ...filled, loadingFavouriteId: '', error: saved.problem });
      return false;
    }
    setAccount(withAccountHolder(filled, saved.destination.account, saved.destination.holder));
    return true;
  }

  async function lookUp(amount: number | null): Promise<void> {
    const asked = getState().account;
    const problem = validatePayoutAccount(asked);
    // Once a throttled reply has set `lookupPause`, later calls end here without sending anything
    // or showing a problem.
    if (getState().lookupPause || getState().busy.size > 0) return;
    // The number of lookups is limited, so numbers that can't be right aren't sent.
    if (problem) return setAccount({ ...asked, error: problem });
    const { institution_code, account } = buildOwnerDestinationBody(asked);
    // Takes the first amount that isn't null or zero: the one passed in, then the one typed in the
    // form, then 1000. With null and '2,000' it sends 2000; with null and an empty field it sends
    // 1000.
    const body = { institution_code, account, amount: amount || parseOwnerAmount(getState().form.amount) || 1000 };
    /** Changes the account, unless the owner has entered another one meanwhile. */
    const answer = (change: (entry: PayoutAccountDraft) => PayoutAccountDraft) => {
      // The change is applied to the current entry and not to `asked`, so other edits made during
      // the wait survive. A holder's name that has changed since also makes the answer outdated.
      const entry = getState().account;
      const isSame = entry.channel === asked.channel && isSameAccount(entry.draft, asked.draft);
      if (isSame && entry.draft.holder === asked.draft.holder) setAccount(change(entry));
    };
    await press(
      'lookup',
      async () => {
        // An earlier confirmation must not carry over to the name that is about to arrive. The
        // holder stays as it was, so the answers below still match.
        answer((entry) => ({ ...entry, isConfirmed: false }));
        try {
          const reply = await mutateAuthedResource('POST', '/truck-owner/payout-lookup', token, body);
          const { name, message, isThrottled, institutionCode, institutionName } = readPayoutAccountLookup(reply);
          // Set outside `answer`, because the pause applies to lookups of other accounts too.
          if (isThrottled) setState({ lookupPause: message || NO_NAME });
          // The institution is merged in after the holder, over the draft that `withAccountHolder`
          // returns. Codes or names the server leaves empty keep the owner's choice.
          answer((entry) => {
            const found = withAccountHolder(entry, entry.draft.account, name);
            const institution = {
              institutionCode: institutionCode || entry.draft.institutionCode,
              institutionName: institutionName || entry.draft.institutionName,
            };
            return { ...found, draft: { ...found.draft, ...institution }, error: name ? '' : message || NO_NAME };
          });
          // Without a name the message is already shown as the account's error, so it isn't said a
          // second time.
          return name ? message : '';
        } catch (failure) {
          // The failure is caught here to show it at the account and clear the holder's name.
          // `press` therefore sees a normal end, and its own failure text stays empty.
          answer((entry) => ({ ...withAccountHolder(entry, entry.draft.account, ''), error: lookupFailure(failure) }));
          return '';
        }
      },
      '',
    );
  }

  async function saveFavourite(): Promise<void> {
    const { account, editing } = getState();
    const { channel, draft } = account;
    const check = prepareDestinationDraft(channel, draft);
    if (!check.ok) return setAccount({ ...account, error: check.message });
    // A favourite without a nickname is called after its holder, or after the institution if no
    // holder is known.
    const nickname = draft.nickname.trim() || check.draft.holder || check.draft.institutionName;
    const work = async () => {
      // An edited favourite is changed in place only while the account is still the same. With
      // another number entered, it is left alone and a new favourite is added.
      if (editing && isSameAccount(editing, draft)) {
        const path = FAVOURITES + apiPath`/${editing.id}`;
        await mutateAuthedResource('PATCH', path, token, { nickname, is_favourite: true });
      } else {
        await postOnce(token, FAVOURITES, {
          nickname,
          institution_code: check.draft.institutionCode,
          account_or_msisdn: check.draft.account,
          account_holder_name: check.draft.holder || null,
          lookup_verified: false,
          is_favourite: true,
        });
      }
      setState({ editing: null });
      return 'Favourite saved for this owner only. Other users cannot see it. This did not pay anyone.';
    };
    await press('favourite', work, 'Favourite was not saved.');
    // Runs after a failure as well, since the result of `press` isn't looked at. The list then
    // shows what the server really holds.
    await readFavourites();
  }

  return {
    fillFrom,
    enterAccount(draft: PayableInstitutionDraft): void {
      begin();
      setAccount(withEditedAccount(getState().account, draft));
    },
    chooseChannel: (channel: PayoutChannel) => setAccount(withPayoutChannel(getState().account, channel)),
    confirmRecipient(): void {
      begin();
      // Read after `begin`, so that an error cleared there isn't put back with an older copy.
      const { account } = getState();
      setAccount({ ...account, isConfirmed: true });
    },

    lookUp,
    saveFavourite,
    async editFavourite(favourite: PayoutDestination): Promise<void> {
      begin();
      // `fillFrom` clears `editing`, so it can only be set afterwards, and only if the full number
      // has arrived.
      if (!(await fillFrom(favourite))) return;
      const { account } = getState();
      // Stores the full number with the favourite, because `saveFavourite` compares it with the
      // number in the fields.
      setState({ editing: { ...favourite, account: account.draft.account } });
    },
    async removeFavourite({ id }: PayoutDestination): Promise<void> {
      const work = async () => {
        await mutateAuthedResource('DELETE', FAVOURITES + apiPath`/${id}`, token);
        // If the removed favourite was being edited, the link is cut, so that a later save adds a
        // new one instead of changing one that is gone.
        setState(({ editing }) => ({ editing: editing?.id === id ? null : editing }));
        return 'Favourite removed for you. No request was submitted.';
      };
      await press(`remove ${id}`, work, 'Favourite was not removed.');
      await readFavourites();
    },
  };
}

/**
 * Fills in a favourite whose full number isn't loaded yet. If the owner types another number, the holder's name is
 * cleared.
 */
export function withNamedFavouriteAccount(
  before: PayoutAccountDraft,
  favourite: PayoutDestination,
): PayoutAccountDraft {
  const entry = withFavouriteAccount(before, favourite);
  const { holder, nickname } = favourite;
  // A stored name counts as a found holder, and an empty one doesn't. The nickname is copied too,
  // so saving again keeps it.
  return { ...entry, isHolderFound: holder !== '', draft: { ...entry.draft, holder, nickname } };
}

/**
 * The two known refusals are tested first. An unconfirmed failure gets the fixed text, while for
 * others the server's own words come first and that text is the fallback.
 */
function lookupFailure(error: unknown): string {
  if (hasErrorStatus(error, 403)) return 'This Owner session is not allowed to look up that destination.';
  if (hasErrorStatus(error, 422)) return parseApiError(error, 'The institution or number is not valid for lookup.');
  const unavailable = 'Selcom lookup is unavailable. The account was not rejected.';
  return isUnconfirmedWriteError(error) ? unavailable : parseApiError(error, unavailable);
}
