import { toldOfOthers } from './toldOfOthers';

const OPEN = { days: ['2026-12-29'], figures: [500, 1_525_000] };

beforeEach(() => jest.useFakeTimers({ now: new Date('2026-12-29T09:00:00Z') }));
afterEach(() => jest.useRealTimers());

test.each([
  ['hapana hii ni nyingine, ile ya tarehe 25 ni tofauti', ''],
  ['the one of 25 December was another truck', ''],
  ['ile ya jana tulishalipa 300,000', ''],
  ['sio ile ya 18/12, hiyo ilikuwa ya HL-0294', ''],
  ['petty cash dar, hela ya jana ilikuwa ya mafuta', 'petty cash dar'],
  ['petty cash dar, hii ni tofauti na ile ya 295,000', 'petty cash dar'],
  ['petty cash dar. tulikuwa tumekubaliana 250 lakini wamekataa', 'petty cash dar'],
  ['petty cash tunduma. juzi tulimpa 50,000 nyingine', 'petty cash tunduma'],
  ['ya mwezi wa 11 bado hawajalipa, hii ni nyingine', ''],
  ['dereva alikuwa ameomba 600 lakini tulimpa 500 tu. ni mkopo', 'ni mkopo'],
  ['ndio hii ni ya pili, ya asubuhi ilikuwa nusu ya kwanza', 'ndio'],
  ['petty cash dar. zile filter za juzi zilikuwa mbovu', 'petty cash dar'],
  ['mwezi uliopita walitutoza 500,000 kwa kazi hiyo hiyo', ''],
  ['he also filled 150 litres on saturday but that was on account', ''],
  ['sawa, wataleta iliyobaki tarehe 5', 'sawa'],
  ['hapana, ile ya jana ilikuwa nyingine', ''],
  ['hapana, watatuma kesho', 'hapana'],
  ['sawa weka hiyo tu, risiti nyingine italetwa kesho', 'sawa weka hiyo tu'],
])('%j tells of another payment or paper', (words, rest) => {
  expect(toldOfOthers(words, OPEN)?.rest).toBe(rest);
});

test.each([
  'ni ya tarehe 28',
  'sio ya leo, ni ya jana',
  'ile ya tarehe 25 ndiyo hii',
  'ile ya leo tumelipa 300,000',
  'tulilipa 300,000 jana petty cash dar',
  'walisema 300,000 lakini ni 250,000',
  'subiri, risiti ikija kesho tutaweka',
])('%j tells of the open one', (words) => {
  expect(toldOfOthers(words, OPEN)).toBeNull();
});
