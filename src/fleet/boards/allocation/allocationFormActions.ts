import { apiPath } from '@/core/http/apiPath';
import { parseApiError } from '@/core/http/errorSentences';
import { writeFailureTitle } from '@/core/http/unconfirmedWrite';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import type { ActionMessage } from '@/core/view-models/viewModel';
import type { ListChoice } from '@/navigation/screens/resourceListProps';
import { showAlert } from '@/platform/dialogs';
import { confirmDiscard } from '@/ui/dialogs/confirmAction';
import { ALLOCATION_BOARD_PATH, type AllocationBoardInternals, type AllocationForm } from './allocationBoardInternals';
import { type AllocationCard, loadedResultIsComplete, moveAllocated, readSavedAllocationCard } from './allocationLanes';

const NO_CHOICE: ListChoice = { id: '', label: '' };

/** The form for one truck of the board. It allocates the truck to a customer, or finishes its loading. */
export function createAllocationFormActions({ viewModel, changeCards, putCard, write }: AllocationBoardInternals) {
  const { getState, setState } = viewModel.store;

  const change = (changes: Partial<AllocationForm>) =>
    setState(({ form }) => ({ form: form && { ...form, ...changes } }));

  /** The user may have opened another form since this one was sent. */
  const isStillOpen = (sent: AllocationForm) => {
    const { form } = getState();
    return form?.truckId === sent.truckId && form.kind === sent.kind;
  };
  const closeSaved = (saved: AllocationForm) => isStillOpen(saved) && setState({ form: null });

  /** Returns the words for an alert. An open form shows the message too. */
  function refusal(sent: AllocationForm, title: string, message: string): ActionMessage {
    if (isStillOpen(sent)) change({ error: message });
    return [title, message];
  }

  async function allocate(form: AllocationForm): Promise<undefined> {
    const { truckId, customer, driver } = form;
    const [pickup, destination] = [form.pickup.trim(), form.destination.trim()];
    const driverId = driver.id && { driver_id: driver.id };
    const body = { truck_id: truckId, customer_id: customer.id, ...driverId, pickup, destination };
    const card = readSavedAllocationCard(
      await write('allocate', truckId, `${ALLOCATION_BOARD_PATH}/allocate`, body, customer.id, pickup, destination),
    );
    if (card) putCard(card);
    else {
      const to = { customerId: customer.id, customerName: customer.label, pickup, destination };
      changeCards((cards) => moveAllocated(cards, truckId, to));
    }
    closeSaved(form);
  }

  async function finishLoading(form: AllocationForm): Promise<ActionMessage | undefined> {
    const { truckId, driver } = form;
    const path = apiPath`/trucks/allocation-board/${truckId}/loading-done`;
    const reply = await write('loading_done', truckId, path, driver.id ? { driver_id: driver.id } : {});
    const card = readSavedAllocationCard(reply);
    if (card && loadedResultIsComplete(card)) {
      putCard(card);
      closeSaved(form);
      return undefined;
    }
    const answer = isJsonRecord(reply) ? reply : {};
    const cause = isJsonRecord(answer.details) ? fieldText(answer.details.cause) : '';
    const why = joinFilled([card?.incompleteStep ?? '', cause, fieldText(answer.message)], ' · ');
    const message = why
      ? `Loading was not marked Done. ${why}`
      : 'The trip and route were not linked, so this is not a complete Loaded result. Retry Done.';
    return refusal(form, 'Loading not finished', message);
  }

  return {
    openForm(
      { truckId, lane, customerId, customerName, pickup, destination }: AllocationCard,
      kind: AllocationForm['kind'],
    ): void {
      const isChange = kind === 'allocate' && lane === 'waiting_loading';
      const held = isChange ? { customer: { id: customerId, label: customerName }, pickup, destination } : {};
      const empty = { customer: NO_CHOICE, driver: NO_CHOICE, pickup: '', destination: '', error: '' };
      setState({ form: { kind, truckId, ...empty, ...held, isTyped: false, isHidden: false } });
    },

    change: (changes: Partial<AllocationForm>) => change({ ...changes, isTyped: true }),

    async closeForm(): Promise<void> {
      const { form, busy } = getState();
      if (form && busy.has(form.truckId)) change({ isHidden: true });
      else if (!form?.isTyped || (await confirmDiscard('allocation'))) setState({ form: null });
    },

    async save(): Promise<void> {
      const { form } = getState();
      if (!form) return;
      const isAllocation = form.kind === 'allocate';
      if (isAllocation && !(form.customer.id && form.pickup.trim() && form.destination.trim())) {
        return showAlert('Details required', 'Choose the customer and enter pickup and destination.');
      }
      await viewModel.runAction(
        form.truckId,
        () => (isAllocation ? allocate(form) : finishLoading(form)),
        (error) => {
          const fallback = 'The card could not be moved. Loading was not marked Done.';
          return refusal(form, writeFailureTitle(error, 'Not saved'), parseApiError(error, fallback));
        },
      );
      // Only a failed save leaves the form open.
      if (isStillOpen(form)) change({ isHidden: false });
    },
  };
}
