import { LOADING } from '@/core/actions/loaded';
import type { DriverText } from '@/core/language/driverTexts';
import { formatRequestFailure } from '@/core/requests/formatRequestFailure';
import { unansweredRequestMessage } from '@/core/requests/sendRequestOnce';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { focusFirstInvalidField } from '@/ui/keyboard/invalidFields';
import { createDieselDraftStorage } from './dieselDraftStorage';
import { createDieselRequestSender } from './dieselRequestSender';
import {
  type DieselDraft,
  type DieselRequestTrip,
  type DieselState,
  EMPTY_DIESEL_DRAFT,
  isDieselRequestComplete,
} from './dieselState';

export interface DieselRequestViewModel extends ViewModel<DieselState> {
  /** Fills the form with the saved draft. */
  restore(): Promise<void>;
  type(part: Partial<DieselDraft>): void;
  send(t: DriverText): Promise<void>;
}

export function createDieselRequestViewModel(road: DieselRequestTrip): DieselRequestViewModel {
  const viewModel = createViewModel<DieselState>(
    { snapshot: LOADING, draft: EMPTY_DIESEL_DRAFT, photoName: '', sendState: 'draft', isChecked: false, error: '' },
    (text, isError) => viewModel.store.setState({ error: isError ? text : '' }),
  );
  const { getState, setState } = viewModel.store;
  const kept = createDieselDraftStorage(viewModel, road);
  const sending = createDieselRequestSender(viewModel, road, kept);

  return {
    ...viewModel,
    restore: kept.restore,
    type(part) {
      setState(({ draft }) => ({ draft: { ...draft, ...part } }));
      void kept.save();
    },
    async send(t) {
      if (getState().busy.has('submit')) return;
      if (!road.tripId || !road.routeId || !road.truckId) {
        setState({ error: openRouteRequiredMessage(t) });
        return;
      }
      // From now on, the fields show what is missing.
      setState({ isChecked: true });
      if (!isDieselRequestComplete(getState())) {
        focusFirstInvalidField();
        return;
      }
      setState({ sendState: 'sending', error: '', isChecked: false });
      let end: Partial<DieselState> = { sendState: 'sent' };
      await viewModel.runAction(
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
          const unanswered = unansweredRequestMessage(error, t);
          end = { sendState: unanswered ? 'unclear' : 'failed' };
          return (
            unanswered ??
            formatRequestFailure(error, t, [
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

export function openRouteRequiredMessage(t: DriverText): string {
  return t(
    'Unaweza kuomba diesel baada tu ya kuanza njia uliyopangiwa.',
    'Diesel can only be requested on an open assigned route. The training route must stay open.',
  );
}
