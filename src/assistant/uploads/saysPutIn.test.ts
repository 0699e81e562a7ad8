/*
 * States which wordings saysPutIn should take as an order to book a file's lines.
 */
import { saysPutIn } from './saysPutIn';

test.each([
  'weka ambazo hatuna',
  'yes put them',
  'create missing invoices and put payments',
  'zile ambazo hazipo ziweke',
  'post zinazokosekana',
  'zote mbili zirekodiwe',
  'naomba uweke hizo 3',
])('"%s" books what a file has', (words) => expect(saysPutIn(words)).toBe(true));

// "weka" alone has no object, and in "weka hizi kesho" the unlisted "kesho" is enough to refuse.
test.each([
  'usiweke hizi',
  'weka hizi kesho',
  'weka zote isipokuwa 3',
  'weka 50000',
  'ziko wapi hizi?',
  'weka',
  "don't post these",
  'weka hizi 2 na 3',
])('"%s" says something else', (words) => expect(saysPutIn(words)).toBe(false));
