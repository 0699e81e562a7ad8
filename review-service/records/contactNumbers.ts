/*
 * Seeds the contact numbers, which exist only for the account with the role "Driver". That driver
 * gets two: the account's own phone number without its first character, and a second one with
 * another country code that isn't used for WhatsApp. Nobody else has an entry in the map, so a
 * lookup for them gives undefined.
 */
import { type Account, accountWithRole } from './accounts';
import type { Seed } from './seed';

/** A phone number for reaching a person. It can't be used to sign in. */
export interface ContactNumber {
  readonly id: string;
  readonly countryCode: string;
  readonly nationalNumber: string;
  readonly label: string | null;
  readonly isPrimaryCall: boolean;
  readonly usesWhatsApp: boolean;
  readonly isPreferredWhatsApp: boolean;
}

/** Keyed by the person's id. */
export type ContactNumbers = Map<string, readonly ContactNumber[]>;

export function seedContactNumbers(seed: Seed, accounts: readonly Account[]): ContactNumbers {
  const driver = accountWithRole(accounts, 'Driver');
  // The preferred flag copies usesWhatsApp, which marks a single number only as long as just one
  // of them uses WhatsApp.
  const number = (index: number, fields: Omit<ContactNumber, 'id' | 'isPreferredWhatsApp'>): ContactNumber => ({
    id: seed.id('contact number', index),
    isPreferredWhatsApp: fields.usesWhatsApp,
    ...fields,
  });
  return new Map([
    [
      driver.id,
      [
        // No real phone number begins with 0700.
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
