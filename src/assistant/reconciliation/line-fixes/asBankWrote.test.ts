/*
 * Checks that going back to the invoice in the bank's text cancels the payment begun for another.
 */
import { emptyAssistantSession } from '@/assistant/turn/session';
import { asBankWrote } from './asBankWrote';

const session = {
  ...emptyAssistantSession(),
  bankReconDraft: {
    accountId: 'a',
    uploadedLines: [{ id: '1', narration: 'BAOBAB QT-0196' }],
    findings: [],
    inHand: '1',
  },
  invoicePaymentDraft: { invoiceNumber: 'QT-0195' },
};

// The last two stay unchanged: one names the invoice already being paid, the other only asks.
test.each([
  ['3900 ni sahihi, basi acha iwe QT-0196 kama ilivyo', 'ghairi'],
  ['no wait, leave it as QT-0196', 'ghairi'],
  ['acha iwe QT-0195', 'acha iwe QT-0195'],
  ['QT-0196 imelipwa lini?', 'QT-0196 imelipwa lini?'],
])('"%s", while its line pays QT-0195, is heard as "%s"', (words, heard) => {
  expect(asBankWrote(words, session)).toBe(heard);
});
