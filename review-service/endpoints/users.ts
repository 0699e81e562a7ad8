import { randomUUID } from 'node:crypto';

import { type Call, endpoints, Refusal, reply } from '../call';
import {
  email,
  type Field,
  InvalidValue,
  listOf,
  oneOf,
  orElse,
  readFields,
  recordAt,
  recordIn,
  text,
  unchanged,
  wrongField,
} from '../fields';
import type { Account } from '../records/accounts';
import type { Role } from '../records/pickLists';
import { isAdmin, isOfOffice } from '../rights';
import { userRecord } from './session';

export const userEndpoints = endpoints()
  .get('/user', (call) => {
    const { account, side } = call.var;
    const { role_id } = rolesOf(account, side.records.pickLists.roles);
    return reply(call, { ...userRecord(account), role_id });
  })
  .get('/users', (call) => {
    const { accounts, owners, drivers } = call.var.side.records;
    const roles = call.var.side.records.pickLists.roles;
    if (!isOfOffice(call)) {
      return reply(
        call,
        accounts.map((account) => ({ id: account.id, name: userRecord(account).name })),
      );
    }
    const users = accounts.map((account) => ({ ...userRecord(account), ...rolesOf(account, roles) }));
    const known = new Set(users.map(({ id }) => id));
    return reply(call, [...users, ...[...owners, ...drivers].filter(({ id }) => !known.has(id))]);
  })
  .post('/users', async (call) => {
    const { accounts } = call.var.side.records;
    const { password: given } = await readFields(call, { password: newPassword });
    const account = { ...BLANK, id: randomUUID(), password: given, ...(await readAccount(call)) };
    accounts.push(account);
    return reply(call, userRecord(account), 'User created.');
  })
  .put('/users/activate/:id', (call) => setStatus(call, 'active'))
  .put('/users/deactivate/:id', (call) => setStatus(call, 'inactive'))
  .put('/users/:id', async (call) => {
    const account = accountAt(call);
    const changed = await readAccount(call, account);
    if (!isAdmin(call) && OFFICE_FIELDS.some((field) => changed[field] !== account[field])) {
      throw new Refusal(403, 'Only an administrator can change names, login phones and roles.');
    }
    Object.assign(account, changed);
    const { roles } = call.var.side.records.pickLists;
    return reply(call, { ...userRecord(account), ...rolesOf(account, roles) }, 'User changed.');
  })
  .put('/users/:id/password', setPassword)
  .post('/users/:id/password', setPassword)
  .put('/push-token', async (call) => {
    await readFields(call, { expo_push_token: text });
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

/** Only administrators can change these fields. */
const OFFICE_FIELDS = ['first_name', 'middle_name', 'last_name', 'phone_number', 'role_name'] as const;

export const newPassword: Field<string> = (sent, label) => {
  const value = text(sent, label);
  if (value.length < 6) throw new InvalidValue('The password must be at least 6 characters.');
  return value;
};

async function readAccount(call: Call, before?: Account) {
  const { accounts, pickLists } = call.var.side.records;
  const fields = {
    role_id: recordIn(pickLists.roles),
    additional_role_ids: unchanged(orElse(listOf(recordIn(pickLists.roles)), [])),
    first_name: text,
    middle_name: orElse(text, ''),
    last_name: text,
    gender: oneOf('male', 'female'),
    phone_number: text,
    email: orElse(email, ''),
  };
  const sent = await readFields(call, fields, before && { ...before, ...rolesOf(before, pickLists.roles) });
  const { role_id: role, additional_role_ids: others, ...person } = sent;
  const isTaken = accounts.some(({ id, phone_number }) => id !== before?.id && phone_number === person.phone_number);
  if (isTaken) throw wrongField('phone_number', 'Another user has this phone number.');
  const otherNames = others?.map(({ role_name }) => role_name) ?? before?.role_names.slice(1) ?? [];
  return { ...person, role_name: role.role_name, role_names: [role.role_name, ...otherNames] };
}

function accountAt(call: Call): Account {
  return recordAt(call, call.var.side.records.accounts, 'user');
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
  const account = accountAt(call);
  account.status = status;
  return reply(call, userRecord(account), 'Status changed.');
}

async function setPassword(call: Call) {
  const account = accountAt(call);
  account.password = (await readFields(call, { password: newPassword })).password;
  return reply(call, userRecord(account), 'Password changed.');
}
