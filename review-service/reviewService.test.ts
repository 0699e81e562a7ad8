import { accountWithRole, SIGN_IN_PASSWORD } from './records/accounts';
import { type ReviewService, startReviewService } from './startReviewService';

let service: ReviewService;

beforeAll(async () => {
  service = await startReviewService(0);
});
afterAll(() => service.close());
afterEach(() => {
  service.faults.clear();
  jest.useRealTimers();
});

async function ask(method: string, path: string, options: { token?: string; body?: object; key?: string } = {}) {
  const reply = await fetch(`http://127.0.0.1:${service.port}/api${path}`, {
    method,
    headers: {
      'Content-Type': 'application/json',
      ...(options.token && { Authorization: `Bearer ${options.token}` }),
      ...(options.key && { 'Idempotency-Key': options.key }),
    },
    body: options.body && JSON.stringify(options.body),
  });
  return { status: reply.status, body: await reply.json() };
}

async function signIn(identifier = accountWithRole(service.review.records.accounts, 'Clerk').email): Promise<string> {
  const { body } = await ask('POST', '/login', { body: { identifier, password: SIGN_IN_PASSWORD } });
  return body.data.token;
}

it('signs in by phone and by e-mail, and refuses a wrong password', async () => {
  const { phone_number, email, id } = accountWithRole(service.review.records.accounts, 'Driver');
  for (const identifier of [phone_number, email]) {
    expect((await ask('GET', '/user', { token: await signIn(identifier) })).body.data).toMatchObject({
      id,
      role_names: ['Driver'],
    });
  }
  const wrong = await ask('POST', '/login', { body: { identifier: email, password: 'Karibu' } });
  expect(wrong).toEqual({ status: 401, body: { success: false, message: expect.stringContaining('wrong') } });
});

it('refuses a token that has run out, renews it, and forgets the session after the sign-out', async () => {
  const token = await signIn();
  jest.useFakeTimers({ now: Date.now() + 2 * 60 * 60 * 1000, doNotFake: ['setTimeout', 'setImmediate', 'nextTick'] });
  expect((await ask('GET', '/trucks', { token })).status).toBe(401);
  const renewed = (await ask('POST', '/refresh', { token })).body.data.token;
  expect((await ask('GET', '/trucks', { token: renewed })).status).toBe(200);
  await ask('POST', '/logout', { token: renewed });
  expect((await ask('GET', '/trucks', { token: renewed })).status).toBe(401);
  expect((await ask('POST', '/refresh', { token })).status).toBe(401);
});

it('keeps the two services apart', async () => {
  const token = await signIn();
  const live = await fetch(`http://localhost:${service.port}/api/user`, {
    headers: { Authorization: `Bearer ${token}` },
  });
  expect(live.status).toBe(401);
  expect(service.live.records.trucks[0]?.id).not.toBe(service.review.records.trucks[0]?.id);
});

it('books a keyed write once, also when its reply was lost or both attempts come together', async () => {
  const token = await signIn();
  const booked = () => service.review.bookings.filter(({ path }) => path === '/expenses').length;
  const save = (key: string) => ask('POST', '/expenses', { token, key, body: { total_amount: 50_000 } });

  service.faults.add({ path: '/expenses', fault: { kind: 'lost reply' }, times: 1 });
  await expect(save('first')).rejects.toThrow();
  expect(booked()).toBe(1);
  const [again, atOnce] = await Promise.all([save('first'), save('first')]);
  expect(again.body.data).toMatchObject({ total_amount: 50_000 });
  expect(atOnce).toEqual(again);
  expect(booked()).toBe(1);

  expect((await ask('POST', '/expenses', { token, key: 'refused', body: {} })).status).toBe(422);
  expect((await save('refused')).status).toBe(200);
  expect(booked()).toBe(2);
});

it('pages and searches the expenses with true totals', async () => {
  const token = await signIn();
  const pages = await Promise.all(
    [0, 200].map(async (offset) => (await ask('GET', `/expenses?limit=200&offset=${offset}`, { token })).body.data),
  );
  const all = service.review.records.expenses.filter(({ is_qa }) => !is_qa);
  expect(pages.map(({ items }) => items[0].id)).toEqual([all[0]?.id, all[200]?.id]);
  expect(pages[0].paging).toMatchObject({ matched: all.length, returned: 200, complete: false });

  const diesel = (await ask('GET', '/expenses?search=diesel&pay_status=unpaid', { token })).body.data;
  expect(diesel.paging.totals.unpaid).toBe(
    diesel.items.reduce((sum: number, row: { unpaid_amount: number }) => sum + row.unpaid_amount, 0),
  );
  expect(diesel.paging).toMatchObject({ complete: true, matched: diesel.items.length });
});
