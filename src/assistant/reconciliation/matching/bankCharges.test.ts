/*
 * Puts narrations through isChargeToPost at two sums, one on each side of the 60,000 from which an
 * amount counts as large, so that the second table also meets the check for words naming somebody
 * else.
 */
import { isChargeToPost } from './bankCharges';

it.each([
  ['SWIFT INWARD HANDLING COMMISSION', true],
  ['TT HANDLING FEE', true],
  ['CASH HANDLING FEE', true],
  ['SMS banking', true],
  ['STATEMENT PRINTING', true],
  ['CHEQUE BOOK 50 LEAVES', true],
  ['Kitabu cha hundi', true],
  ['BULK PAYMENT PROFILE SETUP', true],
  ['BULK PAYMENT SALARIES', false],
  ['PAYMENT FOR PRINTING', false],
  ['RTGS HANDLING', true],
  ['AGENCY COMMISSION', true],
  ['SHIPPING AGENCY COMMISSION', false],
  ['FRAIS TENUE DE COMPTE SEPT', true],
  ['TVA 18% SUR FRAIS', true],
  ['FRAIS DE TRANSIT', false],
  ['FRAIS DE TRANSFERT', true],
  ['CARD SATLINK GPS ANNUAL FEE', false],
  ['CARD ANNUAL RENEWAL FEE', true],
  ['EFT HANDLING DAR PORT', false],
  ['Ada ya kutoa fedha', true],
  ['Makato na tozo 15-20/10', true],
  ['TOZO YA BARABARA', false],
  ['Cash out to agent - ada ya takataka ofisini', false],
  ['TERMINAL HANDLING CHARGES', false],
  ['MOBILE BANKING TRF TO JUMA', false],
  ['CHEQUE 000517', false],
  ['SWIFT TO SCHOOL FEES', false],
  ['CHQ 000366 AUDIT FEE', false],
  ['VAT ON HANDLING FEE', true],
  ['CHEQUE LEGAL FEE', false],
])('knows whether the bank took the money of "%s" for itself', (narration, isCharge) => {
  // 12,500 is over the 6,000 below which "VAT" alone is enough, yet under the 60,000 where
  // isForService stops, so "SMS banking" passes without a word for a charge.
  expect(isChargeToPost(narration, 12_500)).toBe(isCharge);
});

it.each([
  ['CHQ 000371 SURVEYOR FEE', false],
  ['LOAN PROCESSING FEE', true],
  ['Mshahara HAWA KIMARO 770,000 chini ya makato', false],
  ['Makato ya mkopo', true],
  ['W/TAX ON INTEREST 10%', true],
  ['WITHHOLDING TAX MLIMA GODOWN RENT', false],
  ['GEPG SERVICE LEVY', false],
  ['BILL PMT MSIMBAZI HOUSE SERVICE CHARGE DEC', false],
  ['SERVICE CHARGE DEC 2026', true],
])('takes "%s" of a large sum for a charge only where it names a service of the bank', (narration, isCharge) => {
  // Here each longer word must be a known one: "MSIMBAZI" is not, so its line waits. Tax on
  // interest passes before that check.
  expect(isChargeToPost(narration, 720_000)).toBe(isCharge);
});
