/*
 * Feeds small customer papers, written as tab-separated sheets or as text aligned with spaces, to
 * the statement parser and checks what it says of payment on each invoice. What matters is the sum
 * paid, its day, the account it went to, what is left, and payments whose invoice isn't on the
 * list. The papers mix English, French and Swahili words, and several figures are chosen so that
 * only the arithmetic between columns or a total can settle the reading. One test passes the
 * parsed lines on to the statement's total. Each test builds its own text, so they share no state
 * and may run in any order.
 */
import { totalOfStatement } from './customerStatementLines';
import { parseCustomerInvoiceStatementText } from './customerStatementText';

// Each name completes the title of the test, and the expected object is about HC-0365 alone. A
// title that speaks of payment isn't enough: "To pay" below the list, a truck without an invoice
// on an undated list, or a balance before payments leaves `paid` undefined. With the shortage, 500
// + 700 = 1,200 but 1,160 was transferred; the 40 too much matches the line that names HC-0365, so
// 500 - 40 = 460. "Total invoices 1,200" must not count as what was sent, or the 500 would stand.
test.each([
  [
    'its own columns',
    'invoice\tdate\tamount_usd\tpaid_usd\tpaid_on\tto_bank\nHC-0365\t13/10/2026\t500\t500\t19/10/2026\tPwani USD\nHC-0366\t14/10/2026\t700\t0\t\t',
    { paid: 500, paidOn: '2026-10-19', paidInto: 'Pwani USD' },
  ],
  [
    'the ledger',
    'Date Doc Debit Credit Balance\n01/10/2026 Balance b/f 1,000,000\n03/10/2026 Invoice HC-0365 2,700,000 3,700,000\n09/10/2026 Invoice HC-0366 3,900,000 7,600,000\n19/10/2026 PAY SWIFT HC-0365 2,700,000 4,900,000',
    { paid: 2_700_000, paidOn: '2026-10-19' },
  ],
  [
    'the account that it was paid to',
    'Payment advice 19/10/2026\nInvoice   Paid to                      Cur   Amount\n' +
      'HC-0365   Benki ya Pwani 03481764389   USD      500\nHC-0366   Benki ya Pwani 03481764389   USD      700',
    { paid: 500, paidOn: '2026-10-19', paidInto: 'Benki ya Pwani 03481764389' },
  ],
  [
    'no plan',
    'Payment run\nInvoice\tDate\tUSD\nHC-0365\t13/10/2026\t500\nHC-0366\t14/10/2026\t700\nTo pay Fri 23 Oct\t\t1200',
    { paid: undefined },
  ],
  [
    'no list with a trip that has no invoice yet',
    'Remittance to HARBO\nInvoice\tDate\tTruck\tGross USD\tNet payable\nHC-0365\t13/10/2026\tT 810 DVD\t500\t490\n' +
      'HC-0366\t14/10/2026\tT 402 DAB\t700\t686\n(to be issued)\t15/10/2026\tT 619 DKW\t6800\t6664',
    { paid: undefined },
  ],
  [
    'no claim for a trip',
    'Type\tDate\tRef\tTruck\tUSD\nINV\t13/10/2026\tHC-0365\tT 810 DVD\t6800\nINV\t14/10/2026\tHC-0366\tT 402 DAB\t700\n' +
      'DN\t19/10/2026\tDN 17 broken tiles HC-0365\tT 810 DVD\t-350',
    { paid: undefined },
  ],
  [
    'no title above what is owed',
    'REMITTANCE RECONCILIATION\nDATE DOC AMOUNT\n13/10/26 HC-0365 500.00\n14/10/26 HC-0366 700.00\nBALANCE BEFORE PAYMENTS 1,200.00',
    { paid: undefined },
  ],
  [
    'what was sent, where a shortage on it was kept back',
    'Remittance\nInvoice\tDate\tUSD\nHC-0365\t13/10/2026\t500\nHC-0366\t14/10/2026\t700\nTotal invoices\t\t1200\n' +
      'Less shortage 2 bags, HC-0365\t\t-40\nAmount transferred\t\t1160',
    { paid: 460 },
  ],
  [
    'no line that its column calls approved, and not paid',
    'Payment run\nInvoice\tDate\tUSD\tValue date\tStatus\nHC-0365\t13/10/2026\t500\t04/11/2026\tAPPROVED\nHC-0366\t14/10/2026\t700\t19/10/2026\tPAID',
    { paid: undefined },
  ],
  [
    'the day of its run, which is no invoice',
    'Twiga Tiles\tAP run 52\nInv\tUSD\tBank ref\nHC-0365\t500\tAP52-1\nHC-0366\t700\tAP52-2\nRun date\t19/10/2026',
    { paid: 500, paidOn: '2026-10-19' },
  ],
  [
    'what it sends now, beside what it has sent earlier',
    'Payment run 19.10.2026\nInv\tTotal USD\tPaid earlier\tNow\nHC-0365\t4200\t1200\t3000\nHC-0366\t3900\t0\t3900\n\t\t1200\t6900',
    { paid: 3000, paidBefore: 1200, paidOn: '2026-10-19' },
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
  [
    'the day below "Date paid"',
    'Invoice\tAmount\tCur\tDate paid\nHC-0365\t2200000\tTZS\t19/10/2026\nHC-0366\t1500\tUSD\t',
    { paid: 2_200_000, paidOn: '2026-10-19' },
  ],
  [
    'a remark beside it',
    'Facture\tDate\tUSD\tObservation\nHC-0365\t13/10/2026\t500\tpayé le 19/10/2026 virement 41\nHC-0366\t14/10/2026\t700\tà payer en janvier',
    { paid: 500, paidOn: '2026-10-19' },
  ],
  [
    'the day and the amount below the same word',
    'Facture\tDevise\tMontant\tRéglé le\tMontant réglé\tSolde\nHC-0365\tUSD\t500\t19/10/2026\t350\t150\nHC-0366\tUSD\t700\t\t\t700',
    { paid: 350, paidOn: '2026-10-19' },
  ],
  [
    'what is left, whatever the rest is called',
    'Invoice\tTT date\tInvoiced USD\tTT\tShort\nHC-0365\t19/10/2026\t500\t350\t150\nHC-0366\t\t700\t0\t700',
    { paid: 350 },
  ],
  [
    'no day out of the bank charges',
    'Invoice\tUSD\tPaid\tBank charges\nHC-0365\t500\t480\t20\nHC-0366\t700\t0\t',
    { paid: 480, paidOn: undefined },
  ],
  [
    'a yes below "Paid?"',
    'Invoice\tPaid?\tUSD\tPaid on\nHC-0365\tY\t500\t19/10/2026\nHC-0366\tN\t700\t',
    { paid: 500, paidOn: '2026-10-19' },
  ],
  [
    'no column of what is overdue',
    'Invoice\tTotal due USD\tOverdue\tNot yet due\nHC-0365\t500\t0\t500\nHC-0366\t700\t700\t0',
    { paid: undefined },
  ],
  [
    'the half that its remark names',
    'Invoice\tUSD\tStatus\nHC-0365\t500\t50% paid 19/10/2026\nHC-0366\t700\tno POD',
    { paid: 250, paidOn: '2026-10-19' },
  ],
  [
    'the amount that its remark names',
    'Invoice\tUSD\tStatus\nHC-0365\t500\tpaid 250 on 19/10/2026\nHC-0366\t700\tapproved - pay January',
    { paid: 250, paidOn: '2026-10-19' },
  ],
  [
    'the means by which it was sent, and no cheque that is only ready',
    'Invoice\tUSD\tStatus\nHC-0365\t500\tTT 19/10/2026\nHC-0366\t700\tcheque ready 18/10/2026',
    { paid: 500, paidOn: '2026-10-19' },
  ],
  [
    'the remark beside an open amount of 0',
    'Invoice\tOpen USD\tComment\nHC-0365\t0\tPAID 19/10 - 3,900\nHC-0366\t700\t',
    { paid: 3900, paidOn: '2026-10-19' },
  ],
  [
    'its amount and its rest, with the day in a note below',
    'Facture   Date          Devise    Montant    Reste\nHC-0365   13/10/2026    USD         6,800        0\n' +
      'HC-0366   14/10/2026    USD         2,700    2,700\n\nPaiements du 19/10/2026:  USD 6 800  et  TZS 0',
    { paid: 6800, paidOn: '2026-10-19' },
  ],
  [
    'what it sends now, beside what it had sent before',
    'Your invoice\tGross USD\tPaid before\tPaid now USD\nHC-0365\t500\t200\t300\nHC-0366\t700\t0\t700',
    { paid: 300, paidBefore: 200 },
  ],
  ...['Tunalipa leo', 'Paying now', 'Payé ce jour', 'Amount today'].map((heading): [string, string, object] => [
    `"${heading}", beside what was paid before`,
    `Invoice\tUSD\tTumeshalipa\t${heading}\nHC-0365\t500\t200\t300\nHC-0366\t700\t0\tbado`,
    { paid: 300, paidBefore: 200 },
  ]),
])('what a customer has paid is told by %s', (_case, text, expected) => {
  const lines = parseCustomerInvoiceStatementText(text);
  // Both invoices have to come out in every case, paid or not, and nothing else: a trip still to
  // be invoiced, a debit note or the day of a run must not become a line.
  expect(lines.map(({ invoiceNumber }) => invoiceNumber)).toEqual(['HC-0365', 'HC-0366']);
  const { paid, paidBefore, paidOn, paidInto } = lines[0] ?? {};
  // The four fields are put into a new object because toMatchObject wants an expected key to be
  // present, even if its value is undefined. A line without `paid` would otherwise fail against `{
  // paid: undefined }`. Fields that a case leaves out aren't compared.
  expect({ paid, paidBefore, paidOn, paidInto }).toMatchObject(expected);
});

// The list has no title and no word of payment, so the heading alone has to tell that the second
// figure is a rest and not a sum paid.
test.each(['We owe', 'Balance', 'Still owing', 'Reste à payer', 'Imebaki'])(
  '"%s", beside the amount, is what is left',
  (heading) => {
    const list = `Invoice\tAmount USD\t${heading}\nHC-0365\t500\t250\nHC-0366\t700\t0`;
    // A rest of 0 has to come out as 0, since a missing `owedOnList` means that the list says
    // nothing of what is left.
    expect(parseCustomerInvoiceStatementText(list)).toMatchObject([
      { amountUsd: 500, owedOnList: 250 },
      { amountUsd: 700, owedOnList: 0 },
    ]);
  },
);

// In each row the Solde is Montant less Payé, as 4 600 - 4 600 = 0. A balance that runs on would
// go from 4 500 to 8 400 in the second row; read that way, the list would be taken for a ledger.
test('what is left of each invoice is no balance that runs on', () => {
  const list =
    'Devise : USD\nDate          Facture        Montant        Payé       Solde  Observation\n' +
    '26/11/2026    HL-0252       4 500,00        0,00    4 500,00\n03/12/2026    HL-0286       3 900,00        0,00    3 900,00\n' +
    '05/12/2026    HC-0295       3 900,00        0,00    3 900,00\n13/12/2026    HC-0325       4 600,00    4 600,00        0,00  virement du 28/12\n' +
    '15/12/2026    QT-0336       4 200,00        0,00    4 200,00\n20/12/2026    HL-0357       4 900,00    4 900,00        0,00  virement du 29/12';
  const paid = parseCustomerInvoiceStatementText(list).map((line) => line.paid);
  // A payment of 0,00 gives no `paid` at all rather than 0, because withPaid adds the payment
  // fields only to a sum above 0.
  expect(paid).toEqual([undefined, undefined, undefined, 4600, undefined, 4900]);
});

// HC-0338 is credited with 500 and then debited with the same 500, so its bill and its payment are
// both here. HL-0258 has a debit only.
test('a payment whose invoice stands on an earlier list has a line of its own', () => {
  const ledger =
    'DATE\tJNL\tINVOICE\tDEBIT USD\tCREDIT USD\n06/10/2026\tPJ\tHC-0338\t\t500\n' +
    '13/10/2026\tBP\tHC-0338\t500\t\n15/10/2026\tBP\tHL-0258\t4600\t';
  // The day is part of the answer: HC-0338 stands on two rows, and only that of 6 October is its
  // bill.
  const isBilled = (number: string, day: string) => number === 'HC-0338' && day === '2026-10-06';
  // The parser takes one function that tells own numbers from others; the knowledge of what was
  // billed travels on it as a property.
  const isOwn = Object.assign((number: string) => /^H[CL]-/.test(number), { isBilled });
  // A payment on a listed invoice is told on that line, while one without its bill stands under
  // `payments`, the shape that paymentsAlone builds. This keeps 4,600 from passing for the amount
  // of an invoice.
  expect(parseCustomerInvoiceStatementText(ledger, isOwn)).toMatchObject([
    { invoiceNumber: 'HC-0338', paid: 500, paidOn: '2026-10-13' },
    { invoiceNumber: 'HL-0258', payments: [{ paid: 4600, paidOn: '2026-10-15' }] },
  ]);
});

// Two payments against one invoice: whoever takes the more frequent side for the bills gets it
// backwards. The balance settles it: 14,200 + 3,900 = 18,100, then - 4,900 = 13,200 and - 500 =
// 12,700. The two layouts also put the sides in opposite order, so the position of a column proves
// nothing.
test.each([
  [
    'as a table, whose last row has what both sides come to',
    `DATE\tTYPE\tDOCUMENT\tOUR PAYMENT TO\tINVOICE USD\tPAYMENT USD\tBALANCE WE OWE
01/12/2026\tOpening\t\t\t\t\t14200
15/12/2026\tInvoice\tHC-0333\t\t3900\t\t18100
18/12/2026\tPayment\tHC-0213\t03481764389\t\t4900\t13200
19/12/2026\tPayment\tHC-0206\t03481764389\t\t500\t12700
\tClosing\t\t\t3900\t5400\t12700`,
  ],
  [
    'as text',
    `Currency: USD
Date        Details                  Paid       Invoiced    We owe
            Balance brought forward                         14,200.00
15/12/2026  Your invoice HC-0333                3,900.00    18,100.00
18/12/2026  Payment TT - HC-0213     4,900.00               13,200.00
19/12/2026  Payment TT - HC-0206     500.00                 12,700.00`,
  ],
])(
  'a customer that has paid more often than it was billed has paid, and was billed, no other way round: %s',
  (_, ledger) => {
    expect(parseCustomerInvoiceStatementText(ledger, (number) => /^HC-/.test(number))).toMatchObject([
      { invoiceNumber: 'HC-0333', amountUsd: 3900 },
      { invoiceNumber: 'HC-0213', payments: [{ paid: 4900, paidOn: '2026-12-18' }] },
      { invoiceNumber: 'HC-0206', payments: [{ paid: 500, paidOn: '2026-12-19' }] },
    ]);
  },
);

// The first two come to 500 + 4,600 = 5,100, but the total says 4,950. HC-0364 stands below the
// next run and counts for neither.
test('what a payment advice puts off is not paid, and what it says was paid in all proves the others', () => {
  const advice = 'Payment advice 19 October 2026\nInvoice\tUSD\nHC-0338\t500\nHL-0258\t4600\nTotal\t4950';
  const lines = parseCustomerInvoiceStatementText(`${advice}\nNext run 15/01/2027:\t\nHC-0364\t1700`);
  expect(lines.map(({ paid }) => paid)).toEqual([500, 4600, undefined]);
  // The difference, 5,100 - 4,950 = 150, is hung on the first line by heldAgainstTotal. No line
  // below names an invoice for it, so both payments keep their full sums.
  expect(lines[0]?.paidTooMuch).toBe(150);
});

// Two ways to the same result: a total that the lines above it already reach, or a heading whose
// own words put off what follows.
test.each([
  ['comes to what was sent', 'Kept for the new year', 'Total'],
  ['stands above what its heading denies', 'Non échues', ''],
  ['stands above what is paid in another month', 'Paiement en janvier', ''],
])('of an advice, what %s was paid, and nothing below it', (_case, heading, total) => {
  // The third value only switches this row on; the text that is printed is fixed.
  const sent = total && '\nTotal vire                     2.700,00';
  const list = `Avis de paiement 19/10/2026\nFacture     Date          Montant USD\nHC-0365     13/10/2026       500,00`;
  const advice = `${list}\nHC-0366     14/10/2026     2.200,00${sent}\n${heading}\nHL-0258     15/10/2026     4.600,00`;
  // With the total row, 500 + 2,200 = 2,700 is reached before HL-0258, so withoutOthersBelow takes
  // the payment off that line, though its heading has no word of refusal.
  expect(parseCustomerInvoiceStatementText(advice).map(({ paid }) => paid)).toEqual([500, 2200, undefined]);
});

// The tax is 2% of the balance due: 3,900,000 - 78,000 = 3,822,000. `amount` must keep the full
// sum of the invoice and `paid` the net one.
test('of an invoice, the customer keeps back tax, and pays the rest', () => {
  const schedule =
    'PAYMENT SCHEDULE 19 OCT 2026   PAYEE: HARBO   A/C 06619236980   TZS\n' +
    'Invoice        Balance due          WHT 2%             Net paid\nHC-0365        3,900,000            78,000             3,822,000\n' +
    'HC-0366        1,350,000            27,000             1,323,000\nTotal          5,250,000            105,000            5,145,000\n' +
    'To be paid in January (USD): HL-0258   6,800.00';
  // Shillings go into `amount` and dollars into `amountUsd`, so the invoice in dollars below the
  // total must not take on the currency of the title.
  expect(parseCustomerInvoiceStatementText(schedule)).toMatchObject([
    { amount: 3_900_000, paid: 3_822_000 },
    { amount: 1_350_000, paid: 1_323_000 },
    { amountUsd: 6800 },
  ]);
});

// No heading says which column was paid. The total does: 1,700 + 3,900 = 5,600, whereas the
// invoices come to 7,850.
test.each([
  ['in a column that nobody heads', 'Ref\tClaim USD\tValue USD\tTo bank USD', [0, 1, 2, 3]],
  ['in front of the invoices', 'Net USD\tMakato\tJumla USD\tDoc', [3, 1, 2, 0]],
])('the total of an advice tells what was sent, %s', (_case, headings, order) => {
  // The cells are written once, with the net sum last, and `order` says which of them goes to each
  // place. The second case thus has the net sum in front and the number at the end, also in the
  // row of the total.
  const lines = [
    ['HC-0365', '', '1,700', '1,700'],
    ['HC-0366', '-300', '4,200', '3,900'],
    ['HL-0258', 'on hold', '1,950', '0'],
    ['TOTAL PAID', '', '', '5,600'],
  ].map((cells) => order.map((at) => cells[at]).join('\t'));
  const list = ['Payment advice 19 October 2026', headings, ...lines].join('\n');
  const read = parseCustomerInvoiceStatementText(list);
  expect(read.map(({ amountUsd, paid }) => [amountUsd, paid])).toEqual([
    [1700, 1700],
    [4200, 3900],
    [1950, undefined],
  ]);
});

// The figures explain each other: 4,900 = 2,450 + 2,450, and 3,900,000 = 3,900,000 + 0. The day of
// printing is no day of payment.
test('a table without any usual heading is read by its figures, and its last payment tells the day', () => {
  const list = [
    'Creditor account: HARBO                                   Printed 19-Oct-2026',
    'Doc date       Document    Ccy       Charge      Settled         Open',
    '17-Sep-2026    HC-0365     USD        4,900        2,450        2,450',
    '11-Oct-2026    HC-0366     TZS    3,900,000    3,900,000            0',
    'Last payment: 18-Oct-2026  TZS 1,950,000  balance of HC-0366  to a/c 06619236980',
  ];
  // The note below names HC-0366, and a named number goes before any figure, so its day holds
  // although 1,950,000 is only a part of the 3,900,000 settled.
  expect(parseCustomerInvoiceStatementText(list.join('\n'))).toMatchObject([
    { amountUsd: 4900, paid: 2450, owedOnList: 2450 },
    { amount: 3_900_000, paid: 3_900_000, owedOnList: 0, paidOn: '2026-10-18' },
  ]);
});

// The amounts come to 1,200 and the payments to 500 + 200 = 700. The total agrees with the
// payments, which is proof enough that the lines were read in full.
test('a total below what was paid proves the list, too', () => {
  const list = 'Invoice\tAmount USD\tPaid now\nHC-0365\t500\t500\nHC-0366\t700\t200\nTotal USD\t\t700';
  expect(totalOfStatement(parseCustomerInvoiceStatementText(list))).toMatchObject({ isProven: true, read: 700 });
});

// Among the rows above an invoice, the nearest one with a long number counts, leaving out other
// invoices and sums. The first two therefore share account A, and the third has B.
test('each part of a voucher was paid into the account above it', () => {
  const lines = parseCustomerInvoiceStatementText(
    'PAYMENT VOUCHER PV/12/118   30 December 2026\nA. HARBO LOGISTICS - Benki ya Pwani 03481764389\n# Invoice USD\n' +
      '1 HL-0267 1,850.00\n2 HC-0278 2,600.00\nSubtotal A 4,450.00\nB. QIM TRANSPORT - Kilimo Savings Bank 03258792527\n' +
      '# Invoice USD\n1 QT-0369 3,900.00\nSubtotal B 3,900.00\nGRAND TOTAL 8,350.00',
  );
  // `paidInto` may hold the whole heading, so only its run of digits is compared.
  expect(lines.map(({ paidInto = '' }) => /\d{8,}/.exec(paidInto)?.[0])).toEqual([
    '03481764389',
    '03481764389',
    '03258792527',
  ]);
});

test('so was each part of an advice whose headings come again below the next account', () => {
  // Every part repeats the headings and ends in its own sub-total, so neither may end the list or
  // pass for an invoice.
  const part = (account: string, number: string, amount: number) =>
    `USD account ${account}\nInvoice\tDate\tRoute\tUSD\n${number}\t13/10/2026\tMwanza\t${amount}\n\t\tSub-total\t${amount}`;
  const advice = [
    'Payment advice\t19/10/2026',
    part('03481764389', 'HC-0365', 500),
    part('03258792527', 'QT-0366', 700),
  ];
  const lines = parseCustomerInvoiceStatementText(advice.join('\n'));
  // The day stands once, at the top, and holds for both parts, while the account changes with each
  // part.
  expect(lines.map(({ paid, paidOn, paidInto }) => [paid, paidOn, paidInto])).toEqual([
    [500, '2026-10-19', expect.stringContaining('03481764389')],
    [700, '2026-10-19', expect.stringContaining('03258792527')],
  ]);
});

// The day of a transfer goes before that of the paper: the first two were paid on 28 December,
// though the advice is dated the 30th. The sums agree, as 5,400 + 250 = 5,650.
test('what stands above some invoices tells the day of the transfer that has paid them, and what is not yet due is unpaid', () => {
  const paper = [
    'REMITTANCE ADVICE                     Date: 30/12/2026',
    'Invoice   Inv. date    Details       Invoice USD   Paid USD',
    'TT 28/12/2026  Ref 5518',
    'HC-0365   17/11/2026   Mwanza             500.00     500.00',
    'HC-0366   18/11/2026   Ndola            4,900.00   4,900.00',
    '                       Sub-total                   5,400.00',
    'TT 30/12/2026  Ref 5524',
    'HC-0367   23/12/2026   Mbeya, half        500.00     250.00',
    'TOTAL PAID                                         5,650.00',
    'Not yet due:',
    'HC-0368   20/11/2026   Kigali           4,900.00       0.00',
  ].join('\n');
  const lines = parseCustomerInvoiceStatementText(paper, (number) => number.startsWith('HC-'));
  // HC-0368 also stands below the second transfer, but with 0.00 paid it gets neither a sum nor a
  // day.
  expect(lines.map(({ invoiceNumber, paid, paidOn }) => [invoiceNumber, paid, paidOn])).toEqual([
    ['HC-0365', 500, '2026-12-28'],
    ['HC-0366', 4900, '2026-12-28'],
    ['HC-0367', 250, '2026-12-30'],
    ['HC-0368', undefined, undefined],
  ]);
});
