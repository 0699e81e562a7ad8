import { withSameTruck, withTruckSaidAgain } from './truckSaidAgain';

test('a truck that was named is named again by pointing at it', () => {
  expect(withTruckSaidAgain('Kapiri ni dizeli ya T 744 DBK. Parking nayo ni yake')).toMatch(
    /Parking nayo ni ya T ?744 ?DBK/,
  );
});

test('an earlier message names the truck too', () => {
  expect(withSameTruck('hose ya gari hiyo hiyo', 'T 619 DKW')).toBe('hose ya T 619 DKW');
  expect(withSameTruck('tyre for the same truck', 'T 619 DKW')).toBe('tyre for T 619 DKW');
});

test("a driver's own truck, one named beside it and no earlier truck change nothing", () => {
  for (const [words, plate] of [
    ['posho ya Juma, gari yake', 'T 619 DKW'],
    ['hose ya T 928 DVC, gari hiyo hiyo', 'T 619 DKW'],
    ['hose ya gari hiyo hiyo', ''],
  ] as const)
    expect(withSameTruck(words, plate)).toBe(words);
});
