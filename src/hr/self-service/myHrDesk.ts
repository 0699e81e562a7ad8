import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import type { TellInLine } from '@/core/desks/deskReads';
import { postOnce } from '@/core/desks/postOnce';
import { readInto } from '@/core/desks/readInto';
import { fetchAuthedResource, type ReadOptions } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { patiently } from '@/core/http/patiently';
import { parseApiValidationFieldMap } from '@/core/http/validationMessages';
import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import {
  type ReceiveDestinationChoice,
  receiveDestinationBody,
  receiveDestinationReady,
} from '@/records/payouts/receiveDestination';
import { refusedFields } from '@/ui/keyboard/refusedFields';

import type { HrText } from './hrWords';
import { type MyHrWorkspace, readMyHrWorkspace } from './myHr';
import { type HrPayRequest, readPayRequest } from './payRequest';

export type PayRequestKind = 'advance' | 'salary';

export interface MyHrState {
  readonly workspace: Loaded<MyHrWorkspace>;
  readonly requests: Loaded<readonly HrPayRequest[]>;
  readonly kind: PayRequestKind;
  readonly amount: string;
  readonly reason: string;
  readonly destination: ReceiveDestinationChoice;
  /** What is wrong with the new request, by the names of its fields. */
  readonly errors: Readonly<Record<string, string>>;
}

export interface MyHrDesk extends Desk<MyHrState> {
  submit(t: HrText): Promise<void>;
}

const WORKSPACE = '/hr/me/workspace';
const REQUESTS = '/hr/pay-requests';

/**
 * One's own pay, and the request for more of it. On an employee's own page an advance says where the money goes; HR
 * itself knows that.
 */
export function createMyHrDesk(token: string, asksForDestination: boolean, tellInLine: TellInLine): MyHrDesk {
  const desk = createDesk<MyHrState>(
    {
      workspace: LOADING,
      requests: LOADING,
      kind: 'advance',
      amount: '',
      reason: '',
      destination: null,
      errors: {},
    },
    tellInLine,
  );
  const { getState, setState } = desk.store;

  /** Its failure stands where the answer would, not in the line of the presses. */
  const readOr = (failure: string, path: string, options: ReadOptions) =>
    fetchAuthedResource(path, token, options).catch((error: unknown) => {
      throw new Error(parseApiError(error, failure));
    });

  const readWorkspace = readInto(desk, 'workspace', {
    of: [WORKSPACE],
    ask: patiently(
      async (options) => readMyHrWorkspace(await readOr('My HR could not be loaded.', WORKSPACE, options)),
      () => void readWorkspace(),
    ),
  });
  const readRequests = readInto(desk, 'requests', {
    of: [REQUESTS],
    ask: patiently(
      async (options) => {
        const reply = await readOr('Your requests could not be loaded.', REQUESTS, options);
        return normalizeApiListResponse(reply).map(readPayRequest);
      },
      () => void readRequests(),
    ),
  });

  /** Why nothing can be sent yet. */
  function refusal(t: HrText): string | null {
    const { workspace, kind, destination, amount } = getState();
    if (!workspace.value) return t('Taarifa zako za HR hazikusomwa. Jaribu tena.', 'My HR could not be loaded.');
    if (!workspace.value.employee?.id) {
      return t('HR bado haijakuunganisha na jina lako. Piga ofisi.', 'Your user is not linked to an HR employee.');
    }
    if (Number.isNaN(parseAmountInput(amount))) return t('Andika kiasi kwa tarakimu, kama 50,000.', UNREADABLE_AMOUNT);
    if (asksForDestination && kind === 'advance' && !receiveDestinationReady(destination)) {
      return t('Kwanza chagua utapokea pesa wapi.', 'Choose where to receive money. Cash is not assumed.');
    }
    return null;
  }

  /** What the form can't be sent without, by its fields. */
  function lacking(t: HrText): MyHrState['errors'] {
    const { amount, reason } = getState();
    return {
      ...(!(Number(parseAmountInput(amount)) > 0) && {
        amount: t('Andika kiasi unachoomba.', 'The amount must be greater than 0.'),
      }),
      ...(!reason.trim() && { reason: t('Andika sababu.', 'The reason is required.') }),
    };
  }

  return {
    ...desk,
    async submit(t) {
      const refused = refusal(t);
      if (refused) return tellInLine(refused, true);
      const lacks = lacking(t);
      if (Object.keys(lacks).length > 0) {
        tellInLine('', false);
        setState({ errors: lacks });
        refusedFields.tell();
        return;
      }
      await desk.press(
        'pay request',
        async () => {
          const { workspace, kind, amount, reason, destination } = getState();
          setState({ errors: {} });
          try {
            await postOnce(token, REQUESTS, {
              hr_employee_id: workspace.value?.employee?.id,
              kind,
              amount: parseAmountInput(amount),
              reason,
              ...(asksForDestination && receiveDestinationBody(destination)),
            });
          } catch (error) {
            setState({ errors: parseApiValidationFieldMap(error) });
            refusedFields.tell();
            throw error;
          }
          // What was typed meanwhile is another request.
          setState((now) => ({
            amount: now.amount === amount ? '' : now.amount,
            reason: now.reason === reason ? '' : now.reason,
          }));
          return t(
            'Ombi limetumwa. HR italiangalia; bado hujalipwa.',
            'Request sent. HR reviews it; nothing was paid.',
          );
        },
        t('Ombi halikutumwa. Jaribu tena.', 'Request was not submitted.'),
      );
    },
  };
}
