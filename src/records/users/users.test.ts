import { formatPhoneDisplay, normalizeUserPhoneForForm } from './readPhoneNumbers';
import { validateNewUserFields, validateUserEditFields } from './userForm';
import { findRefUserById, userRecordDisplayName } from './userRecords';

it.each([
  [712345678, '712345678', '0712345678'],
  ['+255 712-345-678', '+255 712-345-678', '0712345678'],
  ['["0712345678", "0713000000"]', '0712345678, 0713000000', '0713000000'],
  [['0712345678', ' '], '0712345678', '0712345678'],
  [' [none] ', '[none]', ''],
  [null, '', ''],
])('reads the phone number %p', (stored, shown, typed) => {
  expect(formatPhoneDisplay(stored)).toBe(shown);
  expect(normalizeUserPhoneForForm(stored)).toBe(typed);
});

it('names a user by what is known', () => {
  expect(userRecordDisplayName({ name: 'asha', phone_number: '0712' })).toBe('asha');
  expect(userRecordDisplayName({ phone_number: ['0712', '0713'] })).toBe('0712, 0713');
  expect(findRefUserById([{ id: '' }, { uuid: 7 }], ' 7 ')).toEqual({ uuid: 7 });
  expect(findRefUserById([{ id: '' }], ' ')).toBeNull();
});

it('says everything that is missing from a user at once', () => {
  const form = {
    role_id: '3',
    additional_role_ids: [],
    role_query: '',
    first_name: 'Asha',
    middle_name: '',
    last_name: 'Juma',
    phone_number: ' 0712345678 ',
    gender: 'Female',
    email: '',
    password: ' abc ',
  };
  expect(validateNewUserFields({ ...form, password: '      ' })).toEqual({
    password: 'Password must be at least 6 characters.',
  });
  expect(validateNewUserFields({ ...form, password: ' abcd ' })).toEqual({});
  const empty = { ...form, role_id: ' ', first_name: '', last_name: '', phone_number: '071 234 567', gender: 'f' };
  expect(Object.keys(validateUserEditFields({ ...empty, email: 'asha@example' }))).toEqual([
    'role_id',
    'first_name',
    'last_name',
    'phone_number',
    'gender',
    'email',
  ]);
});
