/*
 * Creates the suppliers from a fixed table, with invented phone numbers and random funds. Each one
 * starts with its total equal to its available amount and nothing used, so total minus used equals
 * available from the start. The amounts can be changed later, while the other fields are
 * read-only.
 */
import { type Account, accountWithRole } from './accounts';
import { inventPhone } from './people';
import type { Seed } from './seed';

export interface Supplier {
  readonly id: string;
  readonly supplier_name: string;
  readonly supplier_type: string;
  readonly contact_person_name: string | null;
  readonly phone_number: string | null;
  readonly email: string | null;
  readonly address: string | null;
  readonly status: 'active' | 'inactive';
  /** Money that the company has paid in advance, and how much of it is used and available. In shillings. */
  total_amount: number;
  used_amount: number;
  available_amount: number;
  /**
   * Null if the supplier has no dollars. There are no total and used amounts in dollars.
   */
  available_amount_usd: number | null;
  /** Whether the supplier's funds may go below zero. */
  readonly allow_negative_expense_payments: boolean;
}

/**
 * The starting point for counting funds again. It has to list every amount that is counted,
 * because one left out would keep its old value and grow with each count.
 */
export const NO_FUNDS = { total_amount: 0, used_amount: 0, available_amount: 0, available_amount_usd: null };

export interface BalanceEntry {
  readonly id: string;
  readonly supplier_id: string;
  readonly date: string;
  readonly amount: number;
  readonly currency: 'TZS' | 'USD';
  readonly description: string | null;
  readonly added_by: string;
}

/**
 * Name, type and town. The position matters: it decides the id, the contact person at index 0, the
 * inactive supplier at index 15 and the size of the dollar funds. A row inserted in the middle
 * shifts all of these.
 */
const BUSINESSES = [
  ['Mkuki Energies Chalinze', 'Fuel', 'Chalinze'],
  ['Mkuki Energies Makambako', 'Fuel', 'Makambako'],
  ['Nuru Petroleum Tunduma', 'Fuel', 'Tunduma'],
  ['Nuru Petroleum Isaka', 'Fuel', 'Isaka'],
  ['Gurudumu Tyres', 'Tyres', 'Dar es Salaam'],
  ['Kibaha Tyre Centre', 'Tyres', 'Kibaha'],
  ['Fundi Truck Spares', 'Spare parts', 'Dar es Salaam'],
  ['Morogoro Diesel Clinic', 'Garage', 'Morogoro'],
  ['Iringa Roadside Garage', 'Garage', 'Iringa'],
  ['Mpaka Clearing Agents', 'Border agent', 'Tunduma'],
  ['Rusumo Border Services', 'Border agent', 'Rusumo'],
  ['Kasumbalesa Transit Desk', 'Border agent', 'Kasumbalesa'],
  ['Bima Salama Insurance', 'Insurance', 'Dar es Salaam'],
  ['Ulinzi Escort Services', 'Escort', 'Mbeya'],
  ['Mizani Weighbridge Agents', 'Road fees', 'Kibaha'],
  ['Chakula Bora Drivers Canteen', 'Allowances', 'Dodoma'],
  // The company's own entry. Most transfers start here.
  ['QIM', 'Company', 'Dar es Salaam'],
] as const;

export function seedSuppliers(seed: Seed, accounts: readonly Account[]): Supplier[] {
  const dice = seed.dice('supplier');
  const contact = accountWithRole(accounts, 'Supplier');
  return BUSINESSES.map(([name, type, town], index) => {
    const total = dice.whole(8, 90) * 1_000_000;
    // Between 35 and 98 percent is taken off. With a total of 20,000,000 and 45 percent, 9,000 *
    // 1,000 = 9,000,000 goes and 11,000,000 stays. At least 2 percent is left, so no supplier
    // starts at zero or below.
    const available = total - Math.round((total * dice.whole(35, 98)) / 100_000) * 1_000;
    return {
      id: seed.id('supplier', index),
      supplier_name: name,
      supplier_type: type,
      // The test account with the role "Supplier" belongs to the first supplier.
      contact_person_name: index === 0 ? `${contact.first_name} ${contact.last_name}` : null,
      phone_number: index === 0 ? contact.phone_number : dice.happens(0.1) ? null : inventPhone(dice, '0700 5'),
      email: index === 0 ? contact.email : null,
      address: dice.happens(0.1) ? null : town,
      status: index === 15 ? 'inactive' : 'active',
      total_amount: available,
      used_amount: 0,
      available_amount: available,
      available_amount_usd: type === 'Border agent' ? 1_000 * (index + 1) : null,
      allow_negative_expense_payments: type === 'Escort',
    };
  });
}
