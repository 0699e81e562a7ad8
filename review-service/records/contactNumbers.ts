import { type Account, accountWithRole } from './accounts';
import type { Seed } from './seed';

/** A number on which a person is reached. It signs nobody in. */
export interface ContactNumber {
  readonly id: string;
  readonly countryCode: string;
  readonly nationalNumber: string;
  readonly label: string | null;
  readonly isPrimaryCall: boolean;
  readonly usesWhatsApp: boolean;
  readonly isPreferredWhatsApp: boolean;
}

/** By the id of the person. */
export type ContactNumbers = Map<string, readonly ContactNumber[]>;

export function seedContactNumbers(seed: Seed, accounts: readonly Account[]): ContactNumbers {
  const driver = accountWithRole(accounts, 'Driver');
  const number = (index: number, fields: Omit<ContactNumber, 'id' | 'isPreferredWhatsApp'>): ContactNumber => ({
    id: seed.id('contact number', index),
    isPreferredWhatsApp: fields.usesWhatsApp,
    ...fields,
  });
  return new Map([
    [
      driver.id,
      [
        // Numbers beginning with 0700 belong to no network.
        number(1, {
          countryCode: '255',
          nationalNumber: driver.phone_number.slice(1),
          label: 'Tanzania',
          isPrimaryCall: true,
          usesWhatsApp: true,
        }),
        number(2, {
          countryCode: '260',
          nationalNumber: '700100118',
          label: 'Zambia truck',
          isPrimaryCall: false,
          usesWhatsApp: false,
        }),
      ],
    ],
  ]);
}
