import { answerRequests, sentRequests } from '../../test/platform/httpTransport';
import { saveEmail } from './saveEmail';

const ROLE = '11111111-2222-4333-8444-555555555555';
const ASHA = { id: 7, role_id: ROLE, first_name: 'Asha', phone_number: '0700100101', gender: 'female', email: 'a@b.c' };
const ENTRY = { email: 'a@b.c', emailBefore: 'a@b.c', gender: null };

/** Saves an email address. Returns the request that was sent, or the field that has to be corrected. */
async function save(account: object, entry: object, isOwner = false) {
  answerRequests(({ method }) => ({ data: { success: true, data: method === 'GET' ? { ...ASHA, ...account } : {} } }));
  const result = await saveEmail('token', isOwner, { ...ENTRY, ...entry });
  if (result.status === 'refused') return result.field;
  const { method, url, body } = sentRequests.at(-1) ?? {};
  return [method, url, body];
}

it.each([
  ['a gender on record that the server would refuse', { gender: 'f' }, {}, 'gender'],
  ['an account without a role', { role_id: null }, {}, 'account'],
  ['an address with a blank', {}, { email: 'a b@c.d' }, 'email'],
])('refuses %s', async (_, account, entry, field) => {
  expect(await save(account, entry)).toBe(field);
});

it('sends the account as the server has it, and an address only where one was typed or emptied', async () => {
  const sent = (email: string | null, gender = 'female') => [
    'PUT',
    '/users/7',
    expect.objectContaining({ role_id: ROLE, first_name: 'Asha', last_name: '', gender, email }),
  ];
  expect(await save({ email: 'corrected@b.c' }, {})).toEqual(sent('corrected@b.c'));
  expect(await save({}, { email: ' ' })).toEqual(sent(null));
  expect(await save({ gender: '' }, { gender: 'male' })).toEqual(sent('a@b.c', 'male'));
});

it('lets truck owners change their address, but not live without one', async () => {
  expect(await save({}, { email: 'new@b.c' }, true)).toEqual(['POST', '/auth/email', { email: 'new@b.c' }]);
  expect(await save({}, { email: '' }, true)).toBe('email');
});
