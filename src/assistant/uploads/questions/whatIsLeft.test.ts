/*
 * Pins which questions ask for lines still to be booked: a name or reference in them, or "how
 * much", has to turn the answer to false.
 */
import { asksWhatIsLeft } from './whatIsLeft';

test.each([
  ['ipi imebaki nje?', true],
  ['which ones are still open?', true],
  ['nini kimebaki', true],
  ['kuna yoyote nyingine ya kuweka kutoka kwenye hii file?', true],
  ['post chochote? au hamna', true],
  ['anything else to book from this list?', true],
  ['HL-0359 imebaki ngapi?', false],
  ['how much is left?', false],
  ['kuna nyingine ya Kopa ya kuweka?', false],
])('"%s" asks which lines are left: %s', (words, isAsked) => {
  expect(asksWhatIsLeft(words)).toBe(isAsked);
});
