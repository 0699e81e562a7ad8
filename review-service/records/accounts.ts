import type { Seed } from './seed';

/** The password of all test accounts: "karibu" (welcome). */
export const SIGN_IN_PASSWORD = 'karibu';

export interface Account {
  readonly id: string;
  first_name: string;
  middle_name: string;
  last_name: string;
  gender: string;
  phone_number: string;
  email: string;
  /** The role shown on screens. Empty if the account has none. */
  role_name: string;
  role_names: readonly string[];
  status: 'active' | 'inactive';
  password: string;
}

// No real phone number begins with 0700, so a test never calls anybody.
const PEOPLE = [
  ['CEO', 'Zuberi', 'Malima', 'male', '0700 100 101'],
  ['Super Admin', 'Neema', 'Mushi', 'female', '0700 100 102'],
  ['Admin', 'Baraka', 'Komba', 'male', '0700 100 103'],
  ['Management', 'Rehema', 'Kisanga', 'female', '0700 100 104'],
  ['Accountant', 'Grace', 'Lyimo', 'female', '0700 100 105'],
  ['Finance', 'Elisha', 'Mwakyusa', 'male', '0700 100 106'],
  ['Clerk', 'Halima', 'Omari', 'female', '0700 100 107'],
  ['HR Manager', 'Josephine', 'Massawe', 'female', '0700 100 108'],
  ['Employee', 'Peter', 'Chacha', 'male', '0700 100 109'],
  ['Tracking', 'Saidi', 'Mbwana', 'male', '0700 100 110'],
  ['Maintenance Officer', 'Godfrey', 'Haule', 'male', '0700 100 111'],
  ['Invoice Submission', 'Upendo', 'Sanga', 'female', '0700 100 112'],
  ['Supplier Expense Entry', 'Mussa', 'Ngonyani', 'male', '0700 100 113'],
  ['Expense Approval', 'Furaha', 'Temu', 'female', '0700 100 114'],
  ['Payment Approval', 'Daudi', 'Mrema', 'male', '0700 100 115'],
  ['Balance Transfer Approval', 'Asha', 'Kimaro', 'female', '0700 100 116'],
  ['Viewer', 'Lucy', 'Mollel', 'female', '0700 100 117'],
  ['Driver', 'Juma', 'Mwinyi', 'male', '0700 100 118'],
  ['Truck Owner', 'Mariam', 'Shayo', 'female', '0700 100 119'],
  ['Supplier', 'Hassan', 'Kileo', 'male', '0700 100 120'],
  ['Customer', 'Anna', 'Mwansasu', 'female', '0700 100 121'],
  ['Clerk, Driver', 'Emmanuel', 'Nyoni', 'male', '0700 100 122'],
  ['', 'Khadija', 'Rajabu', 'female', '0700 100 123'],
] as const;

export function seedAccounts(seed: Seed): Account[] {
  return PEOPLE.map(([roles, firstName, lastName, gender, phone], index) => {
    const roleNames = roles.split(', ').filter(Boolean);
    return {
      id: seed.id('account', index),
      first_name: firstName,
      middle_name: '',
      last_name: lastName,
      gender,
      phone_number: phone.replaceAll(' ', ''),
      email: `${firstName.toLowerCase()}@harbo.example`,
      role_name: roleNames[0] ?? '',
      role_names: roleNames,
      status: 'active',
      password: SIGN_IN_PASSWORD,
    };
  });
}

export function accountWithRole(accounts: readonly Account[], role: string): Account {
  const account = accounts.find(({ role_names }) => role_names.join(', ') === role);
  if (!account) throw new Error(`No account has the role "${role}".`);
  return account;
}
