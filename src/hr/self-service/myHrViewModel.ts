import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import type { DriverText, TextPair } from '@/core/language/driverTexts';
import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { readTokenUserId } from '@/core/requests/storedDraft';
import type { TypedRequest } from '@/core/requests/typedRequest';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import { waitUntilLoaded } from '@/core/view-models/waitUntilLoaded';
import { receiveDestinationReady } from '@/records/payouts/receiveDestination';
import { formatWholeShillings } from '@/records/payroll/formatWholeShillings';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';

import { hrWordsToSwahili } from './hrWords';
import { type MyHrWorkspace, readMyHrWorkspace } from './myHr';
import { type HrPayRequest, readPayRequest } from './payRequest';
import { PAY_REQUESTS_PATH, type PayRequestDraft, typedPayRequest } from './typedPayRequest';

export interface MyHrState {
  readonly workspace: Loaded<MyHrWorkspace>;
  readonly requests: Loaded<readonly HrPayRequest[]>;
}

export interface MyHrViewModel extends ViewModel<MyHrState> {
  readonly request: TypedRequest<PayRequestDraft>;
  submit(t: DriverText): Promise<void>;
}

const WORKSPACE = '/hr/me/workspace';

/**
 * The user's own HR records, with a form to request an advance or salary. If `asksForDestination` is true, an advance
 * needs a destination for the money. Salary may be requested without one, but not while the user types one.
 */
export function createMyHrViewModel(
  token: string,
  asksForDestination: boolean,
  showInlineMessage?: ShowInlineMessage,
): MyHrViewModel {
  const viewModel = createViewModel<MyHrState>({ workspace: LOADING, requests: LOADING }, showInlineMessage);
  const { getState } = viewModel.store;
  const request = typedPayRequest(token);

  // Load failures are shown next to the missing data, not in the line that reports presses.
  autoLoadField(viewModel, 'workspace', {
    dependsOn: [WORKSPACE],
    withoutBlocking: true,
    load: async (options) =>
      readMyHrWorkspace(
        await withReadableError(fetchAuthedResource(WORKSPACE, token, options), 'My HR could not be loaded.'),
      ),
  });
  const readRequests = autoLoadField(viewModel, 'requests', {
    dependsOn: [PAY_REQUESTS_PATH],
    withoutBlocking: true,
    async load(options) {
      const asked = fetchAuthedResource(PAY_REQUESTS_PATH, token, options);
      const rows = normalizeApiListResponse(await withReadableError(asked, "Couldn't load your requests."));
      const requests = rows.map(readPayRequest);
      await request.checkLoadedRequests(ownOf(requests), lineOf);
      return requests;
    },
  });

  /** HR users get everybody's requests. Some servers leave out `requestedBy` in an employee's own requests. */
  function ownOf(requests: readonly HrPayRequest[]) {
    const isOwn = ({ requestedBy }: HrPayRequest) => ['', readTokenUserId(token)].includes(requestedBy);
    return requests.filter(isOwn).map(({ id, kind, amount, reason }) => ({ id, content: { kind, amount, reason } }));
  }

  /** Why the request can't be sent yet. Null if it can. */
  function refusal({ kind, destination, amount }: PayRequestDraft): TextPair | null {
    const { value } = getState().workspace;
    if (!value) {
      return [
        'Ombi halikutumwa, kwa sababu hatukuweza kufungua taarifa zako za HR. Ulichoandika kimehifadhiwa. Bonyeza tena.',
        'My HR could not be loaded.',
      ];
    }
    if (!value.employee?.id) {
      return [
        'HR bado haijaunganisha akaunti yako na rekodi yako ya mfanyakazi. Piga simu ofisini.',
        'Your user is not linked to an HR employee.',
      ];
    }
    if (Number.isNaN(parseAmountInput(amount))) return ['Andika kiasi kwa tarakimu, kama 50,000.', UNREADABLE_AMOUNT];
    if (asksForDestination && (kind === 'advance' || destination) && !receiveDestinationReady(destination)) {
      return ['Kwanza chagua utapokea pesa wapi.', 'Choose where to receive money. Cash is not assumed.'];
    }
    return null;
  }

  return {
    ...viewModel,
    request,
    async submit(t) {
      const { draft } = request.store.getState();
      const refused = refusal(draft);
      if (refused) return request.showRefusal(refused);
      const lacks = lacking(draft, t);
      if (Object.keys(lacks).length > 0) request.showRefusal(['', ''], lacks);
      else {
        const place = { hr_employee_id: getState().workspace.value?.employee?.id };
        await request.send(
          place,
          {
            getLoaded: () => {
              const { requests } = getState();
              return requests.status === 'ready' ? ownOf(requests.value) : null;
            },
            reload: () => waitUntilLoaded(viewModel.store, 'requests', readRequests),
            formatRequest: lineOf,
          },
          t,
        );
      }
      if (Object.keys(request.store.getState().errors).length > 0) focusFirstInvalidField();
    },
  };
}

function lineOf({ kind, amount, reason }: JsonRecord, t: DriverText): string {
  const what = fieldText(kind);
  return what && joinFilled([t(hrWordsToSwahili(what), what), formatWholeShillings(amount), fieldText(reason)], ' · ');
}

/** Error messages for the fields that have to be filled in. */
function lacking({ amount, reason }: PayRequestDraft, t: DriverText): Readonly<Record<string, string>> {
  return {
    ...(!(Number(parseAmountInput(amount)) > 0) && {
      amount: t('Andika kiasi unachoomba.', 'Enter the amount you need.'),
    }),
    ...(!reason.trim() && { reason: t('Andika sababu.', 'Enter a reason.') }),
  };
}
