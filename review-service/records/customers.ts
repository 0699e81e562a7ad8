/*
 * Turns a fixed list of company names and towns into customer records. The first company is tied
 * to the account with the role "Customer" and takes that person's name, phone number and email,
 * while the others get invented ones. Some optional fields are left null at random, so code that
 * reads customers has to expect gaps.
 */
import { type Account, accountWithRole } from './accounts';
import { inventName, inventPhone } from './people';
import type { Seed } from './seed';

export interface Customer {
  readonly id: string;
  readonly customer_name: string;
  readonly customer_type: 'company' | 'individual';
  readonly contact_person_name: string | null;
  readonly contact_person_phone: string | null;
  readonly phone_number: string | null;
  readonly email: string | null;
  readonly location: string | null;
  readonly tin: string | null;
  readonly vrn: string | null;
  readonly status: 'active' | 'inactive';
}

/**
 * The order matters: the first entry gets the test account, the last one is inactive, and the id,
 * tin and vrn are derived from the position.
 */
const COMPANIES = [
  ['Kopa Ridge Mining', 'Lubumbashi'],
  ['Mto Copper Traders', 'Ndola'],
  ['Ziwa Grain Millers', 'Mwanza'],
  ['Nyota Fertilisers', 'Dar es Salaam'],
  ['Jengo Cement Works', 'Tanga'],
  ['Mlima Steel & Pipes', 'Dar es Salaam'],
  ['Umoja Relief Logistics', 'Kigali'],
  ['Safina Cold Foods', 'Lusaka'],
  ['Pwani Clearing & Forwarding', 'Dar es Salaam'],
  ['Baobab Timber', 'Mbeya'],
  ['Karanga Oils', 'Lilongwe'],
  ['Tanganyika Lake Traders', 'Bujumbura'],
  ['Twiga Tiles', 'Arusha'],
  ['Mshumaa Household Goods', 'Dodoma'],
] as const;

export function seedCustomers(seed: Seed, accounts: readonly Account[]): Customer[] {
  const dice = seed.dice('customer');
  const contactDice = seed.dice('customer contact');
  const contact = accountWithRole(accounts, 'Customer');
  return COMPANIES.map(([name, town], index) => {
    const person = index === 0 ? contact : inventName(contactDice);
    // Each run of characters other than letters becomes one hyphen, so "Mlima Steel & Pipes" gives
    // "mlima-steel-pipes".
    const domain = name.toLowerCase().replace(/[^a-z]+/g, '-');
    // Index 3 gets the tin 113-482-613 and no vrn, while index 4 gets the vrn 40-020104-E.
    return {
      id: seed.id('customer', index),
      customer_name: name,
      customer_type: 'company',
      // The test account with the role "Customer" belongs to the first company.
      contact_person_name: `${person.first_name} ${person.last_name}`,
      contact_person_phone: index === 0 ? contact.phone_number : inventPhone(contactDice, '0700 5'),
      phone_number: index === 0 ? contact.phone_number : dice.happens(0.1) ? null : inventPhone(dice, '0700 4'),
      email: index === 0 ? contact.email : dice.happens(0.15) ? null : `accounts@${domain}.example`,
      location: dice.happens(0.1) ? null : `${town}, P.O. Box ${dice.whole(100, 9_900)}`,
      tin: `${110 + index}-482-${610 + index}`,
      vrn: index % 4 === 3 ? null : `40-0${20100 + index}-${'ABCDE'[index % 5]}`,
      status: index === 13 ? 'inactive' : 'active',
    };
  });
}
