/*
 * Checks that `withoutSameAgain` drops clauses that only repeat what the draft of a slip shows.
 * Each row gives a draft, a reply and what must be left of it: the reply itself if nothing
 * repeats, "ndio" if an agreeing reply is dropped whole, otherwise the remaining clauses or
 * nothing.
 */
import type { Open } from '@/assistant/money/talk/heldDrafts';
import { withoutSameAgain } from './asItIs';

/**
 * The fields decide which group of repeating words applies, so each draft has just enough to
 * select one. The amount matters too: 27,000 passes as tax because twice that is below 1,323,000.
 */
const DRAFTS = {
  'a payment of an invoice': { paymentDate: '2026-12-29', invoiceNumber: 'HL-0382', amount: 1_323_000 },
  'a withdrawal': { date: '2026-12-29', accountLabel: 'Petty cash Dar es Salaam', method: 'cash' },
  'a topup': { date: '2026-12-29', fromAccountId: '1', supplierLabel: 'Mkuki Energies Chalinze' },
};

test.each([
  ['a payment of an invoice', 'ndio ni malipo, imeingia leo. Ingiza iliyoingia bank tu', 'ndio'],
  ['a payment of an invoice', 'just what came in, the bank took the rest', ''],
  ['a payment of an invoice', 'ndio hela imeshaonekana benki', 'ndio'],
  ['a payment of an invoice', 'imeingia operations', 'imeingia operations'],
  ['a payment of an invoice', 'imeingia 3,900,000', 'imeingia 3,900,000'],
  ['a payment of an invoice', 'imeingia?', 'imeingia?'],
  ['a payment of an invoice', 'hiyo 27,000 ni kodi ya zuio, tarehe jana', 'tarehe jana'],
  ['a payment of an invoice', 'the VAT was 200k', ''],
  ['a payment of an invoice', 'weka 27,000 ya kodi', 'weka 27,000 ya kodi'],
  ['a payment of an invoice', 'ni moja tu hiyo, nakala mbili', ''],
  ['a payment of an invoice', "it's the same payment, two copies", ''],
  ['a payment of an invoice', 'ni moja ya mbili', 'ni moja ya mbili'],
  ['a withdrawal', 'sio ya gari yoyote, ni ofisi', ''],
  ['a withdrawal', 'ni ya gari T 103 DNG', 'ni ya gari T 103 DNG'],
  ['a topup', 'ni ya kuongeza salio letu kwao, sio deni', ''],
  ['a topup', 'it tops up our account with them', ''],
  ['a topup', 'ni ya kuongeza balance yao, sio ya gari', ''],
  ['a topup', 'sio ya Makambako', 'sio ya Makambako'],
  ['a topup', 'ni salio la Nuru', 'ni salio la Nuru'],
  ['a topup', 'ni deni', 'ni deni'],
] as const)('to %s from a slip, "%s" says "%s"', (draft, words, left) => {
  // A single paper lets "nakala mbili" pass as copies of one payment.
  const open = { draft: DRAFTS[draft], papers: { items: [{}] } } as unknown as Open<(typeof DRAFTS)[typeof draft]>;
  // Makes "leo" the date of the drafts; a clause naming another day would be kept.
  jest.useFakeTimers({ now: new Date('2026-12-29T15:00:00Z') });
  expect(withoutSameAgain(words, open)).toBe(left);
});
