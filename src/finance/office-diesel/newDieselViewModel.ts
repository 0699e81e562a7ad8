/*
 * Creates an office diesel request for a route that is picked from a list. The routes are loaded
 * into the store together with the trip of each route, so `create` can send both ids although the
 * user picks only a route. `create` refuses unreadable litres and submits the rest under a key
 * that stays the same until the request is booked. Then the key is renewed and the litres are
 * emptied.
 */
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { requireBooked } from '@/core/http/requireBooked';
import { newRequestKey } from '@/core/http/submissionKey';
import { submitOnce } from '@/core/http/submissionMemory';
import { fieldText } from '@/core/json/jsonRecord';
import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { buildExpenseRoutePickOptions, type RoutePickOption } from '@/records/routes/routePickOptions';
import { readTripOfRoute } from '@/records/routes/truckPlates';
import { NOTHING_TOLD, type ShownMessage } from '@/ui/pages/Notice';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';

/**
 * Adds the trip to the pick option, so that it can be looked up from the chosen route at sending
 * time.
 */
interface RouteOption extends RoutePickOption {
  readonly tripId: string;
}

interface NewDieselState {
  readonly routes: Loaded<readonly RouteOption[]>;
  readonly route: PickerChoice;
  readonly litres: string;
  readonly reason: string;
  readonly message: ShownMessage;
}

export interface NewDieselViewModel extends ViewModel<NewDieselState> {
  /** Returns true if a request was created. */
  create(): Promise<boolean>;
}

const ROUTES = '/routes';
/**
 * The message callback compares with this constant to decide on a warning, so the text has to be
 * passed on unchanged.
 */
const CREATED_EARLIER =
  'The request was already created, with the litres that you entered first. You can change them in the list.';

export function createNewDieselViewModel(token: string): NewDieselViewModel {
  const viewModel: ViewModel<NewDieselState> = createViewModel<NewDieselState>(
    { routes: LOADING, route: { id: '', label: '' }, litres: '', reason: 'Office fuel request', message: NOTHING_TOLD },
    (text, isError) => setState({ message: { text, isError, isWarning: text === CREATED_EARLIER } }),
  );
  const { getState, setState } = viewModel.store;
  autoLoadField(viewModel, 'routes', {
    dependsOn: [ROUTES],
    async load() {
      const rows = normalizeApiListResponse(await fetchAuthedResource(ROUTES, token));
      // Maps the route id to its trip. If two rows had the same id, the later one would win.
      const trips = new Map(rows.map((row) => [fieldText(row.id), readTripOfRoute(row)]));
      // The options are built from the same rows and matched by id. A route without an entry in
      // the map gets '' as its trip.
      return buildExpenseRoutePickOptions(rows, '').map((route) => ({ ...route, tripId: trips.get(route.id) ?? '' }));
    },
    failure: "Couldn't load the routes.",
  });
  /** Identifies the typed request, even if the user changes the form after a lost answer. */
  let form = newRequestKey();

  return {
    ...viewModel,
    async create() {
      const { routes, route, litres: typed, reason } = getState();
      const litres = parseAmountInput(typed);
      // Stops before `runAction`, so unreadable litres neither reach the server nor use up the
      // key.
      if (Number.isNaN(litres)) {
        setState({ message: { text: UNREADABLE_AMOUNT, isError: true } });
        return false;
      }
      return viewModel.runAction(
        'create',
        async () => {
          // `trip_id` is looked up in the loaded routes and is '' if they aren't loaded or don't
          // contain the chosen id. The key appears in both `form` and `newKey`, so both change
          // together when it is renewed.
          const outcome = await submitOnce(token, {
            path: '/fleet/diesel-requests/office',
            content: {
              trip_id: routes.value?.find(({ id }) => id === route.id)?.tripId ?? '',
              route_id: route.id,
              litres,
              reason,
            },
            title: `Office fuel request · ${typed} L`,
            form: `office diesel ${form}`,
            newKey: `office-diesel-${form}`,
          });
          // A failure here skips the lines below, so a retry uses the same key and the typed
          // litres are still there.
          const { status } = requireBooked(outcome);
          form = newRequestKey();
          // Route and reason are kept, which lets the user enter another request for the same
          // route.
          setState({ litres: '' });
          return status === 'booked' ? 'The request was created and is waiting for approval.' : CREATED_EARLIER;
        },
        'The office fuel request was not created. No route expense was posted.',
      );
    },
  };
}
