/*
 * Checks that withoutWhatIsBeside drops remarks on a paper's notes, footers or stamps, and keeps
 * the message from the first clause that matters.
 */
import { withoutWhatIsBeside } from './paperNotes';

test.each([
  ['note ya POD ni ya kwao, achana nayo', ''],
  ['The footer is just their advert, leave it', ''],
  ['maneno ya chini ni ya benki. Ya Kopa usiweke', 'Ya Kopa usiweke'],
  ['note yao inasema ya Kopa bado, ngoja', 'note yao inasema ya Kopa bado, ngoja'],
  ['ile yenye note ya pending usiweke', 'ile yenye note ya pending usiweke'],
  ['note that the driver paid it himself', 'note that the driver paid it himself'],
  ['stamp ni shilingi ngapi?', 'stamp ni shilingi ngapi?'],
])('what "%s" says of the paper and not of its lines is left aside', (said, left) => {
  // The callback stands in for the list: a clause names a line here if it has "Kopa" in it.
  expect(withoutWhatIsBeside(said, (clause) => clause.includes('Kopa'))).toBe(left);
});
