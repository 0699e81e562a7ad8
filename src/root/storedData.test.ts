import { readStoredSession } from '@/assistant/turn/session';
import { loadUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { createBreakdownsViewModel } from '@/driver/breakdowns/breakdownsViewModel';
import { createDieselRequestViewModel } from '@/driver/diesel/dieselRequestViewModel';
import { getRouteDocuments, loadTripPages } from '@/driver/documents/tripPages';
import { createLoadingWaitViewModel } from '@/driver/money/loadingWaitViewModel';
import { createFundingViewModel } from '@/finance/payments/selcom/fundingViewModel';
import { getNewPersonalForm } from '@/finance/personal/forms/personalForms';
import { restorePersonalSubmission } from '@/finance/personal/submission/restorePersonalDraft';
import { createFaultViewModel } from '@/fleet/maintenance/faultViewModel';
import { createFleetViewModel } from '@/fleet/maintenance/fleetViewModel';
import { typedPayRequest } from '@/hr/self-service/typedPayRequest';
import { breakdownPhotos, findPhotosByTarget, loadBreakdownPhotos } from '@/records/breakdowns/breakdownPhotos';
import { accessTokenWith } from '../../test/accessTokens';
import { closeTestLists, openTestList } from '../../test/openTestList';
import { storedTexts } from '../../test/platform/keyValueStore';
import { startTalk } from '../../test/talk';
// What earlier versions have saved on users' devices. If a test fails, change the code, not this file: after an update,
// the app still has to read these names. Add examples of new data here.
import { chats, drafts, entries } from './storedData.json';

beforeAll(() => {
  jest.useFakeTimers();
});

beforeEach(async () => {
  for (const [key, entry] of Object.entries({ ...entries, ...drafts })) storedTexts.set(key, JSON.stringify(entry));
  await loadUnconfirmedSubmissions();
});

test('unconfirmed payments and unsent photos are still there after an update', async () => {
  await Promise.all([loadTripPages(), loadBreakdownPhotos()]);
  expect({
    'harbo.open-submissions.v1': { open: await loadUnconfirmedSubmissions() },
    'harbo.tripDocuments.v1': { 'trip-docs:7': getRouteDocuments('7').draft },
    'harbo.breakdownPhotos.v1': { photos: breakdownPhotos.getState().photos },
  }).toEqual(entries);
});

test('typed drafts are back in their forms after an update', async () => {
  const token = accessTokenWith({ sub: '7' });
  const trip = { token, truckId: 't1', tripId: '31', routeId: '7' };
  const fault = createFaultViewModel(createFleetViewModel(token, false, 'faults')).request;
  const pay = typedPayRequest(token);
  const wait = createLoadingWaitViewModel(token);
  const diesel = createDieselRequestViewModel(trip);
  const breakdown = createBreakdownsViewModel(token);
  const funding = createFundingViewModel(token);
  const expenses = openTestList({ endpoint: '/personal-expenses', kinds: [{ start: restorePersonalSubmission }] });
  void Promise.all([diesel.restore(), breakdown.restore((text) => text), funding.restore()]);
  await jest.advanceTimersByTimeAsync(1000);
  const { submissionId: id, payment, ...expense } = getNewPersonalForm(expenses).state.draft;
  closeTestLists();
  expect(drafts).toMatchObject({
    'harbo.faultReport.of.7': { draft: fault.store.getState().draft },
    'harbo.payRequest.of.7': { draft: pay.store.getState().draft },
    'harbo.loadingWait.of.7': wait.store.getState().form,
    'harbo.dieselDraft.31.7.of.7': diesel.store.getState().draft,
    'harbo.driverBreakdownDraft.of.7': breakdown.store.getState().draft,
    'harbo.repairReasons.v1': { 'breakdown 7': breakdown.store.getState().reasons },
    qim_selcom_fund_v1: funding.store.getState().draft,
    qim_pe_submit_v1: { id, payment, draft: expense },
  });
  expect(findPhotosByTarget(breakdown.photoPlace)).toEqual(entries['harbo.breakdownPhotos.v1'].photos.slice(1));
});

test.each(Object.entries(chats))('after an update, the chat goes on with %s', async (_kind, chat) => {
  const talk = startTalk(chat.role);
  talk.hold(readStoredSession(JSON.parse(chat.session)));
  expect((await talk.says(chat.says)).message).toContain(chat.reply);
  expect(talk.side.bookings.map(({ path, body }) => [path, body])).toMatchObject(chat.books);
});
