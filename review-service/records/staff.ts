/*
 * Turns accounts and drivers into the list of employees, and gives the first drivers a guarantor
 * each. Employees keep the id of the account or driver they come from, and guarantors point to
 * their driver by that same id, so the two lists can be joined.
 */
import type { Account } from './accounts';
import { inventName, inventPhone, type Person } from './people';
import type { Designation } from './pickLists';
import type { Seed } from './seed';

export interface Employee {
  readonly id: string;
  readonly name: string;
  readonly phone_number: string | null;
  readonly designation_id: string | null;
  readonly designation_name: string | null;
  readonly status: 'active';
}

/** A person who vouches for a driver. */
export interface Guarantor {
  readonly id: string;
  readonly first_name: string;
  readonly last_name: string;
  readonly phone_number: string;
  readonly employee_id: string;
  readonly employee_name: string;
}

const OUTSIDERS = ['Truck Owner', 'Supplier', 'Customer'];

export function seedEmployees(
  accounts: readonly Account[],
  drivers: readonly Person[],
  designations: readonly Designation[],
): Employee[] {
  // Only the first role counts, and an account without one is left out. Drivers are excluded here
  // because they are added from their own list below.
  const office = accounts.filter(({ role_names: [role = ''] }) => role && ![...OUTSIDERS, 'Driver'].includes(role));
  const hired = (person: Pick<Person, 'id' | 'first_name' | 'last_name' | 'phone_number'>, job: string): Employee => {
    // The names must match exactly. If none does, the employee is kept with a null designation id
    // and name.
    const designation = designations.find(({ designation_name }) => designation_name === job);
    return {
      id: person.id,
      name: `${person.first_name} ${person.last_name}`,
      phone_number: person.phone_number,
      designation_id: designation?.id ?? null,
      designation_name: designation?.designation_name ?? null,
      status: 'active',
    };
  };
  return [
    ...office.map((account) => hired(account, account.role_name)),
    ...drivers.map((driver) => hired(driver, 'Driver')),
  ];
}

export function seedGuarantors(seed: Seed, drivers: readonly Person[]): Guarantor[] {
  const dice = seed.dice('guarantor');
  // With fewer than 24 drivers, there are just as many guarantors as drivers.
  return drivers.slice(0, 24).map((driver, index) => ({
    id: seed.id('guarantor', index),
    ...inventName(dice),
    phone_number: inventPhone(dice, '0700 7'),
    employee_id: driver.id,
    employee_name: driver.full_name,
  }));
}
