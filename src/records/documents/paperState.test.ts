/*
 * Runs `paperStateOf` over short Swahili and English papers, one table row each, and compares only
 * the kind of paper, not the line that says so. The clock is fixed before the first row, since a
 * cheque is judged against today.
 */
import { paperStateOf } from './paperState';

// With today on 20 October 2026, the cheque dated 05/11/2026 lies ahead and waits. Once the clock
// had passed that day, `isOfLater` would no longer hold for it.
beforeAll(() => {
  jest.useFakeTimers({ now: Date.parse('2026-10-20T09:00:00Z') });
});

it.each([
  // Where it stands, and in which form, says what a word is worth.
  ['Maker: G. Lyimo 19/10/2026\nChecker: pending\nTZS 90,000', 'waiting'],
  ['Approvals 1 of 2\nTZS 90,000', 'waiting'],
  ['Hali ya muamala: bado\nTZS 90,000', 'waiting'],
  ['Inasubiri sahihi ya pili\nTZS 90,000', 'waiting'],
  ['Pesa itatumwa kesho\nTZS 90,000', 'waiting'],
  ['We will send this payment at 08:00 if there is enough balance', 'waiting'],
  ['Pay: Gurudumu Tyres\nDate: 05/11/2026\nTZS 90,000\nCHQ 100774', 'waiting'],
  ['Status: RETURNED - AC01 incorrect account number\nTZS 90,000', 'back'],
  ['Umerudishiwa TZS 90,000 kwenye akaunti yako', 'back'],
  ['Malipo yamesitishwa\nTZS 90,000', 'failed'],
  ['DECLINED\nTZS 90,000\nAPPROVED\nTZS 90,000', 'unclear'],
  ['Status: SUCCESS\nIf this transfer fails you will be informed', undefined],
  ['Umetuma TZS 90,000. Kama umekosea piga 100 kurudisha muamala', undefined],
  ['CASH SALE\nWaiting time 2 hours 40,000\nTOTAL 90,000', undefined],
  ['RECEIPT\nGoods returned by customers must be unused\nTOTAL 90,000', undefined],
  // Of two titles in a line, the first is its own.
  ['TAX INVOICE 2291 / Job card 1807\nTotal due 354,000', 'bill'],
  ['CREDIT NOTE CN-0117\nTotal credited 531,000', 'credit'],
  ['Government Bill\nControl Number 994180277316\nBilled amount 300,000', 'demand'],
  ['PROFORMA INVOICE\nTotal 749,300\nThis is not a tax invoice and not a\nreceipt', 'offer'],
  ['LESENI YA UDEREVA\n1. SHIRIMA\n4b. 10.10.2031', 'identity'],
])('%j is %s', (text, state) => {
  // `paperStateOf` gives null where nothing speaks against a paper, which `?.` turns into the
  // `undefined` of the rows.
  expect(paperStateOf(text)?.is).toBe(state);
});
