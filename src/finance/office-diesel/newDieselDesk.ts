/*
 * Lets the office create its own diesel request from a typed trip, route, litres and reason.
 * `create` checks the litres, sends the request under a key that belongs to the form, and changes
 * that key once the request is booked. Until then, another try goes out under the same key.
 */
import { createDesk, type Desk } from '@/core/desks/desk';
import { requireBooked } from '@/core/http/requireBooked';
import { newRequestKey } from '@/core/http/submissionKey';
import { submitOnce } from '@/core/http/submissionMemory';
import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { NOTHING_TOLD, type Told } from '@/ui/pages/Notice';

interface NewDieselState {
  readonly trip: string;
  readonly route: string;
  readonly litres: string;
  readonly reason: string;
  readonly told: Told;
}

export interface NewDieselDesk extends Desk<NewDieselState> {
  /** True when a request was created. */
  create(): Promise<boolean>;
}

/**
 * The teller recognises this exact text and shows it as a warning, so `create` has to return this
 * constant and not a copy with other words.
 */
const CREATED_EARLIER = 'The request was created as it was first sent. Change its litres in the list.';

/** The office's own request for diesel. */
export function createNewDieselDesk(token: string): NewDieselDesk {
  const desk: Desk<NewDieselState> = createDesk<NewDieselState>(
    { trip: '', route: '', litres: '', reason: 'Office fuel request', told: NOTHING_TOLD },
    (text, isError) => setState({ told: { text, isError, isWarning: text === CREATED_EARLIER } }),
  );
  const { getState, setState } = desk.store;
  /** The request that is being typed: changed after a lost answer, it is still the same. */
  let form = newRequestKey();

  return {
    ...desk,
    async create() {
      // Read once at the start, so the title and the content sent describe the same typed values.
      const { trip, route, litres: typed, reason } = getState();
      const litres = parseAmountInput(typed);
      if (Number.isNaN(litres)) {
        setState({ told: { text: UNREADABLE_AMOUNT, isError: true } });
        return false;
      }
      return desk.press(
        'create',
        async () => {
          const outcome = await submitOnce(token, {
            path: '/fleet/diesel-requests/office',
            content: { trip_id: trip.trim(), route_id: route.trim(), litres, reason },
            title: `Office fuel request · ${typed} L`,
            form: `office diesel ${form}`,
            newKey: `office-diesel-${form}`,
          });
          // Must come before the two lines below: if it throws, the key and the litres stay as
          // they are for the next try.
          const { status } = requireBooked(outcome);
          // From here on, the next request is a new one. With the old key it would pass for the
          // one just booked.
          form = newRequestKey();
          setState({ litres: '' });
          return status === 'booked' ? 'The request was created, and waits for its approval.' : CREATED_EARLIER;
        },
        'The office fuel request was not created. No route expense was posted.',
      );
    },
  };
}
