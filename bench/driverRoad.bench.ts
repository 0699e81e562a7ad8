import { accountWithRole } from '../review-service/records/accounts';
import { createSeed } from '../review-service/records/seed';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import { setPictureWeight } from '../test/platform/pictureStore';
import { makeRequestsFail } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { recordFirstMatch, timeFirstRows } from './pageTimes';
import { startSession } from './startSession';

const ROUNDS = 100;
const PAGES = 5;
const PHOTOS = 2;
const JOBS = 3;
const SPEED = 100;
/** Size of a page that was cut out of a 12-megapixel photo, as base64 text. */
const PAGE_CHARACTERS = 490_000;
const MOST_TRIES = 60;

const bench: Bench = async () => {
  const { service, headers } = await startSession('Driver');
  const { records } = service.live;
  const token = headers.Authorization.replace('Bearer ', '');
  const { fetchAuthedResource } = await import('@/core/http/authedCalls');
  const { createBreakdownsViewModel } = await import('@/driver/breakdowns/breakdownsViewModel');
  const { createDriverServiceViewModel } = await import('@/driver/service/driverServiceViewModel');
  const { createShareLocationViewModel } = await import('@/driver/location/shareLocationViewModel');
  const { addTripPage, getRouteDocuments, loadTripPages } = await import('@/driver/documents/tripPages');
  const { uploadTripPages } = await import('@/driver/documents/uploadTripPages');
  const { breakdownPhotos } = await import('@/records/breakdowns/breakdownPhotos');

  // The review service creates the driver's trip with the first request for it.
  await fetchAuthedResource('/trips/drivers/me', token);
  const driver = accountWithRole(records.accounts, 'Driver');
  const truck = records.trucks.find(({ driver_id }) => driver_id === driver.id);
  const route = records.routes.find(({ truck_id, status }) => truck_id === truck?.id && status !== 'closed');
  if (!truck || !route) throw new Error('The driver has no trip.');
  const trip = {
    token,
    truckId: truck.id,
    tripId: route.trip_id,
    truckPlate: truck.registration_number,
    tripNumber: '',
    driverName: '',
  };
  const t = (_sw: string, en: string) => en;
  const { maintenance, deliveryProofs } = records;
  setPictureWeight(PAGE_CHARACTERS);
  const dice = createSeed('live').dice('driver');
  makeRequestsFail(service, createSeed('live').dice('bad line'));
  let pagesSent = 0;
  service.faults.add({
    path: '/delivery-evidence',
    method: 'POST',
    fault: { kind: 'slow', ms: 0 },
    when() {
      pagesSent += 1;
      return false;
    },
  });

  /** Gives the phone time to save what was typed before the app restarts. */
  const moment = () => new Promise((resolve) => setTimeout(resolve, 1000));

  /** Presses until the report is sent. Sometimes the app restarts in between. */
  async function insist<Open>(open: () => Promise<Open>, press: (screen: Open) => Promise<boolean>): Promise<boolean> {
    let screen = await open();
    for (let tries = 0; tries < MOST_TRIES; tries += 1) {
      if (await press(screen)) return true;
      if (dice.happens(0.4)) screen = await open();
    }
    return false;
  }

  async function reportBreakdown(description: string): Promise<boolean> {
    const open = async () => {
      const viewModel = createBreakdownsViewModel(token);
      await viewModel.restore(t);
      return viewModel;
    };
    const first = await open();
    first.type({ description });
    for (let photo = 0; photo < PHOTOS; photo += 1) await first.takePhoto(t);
    const isSent = await insist(open, async (viewModel) => {
      if (viewModel.store.getState().draft.description) await viewModel.send(t, trip);
      return !viewModel.store.getState().draft.description;
    });
    return (
      (await insist(open, async (viewModel) => {
        const [owed] = breakdownPhotos.getState().photos;
        if (owed) await viewModel.sendPhotos(owed.place.replace('report ', ''), t);
        return breakdownPhotos.getState().photos.length === 0;
      })) && isSent
    );
  }

  async function handInPages(): Promise<boolean> {
    const open = loadTripPages;
    for (let page = 0; page < PAGES; page += 1)
      await addTripPage(route?.id ?? '', 'Trip', `file:///cache/page-${dice.whole(1, 1e9)}.jpg`);
    return insist(open, async () => {
      await uploadTripPages({ token, routeId: route?.id ?? '', expenses: {}, t });
      return getRouteDocuments(route?.id ?? '').draft.pages.length === 0;
    });
  }

  async function listJobs(name: string): Promise<boolean> {
    const open = async () => {
      const viewModel = createDriverServiceViewModel(trip);
      await Promise.all([viewModel.restore(), viewModel.load()]);
      return viewModel;
    };
    for (let job = 0; job < JOBS; job += 1) {
      const viewModel = await open();
      viewModel.type({ description: `${name} ${job}` });
      await moment();
      await insist(open, async (screen) => {
        if (screen.store.getState().draft.description) await screen.addJob(t);
        return !screen.store.getState().draft.description;
      });
    }
    return insist(open, async (viewModel) => {
      const { requests } = viewModel.store.getState();
      const mine = requests.value?.find(({ items }) => items.some(({ description }) => description.startsWith(name)));
      if (mine?.submittedAt) return true;
      if (mine) viewModel.store.setState({ current: mine });
      else await viewModel.load();
      if (mine) await viewModel.submit(t);
      return viewModel.store.getState().sendState === 'sent';
    });
  }

  async function sharePin(landmark: string): Promise<boolean> {
    const open = async () => {
      const viewModel = createShareLocationViewModel(trip);
      await Promise.all([viewModel.open(t), viewModel.load()]);
      return viewModel;
    };
    (await open()).nameLandmark(landmark);
    await moment();
    return insist(open, async (viewModel) => {
      await viewModel.send(t);
      const { sendState, isStale } = viewModel.store.getState();
      if (isStale) await viewModel.capture(t);
      return sendState === 'sent';
    });
  }

  const rounds = await withFastClock(SPEED, async () => {
    const done = [];
    for (let round = 0; round < ROUNDS; round += 1) {
      const name = `Round ${round}.`;
      const proofsBefore = deliveryProofs.length;
      const [report, pages, list, pin] = [
        await reportBreakdown(name),
        await handInPages(),
        await listJobs(name),
        await sharePin(name),
      ];
      const reports = maintenance.breakdowns.filter(({ description }) => description === name);
      const files = deliveryProofs.slice(proofsBefore).flatMap((proof) => proof.files);
      const jobs = maintenance.serviceRequests.flatMap((request) =>
        request.jobs.filter(({ description }) => description.startsWith(name)),
      );
      const isSubmitted = maintenance.serviceRequests.some(
        (request) => request.submittedAt && request.jobs.some(({ description }) => description.startsWith(name)),
      );
      const pins = maintenance.shares.filter(({ landmark }) => landmark === name);
      done.push({
        photos: reports.flatMap((one) => one.photos).length,
        reports: reports.length,
        pages: files.length,
        jobs: jobs.length,
        pins: pins.length,
        falselySent: [
          report && reports.length === 0,
          pages && files.length < PAGES,
          list && !isSubmitted,
          pin && pins.length === 0,
        ].filter(Boolean).length,
        unsent: [report, pages, list, pin].filter((isDone) => !isDone).length,
      });
    }
    return done;
  });
  await service.close();
  const times = await timeBadLines();

  const sum = (of: (round: (typeof rounds)[number]) => number) => String(rounds.reduce((all, one) => all + of(one), 0));
  const over = (count: number, right: number) => Math.max(0, count - right);
  return {
    title: `A driver's day, ${ROUNDS} times over a bad connection with a phone that restarts: a breakdown, ${PAGES} pages, ${JOBS} jobs and a location`,
    lines: [
      ['lost photos', sum(({ photos }) => over(PHOTOS, photos))],
      ['lost pages', sum(({ pages }) => over(PAGES, pages))],
      ['lost jobs', sum(({ jobs }) => over(JOBS, jobs))],
      ['duplicate reports', sum(({ reports }) => over(reports, 1))],
      ['duplicate photos and pages', sum(({ photos, pages }) => over(photos, PHOTOS) + over(pages, PAGES))],
      ['duplicate jobs and locations', sum(({ jobs, pins }) => over(jobs, JOBS) + over(pins, 1))],
      ['shown as sent, but never arrived', sum(({ falselySent }) => falselySent)],
      [`given up after ${MOST_TRIES} presses`, sum(({ unsent }) => unsent)],
      ['bytes sent for a page', String(Math.round((pagesSent / (ROUNDS * PAGES)) * PAGE_CHARACTERS))],
      ...times,
    ],
  };
};

const LINES = [
  ['without a connection', 'no connection'],
  ['when the server is silent', 'no answer'],
] as const;

/** Measures the home screen and a trip step when no answer arrives. */
async function timeBadLines(): Promise<readonly (readonly [label: string, figure: string])[]> {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const page = await seat.openApp();
    await signInAs(page, seat.service, 'Driver');
    const next = page.getByRole('button', { name: /^Anza/ });
    await next.waitFor();
    // By now, the phone has saved the trips and the office's phone number.
    await page.getByRole('button', { name: 'Ofisi / Office' }).waitFor();
    await page.addInitScript(recordFirstMatch('[aria-label^="Anza"]'));
    const lines: (readonly [string, string])[] = [];
    for (const [line, kind] of LINES) {
      seat.service.faults.add({ fault: { kind } });
      const home = await timeFirstRows(page, page.url(), 3);
      const pressedAt = Date.now();
      await next.click();
      await page.getByRole('dialog').waitFor();
      const seconds = ((Date.now() - pressedAt) / 1000).toFixed(0);
      lines.push(
        [`from the address to a usable home screen ${line}, ms (aim: 2,000)`, home],
        [`from the press on a step to the message about it ${line}, s`, seconds],
      );
      seat.service.faults.clear();
      await page.reload();
      await next.waitFor();
    }
    return lines;
  } finally {
    await seat.close();
  }
}

export default bench;
