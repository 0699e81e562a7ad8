/*
 * Runs short English and Swahili document texts through findNonPaymentReason and compares only the
 * resulting kind, not the source line. Rows with undefined are texts that leave the payment
 * standing. The clock is fixed because one row depends on the current day.
 */
import { findNonPaymentReason } from './findNonPaymentReason';

beforeAll(() => {
  // The cheque row is dated 05/11/2026 and counts as waiting only while that day lies ahead.
  // Without a fixed clock it would stop passing once the day had come.
  jest.useFakeTimers({ now: Date.parse('2026-10-20T09:00:00Z') });
});

// The title decides which checks run: a text titled as an offer skips the search for payment
// problems, so "Work to be approved by owner" stays an offer. The government bill becomes a demand
// instead of a bill because its text has a control number.
it.each([
  // The same word can mean different things, depending on its place and form.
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
  // Advice and general remarks count less than the status, the stamp or the recorded payment.
  ['Status: PROCESSED. This advice needs no signature', undefined],
  ['Tsh90,000 imetumwa kwa ASHA. Salio lako ni Tsh14,885. Hakiki jina kabla ya\nkutuma', undefined],
  ['PROCESSED 16 OCT 2026\nForms without two signatures will be rejected', undefined],
  ['Request submitted successfully\nAwaiting authorisation by the second signatory', 'waiting'],
  ['Confirm payment\nTZS 90,000\nIngiza PIN', 'waiting'],
  ['Status: Failed\nYour earlier payments were processed', 'failed'],
  ['Status: Processed\nPayment is on hold, awaiting confirmation of name', 'unclear'],
  ['Umetuma TZS 90,000. Kama umekosea piga 100 kurudisha muamala', undefined],
  ['CASH SALE\nWaiting time 2 hours 40,000\nTOTAL 90,000', undefined],
  ['RECEIPT\nGoods returned by customers must be unused\nTOTAL 90,000', undefined],
  // If a line has two titles, the first one counts.
  ['TAX INVOICE 2291 / Job card 1807\nTotal due 354,000', 'bill'],
  ['LPO No. 4471\nTAX INVOICE No. 22\nTotal 340,000', 'bill'],
  ['Job card 771 Date: 17/10/2026\nTOTAL 340,000\nWork finished and truck released', 'bill'],
  ['JOB CARD 882\nEstimated cost 340,000\nWork to be approved by owner', 'offer'],
  ['CREDIT NOTE CN-0117\nTotal credited 531,000', 'credit'],
  ['Government Bill\nControl Number 994180277316\nBilled amount 300,000', 'demand'],
  ['PROFORMA INVOICE\nTotal 749,300\nThis is not a tax invoice and not a\nreceipt', 'offer'],
  ['LESENI YA UDEREVA\n1. SHIRIMA\n4b. 10.10.2031', 'identity'],
])('%j is %s', (text, state) => {
  // The function returns null when nothing is found, which the optional chaining turns into
  // undefined.
  expect(findNonPaymentReason(text)?.is).toBe(state);
});
