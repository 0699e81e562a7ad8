import { withTillsNamed } from './till';

test.each([
  ['escort, cash ya ofisi Dar', 'escort, petty cash Dar'],
  ['escort ya Mbeya, office cash Dar', 'escort ya Mbeya, petty cash Dar'],
  ['ofisi ya Tunduma imelipa parking', 'petty cash Tunduma imelipa parking'],
  ['parking from the Tunduma office cash', 'parking from the petty cash Tunduma'],
  ['cash ya ofisi Dar', 'cash ya ofisi Dar'],
  ['umeme wa ofisi Dar', 'umeme wa ofisi Dar'],
])('beside a paper, "%s" means "%s"', (words, meant) => {
  expect(withTillsNamed(words)).toBe(meant);
});
