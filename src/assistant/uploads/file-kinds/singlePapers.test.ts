/*
 * Checks which PDFs asSeen hands on as a photo and which stay PDFs. Each case puts a paper's text
 * into the shared pdfs map under one name, signs in an Accountant and compares the kind that comes
 * back with the expected one.
 */
import { accountWithRole } from '../../../../review-service/records/accounts';
import { issueToken } from '../../../../review-service/sessionTokens';
import { fastForward } from '../../../../test/fastForward';
import { pdfs } from '../../../../test/platform/pdfText';
import { startTalk } from '../../../../test/talk';
import { asSeen } from './singlePapers';

const ADVICE =
  'BENKI YA PWANI\nCREDIT ADVICE  30-DEC-2026\nAccount number  03481764389  USD\nBP 5244 LUBUMBASHI\nOur reference  ITT2612300418\nInstructed amount  USD  3,900.00\nLess: charges  USD  20.00\nNet amount credited  USD  3,880.00';
/**
 * Three amounts of 236,000.00 stand here, one of them negative, but only the last is to be paid,
 * so the paper still has to count as one payment.
 */
const BILL =
  'UPEPO NET\nBILL No. 26-12-20418\nBill date 28/12/2026\nPrevious bill (28/11/2026)  236,000.00\nPayment received 02/12/2026, thank you  -236,000.00\nPay this amount by 10/01/2027  TZS  236,000.00';
/**
 * Each line has its own truck, and the lines add up to the total: 771,250 + 555,300 = 1,326,550.
 */
const DELIVERIES =
  'NURU PETROLEUM\nINVOICE NP/T/2281\n29/12/2026  T 617 DAR  DIESEL 250 L  771,250\n29/12/2026  T 726 DLK  DIESEL 180 L  555,300\nTOTAL  1,326,550';
const FOR_STORE =
  'FUNDI SPARES\nDate  Item  Qty  Price  Total  For\n28/12/2026  Brake pads  2  145,000  290,000  Store\n30/12/2026  Fan belt  1  65,000  65,000  T 790 DAW\nTOTAL  355,000';
const REMITTANCE =
  'REMITTANCE ADVICE\nPayment date 29/12/2026\nHL-0347  17,680,000\nHL-0359  6,370,000\nTOTAL PAID  24,050,000';
/**
 * isSinglePaper refuses a text in which paymentsInBatch finds payments. Such a paper becomes an
 * image only through the check of names in asSeen, and only while fewer than two of the names are
 * suppliers.
 */
const SENT_TO_SEVERAL =
  'BULK PAYMENT RESULT 30/12/2026\n1  JUMA MWINYI  0160412764  218,200.00  PAID\n2  FRANK MAKAME  0160412765  250,200.00  PAID\nTotal paid  468,400.00';
const WALLET =
  'MINI STATEMENT  0700100122  EMMANUEL NYONI\n29-12-2026 to 30-12-2026\nTime  Transaction  In  Out  Balance\nBalance before  8,200.00\n29-12 07:40  Cash in AGENT 20177  1,200,000.00  1,208,200.00\n29-12 08:05  To 0700331055 JACKSON MBILINYI  290,000.00  918,200.00\n30-12 09:15  Merchant MPAKANI HARDWARE  45,000.00  873,200.00\nTotal  1,200,000.00  335,000.00  873,200.00';
/**
 * The day stands once above the table and the rows have only times, unlike WALLET, where each row
 * has a date.
 */
const WALLET_OF_ONE_DAY =
  'PWANI PESA  0700100107  HALIMA OMARI\n30 Dec 2026\nTime  Details  Amount  Fee  Balance\nOpening balance  1,540,000.00\n08:12  Sent to THOMAS KAPINGA  -20,000.00  600  1,519,400.00\n08:40  Sent to IBRAHIM URIO  -45,000.00  900  1,473,500.00\n09:05  Sent to ZAINABU FUNGO  -30,000.00  700  1,442,800.00\nTotal sent 95,000.00  Total fees 2,200.00  Balance 1,442,800.00';

// Timers stand still until a test moves them, so a promise that waits for one would never settle
// if it were awaited directly.
jest.useFakeTimers();

// The last column is the kind expected back; the file goes in as a PDF in each row.
test.each([
  ['what a bank tells of one transfer', ADVICE, 'image'],
  ['a bill that recalls the one before', BILL, 'image'],
  ['what one order has sent to several', SENT_TO_SEVERAL, 'image'],
  ['a bill for several trucks', DELIVERIES, 'pdf'],
  ['what was delivered on several days', FOR_STORE, 'pdf'],
  ['a payment of several invoices', REMITTANCE, 'pdf'],
  ['what came and went on a phone', WALLET, 'pdf'],
  ['what was sent from a phone on the day above it', WALLET_OF_ONE_DAY, 'pdf'],
])('a PDF with %s is read as what it is', async (_, text, kind) => {
  const { side } = startTalk('Accountant');
  const token = issueToken(accountWithRole(side.records.accounts, 'Accountant'), 'live', 'papers');
  // Must come before asSeen: a text that can't be read counts as '' there, and the file then stays
  // a PDF.
  pdfs.set('paper.pdf', text);
  expect((await fastForward(asSeen({ uri: 'paper.pdf', name: 'paper.pdf', kind: 'pdf' }, token))).kind).toBe(kind);
});
