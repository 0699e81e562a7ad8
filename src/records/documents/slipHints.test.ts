import { dollarsWithWorth } from '@/records/documents/amounts/exchangedMoney';
import {
  formatSlipHintsSummary,
  inferSlipActionFromHints,
  parseSlipHintsFromText,
  type SlipHints,
  slipMetadataConfidence,
} from './slipHints';

beforeAll(() => {
  jest.useFakeTimers({ now: Date.parse('2026-10-20T09:00:00Z') });
});

const DEPOSIT = `NMB BANK PLC
CASH DEPOSIT SLIP
Date: 04/03/2026
Account No: 2011 0045 678 Branch
Account Name: QIM LOGISTICS
Amount: TZS 500,000
Charges: TZS 2,000
Ref No: 0123-4567-89
Paid by: JUMA ALLY
Narration: Diesel Morogoro`;

it('reads a whole slip', () => {
  const hints = parseSlipHintsFromText(DEPOSIT);
  expect(hints).toEqual({
    amount: 500_000,
    date: '2026-03-04',
    reference: '0123456789',
    printedReference: '0123-4567-89',
    narration: 'Diesel Morogoro',
    sourceKind: 'bank',
    sourceLabel: 'NMB',
    rawText: DEPOSIT,
    transactionKind: 'deposit',
    slipTitle: 'CASH DEPOSIT SLIP',
    bankName: 'NMB',
    accountNumber: '20110045678',
    accountName: 'QIM LOGISTICS',
    branchName: undefined,
    currency: 'TZS',
    payer: 'JUMA ALLY',
    charges: 2000,
    bankQuery: 'NMB 20110045678',
  });
  expect(inferSlipActionFromHints(hints)).toBe('supplier_topup');
  expect(slipMetadataConfidence(hints)).toBe('high');
  expect(formatSlipHintsSummary(hints)).toContain('• Kiasi: **TZS 500,000**\n• Tozo/gharama: TZS 2,000');
});

it.each<[string, SlipHints]>([
  // Neither a meter's reading, nor what a sentence threatens with, nor the VAT of goods casts doubt on what was paid.
  [
    'MKUKI ENERGIES\nReceipt 4471\nMeter start Meter end Litres Price TZS\nDiesel 774,102 774,662 560 3,134 1,755,040',
    { amount: 1_755_040 },
  ],
  ['TRUCK PARK\nTicket 5881\nTZS 10,000\nPaid cash\nWithout this ticket you pay TZS 50,000.', { amount: 10_000 }],
  [
    'PREMIUM RECEIPT 7741\nReceived by bank transfer\nPremium 980,000\nVAT 18% 176,400\nStamp duty 2,000\nTotal received TZS 1,158,400',
    { amount: 1_158_400 },
  ],
  ['CAR WASH\nTicket 771\nT 928 DVC + trela\nTZS 25,000', { amount: 25_000, truckPlate: 'T928DVC' }],
  // A fee is never the amount, also where photos shift the labels or break the amount.
  [
    'FUNDS TRANSFER\nTO: MKUKI ENERGIES\n3,000,000.00\nAMOUNT TZS 4,000.00\nFEE\nAPPROVED',
    { amount: 3_000_000, isAmountGuessed: true, charges: 4000 },
  ],
  // Once it is paid, a bill keeps its number.
  [
    'ESCORT SERVICES INVOICE\nMwanjelwa, Mbeya UES/26/0744\n28 September 2026\nTOTAL DUE TZS 708,000\nIMELIPWA',
    { amount: 708_000, date: '2026-09-28', reference: 'UES260744' },
  ],
  // Something covers what was sent.
  [
    'Money sent\nTo\nMKUKI ENERGIES CHALINZE\nFrom Fuel float ...1411\nFee TZS 2,360.00',
    { amountNeedsReview: true, charges: 2360 },
  ],
  ['HALMASHAURI YA MJI\nRISITI 44102\nMaegesho, usiku mmoja\nAda TZS 10,000', { amount: 10_000 }],
  // What was given back was never part of a price, and an account has no sum.
  ['TOLL PLAZA\nTOLL FEE K 200.00\nCash K 500.00\nChange K 300.00', { amount: 200, currency: 'ZMW' }],
  [
    'CREDIT ADVICE\nAccount credited 103258792527 (USD)\nInstructed amount USD 4,200.00\nCharges USD 25.00\nNet amount credited USD 4,175.00\nIndicative rate 1 USD = 2,600.00 TZS',
    { amount: 4175, currency: 'USD', charges: 25 },
  ],
  // What dollars became is shillings, whether or not a rate stands there.
  [
    'ANKARA YA MALIPO\nTOTAL DUE 210.00 546,000.00\nExchange rate: 1 USD = 2,600.00 TZS',
    { amount: 546_000, currency: 'TZS' },
  ],
  ['WEIGHING REPORT\nOVERLOAD FEE USD 20.80\nnimelipa 55,000', { amount: 55_000, currency: 'TZS' }],
  // Words that go on somewhere bear out a figure that can hardly be read, and so does what is left.
  ['CHEQUE\nThe sum of shillings Two hundred and two thousand jive 202,500/=\uFEFF\nhundred onl', { amount: 202_500 }],
  ['RECEIPT\nPéage USD 250.00\nAgency 60.00\nTOTAL 310.00\nPAID 200.00\nBALANCE 10.00', { amount: 200 }],
  // A digit that nobody can read is part of no amount, and what is written out may end under a stamp.
  ['CASH SALE\n4 wheel studs\nTOTAL 2\uFFFD5,000/=', { amountNeedsReview: true }],
  ['RECEIPT\nAmount in words Two million\nAmount TZS', { amountsFound: [2_000_000] }],
  // Whose money it is stays open where a form leaves several, or a paper from abroad names none.
  ['OFFICIAL RECEIPT\nRoad toll\n65,000 TZS | RWF / USD Cashier', { amount: 65_000, isCurrencyOpen: true }],
  ['AUTO ELECTRICAL\nKanengo, Lilongwe\nCASH SALE\nLabour\nTOTAL 130,000', { amount: 130_000, isCurrencyOpen: true }],
  ['NURU PETROLEUM\nPampu kabla / baada 381,204.6 / 381,654.6\nDiesel 1,350,000', { amount: 1_350_000 }],
  [
    'IRINGA GARAGE\nUfundi wa malori, trela\nIpogolo\nCASH SALE 0736\nHarbo - T 105 DYL\nTOTAL 150,000',
    { amount: 150_000, truckPlate: 'T105DYL' },
  ],
  // A payee may be called like a fee, and the cash beside an exchange is what was paid.
  [
    'Road Toll Charges - K1,200.00\nSuccessful\nTransaction fee K5.00\nBalance after transaction K88.20',
    { amount: 1200, currency: 'ZMW' },
  ],
  [
    'SEND MONEY\nAmount to receiver USD 400.00\nTransfer fee USD 12.00\nTotal USD 412.00\nRate 2,600.00\nCash collected TZS 1,071,200.00',
    { amount: 1_071_200, currency: 'TZS' },
  ],
  // Written by hand: a total that its lines prove is no price, and "Tsh" and "/=" hold one amount.
  [
    'CASH SALE\n2 pancha 15,000 30,000\nkubadili 10,000\nvalvu 5,000\nTOTAL SHS. 45,000/=\uFEFF',
    { amount: 45_000, currency: 'TZS' },
  ],
  ['RISITI\nMaegesho\nShs 8 500/=', { amount: 8500 }],
  ['GENERAL RECEIPT\nthree hundred and fifty kwacha 00 ngwee\nK 350,00', { amount: 350, currency: 'ZMW' }],
  // Neither a speck before the balance, nor what stands in brackets, nor a sum with the fee may have been paid as well.
  ['Malipo yamekamilika\nTSh 850,000\nAda TSh 4,500\nSalio 4 TSh 96,240', { amount: 850_000, charges: 4500 }],
  ['Transfer successful\nTZS 5,000,000\nCharge TZS 8,000\nKilimo Mobile 4.2', { amount: 5_000_000, charges: 8000 }],
  [
    'Malipo yamekamilika\nUmelipa TSh 185,000\nAda TSh 2,800\nJumla iliyokatwa TSh 187,800',
    { amount: 185_000, charges: 2800 },
  ],
  [
    'FUNDS TRANSFER\nAmount TZS 5,250,000\nHL-0376 3,900,000\nHC-0344 (balance) 1,350,000\nTotal 5,250,000',
    { amount: 5_250_000 },
  ],
  [
    'Transfer successful\nUSD 1,500.00\nFrom 034*++4389 (USD)\nFee USD 35.00\nTotal debited USD 1,535.00',
    { amount: 1500, currency: 'USD', charges: 35 },
  ],
  ['PEAGE\nMONTANT 300,00 USD\nTAUX 2 280 CDF\nEQUIV. 684 000 CDF', { amount: 300, currency: 'USD' }],
  ['QUITTANCE 118\nMONTANT 75,00 USD\nsoit en CDF 213 750,00\nTaux 1 USD = 2 850 CDF', { amount: 75, currency: 'USD' }],
  ['QUITTANCE 771\nTransit 1 100,00\nScelles 150,00\nTOTAL PAYE (USD) 1 250,00', { amount: 1250, currency: 'USD' }],
  [
    'RECEIPT 33\nThe sum of US dollars: Three hundred and fifty only\nusb 350.00\nPAID - K 1]',
    { amount: 350, currency: 'USD' },
  ],
  [
    'QUITTANCE 118\nTaxe USD 260,00\nFrais USD 125,00\nTOTAL USD 385,00\nContre-valeur (taux 2 850) 1097 250 FC',
    { amount: 385 },
  ],
  // An amount that has lost its beginning lies between two balances.
  [
    'TZS 18,000,000 imetolewa. Salio TZS 120,912,500.00\nTZS ,200,000.00 imewekwa. Salio TZS 123,112,500.00',
    { amountsFound: [2_200_000, 18_000_000] },
  ],
  // A thumb on the start of both lines: words without their label may say only the end, unless they say more than the figure.
  ['PAY-IN SLIP\nKiasi 00,000/=\nJ laki tisa tu', { amountNeedsReview: true }],
  ['PAY-IN SLIP\nKiasi 00,000/=\nKwa maneno laki tisa tu', { amount: 900_000 }],
  ['PAY-IN SLIP\nKiasi ,900,000/=\nmilioni tatu na laki tisa tu', { amount: 3_900_000 }],
  ['Umelipa TZS 80,000 kwa MIZANI\nTozo TZS 450\nVAT TZS 81\nJumla TZS 80,531', { amount: 80_000, charges: 531 }],
  // Whatever a sum is called, it is one.
  ['Front tyre 340,000\nBack tyre 200,000\nBei yote 540,000', { amount: 540_000 }],
  [
    'Umetuma pesa\nKiasi TZS 600,000\nAda TZS 5,000\nTozo TZS 1,200\nJumla ya makato TZS 606,200',
    { amount: 600_000, charges: 6200 },
  ],
  [
    'Malipo yamefanikiwa\nUmelipa TSh 250,000\nHuduma TSh 3,500\nImetoka TSh 253,500',
    { amount: 250_000, charges: 3500 },
  ],
  // Nothing says which of the three was paid.
  ['Bei ya kazi 650,000\nKatoa 300,000\nBado 350,000', { amountsFound: [650_000, 300_000, 350_000] }],
  // A ticket says how long its only amount is for.
  ['Maegesho ya malori\nTSh 20,000/=\nKwa usiku mmoja\nGari: T 748 DUG', { amount: 20_000 }],
  // A dim photo has lost what the fee is called.
  [
    'Umetuma pesa\nTZS 120,000\nKwenda AGNES MFINANGA\nTZS 1,800\nTozo TZS 490\nSalio TZS 96,205',
    { amount: 120_000, beneficiary: 'AGNES MFINANGA' },
  ],
  // Below its headings, a table says which of two sums was paid.
  [
    'Item Due Paid\n1 Tuition 1,600,000 1,100,000\n2 Transport 250,000 250,000\nTOTAL 1,850,000 1,350,000',
    { amount: 1_350_000 },
  ],
  [
    'Confirmed. You have paid TSH 300,000 to ULINZI ESCORT. Txn ID 2612 8844\n1093. Fee TSH 2,000.',
    { amount: 300_000, reference: '261288441093' },
  ],
  // An office for roads takes its own fee, and sends nobody money.
  ['WAKALA WA BARABARA TANZANIA\nOverload fee TZS 86,500 00\nBalance due 0.00', { amount: 86_500 }],
  ['Road toll (152 USD, paid for you) 395,200\nEntry form 45,000\nTotal due 440,200', { amount: 440_200 }],
  ['KUTUMA PESA\nKiasi Tsh 175, ee\nAda Tsh 2,600\nJumla Tsh 177,600', { amount: 175_000, charges: 2600 }],
  // A telephone with large letters breaks its words anywhere.
  [
    'muamala 5518840276. U\nmetuma kikamilifu TS\nH 325,000 kwa HAMI\nSI. Ada TSH 4,150. Sal\nio jipya TSH 1,208,47\n5.19/10/2026 07:21',
    { amount: 325_000, charges: 4150, date: '2026-10-19', reference: '5518840276' },
  ],
  [
    'Umelipa leo Tsh46\n5,000.00 kwenda |\nRINGAROADSIDE\nGARAGE LipaNa\nmba 71880214. K\numbukumbu no. 2\n612291429330711\n8. Ada Tsh3,500.0\n0. 19/10/20\n26 14:29:33',
    {
      amount: 465_000,
      charges: 3500,
      date: '2026-10-19',
      reference: '26122914293307118',
      beneficiary: 'IRINGAROADSIDE GARAGE',
    },
  ],
  [
    'CASH WITHDRAWAL\nBranch Date Teller Txn ref\nTUNDUMA 19/10/2026 TO04/L. SINKALA CW26363-00871\nAmount TZS 3,000,000',
    { amount: 3_000_000, date: '2026-10-19', reference: 'CW2636300871' },
  ],
  // What proves itself on both sides was sent, or has reached the account.
  [
    'TRANSFER - OTHER BANK\nAMOUNT TZS 2,000,000.00\nCOMM + VAT TZS 5,900.00\nTOTAL TZS 2,005,900.00',
    { amount: 2_000_000, charges: 5900 },
  ],
  [
    'INWARD REMITTANCE CREDIT ADVICE\nInstructed amount USD 4,900.00\nSender USD 20.00\ncharges\nAMOUNT CREDITED USD 4,880.00',
    { amount: 4880, charges: 20 },
  ],
  [
    'REMITTANCE ADVICE\nRemittance amount USD 4,600.00\nCharges (SHA) USD 15.00\nNet amount USD 4,585.00\ncredited',
    { amount: 4585, charges: 15 },
  ],
  ['Umefanikiwa kulipa\nKiasi\n0.00\nAdaya TSh 4,500\nmuamala .00', { amountNeedsReview: true, charges: 4500 }],
  // However long a line of smudged letters is
  [`TAX INVOICE ${'mssass'.repeat(12)} |RG/2026/1187\nTOTAL 389,400`, { amount: 389_400 }],
  // "$11" is the grain of the table.
  ['TOTAL INCL OF TAX: 188,000.00\n$11 Hi\nCASH 200,000.00\nCHANGE 12,000.00', { amount: 188_000 }],
  [
    'Kiasi TZS 6,400,000/=\nKwa maneno Milioni sita na [aki nne tu\nDR TZS 6,400,000.00 CHG 5,900.00',
    { amount: 6_400_000 },
  ],
  // Labels and values in two columns
  [
    'Terminal ID\nAmount\nRef No\n12345678\nAPPROVED\nTZS 500,000\n987654321',
    { amount: 500_000, reference: '987654321' },
  ],
  ['Terminal ID\nAmount\nRef No\n12345678\nTZS 500,000\nDate: 2026-03-04', { amount: 500_000, date: '2026-03-04' }],
  // Below a message, another one begins.
  [
    'Umetuma Tsh 185,000 kwa ROSEMARY MARO. Ada Tsh 2,400. Salio\njipya Tsh 96,120. Tarehe 20/10/2026 09:29.\nKumbukumbu No. 26410977352108. Asante\n9:30 AM\nkwa 2 000 tu!\nPata Tsh',
    { amount: 185_000, date: '2026-10-20', reference: '26410977352108' },
  ],
  [
    'Tsh120,000.00 imetumwa kwa HAMISI MINJA. Makato Tsh2,100.00. Salio lako jipya ni Tsh318,450.00.\n19:42\nOfa! Piga *149*01# ujipatie GB 5 kwa Tsh 3,000 tu',
    { amount: 120_000, charges: 2100 },
  ],
  // A speck behind an amount makes no litres of it.
  ['Amount paid\nTZS 640,000.00 L\nCharges TZS 0.00', { amount: 640_000 }],
  // Who took the money makes no transfer of a fee.
  ['OVERLOADING FEE\nTZS 148,500.00\nHali IMELIPWA\nNjia CRDB WAKALA', { amount: 148_500 }],
  // What a price is made of stands below it.
  [
    'Malipo yamefanikiwa\nTSh 100,000\nGharama ya umeme 81,967.21\nVAT 18% 14,754.10\nEWURA 1% 819.67\nREA 3% 2,459.02\nTuma risiti',
    { amount: 100_000 },
  ],
  ['Total debited 1,005,900\nBeneficiary 1,000,000\nCommission 5,000\nVAT 900', { amount: 1_000_000, charges: 5900 }],
  // One letter was misread, of the tax and of a repeated amount.
  ['TOTAL EXCL OF TAX: 766,000.00\nTOTAL TAX: 8.00\nTOTAL INCL OF TAX: 766,000.00', { amount: 766_000 }],
  ['Deposit\nTOTAL TZS 2,700,000\nCSHDEP (R 2,700,000.08\ufeff REF', { amount: 2_700_000 }],
  // Of a stamp, a photo sees pieces.
  [
    'FEES INVOICE\nIssued: 05/10/2026\nTuition 980,000\nBoarding 370,000\nTOTAL TZS 1,350,000\nAID TZ 350,000\n16 0 CT 2026',
    { amount: 1_350_000, date: '2026-10-16' },
  ],
  // The bank prints when it has paid what somebody has written by hand.
  [
    'FUNDS TRANSFER REQUEST\nDate 11/10/2026\nAmount TZS 3,200,000/=\nSignature 2:PROCESSED 16OCT26 12:55 FT26289RR81N',
    { amount: 3_200_000, date: '2026-10-16' },
  ],
  // One edge runs through both.
  [
    'NBC FUNDS TRANSFER\nDATE 16/10/20\nAMOUNT TZS 3,104\ufeff\nThank you',
    { amountNeedsReview: true, date: '2026-10-16' },
  ],
  [
    'CASH WITHDRAWAL\nAccountname HARBO LOGISTICS operations\nTZS 4,200,000\nTeller 07 Seq 00318 CW2610200318',
    { amount: 4_200_000, reference: 'CW2610200318', payer: 'HARBO LOGISTICS operations' },
  ],
  // A message says in short what stands above it.
  ['Ni 3,200,000 sio 3,500,000\n09:33\nWamethibitisha 3.2\n09:41', { amount: 3_200_000 }],
  ['Jumla 190,000\n—10,000\nLipa 180,000/=', { amount: 180_000 }],
  ['Thamani 4,787,200\nMakato: magunia 68 x 1,400 -95,200\nALIYOLIPWA MKULIMA (TZS) 4,692,000', { amount: 4_692_000 }],
  [
    'Labour 60,000\nNozzle 260,000\n320,000\nRegular customer - 32,000\nBALANCE TO PAY 288,000\nPAID',
    { amount: 288_000 },
  ],
  [
    'Annual fee 3,400,000\nPaid to date before this payment 1,700,000\nThis payment (2nd instalment) 850,000',
    { amountNeedsReview: true, amountsFound: [1_700_000, 850_000] },
  ],
  [
    'Annual premium incl. VAT 5,133,000\nInstalment 1 of 3 received 1,711,000',
    { amountNeedsReview: true, amountsFound: [1_711_000, 5_133_000] },
  ],
  ['Stationnement, 4 nuits\nTarif : 15,00 $US par nuit\nMontant : 60,00 $US', { amount: 60 }],
  ['Parking 3 nights\n20,000 TZS per night\nPaid 60,000', { amount: 60_000 }],
  // The same money in two columns
  [
    'Service USD TZS\nPermit 75.00 195,000\nAgency 40.00 104,000\nCharged 115.00 299,000\nRate 2,600',
    { amount: 299_000 },
  ],
  // What a truck weighs stands above what it pays.
  [
    'UZITO (KG)\nEKSELI 1 6,740\nJUMLA (GVW) 24,540\nKUPIMA TZS 20,000\nKIBALI TZS 25,000\nJUMLA MALIPO TZS 45,000',
    { amount: 45_000 },
  ],
  // The cover holds until another day.
  [
    'YELLOW CARD\nValid from Valid to\n20/10/2026 19/10/2027\nRECEIPT\n20/10/2026 08:47\nTOTAL 90,000',
    { amount: 90_000, date: '2026-10-20' },
  ],
  // Who moves a balance names none.
  ['Hamisha balance:\nToka: Fundi Truck Spares\nKwenda: Gurudumu Tyres\nIsh 1,500,000/=', { amount: 1_500_000 }],
  [
    'Customer credit transfer\nStation\nBefore\nChange\nAfter\nISAKA\n32,430,000\n-5,000,000\n27,430,000\nTUNDUMA\n14,500,000\n+5,000,000\n9,500,000\nAmounts in TZS.',
    { amount: 5_000_000 },
  ],
  // What one station has lost, the other one has got, however the columns are called.
  [
    'We have moved your balance.\nStation Opening Transfer Closing\nISAKA 17,600,000 - 2,500,000 15,100,000\nTUNDUMA 9,240,000 +2,500,000 11,740,000',
    { amount: 2_500_000 },
  ],
  ['We have moved TZS 2,500,000.\nISAKA 17,600,000 - 2,500,000 15,100,000', { amount: 2_500_000 }],
  ['TRANSFER OF PREPAID BALANCE\nWe moved TZS 2,500,000 of your prepaid balance to Isaka.', { amount: 2_500_000 }],
  // Nobody has got the whole.
  [
    'Hire 9,600,000\nLess diesel - 1,420,000\nLess operator - 680,000\nTo be shared 7,500,000\nASHA MUSHI 40% 3,000,000\nJUMA ALLY 35% 2,625,000',
    { amountNeedsReview: true, amountsFound: [3_000_000, 2_625_000, 7_500_000] },
  ],
  [
    'Pay / Mlipe ASHA MUSHI or order\nTZS 500,000\nA/C PAYEE ONLY HARBO LOGISTICS\nDate 1910/2026',
    { amount: 500_000, date: '2026-10-19', beneficiary: 'ASHA MUSHI' },
  ],
  // What was paid, VAT and all
  ['RISITI\nJumla 500,000\nVAT 76,271', { amount: 500_000 }],
  ['TZS 500,000\nVAT TZS 76,271\nFee TZS 1,000', { amount: 500_000, charges: 1000 }],
  ['TZS 500,000\nTZS 450,000', { amountNeedsReview: true }],
  ['Amount: TZS 1000,000', { amount: 1_000_000 }],
  ['500,000\n450,000', { amountNeedsReview: true }],
  // Another figure of it has lost a digit, and not the one that was paid.
  ['CONTROL NO 9912\nBilled amount TZS + 0,000.00\nPAID: TZS 240,000.00', { amount: 240_000 }],
  ['Cheque 778899\n45,000', { amount: 45_000, isAmountGuessed: true }],
  ['Amount: none', { amountNeedsReview: true }],
  [
    'You have sent TZS 50,000 to ABC SUPPLIES on 2026-03-04. New balance is TZS 12,500.',
    { amount: 50_000, date: '2026-03-04', beneficiary: 'ABC SUPPLIES', transactionKind: 'withdraw' },
  ],
  [
    '9AB12CD34E Imethibitishwa. Tsh250,000.00 imetumwa kwa ASHA tarehe 23/12/26. Makato Tsh2,000.00. Salio lako ni Tsh1,020,500.00.',
    { amount: 250_000, charges: 2000, date: '2026-12-23', reference: '9AB12CD34E' },
  ],
  [
    'New balance is TSh\n1,204,350. You have\npaid TSh 350,000 to\nBARAKA TYRES. Charges\nTSh 6,000.',
    { amount: 350_000, charges: 6000, beneficiary: 'BARAKA TYRES' },
  ],
  [
    'TX12AB34CD Confirmed. Tsh350,000.00 sent to 0754123456 ASHA MUSHI. Total fee Tsh4,850.00 (M-Pesa fee Tsh4,000.00 + Levy Tsh850.00).',
    { amount: 350_000, charges: 4850, beneficiary: 'ASHA MUSHI' },
  ],
  ['Malipo yamefanikiwa\nTSh 90,000\nAda\nTSh 2,000\nJumla\nTSh 92,000', { amount: 90_000, charges: 2000 }],
  ['Dinner 50,000\nService charge 5,000\nTOTAL 55,000\nPayment successful', { amount: 55_000 }],
  // Figures that add up say what each of them is
  [
    'RECEIPT NO 4471\n14/09/2026\nTOTAL EXCL OF\nTAX 1,000,000\nTOTAL TAX 180,000\nTOTAL INCL OF\nTAX 1,180,000\nTotal Items 4',
    { amount: 1_180_000, reference: '4471', date: '2026-09-14' },
  ],
  ['TZS 3,400,000\nCharges 6,000\nVAT on charges 1,080\nTotal debited 3,407,080', { amount: 3_400_000, charges: 7080 }],
  [
    'Amount TZS 6,000,000\nTISS charge TZS 10,000\nVAT 18% TZS 1,800\nTotal charges TZS 11,800',
    { amount: 6_000_000, charges: 11_800 },
  ],
  ['Opening 2,310,400\nTransaction 500,000\nCharge 1,500\nClosing 1,808,900', { amount: 500_000, charges: 1500 }],
  ['Lunch 45,000\nCASH 50,000\nCHANGE 5,000', { amount: 45_000 }],
  ['DIESEL 460.00 L x 2,800\n1,288,000\nODO 512,330\nPAID', { amount: 1_288_000 }],
  ['Invoice amount 900,000\nPaid 400,000\nBalance due 500,000', { amount: 400_000 }],
  ['2 Lining 170,000/=\n1 Labour 80,000/=\nTOTAL 250,000/=', { amount: 250_000 }],
  [
    'Gross freight 8,000,000\nLess advance 2,000,000\nLess fuel 1,500,000\nNet payable 4,500,000',
    { amount: 4_500_000 },
  ],
  // Whose heading is which can't be seen, but the tax proves what came in
  [
    'Gross TZS WHT 2%\nNet TZS\nHL-12\n900,000\n18,000 882,000\nHL-13\n450,000\n9,000 441,000\nTOTAL\n1,350,000\n27,000 1,323,000',
    { amount: 1_323_000, currency: 'TZS' },
  ],
  ['Denomination Pcs Amount\n10,000 200 2,000,000\n5,000 100 500,000\nTotal 2,500,000', { amount: 2_500_000 }],
  ['Cost 40,983.61\nVAT 18% 7,377.05\nEWURA 1% 409.84\nREA 3% 1,229.50\nTOTAL TZS 50,000', { amount: 50_000 }],
  [
    'BATTERY\n1 x 410,000\n410,000\nCLAMP\n2 x 7,500\n15,000\nTOTAL TZS\n425,000\nINCL. VAT 18%\n64,830.51\nCASH\n425,000',
    { amount: 425_000 },
  ],
  ['Kamba\nTurubai\nJUMLA\n25,000\n60,000\n85,000/=', { amount: 85_000 }],
  ['Total USD 413.00\nExchange rate 2,607.14\nTotal TZS 1,076,750.00', { amount: 1_076_750, currency: 'TZS' }],
  ['STAKABADHI YA KODI\nNimepokea TZS 1,800,000\nkwa miezi 6 (300,000 kwa mwezi)', { amount: 1_800_000 }],
  ['Umelipa TZS 150,000 kwa LUKU. Muamala 8830 4412 907. Ada TZS 0.', { amount: 150_000, reference: '88304412907' }],
  ['Amount TZS 1\n250 000', { amount: 1_250_000 }],
  // What is written out proves a figure, and stands for one that can't be read
  ['The sum of shillings: Mia mbili sabini na tano elfu tu', { amount: 275_000 }],
  ['5,000 300,000\nOne million eight hundred fifty thousand shillings only', { amount: 1_850_000 }],
  ['Amount 1,250,000\nShilingi milioni moja laki mbili na elfu sitini tu', { amountNeedsReview: true }],
  ['Shillings wo million four hundre:! fifty thousand only\nTZS 2,450,000', { amount: 2_450_000 }],
  // So does what is left of it, and nobody's camera changes the order of digits.
  ['Shillings One million five hundred and\n1,250,000/=\ntwen\nthousand onl', { amountNeedsReview: true }],
  ['Shilingi milioni moja mia mbili na\n1,250,000/=\nelf tu', { amount: 1_250_000 }],
  ['Shillings Two million two hundred and ten thousand only\n2,120,000', { amountNeedsReview: true }],
  // Its second line may stand below figures, or beside them.
  ['Shillings One million two hundred and\nTzs 1,280,000/=\neighty thousand only', { amount: 1_280_000 }],
  [
    'Notes Pcs Amount in words\n10,000 400 4,000,000 Four million four hundred and twenty thousand\n5,000 80 400,000 only\n2,000 10 20,000',
    { amount: 4_420_000 },
  ],
  // A count and its price prove an amount that other papers hardly know.
  [
    'NURU PETROLEUM FUEL DELIVERY -\nMpakani No 05512\nKm 306 441\nProduct Litres Price/L Amount TZS\nDiesel 500 2,910 1,455,000\nMeter open: 884210 Meter close: 884710',
    { amount: 1_455_000 },
  ],
  // Who gave it, where a number is hidden or a message goes on below
  [
    'Payment confirmation\nTZS 90,000.00\nDebit JENGO CEMENT WORKS ****4406\nBeneficiary KIPEPEO HAULAGE',
    { amount: 90_000, payer: 'JENGO CEMENT WORKS', beneficiary: 'KIPEPEO HAULAGE' },
  ],
  [
    'Namba 9941 8027. Mlipaji: KIPEPEO\nHAULAGE. Huduma: Ushuru wa geti\nbandarini. Kiasi: TZS 90,000.00. Malipo yamepokelewa leo',
    { amount: 90_000, payer: 'KIPEPEO HAULAGE' },
  ],
  // Below a stamp lie the other lines, and the total.
  [
    'Port charges PC 7720416\nCurrency: USD\nWharfage\n240.00\nStorage 3 days at 35.00\n105.00\nLift on\nPAID\nVAT 18%\nTOTAL',
    { amountNeedsReview: true },
  ],
  ['Charge Amount Tsh 300,000.00\nTsh 2,000.00', { amountNeedsReview: true }],
  ['Gross wages 22,400,000.00\nContribution 4,480,000.00\nAmount paid [448000000', { amount: 4_480_000 }],
  ['Total fees 3,600,000\nPaid (this receipt) 1,200,000\nOutstanding 2,400,000', { amount: 1_200_000 }],
  ['Total TZS 18,450,000.00\nProcessed 41\nFailed 0', { amount: 18_450_000 }],
  // A dim photo spoils letters, and loses digits
  ['T5h350,000 sent to ASHA MUSHI. New balane is Tsh22,100. Tota1 fee Tsh900', { amount: 350_000, charges: 900 }],
  ['Total 1,50,000\n1,000,000', { amountNeedsReview: true }],
  ['Invoice total 2,802,500\nAmount Paid 1,000,000\nBalance Due 1,802,500', { amount: 1_000_000 }],
  ['Amount received TZS 500,000\nOutstanding TZS 975,000', { amount: 500_000 }],
  ['Currency USD\nAmount 1,500.00\nRate 2,617.45\nPaid 3,926,175.00', { amount: 3_926_175, currency: 'TZS' }],
  ['Charge USD\nRoad toll 315.00\nTOTAL DUE 735.00', { amount: 735, currency: 'USD' }],
  ['Toll 1,980.00\nSurtax 550.00\nTOTAL PAID (CASH) K 2,530.00', { amount: 2530, currency: 'ZMW' }],
  // Whose "K" and "Shs" it is, a code or the country tells; before the number of a paper, letters are no money
  ['Permit\nTOTAL PAID (MWK) K 120,000.00', { amount: 120_000, currency: 'MWK' }],
  ['SONGWE BORDER POST, MALAWI\nTotal paid K 30,000', { amount: 30_000, currency: 'MWK' }],
  ['REPUBLIC OF ZAMBIA\nDestination Lilongwe\nTotal paid K 1,150.00', { amount: 1150, currency: 'ZMW' }],
  ['UGANDA REVENUE AUTHORITY\nAmount paid Shs 350,000', { amount: 350_000, currency: 'UGX' }],
  ['CASH RECEIPT MK 77120\nAMOUNT TZS 1,407,600', { amount: 1_407_600, currency: 'TZS' }],
  // A total that has become shillings was in dollars, whatever else can't be read
  ['Bond 90.00\nDocuments 60.00\nTotal 150.00\nRate 2,600 — TZS 390,000', { amount: 390_000, currency: 'TZS' }],
  [
    'FOREIGN CURRENCY DEPOSIT SLIP\nCurrency usb\nTotal amount 25 2,450.00\nIndicative rate 1 USD =TZS 2,600\nEquivalent TZS 6,370,000',
    { amount: 2450, currency: 'USD' },
  ],
  ['Freight USD 6,800.00\nRate 1USD =TZS 2,600', { amount: 6800, currency: 'USD' }],
  // How a receipt was paid makes no transfer of it, with a fee on top
  [
    'INSURANCE RECEIPT\nPremium 360,000 + levy 25,000 = TZS 385,000\nSettlement: client deposit account',
    { amount: 385_000 },
  ],
  ['INSURANCE RECEIPT\nPremium 360,000\nLevy 25,000\nTotal 385,000\nPaid by bank transfer', { amount: 385_000 }],
  ['Thamani TZS 5,342,400\nUshuru 3% -TZS 160,272\nAmelipwa mkulima TZS 5,182,128', { amount: 5_182_128 }],
  // What its payee gets was paid, and not what it is a share of
  [
    'VOUCHER No. 0517\nCrane hire\n2,900,000\nPartner share 50%\n1,450,000\nPAY TO: OMARY BAKARI TZS 1,450,000',
    { amount: 1_450_000 },
  ],
  ['PAY TO: FUNDI SPARES 450,000\nBattery 800,000\nTotal 1,250,000', { amount: 1_250_000 }],
  // Of a total that can't be read, the items may tell it, but none of them is it
  ['Cement 680,000\nNondo 240,000\nDelivery 150,000 150,000\nTOTAL\n1, 1,070,000 000', { amount: 1_070_000 }],
  ['Cement 680,000\nNondo 240,000\nDelivery 150,000 150,000\nTOTAL', { amountNeedsReview: true, amountsFound: [] }],
  // Its sums prove a total that looks like the price above it.
  [
    'Fridge 1 x 1,450,000\n1,450,000\nDelivery 40,000\nTOTAL EXCL TAX 1,262,711.86\nTAX 227,288.14\nTOTAL INCL TAX 1,490,000.00\ufeff',
    { amount: 1_490_000 },
  ],
  ['We have moved TZS 2,750,000 to GURUDUMU TYRES.\nYour deposit now: TZS 11,750,000', { amount: 2_750_000 }],
  // A photo has seen a blank within the month, and a 7 for the "T" of a plate.
  ['TOTAL TZS 390,000\nDate 28/1 2/2025', { amount: 390_000, date: '2025-12-28' }],
  ['Date: 19/10 | 2026\nFor: clearance of 15 Oct\nTOTAL TZS 390,000', { amount: 390_000, date: '2026-10-19' }],
  ['Date | 1 | 9 | 1 | 0 | 2 | 0 | 2 | 6 |\nTOTAL TZS 390,000', { amount: 390_000, date: '2026-10-19' }],
  ['Date of deposit [1][9][1][0][2][6]\nTOTAL TZS 390,000', { amount: 390_000, date: '2026-10-19' }],
  ['TELLER 04\n19 CT 2026\nTOTAL TZS 390,000', { amount: 390_000, date: '2026-10-19' }],
  [
    'Tarehe 19 I 10 I 2026\nMalipo ya ankara ya tarehe 02/10/2026\nJUMLA TZS 390,000',
    { amount: 390_000, date: '2026-10-19' },
  ],
  ['Invoice date 02/10/2026\nTOTAL USD 300\nPAYE 1\n9 OCT 2026', { amount: 300, currency: 'USD', date: '2026-10-19' }],
  ['19/10/2026 15h38\nTOTAL USD 300\nPAYE\n9 OCT 2026', { amount: 300, currency: 'USD', date: '2026-10-19' }],
  ['pate 19 — 10 — 2026\nTOTAL TZS 390,000', { amount: 390_000, date: '2026-10-19' }],
  ['For: clearance of 15 Oct\nTOTAL TZS 390,000', { amount: 390_000, date: '2026-10-15', isDateGuessed: true }],
  // A message torn apart beside the receipt that it has paid
  [
    'RISITI 0914\nTAREHE 19/10/26\nJUMLA 185,000\nImethibitishwa. Umelipa Tsh185,000.00 kwa GEREJI. Ada\nTsh2,000.00. ell\nTsh412,350.00',
    { amount: 185_000, date: '2026-10-19' },
  ],
  ['Imethibitishwa. Umelipa Tsh185,000.00 kwa GEREJI. S alio lako ni ell\nTsh412,350.00', { amount: 185_000 }],
  ['Date 19/10/2026\nTruck: T 876\nJob: Puncture\nTOTAL TZS 45,000', { amount: 45_000, date: '2026-10-19' }],
  // The month in front, where the paper says so or nothing else fits, and a day that has its year elsewhere
  ['DATE (M/D/Y)\n10/05/2026\nTotal TZS 120,000', { amount: 120_000, date: '2026-10-05' }],
  ['Date 10/18/2026\nTotal TZS 120,000', { amount: 120_000, date: '2026-10-18' }],
  ['18th October\nBorder clearing\n2026\nTotal USD 245\nDue date: 5 November', { amount: 245, date: '2026-10-18' }],
  ['PAID ZMW 480.00\nMode CASH\nChange ZMW 20.00', { amount: 480, currency: 'ZMW' }],
  ['PARKING\nEntry date: 17/10/2026\nExit: 19/10/2026\nTOTAL TZS 30,000', { amount: 30_000, date: '2026-10-19' }],
  ['Printed 20/10/2026\n16/10/2026 Transfer to KIBAHA\n1,600,000 OUT', { amount: 1_600_000, date: '2026-10-16' }],
  ['300.00 L x K28.50 K8, 550.00\nTOTAL K8, 550.00', { amount: 8550, currency: 'ZMW' }],
  ['Deni lako ni Tsh45,000.00. Ongeza salio kabla\nya tarehe 25/10/26', {}],
  // What only names a price
  ['DELIVERY NOTE No 2291\nOur Invoice No 88123\nValue TZS 14,200,000', { isUnpaid: true }],
  ['PREMIUM QUOTE\nTotal 495,600', { isUnpaid: true, amountNeedsReview: true }],
  ['QUOTATION\nTotal 3,068,000', { isUnpaid: true, amountNeedsReview: true }],
  ['Nimepokea shilingi 7,200,000/=\uFEFF (milioni moja laki mbili)', { amount: 1_200_000 }],
  ['Mpunga 2,400 1,150 2,760,000\nUshuru - 60,000\nALIYOLIPWA 2,700,000/=', { amount: 2_700_000 }],
  [
    'Ultrasound 80,000\nWard 406,500\nTotal bill\n486,500\nCovered by insurance\n— 200,000\nPAID BY PATIENT, cash TZS\n286,500',
    { amount: 286_500 },
  ],
  ['Tuition 1,150,000\nMeals 180,000\nTotal received 1,330,000\nBalance remaining 250,000', { amount: 1_330_000 }],
  [
    'LICENCE PAYMENT RECEIPT\nGVW 56,000 kg\nFee 840,000.00\nSticker 60,000.00\nTOTAL PAID 900,000.00',
    { amount: 900_000 },
  ],
  [
    'Debit account: KOPA RIDGE MINING — USD 4410 0029 18\nAmount USD 4,200.00',
    { amount: 4200, payer: 'KOPA RIDGE MINING' },
  ],
  // The edge of the photo runs through what adds up
  ['Date 17/10/20\nSub-total 400,\nVAT 72,\nTOTAL TZS 472,', { amountNeedsReview: true, date: '2026-10-17' }],
  ['Jumla 1,585,0\nPunguzo 35,0\nALIYOLIPA 1,550,0', { amountNeedsReview: true }],
  // One of them was misread, or another slip lies beside this one
  ['EXCL TAX 1,000,000\nTAX 180,000\nINCL TAX 1,780,000', { amountNeedsReview: true }],
  ['Net 100,000\nVAT 18,000\nTotal 118,000\nUmetuma TZS 60,000', { amountNeedsReview: true }],
  ['Ksh12,500.50 sent to MALABA. Transaction cost, Ksh57.00', { amount: 12_500.5, currency: 'KES', charges: 57 }],
  [
    'INWARD SWIFT PAYMENT\nDetails INVOICE HL-0380\nAmount USD 1,700.00\nHandling fee USD 15.00\nNET CREDITED\nUSD 1,685.00',
    { amount: 1685, currency: 'USD', charges: 15 },
  ],
  ['Amount: TZS 2,000,000\nStatus: DECLINED', { isFailed: true }],
  ['AB12CD34EF Confirmed. Tsh90,000 sent to JUMA ALLY has been reversed', { isFailed: true }],
  ['Payment pending approval\nTZS 90,000', { amountNeedsReview: true }],
  ['Muamala wa kutuma TZS 90,000 umeshindikana', { isFailed: true }],
  ['Tuma TSh 200,000 kwa HAMISI MINJA\nNamba ya siri si sahihi. Muamala haukufanyika.', { isFailed: true }],
  ['Deposit TZS 3,900,000\nReason: account and name do not agree, cash returned', { isFailed: true }],
  ['Successful withdrawal of TZS 80,000 with the agent: ASHA SHOP', { amount: 80_000, payer: 'ASHA SHOP' }],
  [
    'Sender\nRAFIKI HAULAGE LTD\nBeneficiary Name: KILIMANJARO TYRES\nAND SPARES LIMITED\nAmount: TZS 90,000',
    { amount: 90_000, payer: 'RAFIKI HAULAGE LTD', beneficiary: 'KILIMANJARO TYRES AND SPARES LIMITED' },
  ],
  ['TOTAL 102,400\nCASH 110,000\nCHANGE 7,600\nPoints total 4,881', { amount: 102_400 }],
  ['TIKETI Na. 8812\nNauli TSh 22,000\nHaitarudishwa', { amount: 22_000 }],
  ['TRAFFIC NOTIFICATION\nTotal 37,500\nStatus PENDING PAYMENT', { amount: 37_500, isUnpaid: true }],
  ['Successfully completed at 2026-10-\n12 07:44. Amount TZS 85,000', { amount: 85_000, date: '2026-10-12' }],
  [
    'Successful\nTZS 85,000.00\nTransaction date 2026-10- 12\n15:0 8:41\nReference number BP2212\nQ118 07\nShare receipt',
    { amount: 85_000, date: '2026-10-12', reference: 'BP2212Q11807' },
  ],
  ['Malipo yamekamilika\nTsh 250,000\nMakato\nTsh 3,500\nJumla\nTsh 253,500', { amount: 250_000, charges: 3500 }],
  [
    'CASH DEPOSIT SLIP\nA/C Name KASUMBALESA TRANSIT DESK\nTZS 90,000',
    { amount: 90_000, accountName: 'KASUMBALESA TRANSIT DESK' },
  ],
  // Misread, but what was handed over and the items agree on it
  ['SUBTOTAL 187,000\nDISCOUNT -7,000\nTOTAL 180,600\nCASH 200,000\nCHANGE 20,000', { amount: 180_000 }],
  ['Weight(kg) Limit(kg)\n1 Steering 7,180 8,000\nGVW 48,240 50,000', {}],
  ['FISCAL RECEIPT\nR/No. 41002 Z 0288\nTOTAL TZS 629,000', { amount: 629_000, reference: '41002' }],
  ['INV A-70415\nTOTAL TZS 957,000', { amount: 957_000, reference: 'A70415' }],
  ['Reçu No KL-772018\nMontant 300,00 USD', { amount: 300, currency: 'USD', reference: 'KL772018' }],
  [
    'FACTURE 2231\nDésignation Montant USD\nTransit 310,00\nPéage 50,00\nTOTAL A PAYER\n360,00',
    { amount: 360, currency: 'USD' },
  ],
  // Of a form's boxes, the ticked one tells the currency
  ['DEPOSIT SLIP\n[1TZS [X]USD []EUR 3,900.00\nTXN PW26363-0071184', { amount: 3900, currency: 'USD' }],
  ['DEPOSIT SLIP\nTZS [ ] USD [x]\nAmount 2,450.00\nSlip No 90013', { amount: 2450, currency: 'USD' }],
  ['CASH DEPOSIT 55810\nusp 4,900.00\nPAID IN', { amount: 4900, currency: 'USD' }],
  [
    'CARD SALE\n29/12/26 09:33\nAPPR 604418\nTZS\n897,000\nAPPROVED',
    { amount: 897_000, date: '2026-12-29', reference: '604418' },
  ],
  // What is due later, and the same sum in other money, were not paid as well
  ['Fine TZS 30,000.00\nAFTER DUE DATE ADD 25%: TZS 37,500\nSTATUS: PAID', { amount: 30_000, currency: 'TZS' }],
  [
    'GASOIL\nTOTAL USD 290,00\nTaux 2 800\nTOTAL CDF 812 000\nRECU ESPECES USD 300,00\nRENDU USD 10,00',
    { amount: 290, currency: 'USD' },
  ],
  // What becomes francs at a rate is in dollars, though nothing says so, and the rate is no amount.
  ['RECU\nPéage 120,00\nTransit 95,00\nTOTAL\n215,00\nSoit CDF 602.000 (taux 2.800)', { amount: 215, currency: 'USD' }],
  ['RECEIPT\nTOTAL PAID 60.00\nEquivalent ZMW 1,620.00 @ 27.00', { amount: 60, currency: 'USD' }],
  ['MONTANT\n300,00 USD\n=\nTaux du jour: 1 USD\n2.850,00 CDF', { amount: 300, currency: 'USD' }],
  [
    'FACTURE\nMontant USD\nTransit\n260,00\nAgence\n120,00\nTOTAL A PAYER\n380,00\nSoit 1 083 000 FC au taux de 2 850 FC/USD.',
    { amount: 380, currency: 'USD', isUnpaid: true },
  ],
  ['FACTURE\nMONTANT TOTAL 240,00 USD\nTaux: 1 USD = 2 850 FC', { amount: 240, currency: 'USD', isUnpaid: true }],
  // What was handed over for all of it is its total, where nothing else is called so
  [
    'RECEIPT\nTransit fee\nMWK 135,000.00\nPermit\nMWK 50,000.00\nTotal received in cash\nMWK 185,000.00',
    { amount: 185_000, currency: 'MWK' },
  ],
  // The message of a wallet beside the bill that it has paid
  [
    'INVOICE UE-0718\nDate 18/10/2026\nDLT2M40PZ7 Imethibitishwa. Umelipa TZS 345,000.00 kwa ULINZI, tarehe 19/10/26 saa 09:13',
    { amount: 345_000, date: '2026-10-19' },
  ],
  ['Credited with USD 2,100.00. Ref\nKSB99120477 7 .', { amount: 2100, reference: 'KSB99120477' }],
  [
    'Nimehamisha\n2,600,000 toka salio lenu\n10:02\nTulisema 2.4 sio 2.6\n10:15 vv\nSamahani, nimerekebisha, ni\n2,400,000 tu\n10:31\nSalio lenu sasa 15,200,000',
    { amount: 2_400_000 },
  ],
  ['Tumelipwa 800,000 leo\n14:02\nNi 850,000 sio 800,000\n14:05\nSawa\n14:06', { amount: 850_000 }],
  // Nobody says which of them holds.
  [
    'Nimehamisha 2,600,000 toka salio lenu\n10:02\nTulisema 2.4 sio 2.6\n10:15 vv\nNi 2,400,000 kaka\n10:31',
    { amountNeedsReview: true, amountsFound: [2_600_000, 2_400_000] },
  ],
  ['Mahindi 6400 720 4,608,000\n- 138,240\nUshuru 3%\nALIYOLIPWA MKULIMA 4,469,760', { amount: 4_469_760 }],
  [
    'TJG4K8XW21 Confirmed. Ksh42,000.00 sent to MARA ACADEMY. Transaction cost,\n2 Ksh108.00.',
    { amount: 42_000, charges: 108 },
  ],
  [
    'M-PESA\nDLS9M77XK02 Imethibitishwa. Umelipa\nTsh450,000.00 kwa CHAKULA BORA. Ada 4\nTsh4,200.00. Salio jipya Tsh527,500.00.',
    { amount: 450_000, charges: 4200 },
  ],
  // A fold has taken the first word, and the charge stands where the amount should.
  [
    'FUNDS TRANSFER ADVICE\n1,500,000.00\nAMOUNT TZS 5,000.00\nCHARGE\nE MILLION FIVE HUNDRED D THOUSAND ONLY',
    { amount: 1_500_000 },
  ],
  // The boxes of a form tear figures and words apart.
  [
    'Four 1 million n five ive hundred thousand shillings s only\nAmount 4, ,500,( 000\nWDL TZS 4,500,000.00',
    { amount: 4_500_000 },
  ],
  ['CLEARING AGENTS No. 1847\nFour hundred fifty dollars only\nUSD 450.00', { amount: 450, reference: '1847' }],
  [
    'COVER NOTE No. BS/0077412\nFrom 20/10/2026 to 19/10/2027\nTotal premium TZS 5,740,700\nDate of issue 16/10/2026',
    { amount: 5_740_700, date: '2026-10-16', reference: 'BS0077412' },
  ],
  ['TO 0150****771\nFUNDI TRUCK SPARES\nAMOUNT TZS 90,000', { amount: 90_000, beneficiary: 'FUNDI TRUCK SPARES' }],
  [
    'Benki ya Pwani\nTransfer successful\nTZS 90,000\nTo FUNDI TRUCK SPARES\n0150334455600\nBank CRDB Bank PLC',
    { amount: 90_000, bankName: 'Benki ya Pwani', beneficiary: 'FUNDI TRUCK SPARES' },
  ],
  [
    'Amount : 11,500.00\n50K: Ordering Customer\n/4401882017\nKARANGA OILS LTD\n59: Beneficiary Customer\n/03481764389\nHARBO LOGISTICS',
    { amount: 11_500, payer: 'KARANGA OILS LTD', beneficiary: 'HARBO LOGISTICS' },
  ],
  [
    'SWIFT COPY\nSENDER KILIMO SAVINGS BANK\n32A USD 5,600.00\n50K BAOBAB TIMBER\n59 /03481764389\nHARBO LOGISTICS\n71A OUR',
    { amount: 5600, payer: 'BAOBAB TIMBER', beneficiary: 'HARBO LOGISTICS', bankName: 'KILIMO SAVINGS BANK' },
  ],
  ['VOUCHER\nReceived into: PETTY CASH DAR\nAmount: TZS 90,000', { amount: 90_000, beneficiary: 'PETTY CASH DAR' }],
  [
    'INWARD SWIFT\n50K: ORDERING UMOJA RELIEF LOGISTICS\n71F: SENDER CHG USD 25.00\nCREDITED TO ACCOUNT USD 3,875.00',
    { amount: 3875, payer: 'UMOJA RELIEF LOGISTICS' },
  ],
  [
    'USD 5,600.00\n:50K: BAOBAB TIMBER\n:57A: BENKI YA PWANI\n:59: /03481764389 HARBO LOGISTICS',
    { amount: 5600, payer: 'BAOBAB TIMBER', beneficiary: 'HARBO LOGISTICS' },
  ],
  [
    'PETTY CASH VOUCHER\nPay to Thomas Mtui\nPosho T 509 DUC\nShs 120,000/=\nReceived: T. Mtui',
    { amount: 120_000, beneficiary: 'Thomas Mtui', truckPlate: 'T509DUC', transactionKind: 'unknown' },
  ],
  [
    'Date Details Debit Credit Balance\n19/10/2026 TRF 1,450,000 125,951,000\n18/10/2026 TRF 6,000,000 127,401,000',
    { amountNeedsReview: true, date: '2026-10-19' },
  ],
  ['Ndugu mteja, unaweza kukopa hadi Tsh500,000 leo', {}],
  [
    'ACCOUNT TO ACCOUNT TRANSFER\nFROM\nACCOUNT 0820 7719 3350\nNAME FUNDI SPARES\nTO\nACCOUNT 0820 4418 0126\nNAME MKUKI ENERGIES\nAMOUNT TZS 90,000',
    { amount: 90_000, payer: 'FUNDI SPARES', beneficiary: 'MKUKI ENERGIES' },
  ],
  ['Malipo yamekamilika\nTZS 450,000\nLipa namba 12 440 873\nAda TZS 0', { amount: 450_000 }],
  [
    'FOMU YA KUTOA FEDHA\nNoti Idadi Jumla\n10,000 200 2,000,000\n5,000 100 500,000\n2,000 TZS 00,000/=\nJUMLA 2,500,000',
    { amount: 2_500_000 },
  ],
  [
    'DEBIT NOTE\nPeriod 15/10/2026 - 14/10/2027\nLimit any one load: TZS 250,000,000\nPremium 3,200,000\nVAT 576,000\nStamp duty 500\nAmount due TZS 3,776,500',
    { amount: 3_776_500, isUnpaid: true, date: '2026-10-15' },
  ],
  ['Gasoil 350 L x 1,75\nTotal 612,50 USD\nPaye en especes', { amount: 612.5, currency: 'USD' }],
  // What its goods are worth says nothing of a bill.
  [
    'AGENCY RECEIPT 26-3390\nDeclaration IM8 - copper cathodes, value USD 182,400\nEntry 180,000\nHandling 125,000\nTotal 305,000\nAmount\n(TZS)',
    { amount: 305_000, currency: 'TZS' },
  ],
  ['WEIGHBRIDGE\nAX1 7,420\nAX2 16,980\nTOTAL 24,400 KG', {}],
  ['TICKET\nGROSS KG 56,900\nOVER KG 900\nOVERLOAD FEE TZS 120,000', { amount: 120_000 }],
  [
    'Umetuma TZS 250,000 kutoka akaunti 0150***2210 kwenda Airtel Money 0786***118 OMARY NGOWI tarehe 19/10/2026',
    { amount: 250_000, date: '2026-10-19', beneficiary: 'OMARY NGOWI' },
  ],
  [
    'FOLIO\n14/10/2026 Room 95,000\n15/10/2026 Room 95,000\nRestaurant 46,000\nTotal inclusive of VAT and levy 236,000\nSettled by cash 16/10/2026',
    { amount: 236_000, date: '2026-10-16' },
  ],
  [
    'Cover starts 01/11/2026\nCover ends 31/10/2027\nTZS 90,000\nPrinted 19/10/2026',
    { amount: 90_000, date: '2026-10-19' },
  ],
  ['AB12CD34EF Imethibitishwa. Tsh88,000 imelipwa kwa JUMA. Nunua GB 5 kwa Tsh10,000 tu leo', { amount: 88_000 }],
  [
    'VOUCHER NO OT/26/10/5518\nVALUE DATE 17 - 10 - 2026\nCR NAME JUMA ALLY',
    { date: '2026-10-17', reference: 'OT26105518', beneficiary: 'JUMA ALLY' },
  ],
  ['Rice 30,000\nSoda 6,000\nWater 4,000\nTotal 40,000\nPaid 50,000 Change 10,000', { amount: 40_000 }],
  ['Invoice total 4,640,000\nPaid earlier 2,000,000\nPaid today 1,500,000\nBalance 1,140,000', { amount: 1_500_000 }],
  // Not yet sent, taken back, ordered or covered is not paid
  // Nor is what was bought on credit, what belongs to its seller until then, or the fee that a licence recalls
  ['LEGAL RECEIPT\nTIN 131-774-902\nTOTAL 312,800\nPAYMENT CREDIT A/C', { amount: 312_800, isUnpaid: true }],
  ['INVOICE 77\nTotal 1,280,000\nOur property until fully paid', { amount: 1_280_000, isUnpaid: true }],
  [
    'LATRA\nGoods Vehicle Licence\nValid from 23/10/2026\nValid to 22/10/2027\nFee paid 190,000\nIssued 19/10/2026',
    { amount: 190_000, isUnpaid: true, date: '2026-10-19' },
  ],
  ['Awaiting second approval\nBeneficiary ABC SUPPLIES\nTZS 90,000', { isWaiting: true, amountNeedsReview: true }],
  ['VOID SALE\nAMOUNT TZS 420,000\nAPPROVED', { isFailed: true }],
  ['FUEL ORDER No. 3318\nDiesel 400 litres @ 3,140 = 1,256,000', { isUnpaid: true, amountNeedsReview: true }],
  ['MOTOR COVER NOTE\nPremium 500,000\nVAT 90,000\nTotal 590,000', { isUnpaid: true, amount: 590_000 }],
  ['Kiasi Kamisheni\n500,000 3,600', { amount: 500_000, charges: 3600 }],
  ['We have paid out from your prepaid balance with us\nTZS 2,400,000/=\nto: FUNDI SPARES', { amount: 2_400_000 }],
  [
    'HATI YA MALIPO\nThamani\n3,322,800.00\nUshuru 3%\n-99,684.00\nMALIPO HALISI TZS\n3,223,116.00',
    { amount: 3_223_116 },
  ],
  ['TID:PP261018.1107.D52941. Umelipa TSh265,000.00 kwa MSASANI BAY CLINIC', { amount: 265_000, date: '2026-10-18' }],
  ['ROAD USER FEE\nEquivalent\nUSD 104.00\nAmount paid\nRWF 152,000', { amount: 152_000, currency: 'RWF' }],
  [
    'REMITTANCE ADVICE\nInvoice total USD\nPaid now USD\nQT-0374 3,900.00 1,950.00\nHL-0348 4,900.00 4,900.00\nTotal 8,800.00 6,850.00',
    { amount: 6850, currency: 'USD' },
  ],
  [
    'RECEIPT, PAID\nPrice VAT\nBolts 100,000.00 18,000.00\nNuts 200,000.00 36,000.00\n300,000.00 54,000.00\nTotal 354,000.00',
    { amount: 354_000 },
  ],
  ['*165*S*42,000 RWF transferred to Jean. Fee was: 250 RWF', { amount: 42_000, currency: 'RWF', charges: 250 }],
  ['Engine 12,130 cc\nLicence fee 300,000', { amount: 300_000 }],
  ['Date : 12 octobre 2026\nTrans ID: C0261017.0941.B8OO12', { date: '2026-10-12', reference: 'CO2610170941B80012' }],
  [
    'Mwekaji / Deposited by Pwani Clearing\n06 10 2026 08:12\nTZS 90,000',
    { amount: 90_000, date: '2026-10-06', payer: 'Pwani Clearing' },
  ],
  [
    'Deposited by / Mwekaji\nGrace Lyimo\n06 10 2026 08:12\nTZS 90,000',
    { amount: 90_000, date: '2026-10-06', payer: 'Grace Lyimo' },
  ],
  ['Sender : ZNCOZMLU Receiver : PWANTZTZ\nOrdering Customer\nMTO COPPER LTD', { payer: 'MTO COPPER LTD' }],
  ['RISITI Na. 2207\nJina: Deogratias Maro\nJumla 50,000', { amount: 50_000, payer: 'Deogratias Maro' }],
  [
    'Hakiki malipo kabla ya kuthibitisha\nMpokeaji ABC SUPPLIES\nJumla TZS 480,000',
    { isWaiting: true, amountNeedsReview: true },
  ],
  [
    'PAYMENT RECEIPT\nTransit seal 150,000\nLate exit fee 75,000\nTotal TZS 225,000\nPaid by bank transfer',
    { amount: 225_000 },
  ],
  ['Unakaribia kulipa TSh 480,000\nIngiza PIN kuthibitisha', { isWaiting: true, amountNeedsReview: true }],
  ['RETURNED CHEQUE ADVICE\nAmount TZS 6,300,000\nREFER TO DRAWER', { isFailed: true }],
  ['Jumla 944,000\nMalipo ndani ya siku 14', { amount: 944_000, isUnpaid: true }],
  // A bank's fees are several, and one of them isn't called so
  [
    'TELEGRAPHIC TRANSFER\nAmount 27,500,000\nCommission 25,000\nSWIFT 35,400\nTotal 27,560,400',
    { amount: 27_500_000, charges: 60_400 },
  ],
  [
    'Amount\nTZS 1,750,000\nCharges (VAT included)\nTZS 2,360\nTotal debited\nTZS 1,752,360',
    { amount: 1_750_000, charges: 2360 },
  ],
  [
    'MLIPAJI / PAYER\nFUNDI TRUCK SPARES\nMPOKEAJI / PAYEE\nKIBAHA TYRE CENTRE\nTZS 90,000',
    { amount: 90_000, payer: 'FUNDI TRUCK SPARES', beneficiary: 'KIBAHA TYRE CENTRE' },
  ],
  // "School fees" above an amount make no charge of it.
  ['Narration TERM 3 FEES\nAmount KES 96,000.00\nCharge KES 50.00', { amount: 96_000, currency: 'KES', charges: 50 }],
  ['Amount TZS 450,000.00\nFee 28 2,360.00 (VAT incl.)', { amount: 450_000 }],
  ['Amount 800,000\nVAT 1,180\nTotal debited 801,180', { amount: 800_000, charges: 1180 }],
  [
    'DJE5R2Y8QA Confirmé. Vous avez envoyé 150.00 USD a ASHA MUSHI\n243810004471. Frais: 2.25 USD. Nouveau solde USD: 64.10',
    { amount: 150, charges: 2.25, reference: 'DJE5R2Y8QA', beneficiary: 'ASHA MUSHI' },
  ],
  [
    'INSTRUCTED AMOUNT 2,900.00\nLESS CHARGES 25.00\nCREDITED 2,875.00\nUSD TWO THOUSAND EIGHT HUNDRED SEVENTY FIVE ONLY',
    { amount: 2875, currency: 'USD' },
  ],
  ['KENYA REVENUE AUTHORITY\nTOTAL 96,000.00', { amount: 96_000, currency: 'KES' }],
  ['URA EFRIS RECEIPT\nTOTAL vex 495,000', { amount: 495_000, currency: 'UGX' }],
  [
    'Umetuma TZS 2,000,\n000.00. Kumb: HL\n-0370',
    { amount: 2_000_000, rawText: 'Umetuma TZS 2,000,000.00. Kumb: HL-0370' },
  ],
  [
    'KILIMO SAVINGS BANK\nControl Number 994120087731\nPaid amount TZS 240,000.00\nPaid from 01891625371',
    { amount: 240_000, accountNumber: '01891625371' },
  ],
  ['KIASI TSh 300,000\nKumb. €0261017', { amount: 300_000, currency: 'TZS' }],
  ['School a/c\n0662 007] $54\nAmount TZS 1,150,000.00', { amount: 1_150_000, currency: 'TZS' }],
  ['Cash receipt\nAmount $95,000/=', { amount: 595_000, currency: 'TZS' }],
  ['ngs Seven hundred and fifty thousand only\n50,000/=', { amountNeedsReview: true }],
  ['TZS 90,000\nValue date 15OCT2026', { amount: 90_000, date: '2026-10-15' }],
  ['Order date 14 OCT 2026\nValue date 15 OCT 2026\nTZS 90,000', { amount: 90_000, date: '2026-10-15' }],
  ['Total, VAT included 420,000\nVAT in total: 64,067.80', { amount: 420_000 }],
  // A screen breaks its lines anywhere.
  [
    'Successful\nTZS\n1,750,\n000.00\nDebit 06619\naccount 236980\nTransaction 15 Oct 20\ndate 26 09:04\nReference BPW1510\nnumber 0051306',
    { amount: 1_750_000, accountNumber: '06619236980', date: '2026-10-15', reference: 'BPW15100051306' },
  ],
  [
    'Umelipa Tsh 79\n2,500 kwa NURU PETROLEUM. Sa\nlio Tsh 31,080. 15/10/202\n6 19:07',
    { amount: 792_500, date: '2026-10-15', beneficiary: 'NURU PETROLEUM' },
  ],
  // Codes hold no currency, and the holder of an account got nothing out of it.
  [
    'Amount USD 3,000.00\nReference FT26289USD1120',
    { amount: 3000, currency: 'USD', date: '2026-10-16', isDateGuessed: true },
  ],
  ['KUTOA FEDHA\nA/C 0820****411\nJINA FUEL FLOAT\nKIASI TZS 600,000', { amount: 600_000, payer: 'FUEL FLOAT' }],
  [
    'INTERBANK TRANSFER\nFROM A/C\n01891625371\nNAME\nQIM TRANSPORT LTD\nTO\nNURU PETROLEUM TUNDUMA\nBANK\nBENKI YA PWANI\nAMOUNT\nTZS 90,000',
    { amount: 90_000, payer: 'QIM TRANSPORT LTD', beneficiary: 'NURU PETROLEUM TUNDUMA' },
  ],
  [
    'FROM A/C 06619236980\nHARBO LOGISTICS\nTO A/C 2018 7700 4361\nRUSUMO BORDER SERVICES\nAMOUNT TZS 90,000\nTarehe: 15/10 / 26',
    { amount: 90_000, date: '2026-10-15', payer: 'HARBO LOGISTICS', beneficiary: 'RUSUMO BORDER SERVICES' },
  ],
  [
    'Advice no. PV-0877 16/10/2026\nInvoice Date Paid TZS\nHL-0382 15/10/2026 90,000\nTOTAL PAID 90,000',
    { amount: 90_000, date: '2026-10-16' },
  ],
  [
    'DR A/C 01891625371\nNAME QIM TRANSPORT\nCR A/C 01877300912\nNAME CHAKULA BORA\nAMOUNT TZS 90,000\nCHARGE TZS 1,000\nEXCISE/VAT TZS 180',
    { amount: 90_000, charges: 1180, payer: 'QIM TRANSPORT', beneficiary: 'CHAKULA BORA' },
  ],
  [
    'Pay/Mlipe Bima Salama or order\nTZS 90,000\nA/C PAYEE ONLY HARBO LOGISTICS',
    { amount: 90_000, beneficiary: 'Bima Salama' },
  ],
  // A day that was misread: nothing tells it, only the day of the month stands there, or the paper has it in a number
  ['TZS 90,000\nDate 07/16/2026', { amount: 90_000 }],
  ['TZS 90,000\nDate: 16/1', { amount: 90_000, date: '2026-10-16', isDateGuessed: true }],
  // Whoever writes by hand leaves out the year
  ['Fundi pancha\n16/10\nJumla 90,000', { amount: 90_000, date: '2026-10-16' }],
  ['TZS 90,000\nTarehe: 28\nNimepokea kutoka kwa: QIM', { amount: 90_000, date: '2026-09-28', isDateGuessed: true }],
  ['TZS 90,000\nDate 19/16/2026', { amount: 90_000, date: '2026-10-19', isDateGuessed: true }],
  ['TZS 90,000\nDate meg\nZ NUMBER: 496/20261019', { amount: 90_000, date: '2026-10-19' }],
  // Its number shows it a second time: a digit was lost, or one of the two was misread
  ['Z NUMBER: 570/20261019\nDATE: 9/10/2026\nTZS 90,000', { amount: 90_000, date: '2026-10-19' }],
  ['Z NUMBER: 570/20261019\nDATE: 16/10/2026\nTZS 90,000', { amount: 90_000, date: '2026-10-19', isDateGuessed: true }],
  // A fold lies over its last digits
  ['Payment voucher\nAmount TZS 1,450,\nPaid to: Juma Ally', { amount: 1450, isAmountGuessed: true }],
  // A smudge does, or the edge of the photo cuts off what a station's customer has paid
  ['Huduma: parking T 726 DLK\nTSh + 5,000/=', { amountNeedsReview: true, amountsFound: [] }],
  // A fee in other money is no part of the total.
  [
    'WEIGHBRIDGE REPORT\nWakala: Mizani Agents\nOVERLOAD FEE USD 57.00\nRATE 2,600.00\nPAYABLE TZS 148,200.00\nGW 49,520',
    { amount: 148_200, currency: 'TZS' },
  ],
  // The edge of a photo
  [
    'MKUKI ENERGIES\nRCPT NO 77140\nAGO DIESEL\nAMOUNT 1,21\nTOTAL TZS 1,21\nCASH 1,21',
    { amountNeedsReview: true, amountsFound: [] },
  ],
  ['You sent\nUSD 4, 00.00\nCompleted\nTo HARBO LOGISTICS', { amountNeedsReview: true, amountsFound: [] }],
  [
    'Gari T 671 DXT\nKuingia 17/10/26 21:10\nKutoka 18/10/26 05:40\nADA TSh 10,000\nIMELIPWA',
    { amount: 10_000, date: '2026-10-18' },
  ],
  ['PETROL STATION\nDIESEL (AGO)\nLITRES\nTOTAL TZS 1,193\nCASH 1,193', { amountNeedsReview: true }],
  // A thumb lies over its first digits
  ['Amount 385,000\uFEFF\nWith thanks', { amount: 385_000, isAmountGuessed: true }],
  ['CASH DEPOSIT SLIP\n04/03/2026\nTZS 90,000', { amount: 90_000, date: '2026-03-04' }],
  ['WITHDRAWAL SLIP\ncredit note 7', { slipTitle: 'WITHDRAWAL SLIP', transactionKind: 'withdraw' }],
  ['CRDB USD account\nAmount: TZS 700,000', { amount: 700_000, currency: 'TZS' }],
  ['Currency USD\nAmount: 700', { amount: 700, currency: 'USD', bankQuery: 'USD' }],
  ['Reference: CASH DEPOSIT 778899', { reference: '778899' }],
  ['GARI\nT 977 DCF\nTELA\nT 514 ERS\nFAINI TZS 214,500', { amount: 214_500, truckPlate: 'T977DCF' }],
  [
    'FT26290KRK0291 17OCT2026 12:41 TLR07 TZS 6,400,000.00 CHG 5,900.00',
    { amount: 6_400_000, charges: 5900, date: '2026-10-17', reference: 'FT26290KRK0291' },
  ],
  // Photos misread the first letter of a bank's code.
  ['Amount TZS 2,200,000\nREF (D2629300418', { amount: 2_200_000, date: '2026-10-20', reference: 'CD2629300418' }],
  ['Amount TZS 2,200,000\nRef 1T2628911860', { amount: 2_200_000, date: '2026-10-16', reference: 'IT2628911860' }],
  // The heading is about balances, and the sentence below it moves one.
  ['Subject: Supplier balance\nPlease move TZS 2,400,000 from our balance at Ulinzi', { amount: 2_400_000 }],
  ['Mar 4, 2026', { date: '2026-03-04' }],
  ['31/02/2026 or 04-03-2026', { date: '2026-03-04' }],
  ['Due date 09/04/2026\n04/03/2026\n05/03/2026', { date: '2026-03-05', isDateGuessed: true }],
  // A day, a truck's counter, a price and a number below a column's head are no sums that were paid
  ['32A: VALUE/CCY/AMOUNT 261019 USD 6,775.00', { amount: 6775, currency: 'USD', date: '2026-10-19' }],
  ['JOB CARD 3312\nkm 418,220\nTOTAL', { amountNeedsReview: true, isUnpaid: true, reference: '3312' }],
  [
    'INVOICE 77\nThree days at TZS 250,000 a day 750,000\nVAT 18 % 135,000\nTo pay, TZS 885,000',
    { amount: 885_000, isUnpaid: true },
  ],
  ['INVOICE 77\nTrip USD\n1108 Lubumbashi 4,200.00\nTotal due 4,200.00', { amount: 4200, currency: 'USD' }],
  ['INVOICE 77\nScan 120.00\nAgency 225.00\nTOTAL 345.00', { amount: 345, isAmountGuessed: true }],
  ['Cash ZMW 500.00\nTendered ZMW 500.00\nChange ZMW 0.00', { amount: 500, currency: 'ZMW' }],
  [
    'SEQ 014-19102026-0082\nCASH TZS 3,900,000.00\n380 x 10,000 = 3,800,000 / 20 x 5,000 = 100,000',
    { amount: 3_900_000, reference: '014191020260082' },
  ],
  ['WEIGHBRIDGE TICKET VGZ-1-0671830\nGVW 47,180 50,000\nCHARGE TZS 0.00', { isUnpaid: true }],
  [
    'STATEMENT\nInvoice 1188 7,040,000\nInvoice 1201 2,000,000\nPaid 14/10 3,000,000\nBalance due 6,040,000',
    { amountNeedsReview: true, amountsFound: [3_000_000], isUnpaid: true },
  ],
  ['We have instructed our bank to pay USD 5,800.00', { isWaiting: true, amountNeedsReview: true }],
  // The number of a payment is neither a truck's nor that of a paper which it is about
  ['KUMB: T221DVF\nTZS 405,000\nRisiti AG771203', { amount: 405_000, reference: 'AG771203' }],
  [
    'Umelipa TSH 480,000, kumb. ya malipo TEM-2231. Kumbukumbu\n8841209068',
    { amount: 480_000, reference: '8841209068' },
  ],
  [
    'CASH WITHDRAWAL VOUCHER\n20/10/2026\nVoucher\n| CW-558104\nTZS 90,000',
    { amount: 90_000, date: '2026-10-20', reference: 'CW558104' },
  ],
  ['20/10/2026 09:52 TZS 90,000.00 CW-014-00291', { amount: 90_000, date: '2026-10-20', reference: 'CW01400291' }],
  ['CREDIT NOTE\nLumumba Street CN-058\nAgainst our invoice 4411, your order SO-0116', { reference: 'CN058' }],
  [
    'Pay Gurudumu Tyres or order\n1,280,000/=\nA/C PAYEE ONLY\n"004417" 014-021: 06619236980',
    { amount: 1_280_000, reference: '004417', beneficiary: 'Gurudumu Tyres' },
  ],
  ['Umelipa TZS 30,000\nKuingia 16/10/2026\nKutoka 19/10/2026', { amount: 30_000, date: '2026-10-19' }],
  [
    'Bulk payment\n850,000 Paid\n720,000 Paid\n590,000 Account closed\n640,000 Paid\nUploaded 2,800,000\nSuccessful 2,210,000\nFailed 590,000',
    { amount: 2_210_000, saysAlso: 'Failed 590,000' },
  ],
  [
    '1. Applicant\nName LAKE TRADERS\nAccount 01 7745 20916\n2. Beneficiary\nTZS 90,000',
    { amount: 90_000, payer: 'LAKE TRADERS' },
  ],
  // A bill for weighing, counted notes, litres in all and a code's pattern
  ['PORT RECEIPT 77\nHandling 118,000\nWeighing 35,000\nVAT 27,540\nPAID 180,540', { amount: 180_540 }],
  [
    'DEPOSIT\nNotes USD 100 USD 50 USD 20 Total\nPieces 15 4 0\nValue 1,500 200 0 USD 1,700\nTISS-KSB-118204',
    { amount: 1700, currency: 'USD', reference: 'TISSKSB118204' },
  ],
  [
    'INVOICE 77\nLitres Price TZS\n560 3,134 1,755,040\n1,050 2,961 3,109,050\nTotal 1,610 4,864,090\n[=] $6 [=]',
    { amount: 4_864_090, isUnpaid: true },
  ],
  ['INVOICE 77\nTo pay 2,736,000\nVAT 18 % contained in the total: 417,355.93', { amount: 2_736_000, isUnpaid: true }],
  // An offer in a letter, an account with its rows, a cheque of a later day, and a second print
  ['We are pleased to quote (Q-3117)\nTotal 2,212,500', { isUnpaid: true, amountNeedsReview: true }],
  [
    'Prepaid account\n12/10 brought forward 14,829,460\n15/10 T879DTL -2,454,400 12,375,060\n17/10 Deposit +8,700,000 21,075,060',
    { isUnpaid: true, amountNeedsReview: true },
  ],
  [
    'DATE 05-11-2099\nPay QIM TRANSPORT or bearer\n1,100,000.00',
    { isWaiting: true, amountNeedsReview: true, date: '2099-11-05' },
  ],
  [
    '** COPY ** COPY **\n19/10/2026\nTOTAL 90,000\nREPRINTED 20/10/2026',
    { amount: 90_000, date: '2026-10-19', isCopy: true },
  ],
  ['GUEST HOUSE\n15/10/2026 - 19/10/2026\nTZS 90,000', { amount: 90_000, date: '2026-10-19', isDateGuessed: true }],
  [
    'Umetuma Tsh 90,000 kwenda\n0700•••655, IBRAHIM URIO. Ada: Tsh 500',
    { amount: 90_000, beneficiary: 'IBRAHIM URIO' },
  ],
  // The label stands in the middle of a name on two lines.
  [
    'Payment sent\nTZS 90,000\nHARBO LOGISTICS\nFrom operations\nTo RUSUMO BORDER SERVICES',
    { amount: 90_000, payer: 'HARBO LOGISTICS operations', beneficiary: 'RUSUMO BORDER SERVICES' },
  ],
  ['Umepokea TZS 90,000\nkwa GRACE LYIMO 0769***530. Salio TZS 91,200', { amount: 90_000, payer: 'GRACE LYIMO' }],
  // A tick read as a percent sign, a number that wraps like a day, and one that isn't the account's
  [
    'Muamala umefanikiwa\nTZS 90,000\f% Kutoka\nHARBO LOGISTICS LTD\nKwenda\nRUSUMO BORDER SERVICES\nNBC 04154717916',
    { amount: 90_000, beneficiary: 'RUSUMO BORDER SERVICES' },
  ],
  [
    '20 OKTOBA 2026\nSalio la Nuru limeshuka\f90,000\f08:15 Tumewapa TZS\n90,000. Ref\nMCA-2010-06\n08:47 Asante',
    { amount: 90_000, date: '2026-10-20', reference: 'MCA201006' },
  ],
  [
    'Bei ya kiwanja\nTZS 12,000,000\nKilicholipwa leo\nTZS 5,000,000\nKinachobaki\nTZS 7,000,000',
    { amount: 5_000_000 },
  ],
  ['Credit before 138,000\nTransferred to KIBAHA TYRE CENTRE 90,000\nCredit remaining 48,000', { amount: 90_000 }],
  [
    'BENKI YA PWANI\nKUTOA FEDHA\nA/C\nHARBO\nTZS 90,000\nRRN 629217480355',
    { amount: 90_000, reference: '629217480355', bankQuery: 'BENKI YA PWANI' },
  ],
  [
    'Umelipa TZS 90,000 kwa DAWASA MAJI kumb. 991204417 tarehe 19/10/2026. Muamala: MP261019.2014.K55120. Salio: TZS 41,900',
    { amount: 90_000, date: '2026-10-19', reference: 'MP2610192014K55120' },
  ],
  ['Details of payment FUEL ADVANCE\nTZS 90,000', { amount: 90_000, narration: 'FUEL ADVANCE' }],
  [
    'Malipo TZS 90,000\nNamba ya muamala\nCl261020.0833.H40217',
    { amount: 90_000, date: '2026-10-20', reference: 'CI2610200833H40217' },
  ],
  // A form of the office, a letter that its photo has cut off, a share and a total that lost a digit
  [
    'TRANSFER OF SUPPLIER BALANCE\nFrom supplier Bima Salama\nTo supplier Gurudumu Tyres\nAmount TZS 90,000',
    { amount: 90_000, payer: 'Bima Salama', beneficiary: 'Gurudumu Tyres' },
  ],
  ['A/C\nNAME FUEL FLOAT\nCASH WITHDRAWA\nTZ 90,000.00', { amount: 90_000, payer: 'FUEL FLOAT' }],
  ['Crane hire 5 900,000 4,500,000\nPartner A, 60% 2,700,000\nYour share, 40% 1,800,000', { amount: 1_800_000 }],
  [
    'Tyre 2 775,000 1,550,000\nTOTAL EXCL OF TAX 1,313,559.32\nVAT 18% 236,440.68\nTOTAL INCL OF TAX 150,000.00\uFEFF\nCharged to your balance',
    { amount: 1_550_000 },
  ],
  // A total that can hardly be read, a digit away from one of its lines, and what cash and change come to
  [
    'TYRE\n2 x 655,000.00 1,310,000.00\nFITTING\n2 x 10,000.00 20,000.00\nTOTAL 1,330,000\uFEFF\nCASH 1,350,000\uFEFF\nCHANGE 20,000',
    { amount: 1_330_000 },
  ],
  // Forms filled in by hand, whose words tell what their figures leave open
  [
    'Cash Deposit Slip\nNoti Idadi Kiasi TZS\n10,000 90 900,000\nJina 36 180,000\nQIM 5,000\n2,000 10 20,000\nMilioni moja na laki moja tu\nSimu 1,100,000\nQT-0373 JUMLA | TOTAL',
    { amount: 1_100_000 },
  ],
  [
    'OFFICIAL RECEIPT\nYour advance before 1,215,400\nThis receipt 10,000,000\nYour advance now 11,215,400\nShillings ten million only',
    { amount: 10_000_000 },
  ],
  // The only amount that a discount of old goods leaves, as on other papers
  ['CASH SALE\n2 Battery N200 285,000 570,000\nless old battery 25,000 - 50,000\nTotal 520,000', { amount: 520_000 }],
  ['Cheque No. 000417\npay Cash\nshilings Two million onl\nFUEL FLOAT', { amount: 2_000_000 }],
  ['kutoka MIRLO OIL\n500', { sourceKind: 'supplier', sourceLabel: 'MIRLO OIL' }],
  [' \n', {}],
])('reads %j', (text, found) => {
  const hints = parseSlipHintsFromText(text);
  expect(hints).toMatchObject(found);
  expect(hints.amount).toBe(found.amount);
  expect(hints.date).toBe(found.date);
});

it.each([
  ['a stamp that has lost a digit', 'JUMLA TZS 390,000\n19/10/2026\n9 OCT 2026'],
  ['the period of a cover', 'RECEIPT\n19 October 2026\nPeriod\n20 October 2026 to 19 October 2027\nTOTAL TZS 390,000'],
])('takes the day of a paper for sure beside %s', (_, text) => {
  const { date, isDateGuessed } = parseSlipHintsFromText(text);
  expect([date, isDateGuessed]).toEqual(['2026-10-19', undefined]);
});

test('how a bill is to be paid is no name of who was paid', () => {
  const text = 'NURU PETROLEUM\nAMOUNT 1,244,000\nPAY MODE\nACCOUNT\nACC\nHARBO CARRIERS\nKARIBU TENA';
  expect(parseSlipHintsFromText(text).beneficiary).toBeUndefined();
});

it('says when a slip tells nothing', () => {
  expect(formatSlipHintsSummary({})).toMatch(/Sikupata maelezo ya kutosha/);
  expect(inferSlipActionFromHints({})).toBeNull();
});

test('what a rate has made of dollars is in shillings, also where only its label says so', () => {
  const deal = 'We buy: USD 5,000.00\nRate: 2,600.00\nTZS credited\n13,000,000.00';
  expect(dollarsWithWorth(deal)).toEqual([5000, 13_000_000]);
});
