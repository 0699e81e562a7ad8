/*
 * Keeps what the office types about one diesel request and sends its decision, litre change or
 * confirmation of issued litres. The loaded request and the typed fields sit side by side in one
 * store. Each step builds a body from that store and hands it to `take`, which refuses unreadable
 * amounts, sends the rest and empties the fields that went out. A step that stays unclear gives a
 * text to tell; one that went through shows in the request itself.
 */
import { LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { inWords, readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { parseAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { NOTHING_TOLD, type Told } from '@/ui/pages/Notice';

import {
  type DieselRequest,
  type DieselStep,
  fetchDieselRequest,
  issueBody,
  standingOf,
  takeDieselStep,
} from './dieselRequest';

interface DieselState {
  readonly request: Loaded<DieselRequest>;
  /** Null until somebody types: the field shows what the request says. */
  readonly litres: string | null;
  readonly reason: string;
  readonly issued: string;
  readonly supplier: string;
  /** Empty for today, whenever that is. */
  readonly issuedOn: string;
  readonly receipt: string;
  readonly told: Told;
}

/** The office's work on one diesel request. Each step gives true when the request may have changed with it. */
export interface DieselDesk extends Desk<DieselState> {
  approve(): Promise<boolean>;
  reject(): Promise<boolean>;
  changeLitres(): Promise<boolean>;
  confirmIssue(): Promise<boolean>;
}

/**
 * A typed text wins even when it is empty, because `??` gives way only to null. With `litres`
 * null, no approved litres and '350' suggested, this gives '350'.
 */
export function litresShown({ litres, request: { value } }: DieselState): string {
  return litres ?? (value?.approvedLitres || value?.suggestedLitres || '');
}

export function createDieselDesk(token: string, id: string): DieselDesk {
  const desk: Desk<DieselState> = createDesk<DieselState>(
    {
      request: LOADING,
      litres: null,
      reason: '',
      issued: '',
      supplier: '',
      issuedOn: '',
      receipt: '',
      told: NOTHING_TOLD,
    },
    // What is done shows in the request: only what isn't clear is told.
    (text, isError) => setState({ told: { text, isError, isWarning: !isError } }),
  );
  // The teller passed to `createDesk` above uses this `setState`, so it can't run until
  // `createDesk` has returned.
  const { getState, setState } = desk.store;
  readInto(desk, 'request', {
    of: [apiPath`/fleet/diesel-requests/${id}`],
    ask: () => inWords(fetchDieselRequest(token, id), 'Diesel request could not be loaded.'),
  });

  /** `sent` is what the form no longer holds once it has gone out. */
  async function take(step: DieselStep, body: JsonRecord, sent: Partial<DieselState>, button: string) {
    // `Number.isNaN` doesn't convert its argument, so texts such as 'approve' pass and only a real
    // NaN stops the step before anything is sent.
    if (Object.values(body).some(Number.isNaN)) {
      setState({ told: { text: UNREADABLE_AMOUNT, isError: true } });
      return false;
    }
    // Taken before the press, because `readAgain` replaces the request in the store and would
    // leave nothing older to compare with.
    const before = getState().request.value;
    return desk.press(
      'step',
      async () => {
        const readAgain = async () => {
          const now = await fetchDieselRequest(token, id);
          setState({ request: ready(now) });
          // An unclear step may still have gone through. The form is emptied if the request stands
          // differently from before, and otherwise keeps its texts for another try.
          if (!before || standingOf(now) !== standingOf(before)) setState(sent);
          return now;
        };
        const isIssued = (now: DieselRequest) => now.issuedLitres !== before?.issuedLitres;
        const unclear = await takeDieselStep(token, id, step, body, readAgain, step === 'issue' ? isIssued : undefined);
        if (!unclear) setState(sent);
        return unclear;
      },
      'The diesel request was not changed. No fuel was bought.',
      button,
    );
  }

  // Null, not '', so that the litres field goes back to showing what the request says.
  const decided = { litres: null, reason: '' };
  return {
    ...desk,
    approve: () => {
      const approved_litres = parseAmountInput(litresShown(getState()));
      return take('decide', { action: 'approve', approved_litres, reason: getState().reason }, decided, 'approve');
    },
    reject: () => take('decide', { action: 'reject', reason: getState().reason || 'Rejected' }, decided, 'reject'),
    changeLitres: () => {
      const approved_litres = parseAmountInput(litresShown(getState()));
      return take('approved-litres', { approved_litres, reason: getState().reason }, decided, 'change');
    },
    confirmIssue: () =>
      take(
        'issue',
        issueBody(getState(), getState().request.value?.orders ?? []),
        { issued: '', receipt: '' },
        'issue',
      ),
  };
}
