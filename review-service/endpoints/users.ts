import { type Call, endpoints, readBody, refuse, refuseFields, reply, textField } from '../call';
import { userRecord } from './session';

export const userEndpoints = endpoints()
  .get('/user', (call) => reply(call, userRecord(call.var.account)))
  .get('/users', (call) => {
    const { accounts, owners, drivers } = call.var.side.records;
    const users = accounts.map(userRecord);
    const known = new Set(users.map(({ id }) => id));
    return reply(call, [...users, ...[...owners, ...drivers].filter(({ id }) => !known.has(id))]);
  })
  .put('/users/:id/password', setPassword)
  .post('/users/:id/password', setPassword)
  .put('/push-token', async (call) => {
    const token = textField(await readBody(call), 'expo_push_token');
    if (!token) return refuseFields(call, { expo_push_token: 'The push token is required.' });
    return reply(call, null, 'Registered.');
  })
  .delete('/push-token', (call) => reply(call, null, 'Removed.'));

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
