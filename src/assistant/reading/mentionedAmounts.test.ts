import { readMentionedAmounts } from './mentionedAmounts';
import { isOnlyAmount, readReplyAmount, readReplyShillings } from './readReplyAmount';

/** Amounts in shillings, each with one way to say it. */
const SHILLINGS: readonly (readonly [amount: number, said: string])[] = [
  [1_000, 'elfu moja'],
  [2_500, 'two thousand five hundred'],
  [3_200, 'elfu tatu na mia mbili'],
  [4_500, '4.5k'],
  [5_500, 'elfu tano na mia tano'],
  [5_550, 'elfu tano mia tano hamsini'],
  [7_500, 'elfu 7.5'],
  [10_000, 'elfu kumi | efu kumi'],
  [12_000, 'elfu kumi na mbili'],
  [12_500, 'elfu kumi na mbili na mia tano'],
  [15_000, 'sh elfu kumi na tano'],
  [20_000, 'sh. 20,000'],
  [25_000, 'twenty-five thousand | elfu ishirini na tano | ishirini na tano elfu | elfu 25 | 25 elfu | elfu 20 na 5'],
  [30_000, 'zote mbili kila moja 30,000'],
  [30_300, 'elfu thelathini na mia tatu'],
  [35_000, 'shs 35,000/='],
  [40_000, '40k'],
  [40_800, 'elfu arobaini na mia nane'],
  [45_000, 'shilingi 45000'],
  [45_500, 'elfu arobaini na tano na mia tano'],
  [50_000, 'hamsini elfu | nusu laki | watu 3 elfu 50'],
  [65_000, 'elfu sitini na tano'],
  [70_000, 'elfu sabini'],
  [75_000, 'Tsh 75,000 | TZS75000 | 75,000 TZS | 75000tzs'],
  [99_000, 'elfu tisini na tisa'],
  [100_000, 'elfu mia moja | laki moja'],
  [110_000, 'laki moja na elfu kumi'],
  [120_000, 'laki moja na ishirini | one hundred and twenty thousand'],
  [140_000, 'laki moja na arobaini'],
  [150_000, 'laki moja na nusu | laki moja unusu | laki na nusu | laki 1.5 | laki 1 na nusu'],
  [160_000, 'shilingi laki moja na elfu sitini'],
  [230_000, 'laki 2 na elfu 30'],
  [
    250_000,
    'elfu mia mbili na hamsini | laki mbili na hamsini | robo milioni | 250K | laki mbili hamsini | laki mbili na hamsini elfu | two hundred fifty k | quarter of a million',
  ],
  [275_000, 'laki mbili na elfu sabini na tano | laki 2.75 | 275,000/-'],
  [300_000, 'mia tatu elfu | lakhi tatu'],
  [350_000, 'laki tatu na u nusu | 350 thousand'],
  [370_000, 'laki tatu na sabini'],
  [400_000, 'elfu mia nne | 4 laki'],
  [475_000, 'laki 4 na 75'],
  [480_000, 'laki nne themanini'],
  [490_000, 'laki tano kasoro elfu kumi'],
  [
    500_000,
    'nusu milioni | .5m | five hundred thousand | half a million | 500000 | 500,000 | 500.000 | 500 000 | 500,000= | mia tano elfu | laki5 | tarehe 5 500 000 | INV-3017 500000 | 0754 123 456 500000 | cheque 445566 500000 | insurance 2027 500000 | 200 lita 500000 | Lipa 500,000.Kesho',
  ],
  [550_000, 'laki tano unusu'],
  [600_000, 'tairi 4 laki sita'],
  [750_000, 'robo tatu ya milioni | mwezi wa 6 laki saba na nusu'],
  [800_000, '0.8m'],
  [805_000, 'laki nane na elfu tano'],
  [850_000, 'laki nane na nusu'],
  [900_000, 'milioni kasoro laki moja'],
  [
    936_000,
    'lita 300 kwa 3120 | diesel 300 ltrs @ 3,120 | lita 300 kwa 936,000 | 300 litres of diesel at 3,120 | lita 300 za dizeli bei 3,120',
  ],
  [990_000, 'laki tisa na tisini'],
  [999_000, 'laki tisa na elfu tisini na tisa'],
  [1_000_000, 'laki kumi | milion moja'],
  [1_050_000, 'milioni moja na elfu hamsini'],
  [
    1_200_000,
    'laki 12 | 1.2 milioni | milioni 1 na 200,000 | 1m na laki 2 | mil. 1.2 | one million two hundred thousand | Tshs. 1,200,000/=',
  ],
  [
    1_250_000,
    'milioni moja na laki mbili na nusu | milioni 1.25 | 1.250.000 | 1,250,000.00 | 1250000/= | 1.250 milioni | one point two five million',
  ],
  [1_300_000, '1m 300k | tairi mbili, kila moja 650,000 | tairi 2 650,000 kila moja'],
  [1_320_000, 'milioni moja na laki tatu na elfu ishirini'],
  [1_350_000, '1.35m | 1 350 000'],
  [1_400_000, '1.4 million'],
  [
    1_500_000,
    'milioni moja laki tano | 1,5 mil | 1.5 mln | 1,5m | one point five million | TZS 1.5m | milioni moja nukta tano | 1m na nusu | moja na nusu milioni',
  ],
  [2_000_000, 'million mbili | kwa 20 laki'],
  [2_250_000, '2,25 milioni'],
  [2_300_000, 'milioni 2 na laki 3'],
  [2_500_000, 'milioni mbili unusu | two and a half million'],
  [3_000_000, 'mil 3 | 3mln'],
  [3_250_000, 'milioni tatu na laki mbili na elfu hamsini'],
  [3_150_000, 'diesel lita 1,000 bei 3,150 | lita 1,000 za diesel, 3,150 kila lita'],
  [3_500_000, 'milioni tatu na nusu'],
  [4_000_000, 'milioni 4 | 4M'],
  [4_500_000, 'milioni nne mia tano elfu'],
  [10_000_000, 'milioni kumi'],
  [12_500_000, 'milioni kumi na mbili na laki tano'],
  [25_000_000, 'milioni ishirini na tano'],
  [100_000_000, 'milioni mia moja'],
];

test.each(SHILLINGS)('%s shillings are %s', (amount, said) => {
  const ways = said.split(' | ');
  expect(ways.filter((words) => readReplyShillings(words).amount !== amount)).toEqual([]);
});

test('what names no shillings, or can be read in two ways, is no amount', () => {
  const said =
    '500 USD | $300 | dola mia tano | ZMW 8,500 | laki tano au sita | 500000 au 600000 | kati ya laki ' +
    'tatu na nne | elfu chache | pesa kidogo | -50000 | 0 | 0754123456 | T 103 DQC | 2026-10-20 | lita ' +
    '200 | milioni moja na mia tano | laki moja na tano | laki tano elfu | laki tano hadi sita | elfu ' +
    '50,000 | 1,250 milioni | two fifty thousand | elfu kumi kumi | 2.5 | 1,250.50 | 12,50 | mia tano | ' +
    '50 | 20.10.2026 | leave out the 7,000 | ondoa ile 7,000 | simu +255 754 123 456 | invoice namba 445566 | 500,000-600,000';
  expect(said.split(' | ').filter((words) => readReplyShillings(words).amount !== undefined)).toEqual([]);
});

test.each([
  ['lipa TZS 500,000 kwa PUMA', ['TZS 500000 TZS 500,000']],
  ['USD 500 TZS 1,300,000', ['USD 500 USD 500', 'TZS 1300000 TZS 1,300,000']],
  ['benk NMB TZS 500 USD', ['USD 500 500 USD']],
  ['dola 250.75 na K 8,550.00', ['USD 250.75 dola 250.75', 'ZMW 8550 K 8,550.00']],
  ['Asha laki tano, Tuvi laki mbili', ['null 500000 laki tano', 'null 200000 laki mbili']],
  ['mafuta lita 200 kwa 3200 = 640000', ['null 640000 3200', 'null 640000 640000']],
  ['laki tano au sita leo', ['null null laki tano au sita']],
  ['lori moja kwa T 103 DQC', []],
  ['tairi 12.00 R20 store', []],
])('"%s" names %j', (words, places) => {
  const found = readMentionedAmounts(words).map(({ from, to, value, currency }) => [
    currency,
    value,
    words.slice(from, to),
  ]);
  expect(found.map((place) => place.map(String).join(' '))).toEqual(places);
});

test('an account in dollars takes few of them, and cents', () => {
  expect(['50', '250.75', 'mia tano'].map((words) => readReplyAmount(words, 'USD'))).toEqual([50, 250.75, 500]);
});

test.each([
  ['iwe TZS 500,000 tafadhali', true],
  ['kiasi cha laki tano', true],
  ['laki tano kwa PUMA', false],
  ['500000 200000', false],
])('whether "%s" is only an amount: %s', (words, isOnly) => {
  expect(isOnlyAmount(words)).toBe(isOnly);
});

test('a text is gone through once, however long it is', () => {
  const pieces = ['1,', 'a', '111 ', 'laki tano na ', '1 au ', 'K1,', 'mwezi ', 'T 103 DQC '];
  for (const piece of pieces) readMentionedAmounts(piece.repeat(50_000 / piece.length));
});
