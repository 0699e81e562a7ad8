/*
 * Runs whole pasted statements through parseCustomerInvoiceStatementText and checks which payment
 * ends up on each invoice. The table varies where a payment is told: in a column, a ledger entry,
 * a status, a title or a note below the list. A separate test covers a ledger that pays an invoice
 * it doesn't list.
 */
import { parseCustomerInvoiceStatementText } from './customerStatementText';

// Each case holds a name, the pasted text and what its first invoice must show. Tabs part the
// cells in some texts, runs of spaces or single spaces in others.
test.each([
  [
    'its own columns',
    'invoice\tdate\tamount_usd\tpaid_usd\tpaid_on\tto_bank\nHC-0365\t13/10/2026\t500\t500\t19/10/2026\tPwani USD\nHC-0366\t14/10/2026\t700\t0\t\t',
    { paid: 500, paidOn: '2026-10-19', paidInto: 'Pwani USD' },
  ],
  [
    'the ledger',
    'Date Doc Debit Credit Balance\n01/10/2026 Balance b/f 1,000,000\n03/10/2026 Invoice HC-0365 2,700,000 3,700,000\n09/10/2026 Invoice HC-0366 3,900,000 7,600,000\n19/10/2026 Payment HC-0365 2,700,000 4,900,000',
    { paid: 2_700_000, paidOn: '2026-10-19' },
  ],
  [
    'no plan',
    'Payment run\nInvoice\tDate\tUSD\nHC-0365\t13/10/2026\t500\nHC-0366\t14/10/2026\t700\nTo pay Fri 23 Oct\t\t1200',
    { paid: undefined },
  ],
  [
    'what stands below its heading on paper',
    'Remittance advice 19 October 2026\nInvoice   Dated        USD   Settled USD\nHC-0365   13/10/2026   500           250\nHC-0366   14/10/2026   700',
    { paid: 250, paidOn: '2026-10-19' },
  ],
  [
    'its own ledger in French, with its last balance below',
    'Date\tLibelle\tDebit\tCredit\tSolde USD\n' +
      '03/10/2026\tFacture HC-0365\t\t500\t500\n09/10/2026\tFacture HC-0366\t\t700\t1200\n' +
      '12/10/2026\tPaiement HC-0366\t300\t\t900\n19/10/2026\tPaiement HC-0365\t250\t\t650\nSolde 650.00',
    { paid: 250, paidOn: '2026-10-19' },
  ],
  [
    'the state of each in a payment run',
    'Payment run 42\nDoc       Plate     USD   Cleared   Clearing date   Status\n' +
      'HC-0365   T105DYL   500   500       19.10.2026      Paid\nHC-0366   T919DBP   700                             Open',
    { paid: 500, paidOn: '2026-10-19' },
  ],
  [
    'whatever its own people call it',
    'No\tInv\tUSD\tTumelipa\tLini\n1\tHC-0365\t500\t500\t19/10/2026\n2\tHC-0366\t700\t\t',
    { paid: 500, paidOn: '2026-10-19' },
  ],
  [
    'a note below the list',
    'Inv No\tAmount USD\tPaid USD\nHC-0365\t500\t500\nHC-0366\t700\t0\nPayment of HC-0365 sent 19-10-2026 to your account',
    { paid: 500, paidOn: '2026-10-19' },
  ],
  [
    'its remittance advice, beside its own order numbers',
    'REMITTANCE ADVICE No. 2291   Date: 19 October 2026\nYour invoice   Our PO    Amount TZS\n' +
      'HC-0365        PO-7712    3,900,000\nHC-0366        PO-7690    2,200,000',
    { paid: 3_900_000, paidOn: '2026-10-19' },
  ],
])('what a customer has paid is told by %s', (_case, text, expected) => {
  const lines = parseCustomerInvoiceStatementText(text);
  expect(lines.map(({ invoiceNumber }) => invoiceNumber)).toEqual(['HC-0365', 'HC-0366']);
  // Only HC-0365 is checked for its payment. Picking the three fields gives `paid` a key even when
  // it is undefined, so the case that expects `paid: undefined` has something to match.
  const { paid, paidOn, paidInto } = lines[0] ?? {};
  expect({ paid, paidOn, paidInto }).toMatchObject(expected);
});

test('a payment whose invoice stands on an earlier list has a line of its own', () => {
  // HC-0338 is credited as an invoice and later debited as paid; HL-0258 has a debit of 4600 and
  // no invoice entry.
  const ledger =
    'DATE\tJNL\tINVOICE\tDEBIT USD\tCREDIT USD\n06/10/2026\tPJ\tHC-0338\t\t500\n' +
    '13/10/2026\tBP\tHC-0338\t500\t\n15/10/2026\tBP\tHL-0258\t4600\t';
  const lines = parseCustomerInvoiceStatementText(ledger, (number) => /^H[CL]-/.test(number));
  // The payment of a listed invoice is put on its line as `paid`. HL-0258 has no such line, so its
  // 4600 stands under `payments` instead.
  expect(lines).toMatchObject([
    { invoiceNumber: 'HC-0338', paid: 500, paidOn: '2026-10-13' },
    { invoiceNumber: 'HL-0258', payments: [{ paid: 4600, paidOn: '2026-10-15' }] },
  ]);
});
