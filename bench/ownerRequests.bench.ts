import { accountWithRole } from '../review-service/records/accounts';
import { createSeed } from '../review-service/records/seed';
import { makeRequestsFail } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { startSession } from './startSession';

const REQUESTS = 300;
const SPEED = 200;

const bench: Bench = async () => {
  const { service, headers } = await startSession('Truck Owner');
  const { createOwnerPayoutViewModel } = await import('@/owners/portal/requests/ownerPayoutViewModel');
  const { records } = service.live;
  const token = headers.Authorization.replace('Bearer ', '');
  const owner = accountWithRole(records.accounts, 'Truck Owner').id;
  const booked = (purpose: string) => records.ownerRequests.filter((one) => one.purpose === purpose).length;

  const dice = createSeed('live').dice('owner');
  const line = createSeed('live').dice('bad line');
  const request = { path: '/truck-owner/payout-requests', method: 'POST' };
  const message = 'An unexpected error occurred.';
  service.faults.add({ ...request, fault: { kind: 'broke down', message }, when: () => line.happens(0.1) });
  service.faults.add({ ...request, fault: { kind: 'status', status: 500, message }, when: () => line.happens(0.05) });
  // This request reaches the server only after the app has stopped waiting for an answer.
  service.faults.add({ ...request, fault: { kind: 'slow', ms: 40_000 }, when: () => line.happens(0.05) });
  service.faults.add({
    ...request,
    fault: { kind: 'refused write', message: 'Try later.' },
    when: () => line.happens(0.03),
  });
  makeRequestsFail(service, line);

  const found = { savedNotBooked: 0, notSavedButBooked: 0, neverSaved: 0 };
  let presses = 0;
  const open = () => createOwnerPayoutViewModel({ token, owner, startsWithForm: true });
  await withFastClock(SPEED, async () => {
    let viewModel = open();
    for (let index = 0; index < REQUESTS; index += 1) {
      const purpose = `Request ${index}`;
      let amount = 1_000 + (index % 3);
      const enter = () => {
        viewModel.openForm();
        viewModel.enter({ amount: String(amount), purpose });
        viewModel.receiveThrough(index % 2 ? 'later' : 'internal');
      };
      enter();
      let isSaved = false;
      for (let tries = 0; !isSaved && tries < 50; tries += 1) {
        presses += 1;
        await Promise.all([viewModel.submit(), viewModel.submit()]);
        const count = booked(purpose);
        // After an error, the owner reloads the list to look for the request.
        if (viewModel.store.getState().line.isError) await viewModel.load();
        const { isError, text } = viewModel.store.getState().line;
        isSaved = !isError;
        if (isSaved && booked(purpose) === 0) found.savedNotBooked += 1;
        if (isError && count > 0 && !text.includes('Check My requests')) found.notSavedButBooked += 1;
        if (isSaved) break;
        // Sometimes the owner changes the amount or reloads the page.
        if (dice.happens(0.2)) amount += 10;
        if (dice.happens(0.1)) viewModel = open();
        enter();
      }
      if (!isSaved) found.neverSaved += 1;
      viewModel.cancelForm();
    }
    // Waits for requests that are still on their way to the server.
    await new Promise((resolve) => setTimeout(resolve, 60_000));
  });
  await service.close();

  const counts = Array.from({ length: REQUESTS }, (_, index) => booked(`Request ${index}`));
  return {
    title: `Truck owners' money requests: ${REQUESTS} over a bad connection, each resent until it is shown as saved`,
    lines: [
      ['saved once', String(counts.filter((count) => count === 1).length)],
      ['saved twice', String(counts.filter((count) => count > 1).length)],
      ['shown as saved, but not in the books', String(found.savedNotBooked)],
      ['shown as not saved, but in the books', String(found.notSavedButBooked)],
      ['never shown as saved', String(found.neverSaved)],
      ['presses on "Submit request"', String(presses)],
    ],
  };
};

export default bench;
