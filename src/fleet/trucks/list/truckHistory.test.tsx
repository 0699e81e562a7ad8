import { clearModuleListMemory } from '@/core/caches/listCaches';
import { currentDialog } from '@/platform/dialogs';
import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { answerRequests, routeMissing, sentRequests } from '../../../../test/platform/httpTransport';
import { longTexts } from '../../../../test/platform/longTextStore';

import { toggleTruckRegistrationForm } from './truckEdits';
import { truckRegistrationForms } from './truckForms';
import { saveTruckRegistrationBackfill } from './truckHistory';
import { truckKind } from './truckKind';

const TRUCK = { id: 'a', registration_number: 'T 1', owner_id: 'asha', registration_name_id: 'new' };
const EARLIER = {
  truck_id: 'a',
  registration_name: 'Simba',
  registration_name_id: 'old',
  effective_from: '2025-01-01',
  effective_to: '2025-06-30',
};

beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  longTexts.clear();
  clearModuleListMemory();
});
afterEach(closeTestLists);

it('fills in the last move unless the user says another, which counts as saved without the history', async () => {
  answerRequests(({ url }) => ({ data: { data: url.includes('assignments') ? [EARLIER] : [TRUCK] } }));
  const list = openTestList({ endpoint: '/trucks', kinds: [truckKind] });
  await jest.advanceTimersByTimeAsync(1000);
  const form = () => truckRegistrationForms.getForm(list, 'a');
  toggleTruckRegistrationForm(list, TRUCK, list.reload);
  await jest.advanceTimersByTimeAsync(1000);
  expect(form().state.draft).toMatchObject({
    backfill_previous_registration_name: 'old',
    backfill_transfer_date: '2025-06-30',
  });

  toggleTruckRegistrationForm(list, TRUCK, list.reload);
  toggleTruckRegistrationForm(list, TRUCK, list.reload);
  const typed = { backfill_previous_registration_name: 'older', backfill_transfer_date: '2024-12-31' };
  form().updateDraft({ ...typed, backfill_previous_registration_name_query: 'Tembo', isBackfillTouched: true });
  await jest.advanceTimersByTimeAsync(1000);
  expect(form().state.draft).toMatchObject(typed);

  answerRequests(({ method }) => (method === 'POST' ? { data: { data: null } } : routeMissing));
  saveTruckRegistrationBackfill(list, TRUCK, list.reload);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(sentRequests[0]?.body).toMatchObject({ previous_registration_name: 'older', transfer_date: '2024-12-31' });
  expect(currentDialog()?.message).toBe('Past registration transfer recorded for Tembo until 2024-12-31.');
});
