import { accountWithRole } from '../review-service/records/accounts';
import { createSeed } from '../review-service/records/seed';
import type { ReviewService } from '../review-service/startReviewService';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import { makeRequestsFail } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { recordFirstMatch, SLOWDOWN_FACTORS, slowDown, timeFirstRows } from './pageTimes';
import { startSession } from './startSession';

const ROUNDS = 50;
const SPEED = 200;
const t = (_: string, en: string) => en;

/** What the app tells the driver after a press. */
type Shown = 'sent' | 'unsent' | 'not known';

interface Errand {
  press(): Promise<unknown>;
  shown(): Shown;
  /** How often the server has booked this request. */
  made(): number;
}

/** Prepares the step or request of a round, or opens it again after a restart. */
type StartErrand = (round: number) => Promise<Errand>;

const bench: Bench = async () => {
  const { service, headers } = await startSession('Driver');
  const token = headers.Authorization.replace('Bearer ', '');
  const errands = await driverErrands(service, token);
  const dice = createSeed('live').dice('driver');
  makeRequestsFail(service, createSeed('live').dice('bad line'));

  const found = { twice: 0, sentButNot: 0, unsentButWas: 0, neverSent: 0 };
  let [presses, count] = [0, 0];
  await withFastClock(SPEED, async () => {
    const all: Errand[] = [];
    for (let round = 0; round < ROUNDS; round += 1) {
      for (const start of errands) {
        count += 1;
        let errand = await start(round);
        all.push(errand);
        let shown: Shown = 'unsent';
        for (let tries = 0; shown !== 'sent' && tries < 60; tries += 1) {
          presses += 1;
          await Promise.all([errand.press(), errand.press()]);
          shown = errand.shown();
          if (shown === 'sent' && errand.made() === 0) found.sentButNot += 1;
          if (shown === 'unsent' && errand.made() > 0) found.unsentButWas += 1;
          // Sometimes the driver restarts the app.
          if (shown !== 'sent' && dice.happens(0.2)) errand = await start(round);
        }
        if (shown !== 'sent') found.neverSent += 1;
      }
    }
    // Waits for requests that are still on their way to the server.
    await new Promise((resolve) => setTimeout(resolve, 60_000));
    found.twice = all.filter((errand) => errand.made() > 1).length;
  });
  await service.close();
  const nextStep = await timeNextStep();
  return {
    title: `A driver's day: ${count} steps and requests over a bad connection, each repeated until it is shown as sent`,
    lines: [
      ['booked twice', String(found.twice)],
      ['shown as sent, but not booked', String(found.sentButNot)],
      ['shown as unsent, but booked', String(found.unsentButWas)],
      ['never shown as sent', String(found.neverSent)],
      ['presses in all', String(presses)],
      ['from the address to the next step, at normal speed / slowed six times, ms', nextStep],
    ],
  };
};

async function timeNextStep(): Promise<string> {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const page = await seat.openApp();
    await signInAs(page, seat.service, 'Driver');
    await page.getByRole('button', { name: /^Anza safari/ }).waitFor();
    await page.addInitScript(recordFirstMatch('[aria-label^="Anza safari"]'));
    const processor = await page.context().newCDPSession(page);
    const times: string[] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      await slowDown(processor, rate);
      times.push(await timeFirstRows(page, page.url(), 3));
    }
    return times.join(' / ');
  } finally {
    await seat.close();
  }
}

async function driverErrands(service: ReviewService, token: string): Promise<readonly StartErrand[]> {
  const { createTripsViewModel } = await import('@/driver/trips/tripsViewModel');
  const { pickAssignedTrip, findWorkingRoute } = await import('@/driver/trips/tripRows');
  const { driverTripNextAction } = await import('@/driver/trips/nextAction');
  const { createAllowancesViewModel } = await import('@/driver/money/allowancesViewModel');
  const { createLoadingWaitViewModel } = await import('@/driver/money/loadingWaitViewModel');
  const { createDieselRequestViewModel } = await import('@/driver/diesel/dieselRequestViewModel');
  const { currentDialog, subscribeDialogs } = await import('@/platform/dialogs');
  const { records, bookings } = service.live;
  const driver = accountWithRole(records.accounts, 'Driver');
  const account = records.payoutDestinations.find(({ owner_id }) => owner_id === driver.id);
  const to = { saved_destination_id: account?.id ?? '' };

  const loaded = async <D extends { load(): Promise<void> }>(viewModel: D, isRead: () => boolean): Promise<D> => {
    for (let tries = 0; !isRead() && tries < 60; tries += 1) await viewModel.load();
    return viewModel;
  };
  const trips = async () => {
    const viewModel = createTripsViewModel(token);
    return loaded(viewModel, () => viewModel.store.getState().trips.status === 'ready');
  };
  const first = pickAssignedTrip((await trips()).store.getState().trips.value ?? []);
  records.tripChanges.set(first?.id ?? '', { status: 'open' });
  const legs = records.routes.filter(({ trip_id }) => trip_id === first?.id);
  const [stage] = records.hr.mileage;
  if (!first || !legs[0] || !stage) throw new Error('The driver has no trip.');
  const [leg] = legs;
  for (const each of legs) records.routes.splice(records.routes.indexOf(each), 1);

  const dialogShown = (): Shown => {
    let title = '';
    for (let dialog = currentDialog(); dialog; dialog = currentDialog()) {
      ({ title } = dialog);
      const [choice] = dialog.choices;
      if (choice) dialog.answer(choice);
    }
    if (title === 'Success') return 'sent';
    return title === 'Not confirmed' ? 'not known' : 'unsent';
  };
  const toldShown = ({ text, isError }: { readonly text: string; readonly isError: boolean }): Shown => {
    if (!isError) return 'sent';
    return text.startsWith("We're not sure") ? 'not known' : 'unsent';
  };
  /** Answers no when the app asks whether to request the same days a second time. */
  const onlyOnce = async (press: () => Promise<void>) => {
    const stop = subscribeDialogs(() => {
      const dialog = currentDialog();
      dialog?.choices.filter(({ tone }) => tone === 'cancel').forEach(dialog.answer);
    });
    await press();
    stop();
  };
  const posted = (path: string) => bookings.filter((booking) => booking.path === path).length;

  return [
    async (round) => {
      const id = `leg-${round}`;
      if (!records.routes.some((route) => route.id === id)) {
        for (const [index, route] of records.routes.entries()) {
          if (route.trip_id === first.id) records.routes[index] = { ...route, status: 'closed' };
        }
        records.routes.unshift({ ...leg, id, status: 'not_started' });
        records.tripChanges.set(first.id, { status: 'open' });
      }
      const viewModel = await trips();
      const trip = pickAssignedTrip(viewModel.store.getState().trips.value ?? []);
      const route = findWorkingRoute(trip);
      if (!trip || !route) throw new Error('No route.');
      // Alternates between the two screens that offer this step.
      const isKeyed = round % 2 === 0;
      // If the step has already been taken, the reopened app offers the next one instead.
      const { tripOp } = driverTripNextAction({ assignedTrip: trip, currentRoute: route, requests: [] });
      const isOffered = tripOp === 'route-start';
      return {
        press: async () => isOffered && viewModel.take({ operation: 'route-start', trip, route, isKeyed, t }),
        shown: () => (isOffered ? dialogShown() : 'sent'),
        made: () => posted(`/routes/${id}/start`),
      };
    },
    async (round) => {
      const id = `stage-${round}`;
      if (!records.hr.mileage.some((each) => each.id === id)) {
        records.hr.mileage.unshift({ ...stage, id, status: 'eligible', payments: [], refusals: [] });
      }
      const viewModel = createAllowancesViewModel(token);
      await loaded(viewModel, () => viewModel.store.getState().snapshot.status === 'ready');
      return {
        press: () => viewModel.request('mileage', id, to, t),
        shown: () => toldShown(viewModel.store.getState().message),
        made: () => posted(`/mileage/stages/${id}/request`),
      };
    },
    async (round) => {
      const day = new Date(Date.UTC(2024, 0, 1 + round)).toISOString().slice(0, 10);
      const viewModel = createLoadingWaitViewModel(token);
      await loaded(viewModel, () => viewModel.store.getState().snapshot.status === 'ready');
      viewModel.fill({ locationId: 'tunduma-border', from: day, to: day });
      return {
        press: () => onlyOnce(() => viewModel.request(to, t)),
        shown: () => toldShown(viewModel.store.getState().message),
        made: () => records.waitRequests.filter(({ from }) => from === day).length,
      };
    },
    async (round) => {
      const litres = 1_000 + round;
      const viewModel = createDieselRequestViewModel({
        token,
        truckId: first.truckId,
        tripId: first.id,
        routeId: `leg-${round - (round % 5)}`,
      });
      await viewModel.restore();
      await loaded(viewModel, () => viewModel.store.getState().snapshot.status === 'ready');
      const route = records.routes.find(({ id }) => id === `leg-${round - (round % 5)}`);
      if (route) records.routes[records.routes.indexOf(route)] = { ...route, status: 'open' };
      const hasArrived = viewModel.store.getState().sendState === 'sent';
      if (!hasArrived) viewModel.type({ litres: String(litres), reason: 'Detour', additional: 'The road is closed' });
      return {
        press: async () => hasArrived || viewModel.send(t),
        shown: () => {
          const { sendState } = viewModel.store.getState();
          if (sendState === 'sent') return 'sent';
          return sendState === 'unclear' ? 'not known' : 'unsent';
        },
        made: () => records.dieselRequests.filter(({ suggestedLitres }) => suggestedLitres === litres).length,
      };
    },
  ];
}

export default bench;
