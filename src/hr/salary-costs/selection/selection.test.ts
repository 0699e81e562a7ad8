import {
  employeePickRowFromOption,
  matchingEmployees,
  mergeMatchingEmployees,
  toggleEmployeeSelection,
} from './employeeSelection';
import { matchingTrucks, pageOf, truckPickRowFromOption } from './truckSelection';
import { equalSplitSummary, type GroupMethod, validateGroupTruckShares } from './truckShares';

const trucks = [
  { id: 1, label: 'T 476 DMU', subtitle: 'S420 · HARBO CARRIERS', detail: 'Jackson Tarimo' },
  { id: 2, label: 'T 105 DYL', subtitle: 'HARBO LOGISTICS' },
].map(truckPickRowFromOption);

it.each([
  ['t476dmu', ['1']],
  ['t-476-dmu', ['1']],
  ['tarimo carriers', ['1']],
  ['harbo', ['1', '2']],
  [' ', ['1', '2']],
  ['---', []],
])('finds trucks by "%s"', (search, found) => {
  expect(matchingTrucks(trucks, search).map(({ id }) => id)).toEqual(found);
});

it('keeps typed shares while more people are chosen, and forgets the share of whoever is taken out', () => {
  const people = ['Asha Kimaro', 'Asha Temu', 'Juma Omari'].map((label, index) =>
    employeePickRowFromOption({ id: index, label, subtitle: `HB-${index}` }),
  );
  const [asha, , juma] = people;
  if (!asha || !juma) throw new Error('There are three.');
  const typed = toggleEmployeeSelection([], asha).map((one) => ({ ...one, sharePercent: '40' }));
  const all = mergeMatchingEmployees(typed, matchingEmployees(people, 'hb- asha'));
  expect(all.map(({ id, sharePercent }) => [id, sharePercent])).toEqual([
    ['0', '40'],
    ['1', ''],
  ]);
  const again = toggleEmployeeSelection(toggleEmployeeSelection(all, asha), asha);
  expect(again.map(({ id, sharePercent }) => [id, sharePercent])).toEqual([
    ['1', ''],
    ['0', ''],
  ]);
});

it.each([
  [0, 3, [1, 1, 0]],
  [26, 5, [2, 2, 1]],
  [26, 0, [1, 2, 25]],
])('of %d rows, page %d is one that exists', (length, wanted, [page, pageCount, shown]) => {
  const { rows, ...place } = pageOf(new Array(length).fill(''), wanted);
  expect([place, rows.length]).toEqual([{ page, pageCount }, shown]);
});

const chosen = (shares: readonly string[]) =>
  shares.map((share, id) => ({ id: String(id), label: '', registrationName: '', ownerName: '', share }));

it.each<[GroupMethod, readonly string[], string]>([
  ['equal', [''], 'Select at least two trucks for the group.'],
  ['percent', ['60', '30.5'], 'Selected trucks 90.5%. Company / office share is the remaining 9.5%.'],
  ['percent', ['70', '40'], 'Percentages cannot exceed 100.'],
  ['percent', [...new Array<string>(10).fill('9.09'), '9.1'], 'Selected trucks total 100%.'],
  ['percent', ['50', ''], 'Enter a percentage for each selected truck.'],
  ['weight', ['1,000', '0'], 'Each selected truck needs a number greater than zero.'],
  ['fixed', ['?50.000', '1'], 'Each selected truck needs a number greater than zero.'],
])('a %s split by %j', (method, shares, sentence) => {
  const check = validateGroupTruckShares(method, chosen(shares));
  expect(check.ok ? check.remainderNote : check.error).toBe(sentence);
});

it('tells what an equal split gives to the trucks, and to the last one', () => {
  expect(equalSplitSummary([33, 33, 34])).toBe(
    'Equal split: TZS 100 across 3 selected trucks. 2 trucks get TZS 33 and the last selected truck gets TZS 34.',
  );
  expect(equalSplitSummary([300, 300, 300])).toContain('TZS 900 across 3 selected trucks = TZS 300 per truck.');
});
