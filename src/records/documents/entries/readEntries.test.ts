/*
 * Checks that costs are read out of loose lines of text, and that nothing is read where the
 * figures don't prove each other. The table of cases passes no rows of its own, so whatever comes
 * back was read from the lines, and an empty list means that they were refused as a whole. The
 * last two tests cover what the table can't show: when rows that are already there win, and which
 * titles go with a cost.
 */
import { withEntriesRead } from './readEntries';

// Sums must fit, since they are the proof. In "a total that is another one", 10,000 and 25,000
// make 35,000, so 45,000 counts as one more entry, no sum is left to prove the list, and the two
// good lines go too.
test.each<[string, readonly string[], readonly string[]]>([
  [
    'notes over two lines, below their days',
    [
      ...['PUMA DEPOT', '* Wednesday 14.10.26', 'DN55123 AGO T748DUG 780 ltrs at', '3,045/=   2,375,100'],
      ...[
        'NOTICE: closed from 1 November',
        '* Thursday 15.10.26',
        'DN55126 AGO T617DAR 100 ltrs at',
        '3,118/=  311,800',
      ],
      '2 notes  880 ltrs  2,686,900',
    ],
    ['10-14 T 748 DUG 780 Diesel 2375100', '10-15 T 617 DAR 100 Diesel 311800'],
  ],
  [
    'trucks above their costs, each with its sum',
    [
      ...['Matumizi 19/10/2026', 'T 748 DUG', 'parking 10,000', 'mizani 25,000', '35,000'],
      ...['T 928 DVC', 'parking 10,000', 'chakula 10,000', 'jumla parking 20,000', 'jumla 55,000'],
    ],
    [
      ...['10-19 T 748 DUG 1 parking 10000', '10-19 T 748 DUG 1 mizani 25000'],
      ...['10-19 T 928 DVC 1 parking 10000', '10-19 T 928 DVC 1 chakula 10000'],
    ],
  ],
  [
    'two trucks in a line, and bare days of the month above',
    [
      'Hadi 19/10/2026',
      'MWEZI WA TISA',
      'tar 25 gari 952 DZX 120L = 374,400 / 928 DVC 100L = 312,000',
      'inakuja 686,400',
    ],
    ['09-25 T 952 DZX 120 Diesel 374400', '09-25 T 928 DVC 100 Diesel 312000'],
  ],
  [
    "an order of the store, which isn't that of the truck before it",
    [
      '19/10/2026 619 DKW pancha na',
      'tyubu 95,000',
      '18/10/2026 742 DZG tairi 600,000',
      '17/10/2026 hose SO-0120',
      '192,000',
      'jumla 887,000',
    ],
    ['10-19 T 619 DKW 1 pancha na tyubu 95000', '10-18 T 742 DZG 1 tairi 600000', '10-17  1 hose 192000'],
  ],
  [
    'small figures that a price elsewhere proves, one of a truck that nobody can read',
    [
      ...['Sept 2026', '26 | T321DVG | 150 L | 180', '30-Sep | T 2?? | 100L | 120', '| | 250 L | 300'],
      ...['Oct', 'litres at 1.20 usd', '8/10 | 764 DHM | lita 250 | 300', 'to deduct | | USD | 600'],
    ],
    ['09-26 T 321 DVG 150 Diesel 180', '09-30  100 Diesel 120', '10-08 T 764 DHM 250 Diesel 300'],
  ],
  [
    'a seller called after trucks',
    ['17/10/2026 truck T 742 DZG Fundi Truck Spares fan belt 65,000', '18/10/2026 gari 928 DVC toll 35,000', '100,000'],
    ['10-17 T 742 DZG 1 Fundi Truck Spares fan belt 65000', '10-18 T 928 DVC 1 toll 35000'],
  ],
  [
    'a bare day that is no later than the day above it',
    ['30/09 | 748 DUG | toll | 30000', '2 | 928 DVC | toll | 35000', 'jumla | 65000'],
    [],
  ],
  [
    'trucks below their costs',
    ['19/10/2026 parking 10,000', 'T 748 DUG', 'mizani 25,000', 'T 928 DVC', 'jumla 35,000'],
    [],
  ],
  [
    'a total that is another one',
    ['19/10/2026 748 DUG parking 10,000', '19/10/2026 928 DVC mizani 25,000', 'jumla 45,000'],
    [],
  ],
  ['tax in a line of its own', ['19/10/2026 748 DUG repair 100,000', 'VAT 18,000', 'Total 118,000'], []],
])('reads %s', (_, lines, costs) => {
  // The year and the currency are left out, so a wrong one wouldn't fail here. A cost without a
  // truck shows two spaces in a row, as in "10-17  1 hose 192000".
  const shown = withEntriesRead([], lines).map(({ expenseDate, truckHint, qty, description, total }) =>
    [expenseDate.slice(5), truckHint, qty, description, total].join(' '),
  );
  expect(shown).toEqual(costs);
});

test('half a plate leaves the lines of a table as they are', () => {
  const line = { expenseDate: '2026-10-17', expenseTypeName: 'Repair', routeHint: '', supplierName: 'Iringa Garage' };
  // Neither doubt nor isUndated is set, so the truck alone can make this row an open one.
  const row = { ...line, rowIndex: 1, description: 'Repair', truckHint: 'T 103', qty: 1, unitPrice: 9000, total: 9000 };
  const lines = ['17/10/2026 | T 103 | Iringa Garage | Repair | 9,000', 'Total | 9,000'];
  // The third argument decides a tie: with as many open entries as open rows, those of a table
  // stay, while those of a text would give way.
  expect(withEntriesRead([row], lines, true)).toEqual([row]);
});

test('titles tell whose the lines below them are, and only what stands over all is the letterhead', () => {
  // The first line begins with a small letter, so it can't become a section. The last one has no
  // words, but 48000 + 85000 = 133000 proves both costs.
  const lines = [
    ...['gharama za oktoba 2026', 'FUNDI TRUCK SPARES', '17/10 | T748DUG | air hose | 48000', 'jumla Fundi | 48000'],
    ...['IRINGA GARAGE', '19-Okt | kuchomea T619DKW | 85000', '133000'],
  ];
  // The words of the closing sum are joined to the letterhead, and where it has none, a space is
  // left at the end.
  const shown = withEntriesRead([], lines).map(({ section, letterhead }) => [section, letterhead?.trim()]);
  // With a single section, its title would stay in the letterhead.
  expect(shown).toEqual([
    ['FUNDI TRUCK SPARES', 'gharama za oktoba 2026'],
    ['IRINGA GARAGE', 'gharama za oktoba 2026'],
  ]);
});
