import { owners } from './contacts';

it('tells all phone numbers of an owner', () => {
  expect(owners.lineOf({ id: 1, full_name: 'Asha', phone_number: ['0712', '0713'] }, [])).toBe('Asha · 0712, 0713');
});
