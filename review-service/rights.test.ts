/*
 * Sends requests to the app in memory and checks which roles get through, which are refused and
 * how much of the data each of them sees. Every request goes through one helper, which signs in as
 * an account with the given role and returns the status and the data of the reply. The app and the
 * tests share one set of records, so a change that a test makes there also holds for the tests
 * after it.
 */
import { createFaults } from './faults';
import { accountWithRole } from './records/accounts';
import { createReviewApp } from './reviewApp';
import { issueToken } from './sessionTokens';
import { createSide } from './side';

const side = createSide('live');
const app = createReviewApp({ live: side, review: side }, createFaults());
const { accounts, trucks, userScopes, truckDocuments } = side.records;

/**
 * Takes an address in the form that the rules in rights.ts match: "GET /users" splits at the space
 * and becomes a GET request to /api/users. The body of each reply must be JSON, even that of a
 * refusal, or the call rejects.
 */
async function ask(role: string, address: string) {
  const [method = '', path = ''] = address.split(' ');
  const token = issueToken(accountWithRole(accounts, role), 'live', 'rights');
  const reply = await app.request(`http://localhost/api${path}`, {
    method,
    headers: { Authorization: `Bearer ${token}` },
  });
  return { status: reply.status, data: (await reply.json()).data };
}

/**
 * Each of these is reserved for DECIDERS, so the same list serves as allowed for HR managers and
 * as forbidden for "Supplier" and "Tracking".
 */
const DECISIONS = [
  'POST /staff-expenses/x/approve',
  'POST /staff-expenses/payment-requests/x/settle',
  'POST /requests-approvals/bulk-approve',
  'POST /truck-owner/payout-requests/x/decide',
  'POST /payments/selcom/funding',
  'POST /order-payment-plans/x/pay-now',
];

// No record has the id "x", so a user with the right gets another error than 403.
it.each<[role: string, may: readonly string[], mayNot: readonly string[]]>([
  [
    'Supplier',
    ['POST /staff-expenses', 'POST /expenses', 'DELETE /push-token'],
    [...DECISIONS, 'POST /transactions/x', 'DELETE /expenses/x'],
  ],
  ['Tracking', ['GET /staff-expenses', 'DELETE /routes/x'], DECISIONS],
  ['HR Manager', DECISIONS, ['POST /payments/selcom/settlement/execute']],
  [
    'Truck Owner',
    ['POST /truck-owner/payout-requests', 'POST /truck-owner/payout-requests/x/cancel'],
    ['POST /truck-owner/payout-requests/x/settle', 'DELETE /trucks/documents/x/x'],
  ],
  ['Invoice Submission', ['GET /metadata/registration-names', 'GET /bank-accounts'], ['GET /bank-accounts/x']],
  [
    'Maintenance Officer',
    ['GET /users', 'POST /fleet/services/x/submit'],
    ['POST /users', 'POST /fleet/services/x/post'],
  ],
  [
    'Payment Approval',
    ['GET /requests-approvals/awaiting-payment', 'POST /requests-approvals/awaiting-payment/preview'],
    ['POST /requests-approvals/awaiting-payment/execute'],
  ],
])('%s', async (role, may, mayNot) => {
  // Only 403 counts as refused. A 404 or 422 shows that the request got past the check of rights.
  const refused = async (address: string) => ((await ask(role, address)).status === 403 ? [address] : []);
  // Promise.all keeps the order of the addresses, so the refused ones must equal mayNot exactly. A
  // wrongly refused address appears as an extra entry, and a wrongly allowed one is absent.
  expect((await Promise.all([...may, ...mayNot].map(refused))).flat()).toEqual(mayNot);
});

it('gives those outside the office names and accounts, and nothing beside them', async () => {
  const [user] = (await ask('Maintenance Officer', 'GET /users')).data;
  expect(Object.keys(user)).toEqual(['id', 'name']);
  const [account] = (await ask('Invoice Submission', 'GET /bank-accounts')).data;
  expect(account).toMatchObject({ bank_name: expect.any(String), account_number: expect.any(String) });
  // Needs its own check, because toMatchObject ignores additional properties.
  expect(account).not.toHaveProperty('current_balance');
});

it('offers a payment to nobody who would be refused', async () => {
  const payable = async (role: string) =>
    (await ask(role, 'GET /payments/selcom/settlement/eligible')).data.items.map(
      ({ batchEligible }: { batchEligible: boolean }) => batchEligible,
    );
  expect(await payable('Supplier')).toEqual([]);
  // The set merges equal flags but stays empty for an empty list, so this also proves that HR
  // managers get items.
  expect(new Set(await payable('HR Manager'))).toEqual(new Set([false]));
  expect(new Set(await payable('Accountant'))).toEqual(new Set([true]));
});

it('offers the approval of salaries to HR alone, and that of costs to the whole office', async () => {
  const approves = async (role: string) => {
    const { categories } = (await ask(role, 'GET /requests-approvals/inbox')).data;
    // An empty category gives false, so each true below needs at least one eligible request.
    return ['salary_payment', 'mileage_overstay', 'supplier_payment'].map((category) =>
      categories[category].some(({ eligible }: { eligible: boolean }) => eligible),
    );
  };
  expect(await approves('Clerk')).toEqual([false, false, true]);
  expect(await approves('HR Manager')).toEqual([true, true, true]);
});

it('ends the session of a user who is deactivated', async () => {
  // Changes the shared record, so later tests can't sign in as "Viewer". The token is issued after
  // this change, so its age can't cause the 401.
  accountWithRole(accounts, 'Viewer').status = 'inactive';
  expect((await ask('Viewer', 'GET /user')).status).toBe(401);
  expect((await ask('Viewer', 'POST /refresh')).status).toBe(401);
});

it('takes papers from an owner for the own trucks alone', async () => {
  const { id } = accountWithRole(accounts, 'Truck Owner');
  // Finds the first truck that the owner has, then the first that belongs to somebody else or
  // nobody.
  const [own, other] = [true, false].map((isOwn) => trucks.find(({ owner_id }) => (owner_id === id) === isOwn));
  // 422 means that the owner has access, because only the form's fields are missing.
  expect((await ask('Truck Owner', `POST /trucks/documents/${own?.id}`)).status).toBe(422);
  // The rule for this path accepts any truck's id, so the refusal is a 404 from behind it and not
  // a 403.
  expect((await ask('Truck Owner', `POST /trucks/documents/${other?.id}`)).status).toBe(404);
});

it('reminds people of what is theirs', async () => {
  const officer = userScopes.get(accountWithRole(accounts, 'Maintenance Officer').id);
  const due = (await ask('Maintenance Officer', 'GET /fleet/service-due')).data;
  // The order counts too: one entry for each assigned truck, in the order of truckIds.
  expect(due.map(({ vehicle }: { vehicle: { truckId: string } }) => vehicle.truckId)).toEqual(officer?.truckIds);
  const { expiredCount } = (await ask('Clerk', 'GET /trucks/documents/expiry-counts')).data;
  const expired = truckDocuments.filter(({ status, truck_is_active }) => status === 'expired' && truck_is_active);
  expect(expiredCount).toBe(expired.length);
  const told = async (role: string) => JSON.stringify((await ask(role, 'GET /notifications')).data.items);
  expect(await told('HR Manager')).toContain('asks for a loan');
  // Would also pass with no notifications at all. The line before shows that the text does occur.
  expect(await told('Clerk')).not.toContain('asks for a loan');
});
