import { deepEqual, equal } from 'node:assert/strict';

import { accountWithRole } from '../review-service/records/accounts';
import { signInAs } from '../test/browser/signIn';
import { agree } from './kit/agree';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';
import { until } from './kit/until';
import { untilStored } from './kit/untilStored';

const LINK = 'open=requests-approvals&kind=mileage_overstay&id=11111111-2222-4333-8444-555555555555';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records, bookings, faults } = { ...service.live, faults: service.faults };
  const driver = accountWithRole(records.accounts, 'Driver');
  const page = await openApp();
  await page.setViewportSize({ width: 360, height: 800 });
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first();
  const tab = (name: string) => page.getByRole('tab', { name }).click();
  const loseAnswer = (path: string) => faults.add({ path, method: 'POST', fault: { kind: 'lost reply' }, times: 1 });
  const postedTo = (end: string) => bookings.filter(({ path }) => path.endsWith(end)).map(({ body }) => Object(body));
  const posted = (end: string) => postedTo(end).length;
  const confirm = async (text: string | RegExp) => {
    await page.getByRole('dialog').getByText(text).waitFor();
    await button('OK').click();
  };
  const restart = async () => {
    await page.reload();
    await button(/^(Anza|Omba|Angalia|Endelea)/).waitFor();
  };
  const legs = () =>
    records.routes.filter(({ truck_id, status }) => {
      const truck = records.trucks.find(({ driver_id }) => driver_id === driver.id);
      return truck_id === truck?.id && status !== 'closed';
    });

  await signInAs(page, service, 'Driver');
  await button(/^Anza safari/).waitFor();
  await tab('More');
  await button('Kiswahili').click();

  await step('a driver starts a trip and both its routes although answers are lost', async () => {
    await tab('Nyumbani');
    const [second, first] = legs();
    if (!first || !second) throw new Error('The driver has no trip with two routes.');
    loseAnswer(`/trips/${first.trip_id}/start`);
    await button(/^Anza safari/).dblclick();
    await confirm('Safari imeanza.');
    await tab('Safari');
    loseAnswer(`/routes/${first.id}/start`);
    await button(/^Anza njia/).click();
    await confirm('Njia imeanza.');
    records.routes[records.routes.findIndex(({ id }) => id === first.id)] = { ...first, status: 'closed' };
    await page.reload();
    await tab('Safari');
    await page.getByText('Tunduma → Dar es Salaam').last().waitFor();
    await button(/^Anza njia/).click();
    await confirm('Njia imeanza.');
    deepEqual([posted('/start'), legs().map(({ id, status }) => [id, status])], [3, [[second.id, 'open']]]);
  });

  await step('mileage is requested once, and again after the office has refused it', async () => {
    await tab('Mileage');
    const stage = records.hr.mileage.find(
      ({ status, truck }) => status === 'eligible' && truck.driver_id === driver.id,
    );
    if (!stage) throw new Error('The driver has no stage to ask for.');
    const ask = async () => {
      const stages = page.getByRole('group', { name: /^(Unaweza kuomba sasa|Imekataliwa)$/ });
      const send = () => stages.getByRole('button').click();
      await agree(page, send, { asks: 'Thibitisha ombi', no: 'Ghairi', yes: 'Tuma' });
      await page.getByText('Ombi la mileage limetumwa. Bado halijaidhinishwa wala kulipwa.').waitFor();
    };
    const family = records.payoutDestinations.find(
      ({ owner_id, nickname }) => owner_id === driver.id && nickname === 'Family',
    );
    await button('Change / Badilisha').click();
    await button(/^Family/).click();
    loseAnswer(`/mileage/stages/${stage.id}/request`);
    await ask();
    deepEqual(
      postedTo(`${stage.id}/request`).map(({ saved_destination_id: to }) => to),
      [family?.id],
    );
    stage.status = 'rejected';
    stage.refusals.push({ id: 'refused-1', reason: 'The receipt is missing.' });

    await restart();
    await tab('Nyumbani');
    await button(/^Angalia kukataliwa/).click();
    await page.getByRole('dialog').getByText('Sababu: The receipt is missing.').waitFor();
    await button('Back / Rudi').click();
    await button(/^Omba pesa \//).waitFor();
    await restart();
    await button(/^Omba pesa \//).waitFor();

    await tab('Mileage');
    await ask();
    deepEqual([posted(`${stage.id}/request`), stage.status], [2, 'requested']);
  });

  await step('overstay and loading-wait allowances are requested once each', async () => {
    await tab('Nyumbani');
    await button(/^Omba pesa \//).click();
    await button('Overstay').click();
    loseAnswer('/mileage/overstay/request');
    await button('Omba overstay').click();
    await page.getByText('Ombi la overstay limetumwa. Bado halijaidhinishwa wala kulipwa.').waitFor();
    await button('Back / Rudi').click();
    await button('Loading-wait').click();
    await button('Umepangiwa Tunduma border').click();
    await button('Dar es Salaam port').click();
    await page.getByLabel('Kuanzia tarehe').fill('2026-03-02');
    await page.getByLabel('Hadi tarehe').fill('2026-03-04');
    await page.getByText('Siku 3 · Kwa siku TZS 25,000 · Jumla TZS 75,000').waitFor();
    // The server saves the request, but its answer is lost and the list can't be loaded.
    loseAnswer('/mileage/loading-wait/request');
    faults.add({ path: '/mileage/loading-wait/mine', fault: { kind: 'no connection' } });
    await button(/^Request waiting allowance/).click();
    await page.getByText(/^Hatuna uhakika kama ofisi imepokea/).waitFor();
    faults.clear();
    await button(/^Request waiting allowance/).click();
    await page.getByText(/^Ombi limetumwa/).waitFor();
    const again = { asks: 'Umeshaomba siku hizi', no: 'Ghairi', yes: 'Omba tena' };
    await agree(page, () => button(/^Request waiting allowance/).click(), again);
    await until(() => records.waitRequests.length === 3);
    deepEqual(
      records.waitRequests.map(({ kind, days, locationId }) => [kind, days, locationId]),
      [
        ['loading-wait', 3, 'dar-es-salaam-port'],
        ['loading-wait', 3, 'dar-es-salaam-port'],
        ['overstay', 3, 'tunduma-border'],
      ],
    );
    // The assignment belongs to another place than the chosen one.
    equal(postedTo('/loading-wait/request')[0]?.assignment_id, undefined);
  });

  await step('a diesel request survives a restart of the app, and is sent once', async () => {
    const before = records.dieselRequests.length;
    await restart();
    await button('Omba diesel').click();
    await page.getByLabel('Lita unazohitaji').fill('1,250');
    await page.getByLabel('Sababu, au unakoelekea').fill('Detour');
    await page.getByLabel('Kilomita kwenye dashibodi').fill('120,500');
    await page.getByLabel('Lita zilizobaki kwenye tanki').fill('310');
    await untilStored(page, '"remaining":"310');
    await restart();
    await button('Omba diesel').click();
    // The saved draft may load after the form has opened.
    await until(async () => (await page.getByLabel('Lita unazohitaji').inputValue()) === '1,250');
    loseAnswer('/fleet/diesel-requests');
    await page.getByTestId('driver-diesel-submit').dblclick();
    await page.getByText(/^Ombi linaloendelea · Inasubiri idhini · 1250 L/).waitFor();
    equal(records.dieselRequests.length, before + 1);
    const [{ client_request_key: _key, ...sent } = {}] = postedTo('/fleet/diesel-requests');
    const [leg] = legs();
    deepEqual(sent, {
      trip_id: leg?.trip_id,
      route_id: leg?.id,
      suggested_litres: 1250,
      reason: 'Detour',
      next_destination: 'Detour',
      odometer_km: '120500',
      estimated_remaining_litres: '310',
      photo_name: null,
      additional_reason: null,
    });
  });

  const openOwnHr = async () => {
    await tab('Zaidi');
    await button('HR yangu').click();
  };
  /** The next write to this path is saved, but its answer is lost and the list can't be loaded. */
  const loseLine = (path: string) => {
    const before = posted(path);
    loseAnswer(path);
    faults.add({ path, method: 'GET', fault: { kind: 'no connection' }, when: () => posted(path) > before });
  };
  const unknown = page.getByText(/^Hatuna uhakika kama ofisi imepokea/);

  await step('an advance is requested once despite a lost connection and a restart of the app', async () => {
    await page.goto(`${new URL(page.url()).origin}/?${LINK}`);
    await page.getByRole('dialog', { name: 'Maombi yangu' }).getByText('Diesel 1250 L').waitFor();
    await button('Back / Rudi').click();
    await openOwnHr();
    await page.getByText(/^Malipo yajayo/).waitFor();
    await page
      .getByText(/^My phone/)
      .filter({ visible: true })
      .first()
      .waitFor();
    loseLine('/hr/pay-requests');
    await page.getByRole('textbox', { name: 'Kiasi' }).fill('50,000');
    await page.getByRole('textbox', { name: 'Sababu' }).fill('School fees');
    await button('Tuma ombi').click();
    await unknown.waitFor();
    await restart();
    await button('Hatuna uhakika kama imefika ofisini').click();
    await until(async () => (await page.getByRole('textbox', { name: 'Kiasi' }).inputValue()) === '50,000');
    await unknown.waitFor();
    faults.clear();
    await button('Onyesha upya').click();
    await page.getByText('Ofisi imepokea: advance · TZS 50,000 · School fees').waitFor();
    equal(await page.getByRole('textbox', { name: 'Kiasi' }).inputValue(), '');
    const own = records.hr.payRequests.filter(({ requestedBy }) => requestedBy === driver.id);
    deepEqual(
      own.map(({ amount, reason }) => [amount, reason]),
      [[50_000, 'School fees']],
    );
  });

  await step('before a corrected fault report is sent, the driver learns that the first one has arrived', async () => {
    await button('Gari langu').click();
    await page.getByText(/^Lori: T/).waitFor();
    const description = page.getByRole('textbox', { name: 'Nini kimeharibika?' });
    await description.fill('Breki zinalia');
    loseLine('/fleet/faults');
    await button('Ripoti hitilafu').click();
    await unknown.waitFor();
    await description.fill('Breki zinalia sana');
    faults.clear();
    await button('Ripoti hitilafu').click();
    await answer(page, 'Ofisi imeshapokea hii', 'Hapana, usitume');
    await page.getByText(/^Ofisi imepokea: T .* · Breki zinalia$/).waitFor();
    const reports = records.maintenance.breakdowns.map((report) => report.description);
    deepEqual(
      reports.filter((report) => report.startsWith('Breki')),
      ['Breki zinalia'],
    );
  });

  await step("without a network, the home screen shows saved data and the office's phone number", async () => {
    await tab('Nyumbani');
    faults.add({ fault: { kind: 'no connection' } });
    await button('Onyesha upya').click();
    await page.getByText('Dashibodi haikusasishwa.').waitFor();
    await page.getByText(/^Ilisasishwa mwisho/).waitFor();
    equal(await page.getByText('Hakuna ombi bado.').count(), 0);
    await button(/^Omba pesa \//).waitFor();
    await page.reload();
    await button('Ofisi / Office').waitFor();
    faults.clear();
  });

  await step('once the phone is online again, the home screen loads by itself', async () => {
    await page.context().setOffline(true);
    await button('Onyesha upya').click();
    await page.getByText('Dashibodi haikusasishwa.').waitFor();
    await page.context().setOffline(false);
    await page.getByText('Dashibodi haikusasishwa.').waitFor({ state: 'detached' });
    await button(/^(Anza|Omba|Angalia|Endelea)/).waitFor();
  });
};

export default test;
