import { type Account, accountWithRole } from './accounts';
import { inventPhone } from './people';
import type { Seed } from './seed';

export interface Customer {
  readonly id: string;
  readonly customer_name: string;
  readonly customer_type: string;
  readonly contact_person_name: string | null;
  readonly phone_number: string | null;
  readonly email: string | null;
  readonly address: string | null;
  readonly status: 'active' | 'inactive';
}

const COMPANIES = [
  ['Kopa Ridge Mining', 'Mining', 'Lubumbashi'],
  ['Mto Copper Traders', 'Mining', 'Ndola'],
  ['Ziwa Grain Millers', 'Food', 'Mwanza'],
  ['Nyota Fertilisers', 'Farming', 'Dar es Salaam'],
  ['Jengo Cement Works', 'Building', 'Tanga'],
  ['Mlima Steel & Pipes', 'Building', 'Dar es Salaam'],
  ['Umoja Relief Logistics', 'Relief', 'Kigali'],
  ['Safina Cold Foods', 'Food', 'Lusaka'],
  ['Pwani Clearing & Forwarding', 'Forwarding', 'Dar es Salaam'],
  ['Baobab Timber', 'Building', 'Mbeya'],
  ['Karanga Oils', 'Food', 'Lilongwe'],
  ['Tanganyika Lake Traders', 'Trading', 'Bujumbura'],
  ['Twiga Tiles', 'Building', 'Arusha'],
  ['Mshumaa Household Goods', 'Trading', 'Dodoma'],
] as const;

export function seedCustomers(seed: Seed, accounts: readonly Account[]): Customer[] {
  const dice = seed.dice('customer');
  const contact = accountWithRole(accounts, 'Customer');
  return COMPANIES.map(([name, type, town], index) => {
    const domain = name.toLowerCase().replace(/[^a-z]+/g, '-');
    return {
      id: seed.id('customer', index),
      customer_name: name,
      customer_type: type,
      // The customer who can sign in speaks for the first company.
      contact_person_name: index === 0 ? `${contact.first_name} ${contact.last_name}` : null,
      phone_number: index === 0 ? contact.phone_number : dice.happens(0.1) ? null : inventPhone(dice, '0700 4'),
      email: index === 0 ? contact.email : dice.happens(0.15) ? null : `accounts@${domain}.example`,
      address: dice.happens(0.1) ? null : `${town}, P.O. Box ${dice.whole(100, 9_900)}`,
      status: index === 13 ? 'inactive' : 'active',
    };
  });
}
