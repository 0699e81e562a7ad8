/*
 * Checks how server replies of different shapes become one user, and how the displayed role and
 * the list of roles come from the same payload. The role table calls the two role functions in the
 * order that the mapping uses: the displayed name is picked first, then passed on to build the
 * list.
 */
import { mapUserFromApi, pickRoleDisplayName, roleNameList } from './sessionUser';

const UUID = '3f2b8c1e-7a4d-4e6f-9b0a-1c2d3e4f5a6b';

it('reads one user from either spelling of the fields', () => {
  const user = {
    id: '7',
    name: 'Asha Juma',
    first_name: 'Asha',
    middle_name: undefined,
    last_name: 'Juma',
    gender: 'female',
    email: 'asha@harbo.example',
    phone_number: '0712000001',
    role_id: UUID,
    role_name: 'Clerk',
    role: 'Clerk',
    role_names: ['Clerk'],
  };
  // A number can't hold a leading zero, so the expected phone number differs from the shared
  // user's here.
  expect(
    mapUserFromApi({
      id: 7,
      first_name: ' Asha ',
      last_name: 'Juma',
      gender: 'Female',
      email: 'asha@harbo.example',
      phone_number: 712000001,
      role_id: UUID,
      role_name: 'Clerk',
    }),
  ).toEqual({ ...user, phone_number: '712000001' });
  // `name` loses because it counts only when first, middle and last name are all empty.
  expect(
    mapUserFromApi({
      user_id: '7',
      firstName: 'Asha',
      lastName: 'Juma',
      name: 'ignored',
      gender: 'FEMALE',
      email: 'asha@harbo.example',
      phoneNumber: ' 0712000001 ',
      roleId: UUID,
      role: { name: 'Clerk' },
    }),
  ).toEqual(user);
});

// The last payload has a name, but a blank id and e-mail and no phone number identify nobody.
it.each([[null], ['Asha'], [[{ id: 7 }]], [{ id: ' ', email: ' ', name: 'Asha' }]])('finds nobody in %j', (payload) => {
  expect(mapUserFromApi(payload)).toBeNull();
});

// Role names are compared without regard to case, so 'accountant' isn't put in front of a list
// that already holds 'Accountant'.
it.each([
  ['the role as text', { role: ' Admin ' }, 'Admin', ['Admin']],
  ['the role as an object', { role: { role_name: 'Admin', name: 'x' }, roleName: 'Clerk' }, 'Admin', ['Admin']],
  ['the role as a list', { role: [{ name: 'Admin' }] }, 'Admin', ['Admin']],
  ['a bare role id', { role: UUID }, '', []],
  ['a further role', { role: 'Admin', role_names: ['Accountant', ' '] }, 'Admin', ['Admin', 'Accountant']],
  ['the same role in other letters', { role: 'accountant', role_names: ['Accountant'] }, 'accountant', ['Accountant']],
  ['role objects', { role_names: [' '], roles: [{ name: 'Clerk' }, 'x', { role_name: 'HR' }] }, '', ['Clerk', 'HR']],
])('reads %s', (_case, payload, displayed, names) => {
  expect([pickRoleDisplayName(payload), roleNameList(payload, displayed)]).toEqual([displayed, names]);
});
