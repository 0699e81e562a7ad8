import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { isSupplierRole, isTruckOwnerRole } from '@/core/roles/roles';
import { capitalize } from '@/core/text/codeToWords';
import { customerDisplayName } from '@/records/matching/customers';
import { findWordPositions, type KnownName, type NamedEntity, type NameKind } from '@/records/matching/mentions';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { truckOwnerDisplayName } from '@/records/matching/truckOwners';
import { loadTruckList } from '@/records/trucks/truckList';

import { PLACE_NAMES } from '../answers/logistics/places';
import { loadApiRows, loadOpenRoutes } from '../answers/reading/companyLists';
import { type Employee, loadStaff } from '../answers/reading/staffList';
import { SWAHILI_TRANSLATIONS } from '../answers/reading/swahiliTranslations';
import { loadOwnSuppliers } from '../answers/records/own/supplier';
import { oncePerMessage } from '../turn/oncePerMessage';
import type { AssistantTurnOptions } from '../turn/turn';
import type { Rows } from './listCache';
import { loadBanks, loadCustomers, loadOwners, loadRegistrationNames } from './moneyLists';
import { loadSuppliersForAssistant } from './supplierLists';

const known = (kind: NameKind, name: string, id = ''): readonly KnownName[] => {
  const words = findWordPositions(name).map(({ word }) => word);
  return words.join('').length > 2 ? [{ kind, name, id, words }] : [];
};

const named = (kind: NameKind, nameOf: (row: JsonRecord) => string) =>
  memoizeByObject((rows: Rows) => rows.flatMap((row) => inBothLanguages(known(kind, nameOf(row), fieldText(row.id)))));

/**
 * Adds Swahili words for English names. "Watu wa mbolea" (the fertiliser people) then finds Nyota Fertilisers, and
 * "betri" finds batteries.
 */
function inBothLanguages(names: readonly KnownName[]): readonly KnownName[] {
  const others = names.flatMap((name) =>
    name.words.flatMap((word) =>
      (SWAHILI_TRANSLATIONS.get(word) ?? []).map((called) => ({ ...name, words: [called] })),
    ),
  );
  return [...names, ...others];
}

/** Finds a customer or supplier by its contact person: "simu ya Charles Fungo" (his phone number). */
const askedFor = (kind: NameKind, nameOf: (row: JsonRecord) => string) =>
  memoizeByObject((rows: Rows) =>
    rows.flatMap((row) =>
      known(kind, fieldText(row.contact_person_name), fieldText(row.id)).map((person) => ({
        ...person,
        name: nameOf(row),
      })),
    ),
  );

const customers = named('customer', customerDisplayName);
const suppliers = named('supplier', supplierDisplayName);
const customersPeople = askedFor('customer', customerDisplayName);
const suppliersPeople = askedFor('supplier', supplierDisplayName);
const owners = named('owner', truckOwnerDisplayName);
const drivers = named('driver', ({ driver_name }) => fieldText(driver_name));
const companies = named('company', ({ name }) => fieldText(name));
/** "Cash" is the name of an account, but also a way to pay. So it doesn't count as a bank's name. */
const NO_BANK = /^cash$/i;
const banks = memoizeByObject((rows: Rows) => {
  const names = rows.flatMap(({ bank_name, account_name }) => [fieldText(bank_name), fieldText(account_name)]);
  return [...new Set(names)].filter((name) => !NO_BANK.test(name)).flatMap((name) => known('bank', name));
});

/** Names of people and companies that a message may contain. Leaves out lists that can't be loaded. */
export const loadCompanyNames = oncePerMessage(async ({ options }): Promise<readonly KnownName[]> => {
  const token = options.token ?? '';
  const read = <Row>(rows: Promise<readonly Row[]>) => rows.catch((): readonly Row[] => []);
  const lists = await Promise.all([
    read(loadCustomers(token)).then(customers),
    read(loadSuppliersForAssistant(token)).then(suppliers),
    read(loadBanks(token)).then(banks),
    read(loadOwners(token).then((list) => list.owners)).then(owners),
    read(loadTruckList(token)).then(drivers),
    read(loadRegistrationNames(token)).then(companies),
    isSupplierRole(options.role) ? read(loadOwnSuppliers(token)).then(ofTheirs) : [],
    isTruckOwnerRole(options.role) ? ofTheirs([himself(options, 'owner')]) : [],
  ]);
  return lists.flat();
});

export const FIRST_PERSON_POSSESSIVES = 'yetu zetu letu wetu vyetu kwetu yangu langu zangu our ours us my'.split(' ');
const himself = ({ userId = '', userContext }: AssistantTurnOptions, kind: NameKind): NamedEntity => ({
  kind,
  name: userContext?.displayName ?? '',
  id: userId,
});

/** Suppliers and truck owners who ask for "salio letu" (our balance) mean their own balance with the company. */
const ofTheirs = (own: readonly NamedEntity[]): readonly KnownName[] =>
  own.flatMap((name) => FIRST_PERSON_POSSESSIVES.map((word) => ({ ...name, words: [word] })));

const staff = memoizeByObject((people: readonly Employee[]) =>
  people.flatMap(({ name, id }) => known('employee', name, id)),
);
/** HR writes job titles in English, but users ask for them in Swahili. */
const JOBS_IN_SWAHILI: ReadonlyMap<string, readonly string[]> = new Map([
  ['guard', ['mlinzi', 'walinzi']],
  ['loader', ['mpakiaji', 'wapakiaji']],
  ['mechanic', ['makanika', 'fundi mitambo', 'mafundi mitambo', 'fundi magari', 'mafundi magari']],
  ['turn boy', ['turnboy', 'turnboys', 'tanboi', 'utingo', 'mautingo']],
  ['tyre man', ['fundi tairi', 'mafundi tairi', 'mafundi matairi', 'tyre men']],
]);
/** Job titles that at least two people have. Drivers are left out, because they are found by their trucks. */
const jobs = memoizeByObject((people: readonly Employee[]) => {
  const titles = people.map(({ job }) => job).filter((job) => !/^driver$/i.test(job));
  return [...new Set(titles.filter((job, at) => titles.indexOf(job) < at))].flatMap((job) =>
    [job, `${job}s`, ...(JOBS_IN_SWAHILI.get(job.toLowerCase()) ?? [])].flatMap((called) =>
      known('job', called).map((name) => ({ ...name, name: job })),
    ),
  );
});
const items = named('item', ({ item_name }) => fieldText(item_name));
const makes = memoizeByObject((trucks: Rows) => {
  return [...new Set(trucks.map(({ brand_name }) => fieldText(brand_name)))].flatMap((make) => known('make', make));
});

export const loadContactNames = oncePerMessage(async ({ options }): Promise<readonly KnownName[]> => {
  const token = options.token ?? '';
  const lists = await Promise.all([
    loadCustomers(token).then(customersPeople),
    loadSuppliersForAssistant(token).then(suppliersPeople),
  ]).catch(() => []);
  return lists.flat();
});

const everybody = (token: string | null) => loadStaff(token ?? '').catch(() => []);

/** Names of employees. Loaded only for questions about them. */
export const loadStaffNames = oncePerMessage(async ({ options }) => staff(await everybody(options.token)));
export const loadJobNames = oncePerMessage(async ({ options }) => jobs(await everybody(options.token)));
export const loadStockItemNames = oncePerMessage(async ({ options }) =>
  items(await loadApiRows('/stocks', options.token ?? '').catch(() => [])),
);

export const loadTruckMakeNames = oncePerMessage(async ({ options }) =>
  makes(await loadTruckList(options.token ?? '').catch(() => [])),
);

const CONGO = ['kongo', 'drc'].map((word): KnownName => ({ kind: 'place', name: 'Congo', id: '', words: [word] }));

/** Places on the routes of open trips, and other towns and countries. */
export const loadPlaceNames = oncePerMessage(async ({ options }): Promise<readonly KnownName[]> => {
  const routes = await loadOpenRoutes(options.token ?? '').catch(() => []);
  const places = new Set(routes.flatMap(({ from, to, position }) => [from, to, position]));
  const passed = new Set([...places].map((place) => place.toLowerCase()));
  const others = PLACE_NAMES.filter((name) => !passed.has(name.toLowerCase())).map(capitalize);
  return [...[...places, ...others].flatMap((place) => known('place', place)), ...CONGO];
});
