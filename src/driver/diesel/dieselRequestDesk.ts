import { LOADING } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import type { DriverText } from '@/core/language/driverTexts';
import { failureWords } from '@/core/requests/failureWords';
import { unansweredWords } from '@/core/requests/requestOnce';
import { refusedFields } from '@/ui/keyboard/refusedFields';

import { createDieselSending } from './dieselSending';
import { type DieselDraft, type DieselRoad, type DieselState, EMPTY, isComplete } from './dieselState';
import { createKeptDraft } from './keptDraft';

export interface DieselDesk extends Desk<DieselState> {
  /** Fills the form with the saved draft. */
  restore(): Promise<void>;
  type(part: Partial<DieselDraft>): void;
  send(t: DriverText): Promise<void>;
}

export function createDieselDesk(road: DieselRoad): DieselDesk {
  const desk = createDesk<DieselState>(
    { snapshot: LOADING, draft: EMPTY, photoName: '', sendState: 'draft', isChecked: false, error: '' },
    (text, isError) => desk.store.setState({ error: isError ? text : '' }),
  );
  const { getState, setState } = desk.store;
  const kept = createKeptDraft(desk, road);
  const sending = createDieselSending(desk, road, kept);

  return {
    ...desk,
    restore: kept.restore,
    type(part) {
      setState(({ draft }) => ({ draft: { ...draft, ...part } }));
      void kept.save();
    },
    async send(t) {
      if (getState().busy.has('submit')) return;
      if (!road.tripId || !road.routeId || !road.truckId) {
        setState({ error: notOpenWords(t) });
        return;
      }
      // From now on, the fields show what is missing.
      setState({ isChecked: true });
      if (!isComplete(getState())) {
        refusedFields.tell();
        return;
      }
      setState({ sendState: 'sending', error: '', isChecked: false });
      let end: Partial<DieselState> = { sendState: 'sent' };
      await desk.press(
        'submit',
        async () => {
          if (await sending.send()) return undefined;
          const error = t(
            'Ofisi imeshapokea ombi lako la kwanza, kama ulivyoliandika mwanzoni. Omba tena ikiwa tu unahitaji diesel zaidi.',
            'The office has already received your first request, as you first wrote it. Request again only if you need more diesel.',
          );
          end = { sendState: 'draft', error };
          return undefined;
        },
        (error) => {
          const unanswered = unansweredWords(error, t);
          end = { sendState: unanswered ? 'unclear' : 'failed' };
          return (
            unanswered ??
            failureWords(error, t, [
              'Ombi la diesel halikutumwa. Ulichoandika kimehifadhiwa. Hakuna diesel iliyonunuliwa.',
              'Diesel was not requested. The draft was kept. No fuel was bought.',
            ])
          );
        },
      );
      setState(end);
    },
  };
}

export function notOpenWords(t: DriverText): string {
  return t(
    'Unaweza kuomba diesel baada tu ya kuanza njia uliyopangiwa.',
    'Diesel can only be requested on an open assigned route. The training route must stay open.',
  );
}
