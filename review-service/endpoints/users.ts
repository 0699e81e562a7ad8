import { randomUUID } from 'node:crypto';

import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import type { Account } from '../records/accounts';
import type { Role } from '../records/pickLists';
import { userRecord } from './session';

export const userEndpoints = endpoints()
  .get('/user', (call) => reply(call, userRecord(call.var.account)))
  .get('/users', (call) => {
    const { accounts, owners, drivers } = call.var.side.records;
    const roles = call.var.side.records.pickLists.roles;
    const users = accounts.map((account) => ({ ...userRecord(account), ...rolesOf(account, roles) }));
    const known = new Set(users.map(({ id }) => id));
    return reply(call, [...users, ...[...owners, ...drivers].filter(({ id }) => !known.has(id))]);
  })
  .post('/users', async (call) => {
    const { accounts } = call.var.side.records;
    const account = { ...BLANK, id: randomUUID() };
    const refusal = fillAccount(account, await readBody(call), call);
    if (refusal) return refuseFields(call, refusal);
    accounts.push(account);
    return reply(call, userRecord(account), 'User created.');
  })
  .put('/users/activate/:id', (call) => setStatus(call, 'active'))
  .put('/users/deactivate/:id', (call) => setStatus(call, 'inactive'))
  .put('/users/:id', async (call) => {
    const { accounts, pickLists } = call.var.side.records;
    const account = accounts.find(({ id }) => id === call.req.param('id'));
    if (!account) return refuse(call, 404, 'This user no longer exists.');
    const refusal = fillAccount(account, await readBody(call), call);
    if (refusal) return refuseFields(call, refusal);
    return reply(call, { ...userRecord(account), ...rolesOf(account, pickLists.roles) }, 'User changed.');
  })
  .put('/users/:id/password', setPassword)
  .post('/users/:id/password', setPassword)
  .put('/push-token', async (call) => {
    const token = textField(await readBody(call), 'expo_push_token');
    if (!token) return refuseFields(call, { expo_push_token: 'The push token is required.' });
    return reply(call, null, 'Registered.');
  })
  .delete('/push-token', (call) => reply(call, null, 'Removed.'));

const BLANK: Omit<Account, 'id'> = {
  first_name: '',
  middle_name: '',
  last_name: '',
  gender: 'male',
  phone_number: '',
  email: '',
  role_name: '',
  role_names: [],
  status: 'active',
  password: '',
};

/** Writes what was sent into an account, or says what is wrong with it. */
function fillAccount(account: Account, body: Readonly<Record<string, unknown>>, call: Call) {
  const { accounts, pickLists } = call.var.side.records;
  const phone = textField(body, 'phone_number');
  const isTaken = accounts.some((other) => other.id !== account.id && other.phone_number === phone);
  if (isTaken) return { phone_number: 'Another user has this phone number.' };
  for (const name of [
    'first_name',
    'middle_name',
    'last_name',
    'gender',
    'phone_number',
    'email',
    'password',
  ] as const) {
    if (typeof body[name] === 'string') account[name] = body[name];
  }
  const nameOf = (roleId: unknown) => pickLists.roles.find(({ id }) => id === roleId)?.role_name ?? '';
  const others = Array.isArray(body.additional_role_ids)
    ? body.additional_role_ids.map(nameOf)
    : account.role_names.slice(1);
  account.role_name = nameOf(body.role_id) || account.role_name;
  account.role_names = [account.role_name, ...others].filter(Boolean);
  return null;
}

function rolesOf({ role_names }: Account, roles: readonly Role[]) {
  const held = role_names.map((name, index) => ({
    role_id: roles.find(({ role_name }) => role_name === name)?.id,
    name,
    primary: index === 0,
  }));
  return { role_id: held[0]?.role_id ?? '', roles: held };
}

function setStatus(call: Call, status: Account['status']) {
  const account = call.var.side.records.accounts.find(({ id }) => id === call.req.param('id'));
  if (!account) return refuse(call, 404, 'This user no longer exists.');
  account.status = status;
  return reply(call, userRecord(account), 'Status changed.');
}

async function setPassword(call: Call) {
  const account = call.var.side.records.accounts.find(({ id }) => id === call.req.param('id'));
  if (!account) return refuse(call, 404, 'This user no longer exists.');
  const { password } = await readBody(call);
  if (typeof password !== 'string' || password.length < 6) {
    return refuseFields(call, { password: 'The password must be at least 6 characters.' });
  }
  account.password = password;
  return reply(call, userRecord(account), 'Password changed.');
}
