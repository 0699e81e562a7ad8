import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { autoLoadField, choiceLoader } from '@/core/view-models/autoLoadField';
import { sendOnce } from '@/core/view-models/postOnce';
import { createViewModel } from '@/core/view-models/viewModel';
import type { ListChoice } from '@/navigation/screens/resourceListProps';

import {
  type AllocationCard,
  type AllocationSaveKind,
  allocationSaveKey,
  readAllocationBoard,
} from './allocationLanes';

export interface AllocationForm {
  readonly kind: 'allocate' | 'loading_done';
  readonly truckId: string;
  readonly customer: ListChoice;
  readonly driver: ListChoice;
  readonly pickup: string;
  readonly destination: string;
  /** The user has changed something. */
  readonly isTyped: boolean;
  /** The user closed the form while it was being saved. It appears again if that fails. */
  readonly isHidden: boolean;
  readonly error: string;
}

export interface AllocationBoardState {
  readonly cards: Loaded<readonly AllocationCard[]>;
  readonly customers: Loaded<readonly ListChoice[]>;
  readonly staff: Loaded<readonly ListChoice[]>;
  readonly form: AllocationForm | null;
}

export const ALLOCATION_BOARD_PATH = '/trucks/allocation-board';
const CUSTOMER_NAME = fieldList('customer_name', 'name');

const staffName = ({ first_name, last_name, name }: JsonRecord) =>
  joinFilled([fieldText(first_name), fieldText(last_name)], ' ') || fieldText(name);

/** The state and functions that the allocation view model's parts share. */
export type AllocationBoardInternals = ReturnType<typeof createAllocationBoardInternals>;

export function createAllocationBoardInternals(token: string) {
  const viewModel = createViewModel<AllocationBoardState>({
    cards: LOADING,
    customers: LOADING,
    staff: LOADING,
    form: null,
  });
  const { setState } = viewModel.store;

  autoLoadField(viewModel, 'cards', {
    dependsOn: [ALLOCATION_BOARD_PATH],
    load: async () => readAllocationBoard(await fetchAuthedResource(ALLOCATION_BOARD_PATH, token)),
    failure: 'The allocation board could not be loaded.',
  });
  autoLoadField(
    viewModel,
    'customers',
    choiceLoader(token, '/customers', (row) => firstFilledText(row, CUSTOMER_NAME)),
  );
  autoLoadField(viewModel, 'staff', choiceLoader(token, '/employees', staffName));

  function changeCards(change: (cards: readonly AllocationCard[]) => readonly AllocationCard[]): void {
    setState(({ cards }) => (cards.value ? { cards: { ...cards, value: change(cards.value) } } : {}));
  }

  const putCard = (card: AllocationCard) =>
    changeCards((cards) => cards.map((each) => (each.truckId === card.truckId ? card : each)));

  /** The server may treat a write with a known id as a duplicate. So only a retry of the same values reuses its id. */
  async function write(
    kind: AllocationSaveKind,
    truckId: string,
    path: string,
    body: JsonRecord,
    ...named: readonly string[]
  ) {
    const { answer } = await sendOnce(`${kind} ${truckId} ${JSON.stringify(body)}`, ({ idempotencyKey }) =>
      mutateAuthedResource(
        'POST',
        path,
        token,
        { ...body, client_request_id: allocationSaveKey(kind, truckId, [idempotencyKey, ...named].join(':')) },
        { skipAutoRetry: true },
      ),
    );
    return answer;
  }

  return { token, viewModel, changeCards, putCard, write };
}
