/*
 * Checks how a reply about waiting lines is split into an order to book them and whatever else it
 * says. The two helpers below stand in for a real list: one knows words that fit the whole of it,
 * the other spots a clause about a single line. A clause that names a line is mostly kept, since
 * it may change what gets booked.
 */
import { goAheadIn, saysNoChange, withoutIfNeeded } from './goAhead';

const isOfAll = (word: string) => ['operations', 'salaries', 'mishahara'].includes(word);
const namesLine = (clause: string) => /safina|kasumbalesa/i.test(clause);

test.each([
  ['hapo sawa, zihifadhi', ''],
  ['zilizokwisha ingia ziache, mpya weka', ''],
  ['ok weka, nitawapigia Safina kesho', ''],
  ['weka tafadhali maana natoka sasa hivi', ''],
  ['put the new entries in, and be careful not to duplicate', ''],
  ['yes post as salaries', ''],
  ['sawa, ingizia operations', ''],
  ['post zote isipokuwa zilizopo tayari', ''],
  ['book everything except what is already there', ''],
  ['weka zote kasoro ambazo tayari ziko kwenye vitabu', ''],
  ['post all except duplicates', ''],
  ['post the ones that are clear, leave the rest', ''],
  ['weka zote, kama kuna tatizo niambie', ''],
  ['zote sawa, post tu, tutaona mengine baadaye', ''],
  // What may change something is left to be heard.
  ['ok post them, Safina was supposed to pay 3,100', 'Safina was supposed to pay 3,100'],
  ['sawa rekodi, ya kasumbalesa iache', 'ya kasumbalesa iache'],
  ['weka, nitaangalia kwanza', 'nitaangalia kwanza'],
  ['weka zote bosi anasubiri ripoti', 'bosi anasubiri ripoti'],
  ['post all at 2600', 'at 2600'],
  // Nothing is ordered, or not of all lines.
  ['weka za Simba', undefined],
  ['weka zote za Simba', undefined],
  ['post all fuel', undefined],
  ['post zote isipokuwa ya Safina', undefined],
  ['post zote isipokuwa dizeli iko tayari kwenye vitabu', undefined],
  ['post zote isipokuwa zilizopo tayari na ya Kopa', undefined],
  ['usiweke hizo mpya', undefined],
  ['tayari umeweka hizo mpya?', undefined],
  ['nitawapigia kesho', undefined],
])('%s', (words, rest) => {
  // `goAheadIn` gives null where nothing, or only a part, is ordered, and `?.` turns that into
  // undefined. An empty rest means a full order with nothing more to hear. "post all at 2600" is
  // cut after "all", and "at 2600" stays because it has a digit.
  expect(goAheadIn(words, isOfAll, namesLine)?.rest).toBe(rest);
});

test.each([
  ['ya operations hiyo. zilizokwisha ingia ziache', true],
  ['usije ukaweka mara mbili', true],
  ['ya Safina iache', false],
  ['mizani ilikuwa 40,000', false],
])('"%s" changes no line that waits: %s', (words, isSo) => {
  // Every clause has to be harmless: one that names a line or holds a number makes the whole
  // answer false.
  expect(saysNoChange(words, isOfAll, namesLine)).toBe(isSo);
});

test.each([
  ['bima ilirudi ikatumwa tena, angalia usiingize mara mbili', 'bima ilirudi ikatumwa tena'],
  ["the first one bounced, make sure you don't book it twice", 'the first one bounced'],
  ['tumeshaiweka, usiingize mara mbili', 'tumeshaiweka, usiingize mara mbili'],
  ['mstari 3 na 4 ni risiti moja, usiweke mara mbili', 'mstari 3 na 4 ni risiti moja, usiweke mara mbili'],
])('of "%s", "%s" is heard', (said, heard) => {
  // The plea for care is dropped unless the remaining words say that something is already booked
  // or is the same bill; then the whole sentence is kept.
  expect(withoutIfNeeded(said)).toBe(heard);
});
