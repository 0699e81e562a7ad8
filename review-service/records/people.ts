/*
 * Builds the lists of truck owners and drivers. Each list starts with the person taken from the
 * matching test account, who keeps that account's id, name and contact details, and continues with
 * invented people whose ids come from the seed. Both lists have the same shape, so readers needn't
 * know which kind of person they hold. The invented part depends on the order of dice rolls within
 * one stream per role.
 */
import { type Account, accountWithRole } from './accounts';
import type { Dice, Seed } from './seed';

export interface Person {
  readonly id: string;
  readonly first_name: string;
  readonly last_name: string;
  readonly full_name: string;
  readonly phone_number: string | null;
  readonly email: string | null;
  readonly role_name: 'Truck Owner' | 'Driver';
  /** Only set if somebody has changed the owner's status by hand. */
  readonly status?: 'active' | 'inactive';
  readonly status_reason?: string;
}

const FIRST_NAMES =
  'Abdallah Agnes Amani Bakari Beatrice Charles Deogratias Esther Fatuma Frank Hamisi Ibrahim Jackson Joyce Kassim Leonard Magreth Mwajuma Nassoro Omary Pendo Rashid Salum Stella Thomas Yusuph Zainabu'.split(
    ' ',
  );
const LAST_NAMES =
  'Athumani Bakari Chuwa Fungo Kapinga Kessy Lema Luhende Macha Makame Maro Mbilinyi Mfinanga Minja Mkumbo Msangi Mtui Mwakalinga Ndunguru Ngowi Nyerenda Pallangyo Sabuni Shirima Swai Tarimo Urio'.split(
    ' ',
  );

/** The first owner is the one with a test account. */
export function seedOwners(seed: Seed, accounts: readonly Account[]): Person[] {
  return [personWithAccount(accounts, 'Truck Owner'), ...invent(seed, 'Truck Owner', 59, '0700 2')];
}

/** The first driver is the one with a test account. */
export function seedDrivers(seed: Seed, accounts: readonly Account[]): Person[] {
  return [personWithAccount(accounts, 'Driver'), ...invent(seed, 'Driver', 63, '0700 3')];
}

/**
 * Reusing the account's id is what links a signed-in test user to the trucks and money recorded
 * for this person.
 */
function personWithAccount(accounts: readonly Account[], role: Person['role_name']): Person {
  const { id, first_name, last_name, phone_number, email } = accountWithRole(accounts, role);
  return { id, first_name, last_name, full_name: `${first_name} ${last_name}`, phone_number, email, role_name: role };
}

/**
 * Rolls in a fixed order for each person: first name, last name, whether a phone exists, its
 * digits, then the e-mail. Drivers skip the e-mail roll because they never get an address. Names
 * aren't checked for duplicates, so two owners may share a name and an address; use the id to tell
 * people apart.
 */
function invent(seed: Seed, role: Person['role_name'], count: number, phoneStart: string): Person[] {
  const dice = seed.dice(role);
  return Array.from({ length: count }, (_, index) => {
    const name = inventName(dice);
    const fullName = `${name.first_name} ${name.last_name}`;
    return {
      id: seed.id(role, index),
      ...name,
      full_name: fullName,
      phone_number: dice.happens(0.05) ? null : inventPhone(dice, phoneStart),
      email: role === 'Driver' || dice.happens(0.3) ? null : `${fullName.replace(' ', '.')}@example.com`.toLowerCase(),
      role_name: role,
    };
  });
}

export function inventName(dice: Dice) {
  return { first_name: dice.pick(FIRST_NAMES), last_name: dice.pick(LAST_NAMES) };
}

/**
 * The padding keeps the length constant: start "0700 2" and a roll of 42 give 0700200042.
 */
export function inventPhone(dice: Dice, start: string): string {
  return start.replaceAll(' ', '') + String(dice.whole(0, 99_999)).padStart(5, '0');
}
