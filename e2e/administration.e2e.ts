import { deepEqual, equal } from 'node:assert/strict';
import { generateKeyPairSync } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';

import { signInAs } from '../test/browser/signIn';
import { agree } from './kit/agree';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';

const PEM = generateKeyPairSync('rsa', { modulusLength: 2048 }).privateKey.export({ type: 'pkcs8', format: 'pem' });

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { accounts, activityLogs, integrations } = service.live.records;
  const desktop = await openApp({ size: 'desktop' });
  await signInAs(desktop, service, 'Admin');
  const press = (name: string) => desktop.getByRole('button', { name, exact: true }).click();
  const closeAlert = async (title: string) => {
    await desktop.getByRole('heading', { name: title, exact: true }).waitFor();
    await press('OK');
  };
  const field = (label: string) => desktop.getByLabel(new RegExp(`^${label}\\.`));
  const fill = (label: string, text: string) => field(label).fill(text);

  await step('staff activity shows the events of the chosen person, even if another answer arrives late', async () => {
    const day = businessDay(new Date(activityLogs[0]?.created_at ?? ''));
    const logsOf = (userId: string) =>
      activityLogs.filter(({ user_id, created_at }) => user_id === userId && businessDay(new Date(created_at)) === day);
    const [first, second] = accounts.filter(({ id }) => logsOf(id).length > 0);
    if (!first || !second) throw new Error('Too few people worked on this day.');
    await desktop.getByRole('navigation').getByText('Profile', { exact: true }).click();
    await press('Staff activity (by day)');
    await desktop.getByLabel(/^Day \(calendar\)/).fill(day);
    const choose = (name: string) => desktop.getByRole('button', { name, exact: true }).click();
    await desktop.getByRole('button', { name: `${second.first_name} ${second.last_name}`, exact: true }).waitFor();
    service.faults.add({ path: '/activity-logs', method: 'GET', fault: { kind: 'slow', ms: 1000 }, times: 1 });
    const late = desktop.waitForResponse((reply) => reply.url().includes(`user_id=${first.id}`));
    await choose(`${first.first_name} ${first.last_name}`);
    await choose(`${second.first_name} ${second.last_name}`);
    const bins = desktop.getByRole('button', { name: /^Delete / });
    await bins.first().waitFor();
    await late;
    const { length } = logsOf(second.id);
    equal(await bins.count(), length);

    await agree(desktop, () => bins.last().click(), { asks: 'Delete activity record', yes: 'Delete' });
    await bins.nth(length - 1).waitFor({ state: 'detached' });
    equal(logsOf(second.id).length, length - 1);
    await agree(desktop, () => press('Deactivate'), { asks: 'Deactivate user', yes: 'Deactivate' });
    await closeAlert('Done');
    deepEqual(
      accounts.filter(({ status }) => status === 'inactive').map(({ id }) => id),
      [second.id],
    );
    await expectAccessible(desktop);
    await press('Back to profile');
  });

  const supplier = (name: string) => desktop.getByRole('group', { name, exact: true });

  await step('a new GPS supplier gets the right addresses, and is saved once although the answer is lost', async () => {
    await press('Tracking integrations');
    await press('+ Add GPS supplier');
    await fill('Supplier name', 'Navirec');
    await fill('Base API URL', 'https://app.navirec.example/login/');
    await fill('Password', ' siri ');
    await press('Save');
    await desktop.getByText(/^Navirec needs the username and password/).waitFor();
    await fill('Username', 'harbo');
    service.faults.add({ path: '/settings/tracking', method: 'POST', fault: { kind: 'lost reply' }, times: 1 });
    await press('Save');
    await closeAlert('Not confirmed');
    await fill('Username', 'harbo-office');
    await press('Save');
    await closeAlert('Saved');
    await supplier('Navirec').waitFor();
    const made = integrations.trackingProfiles.filter(({ name }) => name === 'Navirec');
    deepEqual(
      made.map((profile) => [
        profile.wialon_base_url,
        profile.wialon_login_page_url,
        profile.wialon_username,
        profile.wialon_password,
      ]),
      [['https://api.navirec.example/', 'https://app.navirec.example/login/', 'harbo-office', ' siri ']],
    );
  });

  await step("a GPS supplier with trucks can't be deleted, and never gets the password typed for another", async () => {
    await agree(desktop, () => press('Delete: Safari Track'), { asks: 'Delete supplier profile', yes: 'Delete' });
    await closeAlert('Could not delete');
    service.faults.add({ path: '/settings/tracking/profiles', fault: { kind: 'status', status: 500 }, times: 1 });
    await press('Edit: Safari Track');
    await closeAlert('Could not open');
    await press('Edit: Barabara GPS');
    await fill('Password', 'mpya');
    await press('Test connection');
    await closeAlert('Connection OK');
    equal(integrations.trackingProfiles[1]?.wialon_password, 'old-secret');
    await press('Save');
    await closeAlert('Saved');
    deepEqual(
      integrations.trackingProfiles.filter(({ wialon_password }) => wialon_password === 'mpya').map(({ name }) => name),
      ['Barabara GPS'],
    );
    await press('Edit: Safari Track');
    equal(await field('Password').inputValue(), '');
    await expectAccessible(desktop);
    await fill('Password', 'nusu');
    await press('Back to profile');
    await press('Tracking integrations');
    equal(await field('Password').inputValue(), 'nusu');
  });

  await step('an older server supports only one GPS supplier', async () => {
    service.live.age = 'old';
    await desktop.reload();
    await desktop.getByRole('navigation').getByText('Profile', { exact: true }).click();
    await press('Tracking integrations');
    await desktop.getByText(/^This server supports only one GPS supplier/).waitFor();
    await fill('Username', 'zamani');
    await press('Save');
    await closeAlert('Saved');
    equal(integrations.trackingProfiles[0]?.wialon_username, 'zamani');
    service.live.age = 'new';
    await press('Back to profile');
  });

  await step('new payment credentials can be activated only after a test', async () => {
    const choosePem = async (text: string | Buffer) => {
      const chooser = desktop.waitForEvent('filechooser');
      await desktop.getByRole('button', { name: 'PEM' }).click();
      const file = { name: 'signing.pem', mimeType: 'text/plain', buffer: Buffer.from(text) };
      await (await chooser).setFiles(file);
    };
    const activate = desktop.getByRole('button', { name: 'Activate', exact: true });
    const closed = desktop.getByRole('button', { name: 'Activate', exact: true, disabled: true });
    await press('Selcom');
    await fill('Your password', 'karibu');
    await fill('API key', 'HARBO-new-key-9042');
    await press('Back to profile');
    await press('Selcom');
    deepEqual(
      [await field('API key').inputValue(), await field('Your password').inputValue()],
      ['HARBO-new-key-9042', ''],
    );
    await fill('Your password', 'karibu');
    await choosePem(PEM);
    await press('Save candidate');
    await desktop.getByText(/^Saved\./).waitFor();
    await press('Test connection');
    await desktop.getByText(/Safe to activate/).waitFor();

    // A changed API key has to be tested first. A file that isn't a private key is never sent.
    await fill('API key', 'HARBO-other-key');
    await closed.waitFor();
    await fill('API key', '');
    await choosePem('-----BEGIN CERTIFICATE-----');
    await desktop.getByText(/^Upload a matching PEM private key/).waitFor();

    const path = '/settings/integrations/selcom/activate';
    service.faults.add({ path, fault: { kind: 'lost reply' }, times: 1 });
    await activate.click();
    await desktop.getByText(/^We don't know whether this step was saved/).waitFor();
    await desktop.getByText('HARBO-PRODUCTION-03', { exact: true }).waitFor();
    await closed.waitFor();
    equal(integrations.selcom.active.apiKey, 'HARBO-new-key-9042');
    await expectAccessible(desktop);
  });
};

export default test;
