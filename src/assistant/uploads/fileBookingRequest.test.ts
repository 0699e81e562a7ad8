/*
 * Pins down in Swahili and English which messages order a booking: isOnlyBookingRequest must know
 * every word, while hasFileBookingCommand needs just one clause that ends in the order.
 */
import { hasFileBookingCommand, isOnlyBookingRequest } from './fileBookingRequest';

test.each([
  'weka ambazo hatuna',
  'yes put them',
  'create missing invoices and put payments',
  'zile ambazo hazipo ziweke',
  'post zinazokosekana',
  'zote mbili zirekodiwe',
  'naomba uweke hizo 3',
  'naomba uziweke zote tafadhali, ahsante',
  'weka kama ilivyoingia',
])('"%s" books what a file has', (words) => expect(isOnlyBookingRequest(words)).toBe(true));

// "weka" alone names no lines. In "weka hizi 2 na 3" the count is not directly after "hizi" at the
// end, so the digits stay as unknown words.
test.each([
  'usiweke hizi',
  'weka hizi kesho',
  'weka zote isipokuwa 3',
  'weka 50000',
  'ziko wapi hizi?',
  'weka',
  "don't post these",
  'weka hizi 2 na 3',
])('"%s" says something else', (words) => expect(isOnlyBookingRequest(words)).toBe(false));

// "weka ya Fundi tu" fails because only the words after the last unknown one count, and "tu" is no
// verb.
test.each([
  ['post this pls', true],
  ['weka hizi za leo mchana', true],
  ['fuel float card, pls post', true],
  ['kilimo statement ya jana na leo, weka zile ambazo hazipo', true],
  ['safina wamelipa benki ya pwani. angalia ipi haijawekwa uiweke', true],
  ['weka gharama', true],
  ['hii ni ya leo', false],
  ['usiweke bado, angalia tu', false],
  ['weka ya Fundi tu', false],
  ['je zimewekwa zote?', false],
])('"%s" orders to book the file that it is said of: %s', (words, isOrder) => {
  expect(hasFileBookingCommand(words)).toBe(isOrder);
});
