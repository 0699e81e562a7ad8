/*
 * Generates the accounts that suppliers and three test users can receive money on, as plain
 * records linked to their owners by id. One inner builder fills in the common defaults, derives
 * the channel and number format from the institution code, and lets each call override single
 * fields. All calls share a running number and one dice stream, so their order decides which id
 * and digits a destination gets. Suppliers come first, so a change in how many there are shifts
 * the users' ids.
 */
import { type Account, accountWithRole } from './accounts';
import type { Seed } from './seed';
import type { Supplier } from './suppliers';

/** A supplier's or user's account for receiving money. */
export interface PayoutDestination {
  readonly id: string;
  readonly owner_id: string;
  readonly channel: 'bank' | 'mobile_money';
  nickname: string;
  readonly institution_code: string;
  readonly account_or_msisdn: string;
  readonly account_holder_name: string | null;
  is_default: boolean;
  is_active: boolean;
  is_favourite: boolean;
  verification_label: string | null;
}

const BANKS = ['NMB', 'CRDB', 'NBC', 'TCB'];

export function seedPayoutDestinations(
  seed: Seed,
  suppliers: readonly Supplier[],
  accounts: readonly Account[],
): PayoutDestination[] {
  // A single stream supplies the digits of every destination. An extra roll anywhere changes all
  // numbers generated after it.
  const dice = seed.dice('payout destination');
  const digits = (count: number) => Array.from({ length: count }, () => dice.whole(0, 9)).join('');
  let number = 0;
  const destination = (
    owner: string,
    nickname: string,
    code: string,
    holder: string | null,
    state: Partial<PayoutDestination> = {},
  ): PayoutDestination => {
    // Counts up before use, so ids start at 1. With three suppliers, two get three destinations
    // each and the accountant's first one is number 7.
    number += 1;
    // The code alone decides between phone and bank: MPESA gives a 12-digit number, any other code
    // an 11-digit account that begins with 0.
    const isNetwork = code === 'MPESA';
    return {
      id: seed.id('payout destination', number),
      owner_id: owner,
      channel: isNetwork ? 'mobile_money' : 'bank',
      nickname,
      institution_code: code,
      // No real phone number begins with 0700.
      account_or_msisdn: isNetwork ? `255700${digits(6)}` : `0${digits(10)}`,
      account_holder_name: holder,
      is_default: false,
      is_active: true,
      is_favourite: true,
      verification_label: null,
      ...state,
    };
  };

  // The last supplier has no account, so that tests can add the first one.
  const ofSuppliers = suppliers.slice(0, -1).flatMap(({ id, supplier_name }, index) => [
    destination(id, 'Office', BANKS[index % BANKS.length] ?? 'NMB', supplier_name, {
      is_default: true,
      verification_label: index % 2 ? null : `Verified recipient: ${supplier_name}`,
    }),
    destination(id, 'Yard', 'MPESA', null),
    destination(id, 'Old office', 'NBC', supplier_name, { is_active: false }),
  ]);
  const accountant = accountWithRole(accounts, 'Accountant');
  const driver = accountWithRole(accounts, 'Driver');
  const owner = accountWithRole(accounts, 'Truck Owner');
  const nameOf = ({ first_name, last_name }: Account) => `${first_name} ${last_name}`;
  return [
    ...ofSuppliers,
    destination(accountant.id, 'My account', 'CRDB', nameOf(accountant)),
    destination(accountant.id, 'My phone', 'MPESA', null),
    destination(accountant.id, 'Lost phone', 'MPESA', null, { is_favourite: false }),
    destination(driver.id, 'My phone', 'MPESA', null, { is_default: true }),
    destination(driver.id, 'Family', 'NMB', nameOf(driver)),
    destination(driver.id, 'Old phone', 'MPESA', null, { is_favourite: false }),
    destination(owner.id, 'Home', 'CRDB', nameOf(owner)),
    destination(owner.id, 'My phone', 'MPESA', nameOf(owner)),
  ];
}
