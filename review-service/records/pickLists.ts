/*
 * Builds the option lists that forms choose from, such as roles, brands, designations and document
 * types. Most entries come from the constant tables here and in the trucks file, while the roles
 * are collected from the accounts. Ids are derived in two ways: from the position in a table, or
 * from the name itself. Reordering a table therefore changes the ids of its entries, but leaves
 * those of roles and brands alone.
 */
import type { Account } from './accounts';
import type { Seed } from './seed';
import { MODELS, REGISTRATION_NAMES } from './trucks';

export interface PickLists {
  readonly roles: readonly Role[];
  readonly brands: Brand[];
  readonly designations: Designation[];
  readonly registrationNames: RegistrationName[];
  /**
   * Typed with the id only, though the seeded entries also carry a name, a description and an
   * active flag.
   */
  readonly paymentTypes: { readonly id: string }[];
  readonly documentTypes: Named[];
  readonly permitProviders: Named[];
  readonly permitProviderBrands: Named[];
}

export interface Role {
  readonly id: string;
  readonly role_name: string;
}

export interface Named {
  readonly id: string;
  readonly name: string;
  readonly status: 'active' | 'inactive';
}

/** A company name on trucks' registrations and on invoices. */
export interface RegistrationName {
  readonly id: string;
  readonly name: string;
}

/**
 * The id is derived from the brand name without the type, so a name used for both trucks and
 * trailers would give two entries with one id.
 */
export interface Brand {
  readonly id: string;
  readonly brand_name: string;
  readonly brand_type: 'truck' | 'trailer';
  readonly brand_description: string | null;
}

export interface Designation {
  readonly id: string;
  readonly designation_name: string;
  readonly designation_description: string;
  readonly created_at: string;
}

export const TRAILER_BRANDS = [
  ['Kibo Trailers', 'Flatbeds and skeletal trailers'],
  ['Selous Bodies', null],
] as const;

const DESIGNATIONS = [
  ['Accountant', 'Keeps the books of both companies'],
  ['Dispatcher', 'Finds loads and sends the trucks'],
  ['Driver', 'Drives a truck and answers for its load'],
  ['Mechanic', 'Repairs and services the trucks in the yard'],
  ['Store keeper', 'Hands out tyres and spare parts'],
  ['Border officer', 'Clears the trucks at Tunduma and Rusumo'],
] as const;

/**
 * Matched to REGISTRATION_NAMES by position. A name without a row here gets undefined for its
 * address and numbers.
 */
const COMPANIES = [
  ['Samora Avenue 12, Dar es Salaam', '100-200-301', '40-010101-A'],
  ['Kariakoo, Dar es Salaam', '100-200-302', '40-010102-B'],
  ['Sokoine Road, Arusha', '100-200-303', null],
] as const;

/** The documents that every truck and trailer must have. */
export const REQUIRED_PAPERS = [
  'INSURANCE TRUCK',
  'LATRA TRUCK',
  'COMESA TRUCK',
  'INSURANCE TRAILER',
  'LATRA TRAILER',
  'COMESA TRAILER',
];

const PAYMENT_TYPES = [
  ['Cash', 'From one of the tills'],
  ['Bank transfer', 'To the account of the payee'],
  ['Mobile money', 'To a phone number'],
  ['Cheque', 'No longer accepted by most suppliers'],
] as const;

export function seedPickLists(seed: Seed, accounts: readonly Account[]): PickLists {
  // The position within a kind becomes part of the id. The required papers are passed first, so
  // they take positions 0 to 5 and the inspection certificate takes 6. New names belong at the end
  // if existing ids are to stay the same.
  const named = (kind: string, ...names: readonly string[]): Named[] =>
    names.map((name, index) => ({ id: seed.id(kind, index), name, status: 'active' }));
  // MODELS can name a brand once per model; the Set keeps its first occurrence and so the order of
  // the table.
  const truckBrands = [...new Set(MODELS.map(([brand]) => brand))].map((brand) => [brand, 'truck', null] as const);
  const trailerBrands = TRAILER_BRANDS.map(([brand, text]) => [brand, 'trailer', text] as const);
  return {
    roles: [...new Set(accounts.flatMap(({ role_names }) => role_names))].map((role) => ({
      id: seed.id(`role ${role}`, 0),
      role_name: role,
    })),
    brands: [...truckBrands, ...trailerBrands].map(([brand, type, text]) => ({
      id: seed.id(`brand ${brand}`, 0),
      brand_name: brand,
      brand_type: type,
      brand_description: text,
    })),
    designations: DESIGNATIONS.map(([name, text], index) => ({
      id: seed.id('designation', index),
      designation_name: name,
      designation_description: text,
      created_at: seed.moment(seed.daysAgo(400 - index), '07:00'),
    })),
    registrationNames: REGISTRATION_NAMES.map((name, index) => ({
      id: seed.id('registration name', index),
      name,
      company: `${name} LTD`,
      phone_number: `070060000${index + 1}`,
      address: COMPANIES[index]?.[0],
      tin: COMPANIES[index]?.[1],
      vrn: COMPANIES[index]?.[2],
    })),
    paymentTypes: PAYMENT_TYPES.map(([name, text], index) => ({
      id: seed.id('payment type', index),
      payment_name: name,
      description: text,
      isActive: name === 'Cheque' ? 0 : 1,
    })),
    documentTypes: named('document type', ...REQUIRED_PAPERS, 'Inspection certificate'),
    permitProviders: named('permit provider', 'Bima Salama Insurance', 'Road Licence Office', 'Transit Permit Desk'),
    permitProviderBrands: named('permit provider brand', 'Comprehensive cover', 'Third party cover', 'Regional permit'),
  };
}
