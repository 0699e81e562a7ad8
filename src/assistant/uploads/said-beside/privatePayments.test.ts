/*
 * Checks that withoutOthersOwn cuts off a clause calling the other payments private, and gives
 * back unchanged any words that hold no such clause.
 */
import { withoutOthersOwn } from './privatePayments';

test.each([
  ['ya canteen ni posho ya T 928 DVC. nyingine zangu binafsi', 'ya canteen ni posho ya T 928 DVC'],
  ['only the canteen, the others are my private ones', 'only the canteen'],
  ['matumizi binafsi ya Mariam Shayo', 'matumizi binafsi ya Mariam Shayo'],
  ['ya kwanza ni posho, nyingine ni mafuta ya gari', 'ya kwanza ni posho, nyingine ni mafuta ya gari'],
])('"%s" is about: %s', (words, meant) => expect(withoutOthersOwn(words)).toBe(meant));
