import { OCR_DOCUMENT_BREAK } from '@/records/documents/photo-text/ocrLines';
import { guessSupplierFromName } from '@/records/documents/slips/supplierGuess';
import { suggestPlate } from '@/records/documents/truck-papers/plateSuggestion';
import { printedDay } from '@/records/documents/truck-papers/printedDay';
import { classifyDocumentText } from './classifyDocument';
import { BLANK_INTAKE } from './documentIntake';
import { applyShareReview } from './shareCorrections';

const card = (plate: string, number: string, total: string) => `COMESA YELLOW CARD
Insurer / Assureur: SAVANNA INSURANCE COMPANY LTD
Vehicle type: Lorry
Registration No: ${plate}
Policy No: ${number}
Valid from 01/02/2026 Valid to 31/01/2027
Premium TZS 150,000 Tax & Levy 27,000
${total}`;

const cards = [
  card('T 123 ABC', 'YC-2026-00011', 'Total Amount 177,000'),
  card('T 456 DEF', 'YC-2026-00012', 'Total Amount 200,000'),
  card('T 789 GHI', 'YC-2026-00013', ''),
];

it.each([['\n'], [OCR_DOCUMENT_BREAK]])('reads each card of one file with its own amounts and days', (between) => {
  const { label, parts } = classifyDocumentText(cards.join(between));
  expect(label).toBe('3 documents detected');
  expect(parts).toMatchObject([
    {
      kind: 'truck_insurance',
      truckPlate: 'T123ABC',
      documentNumber: 'YC-2026-00011',
      issueDate: '01/02/2026',
      expiryDate: '31/01/2027',
      category: 'COMESA Yellow Card',
      issuer: 'SAVANNA INSURANCE COMPANY LTD',
      currency: 'TZS',
      premium: '150000',
      levy: '27000',
      totalAmount: '177000',
    },
    { truckPlate: 'T456DEF', ocrTotal: '200000', calculatedTotal: '177000' },
    { truckPlate: 'T789GHI', amountNote: expect.stringMatching(/^Printed total was not read/) },
  ]);
});

it('gives a card without a plate the one that stands alone on the page before', () => {
  const pages = ['T 321 XYZ', card('', 'YC-2026-00014', ''), cards[0]];
  const { parts } = classifyDocumentText(pages.join(OCR_DOCUMENT_BREAK));
  expect(parts?.map(({ truckPlate }) => truckPlate)).toEqual(['T321XYZ', 'T123ABC']);
});

it('pairs labels with the amounts below them', () => {
  const text = 'Insurance\nT 123 ABC\nPremium\nTax & Levy\nTotal\n150,000\n27,000\n177,000';
  expect(classifyDocumentText(text)).toMatchObject({ premium: '150000', levy: '27000', totalAmount: '177000' });
});

it.each([
  [
    'MOTOR COVER NOTE\nCover Note No: CN/2026/4471\nTruck: T 103 DQC\nTrailer: T 880 DAB\nFrom 01/02/2026 to 31/01/2027\nPremium: TZS 850,000',
    {
      kind: 'truck_insurance',
      truckPlate: 'T103DQC',
      trailerPlate: 'T880DAB',
      documentNumber: 'CN/2026/4471',
      issueDate: '01/02/2026',
      expiryDate: '31/01/2027',
      premium: '850000',
    },
  ],
  [
    'MOTOR INSURANCE\nTrailer T880DAB, horse T103DQC\nExpires 31/01/2027',
    { truckPlate: 'T103DQC', trailerPlate: 'T880DAB' },
  ],
  [
    'DELIVERY NOTE\nTruck: T 103 DQC\nTrailer: T 880 DAB\nDriver: Juma  Licence No: 4001234\nCement 600 bags',
    { kind: 'uncertain', truckPlate: 'T103DQC', trailerPlate: 'T880DAB' },
  ],
  [
    'HATI YA BIMA\nGari: T 103 DQC\n01/02/2026 hadi 31/01/2027\nMalipo ya bima 1,500,000\nVAT 270,000\nJumla 1,770,000',
    { kind: 'truck_insurance', premium: '1500000', levy: '270000', totalAmount: '1770000' },
  ],
  [
    'REGISTRATION CARD\nRegistration No. T 103 DQC\nBody: truck tractor',
    { kind: 'registration', truckPlate: 'T103DQC' },
  ],
  [
    'LESENI YA USAFIRISHAJI\nT 928 DVC\nTarehe ya kuanza 10/10/2026\nTarehe ya mwisho 09/10/2027',
    { kind: 'truck_licence', issueDate: '10/10/2026', expiryDate: '09/10/2027' },
  ],
  [
    'LESENI YA USAFIRISHAJI\nT 355 DNJ\nImetolewa 19/10/2026\nInaanza kutumika 26/10/2026\nMwisho wa matumizi 25/10/2027',
    { kind: 'truck_licence', issueDate: '26/10/2026', expiryDate: '25/10/2027' },
  ],
  [
    'ROAD SERVICE LICENCE (TRAILER)\nPlate T 963 EAE\nDrawn by T 509 DUC\nValid 23-Oct-2026 - 22-Oct-2027',
    { kind: 'truck_licence', truckPlate: undefined, trailerPlate: 'T963EAE' },
  ],
  [
    'COMESA\n1. Valid from / Valable du 1.To/Au 2. Card no.\n23/10/2026 22/10/2027 TZ/0093318\nT 504 DWS',
    { documentNumber: 'TZ/0093318', issueDate: '23/10/2026', expiryDate: '22/10/2027' },
  ],
  [
    'DELIVERY NOTE 20817\nDeliver to: Hakika Hardware Date: 19/10/2026\nTruck: T537DPK',
    { kind: 'uncertain', expiryDate: undefined },
  ],
  ['ROAD SERVICE LICENCE\nRegistration No: T 103 DQC', { kind: 'truck_licence', truckPlate: 'T103DQC' }],
  [
    'MOTOR COVER NOTE\nCN-2026-771904\nRegistration T 575 DRU\nFrom 30/12/2026 to 29/12/2027\nTotal premium TZS 1,180,000\nCOMESA extension not included',
    { kind: 'truck_insurance', truckPlate: 'T575DRU', category: undefined },
  ],
  [
    'COMESA YELLOW CARD\nPolicy No / Police No: YC-2026-00011\nRegistration No: T 103 DQC\nValid from / Valable du  Valid to / Valable au\n01/02/2026  31 JAN 2027',
    { documentNumber: 'YC-2026-00011', issueDate: '01/02/2026', expiryDate: '31-JAN-2027' },
  ],
  [
    'COMESA\n1. VALID FROM / VALABLE DU 2. VALID TO / AU 3. Card No / Carte No\n01-11-2026 31-10-2027 | TZ/4471902\n4. Registration No\nT 229 DFC',
    { documentNumber: 'TZ/4471902', issueDate: '01-11-2026', expiryDate: '31-10-2027', truckPlate: 'T229DFC' },
  ],
  [
    'COMESA (YELLOW CARD)\nCard No TZ 0771 CO-88315\nValid from 01 JAN 2027\nValid to 31 DEC 2027\nT 879 DTL\nIssued by Bima Salama Insurance, 28 DEC 2026',
    { documentNumber: 'TZ 0771 CO-88315', issueDate: '01-JAN-2027', issuer: 'Bima Salama Insurance' },
  ],
])('reads one paper of a truck and its trailer: %#', (text, intake) => {
  const read = classifyDocumentText(text);
  expect(read).toMatchObject(intake);
  expect(read.parts).toBeUndefined();
});

it('reads each vehicle of a fleet from its row, where the rows add up to the total', () => {
  const { label, parts } = classifyDocumentText(
    'FLEET COVER NOTE\nFrom 01/11/2026 To 31/10/2027\nRegistration Premium VAT Total\nT 105 DYL 1,000,000 180,000 1,180,000\nT 381 DZB 1,000,000 180,000 1,180,000\nTotal 2,360,000',
  );
  expect(label).toBe('2 documents detected');
  expect(parts).toMatchObject([
    { kind: 'truck_insurance', truckPlate: 'T105DYL', totalAmount: '1180000', expiryDate: '31/10/2027' },
    { kind: 'truck_insurance', truckPlate: 'T381DZB', premium: '1000000', levy: '180000' },
  ]);
});

it('gives each vehicle its share of the VAT that stands below all rows', () => {
  const { parts } = classifyDocumentText(
    'INSURANCE PREMIUM RECEIPT\nCover note Vehicle Premium\nCN 771204 T 105 DYL truck 380,000.00\nCN 771205 T 536 ENR trailer 120,000.00\nNet premium 500,000.00\nVAT 18% 90,000.00\nTotal paid 590,000.00',
  );
  expect(parts?.map(({ totalAmount }) => totalAmount)).toEqual(['448400', '141600']);
});

const RECEIPT = `TRANSACTION RECEIPT
CRDB BANK
Date and Time: 2026-12-20 10:15:30
Cash Deposit
To Account Name: ABC SUPPLIES
To Account No: 0150123456789
Amount (TZS): 1,250,000.50
Txn ID: 7781
Ref ID: FT2635
Txn Status: SUCCESS today`;

it.each([
  [
    RECEIPT,
    {
      kind: 'transaction_receipt',
      amount: '1250000.50',
      currency: 'TZS',
      date: '2026-12-20',
      toLabel: 'ABC SUPPLIES',
      accountNumber: '0150123456789',
      transactionId: '7781',
      reference: 'FT2635',
      status: 'SUCCESS',
    },
  ],
  [
    `${RECEIPT.replace('Amount (TZS): 1,250,000.50', 'Amount (USD): 1.250.000')}\nCharges: TZS 2,000`,
    { amount: '1250000', currency: 'USD' },
  ],
  [
    'SAVINGS BANK\nWAKALA\nDate: 09/09/2026 Time: 11:42\nCASH DEPOSIT\nAccount Name: RASHID KOMBO\nAmount: TZS 800,000\nCharge: TZS 2,500\nReference: 250909',
    { amount: '800000', date: '2026-09-09', reference: '250909', toLabel: 'RASHID KOMBO' },
  ],
  [
    'KILIMO WAKALA\nTAREHE 29/12/2026\nAINA KUWEKA PESA\nAKAUNTI 01891625371\nJINA QIM TRANSPORT\nMWEKAJI JENGO CEMENT\nKIASI TZS 1,100,000\nMUAMALA UMEKAMILIKA',
    { amount: '1100000', fromLabel: 'JENGO CEMENT', toLabel: 'QIM TRANSPORT' },
  ],
  // The proof that a bill was paid lies beside it.
  [
    'GURUDUMU TYRES\nINVOICE GT-4410\n28/12/2026\nYour order: SO-0122\n2 x 640,000 1,280,000\nTOTAL TZS 1,280,000\fKILIMO SAVINGS BANK\nTRANSFER SUCCESSFUL\n29/12/2026 13:20\nFrom: QIM TRANSPORT\nTo: GURUDUMU TYRES\nTZS 1,280,000.00\nFee 2,000.00',
    { kind: 'balance_transfer', amount: '1280000', date: '2026-12-29', toLabel: 'GURUDUMU TYRES' },
  ],
  [
    'WAKALA\nRISITI YA KUWEKA PESA\nTarehe: 09/09/2026\nJina la akaunti: RASHID KOMBO\nKiasi: TZS 800,000\nKumbukumbu: 250909',
    { kind: 'balance_transfer', amount: '800000', date: '2026-09-09', reference: '250909', toLabel: 'RASHID KOMBO' },
  ],
  [
    RECEIPT.replace('SUCCESS', 'FAILED'),
    { amount: undefined, amountNote: expect.stringMatching(/this payment failed/) },
  ],
  // Cash from a bank went into a till.
  [
    'BENKI YA PWANI\nATM CASH WITHDRAWAL\n28/12/2026\nA/C 06619236980\nAMOUNT TZS 400,000',
    { kind: 'balance_transfer', amount: '400000' },
  ],
  // Who has paid money in, in whatever words the slip names him
  [
    'BENKI YA PWANI\nCHEQUE / TRANSFER DEPOSIT\nDate 29/12/2026\nAccount number 06619236980\nFrom Mlima Steel & Pipes\nAmount TZS 3,900,000/=',
    { kind: 'transaction_receipt', fromLabel: 'Mlima Steel & Pipes' },
  ],
  [
    'BENKI YA PWANI CASH DEPOSIT SLIP\nDate 28/12/2026\nAccount number 06619236980\nDeposited by / Mweka Kopa Ridge Mining\nTOTAL 2,200,000/=',
    { kind: 'transaction_receipt', fromLabel: 'Kopa Ridge Mining' },
  ],
  // What somebody's phone has paid has left no account of the company.
  [
    'DLT7K2M9QX Imethibitishwa. Tsh150,000.00 imetumwa kwa JACKSON SHIRIMA 0700368241 tarehe 29/12/26. Ada Tsh2,000.00. Salio lako la M-Pesa ni Tsh418,350.00.',
    { kind: 'personal_expense', amount: '150000', toLabel: 'JACKSON SHIRIMA' },
  ],
  // Changed dollars have only moved.
  [
    'KILIMO SAVINGS BANK\nFOREX DEAL CONFIRMATION\n28/12/2026\nWe buy USD 5,000.00\nWe sell TZS 12,950,000.00\nDeal rate 2,590.00\nAccount debited 03258792527\nAccount credited 01891625371',
    { kind: 'balance_transfer', amount: '12950000' },
  ],
  // A shop names its customer, who got nothing.
  [
    'IRINGA ROADSIDE GARAGE\nCASH SALE Na. 0386\nTarehe: 29/12/2026\nKwa: Harbo, T 105 DYL\nMaelezo Tsh\nUfundi 15,000\nJUMLA 15,000/=',
    { kind: 'personal_expense', toLabel: undefined, description: 'IRINGA ROADSIDE GARAGE', truckPlate: 'T105DYL' },
  ],
  // A truck with its trailer
  [
    'GENERAL RECEIPT GR 4471902\n28/12/2026\nForeign vehicle T 879 DTL + T 143 EEF\nTransit road toll\nAmount MWK 98,000.00',
    { kind: 'personal_expense', truckPlate: 'T879DTL' },
  ],
  // Whatever was paid for a licence, it is one.
  [
    'LATRA\nLESENI YA USAFIRISHAJI WA MIZIGO\nNamba ya usajili wa gari T 379 DMG\nTarehe ya kutolewa 29 Desemba 2026\nTarehe ya mwisho 28 Desemba 2027\nAda iliyolipwa TZS 290,000.00\nStakabadhi EC1009944176201P',
    { kind: 'truck_licence', truckPlate: 'T379DMG', expiryDate: '28-Desemba-2027' },
  ],
  // What kind of vehicle it was for makes no paper of a trailer.
  [
    'USHURU WA MAEGESHO\nRISITI NA. 881204\n27/12/2026\nGARI T 671 DXT\nAINA SEMI TRAILER\nKIASI TZS 10,000',
    { kind: 'personal_expense', amount: '10000', truckPlate: 'T671DXT' },
  ],
  [
    'REMITTANCE ADVICE\n28/12/2026\nWe have transferred the following to your account 06619236980:\nHL-0382 3,900,000',
    { kind: 'transaction_receipt', amount: '3900000' },
  ],
  // An insurer's receipt covers no vehicle.
  [
    'BIMA SALAMA INSURANCE\nOFFICIAL RECEIPT No 55121\n07/10/2026\nThe sum of TZS 1,770,000\nBeing motor insurance',
    { kind: 'personal_expense', amount: '1770000', reference: '55121' },
  ],
  // Nor does one that names a truck with its trailer, and whoever has paid.
  [
    'Border Agents OFFICIAL RECEIPT\nNo. MCA 5527\nDate 20/10/2026\nReceived from HARBO CARRIERS\nTruck / Trailer T 103 DQC / T 219 EBL\nAgency fee 280,000\nTransit bond 150,000\nTOTAL 430,000/=',
    { kind: 'personal_expense', amount: '430000', truckPlate: 'T103DQC' },
  ],
  [
    'BENKI YA PWANI\nPayment advice\nDebit 06619236980\nCredit BIMA SALAMA INSURANCE\nTZS 450,000.00\nDate 20/10/2026\nNarration Truck insurance T 810 DVD',
    { kind: 'balance_transfer', amount: '450000', toLabel: 'BIMA SALAMA INSURANCE' },
  ],
  [
    "BIMA SALAMA INSURANCE\nOFFICIAL RECEIPT No. BS/R/26/40873\nDate 20 Oct 2026\nVehicle T 504 DWS\nBeing payment for Motor premium\nPayer's account 06619236980\nAmount received TZS 475,000",
    { kind: 'personal_expense', amount: '475000', truckPlate: 'T504DWS' },
  ],
  [
    'BENKI YA PWANI 20/10/2026\nPAY Bima Salama Insurance OR BEARER\nTZS 475,000/=\n000238 T 504 DWS',
    { kind: 'balance_transfer', amount: '475000', toLabel: 'Bima Salama Insurance' },
  ],
  // Whatever can't be read of what a bank has sent
  [
    'BENKI YA PWANI Payment receipt\nFrom HARBO LOGISTICS\n06619236980\nTo BIMA SALAMA INSURANCE\nAmount TZS 450,00\nTruck insurance T 810 DVD',
    { amount: undefined, fromLabel: 'HARBO LOGISTICS', toLabel: 'BIMA SALAMA INSURANCE' },
  ],
  // Who renews a licence may be an insurer.
  [
    'BIMA SALAMA INSURANCE\nLATRA ROAD LICENCE - RENEWAL RECEIPT\nReceipt no. BS/LA/10925 Date 19/1\nVehicle T 379 DMG\nLicence fee 350,000\nTOTAL TZS 350,000',
    { kind: 'personal_expense', amount: '350000', reference: 'BSLA10925' },
  ],
  ['BIMA SALAMA INSURANCE\nLATRA ROAD LICENCE\nRegistration No: T 379 DMG', { kind: 'truck_licence' }],
  // What is still to be paid for one is none.
  [
    'GOVERNMENT BILL\nControl Number 9927 4015 8836\nRoad service licence, goods vehicle\nT 355 DNJ\nLicence fee TZS 600,000\nForm TZS 10,000\nBilled amount TZS 610,000\nBill issued 29/12/2026\nPay before 05/01/2027\nNOT PAID',
    { kind: 'invoice', amount: '610000' },
  ],
  ['Payment slip\nPremium 150,000', BLANK_INTAKE],
  // The note that it replaces ends before it begins.
  [
    'MOTOR COVER NOTE\nIN-15877\nRegistration\nT 816 DQV\nPeriod of insurance\nFrom 12 January 2027 to 11 January\n2028\nDate of issue\n29 December 2026\nReplaces cover note IN-15010, which expires on 11 January 2027.',
    { kind: 'truck_insurance', expiryDate: '11-January-2028' },
  ],
  // What a licence will cost is no licence.
  [
    'Government Bill\nControl Number 994210077318\nRoad service licence, T 899 DDC\nBilled amount 120,000.00\nExpires on 12-Nov-2026',
    { kind: 'invoice', amount: '120000', amountNote: expect.stringMatching(/asks for money/) },
  ],
  [
    'CASH SALE\n28/12/2026\nbracket 95,000\nhose 63,000\nJUMLA 185,000',
    { amount: '185000', amountNote: expect.stringMatching(/What the document lists comes to 158,000\./) },
  ],
  [
    'BORDER AGENTS\nRECEIPT No. 0938\n28/12/2026\nCarbon tax and council levy\nTOTAL 1,850',
    { amount: '1850', amountNote: expect.stringMatching(/Confirm the currency\./) },
  ],
  ...(
    [
      ['TOTAL 45,000\nOTZS ORWF OUSD', undefined],
      ['Amount (TZS/ZMW/USD): 45,000', undefined],
      ['TOTAL 45,000\nCurrency: [ ] TZS [X] ZMW [ ] USD', 'ZMW'],
      ['TOTAL TZS 45,000\nRate USD/TZS 2,600', 'TZS'],
    ] as const
  ).map(([money, currency]): [string, object] => [
    `BORDER PARKING\nRECEIPT No. 0939\n28/12/2026\nTruck T 876 DGX\n${money}`,
    { amount: '45000', currency, amountNote: currency ? undefined : expect.stringMatching(/Choose the currency\./) },
  ]),
  // Where its money was to be spent, nobody has written it.
  [
    'HARBO CARRIERS\n28/12/2026\nKwa Jackson Fungo\nPosho ya Lusaka 300,000\nJumla 300,000',
    { amount: '300000', amountNote: expect.not.stringMatching(/Choose the currency/) },
  ],
  // "500" is money among the dollars of a list.
  [
    'REMITTANCE ADVICE\n28/12/2026\nHL-0237 6,800\nHL-0292 500\nHL-0286 3,900\nTOTAL 11,200',
    { amount: '11200', amountNote: expect.not.stringMatching(/comes to/) },
  ],
  [
    'CASH SALE\n28/12/2026\n600 L Diesel 3,190 1,941,000\nTOTAL 1,941,000',
    { amount: '1941000', amountNote: expect.stringMatching(/What the document lists comes to 1,914,000\./) },
  ],
  // The teller's machine says the same as the form, whatever its notes come to.
  [
    'CASH DEPOSIT SLIP\n28/12/2026\n3,500,000\n450,000\n50,000\n2,000\n1,000\nTOTAL 4,000,000\nTLR04 TZS 4,000,000.00',
    { amount: '4000000', amountNote: expect.not.stringMatching(/comes to/) },
  ],
  // Its first digit was written over.
  [
    'CASH SALE\n28/12/2026\nwheel bolts 45,000\nTOTAL 65,000',
    { amount: '65000', amountNote: expect.stringMatching(/What the document lists comes to 45,000\./) },
  ],
  // Whoever owes a truck's toll got no money.
  [
    'MIZANI WEIGHBRIDGE\nTICKET 188204\n17 OCT 2026 22:36\nREG: T 742 DZG\nROAD TOLL FEE TZS 60,000\nCharged to account: HARBO',
    { kind: 'personal_expense', amount: '60000', truckPlate: 'T742DZG' },
  ],
  // Without a title, the figures and their seller tell it.
  [
    'KARIAKOO AUTO SPARES\nTIN 104-556-221\nBrake pads 2 x 60,000 120,000\nVAT 21,600\nTOTAL 141,600',
    { kind: 'personal_expense', amount: '141600' },
  ],
  [
    'INVOICE 88\nTyres 900,000\nTotal 900,000\nAdvance received - 600,000\nBALANCE DUE 300,000',
    { kind: 'invoice', amount: '900000' },
  ],
  ['TAX INVOICE\nDelivery Note: 2291\nTo: HARBO LOGISTICS\nTotal TZS 90,000', { kind: 'invoice', amount: '90000' }],
  [
    'DELIVERY NOTE\nInvoice No: 7712009\nTruck: T 103 DQC\nCement 600 14,500 8,700,000',
    { kind: 'uncertain', amount: undefined },
  ],
  ['', BLANK_INTAKE],
  [
    'ROAD LICENCE\nT 123 ABC\nT 555 TRL\nLicence No: RL-4411\nValid from 01/01/2026\nExpiry date: 31/12/2026',
    {
      kind: 'truck_licence',
      truckPlate: 'T123ABC',
      trailerPlate: 'T555TRL',
      documentNumber: 'RL-4411',
      issueDate: '01/01/2026',
      expiryDate: '31/12/2026',
    },
  ],
  [
    'TRANSFER SLIP\nFrom: PUMA ENERGY\nTo: ABC SUPPLIES\nAmount: TZS 500,000\nDate: 20/12/2026\nReference: TR-991',
    {
      kind: 'balance_transfer',
      amount: '500000',
      amountNote: expect.stringMatching(/^Guess from the name on the slip/),
    },
  ],
])('tells what a paper is: %#', (text, intake) => {
  expect(classifyDocumentText(text)).toMatchObject(intake);
});

it.each([
  [
    'taken off what was paid ahead',
    'Nuru Petroleum\nKituo cha Tunduma - Fleet account sale\nSlip FA-20917\nTarehe / Date 18/10/2026 06:52\nAkaunti / Account HARBO (prepaid)\nBidhaa / Product AGO (diesel)\nLita / Litres 760.00\nBei / Price per litre 2,960\nKiasi / Amount TZS 2,249,600\nSalio kabla / Balance before 4,500,000\nSalio baada / Balance after 2,250,400',
    { kind: 'personal_expense', amount: '2249600', amountNote: undefined },
  ],
  [
    'sent, below an advertisement for paying bills',
    'JahaziPesa\nJumamosi, 17 Okt - 09:00\nShinda hadi TSh 5,000,000 msimu huu! Lipa bili kwa JahaziPesa na upate\ntiketi. Vigezo kuzingatiwa.\nLeo - 11:48\nBKL7R42QX9 Imethibitishwa. Umetuma\nTSh365,000.00 kwa JACKSON SHIRIMA\n0754220918 tarehe 18/10/26 saa 5:48\nasubuhi. Ada TSh4,000.00. Salio lako jipya la\nJahaziPesa ni TSh1,127,340.00.',
    { kind: 'personal_expense', amount: '365000', amountNote: undefined },
  ],
  [
    'allowed, and to be paid before its day',
    'JESHI LA POLISI TANZANIA\nOfisi ya Kamanda wa Polisi, Mkoa wa Songwe\n14 Oktoba 2026\nYAH: KUSINDIKIZA MSAFARA WA MAGARI 6\nOmbi lako limekubaliwa. Gharama ni kama ifuatavyo:\nPosho ya askari 2, siku 2: 200,000\nMafuta ya gari: 150,000\nJumla: Tsh 350,000\nUnaombwa kulipa kabla ya tarehe 24 Oktoba 2026 kwa kumbukumbu namba 995340990127.',
    { kind: 'invoice', amountNote: expect.stringMatching(/asks for money/) },
  ],
  [
    'waiting for somebody’s approval, though it is for an insurer',
    'Benki ya Pwani Corporate Online\nPayment submitted. It is waiting for a second authoriser (1 of 2 approvals).\nDebit account 06619236980 HARBO operations\nBeneficiary BIMA SALAMA INSURANCE\nAmount TZS 4,720,000.00\nRequested date 18/10/2026',
    { kind: 'balance_transfer', amountNote: expect.stringMatching(/may still be waiting/) },
  ],
])('says of a payment what its paper proves: %s', (_, text, intake) => {
  expect(classifyDocumentText(text)).toMatchObject(intake);
});

it('suggests a vehicle only when it can be no other', () => {
  const vehicles = ['T 100 DOO', 'T 555 AAA', 'T 777 BBC', 'T 771 BBC'].map((plate) => ({ id: plate, plate }));
  const found = (plate: string) => {
    const suggestion = suggestPlate(plate, vehicles);
    return suggestion && [suggestion.plate, suggestion.exact];
  };
  expect(['t555aaa', 'TI00D0O', 'T5555AAA', 'T77BBC', ''].map(found)).toEqual([
    ['T 555 AAA', true],
    ['T 100 DOO', false],
    ['T 555 AAA', false],
    undefined,
    undefined,
  ]);
});

it('guesses a supplier only when it can be no other', () => {
  const suppliers = ['Puma Energy', 'Puma Energy Dodoma', 'ABC Supplies Ltd'].map((label) => ({ id: label, label }));
  const names = ['PUMA ENERGY', 'Puma', 'abc supplies', 'ABC'];
  expect(names.map((name) => guessSupplierFromName(name, suppliers)?.label)).toEqual([
    'Puma Energy',
    undefined,
    'ABC Supplies Ltd',
    undefined,
  ]);
});

it('lays corrections over one paper, and over none of several', () => {
  const licence = classifyDocumentText('ROAD LICENCE\nT 123 ABC\nLicence No: RL-4411');
  expect(applyShareReview(licence, { kind: 'trailer_document', expiryDate: '31/12/2026' })).toMatchObject({
    label: 'Trailer document',
    truckPlate: undefined,
    trailerPlate: 'T123ABC',
    documentNumber: 'RL-4411',
    expiryDate: '31/12/2026',
  });
  const several = classifyDocumentText(cards.join('\n'));
  expect(applyShareReview(several, { kind: 'truck_document', plate: 'T 1' })).toBe(several);
  expect(applyShareReview(several, { kind: 'invoice', amount: '5' })).toMatchObject({ label: 'Invoice', amount: '5' });
});

it.each([
  ['2027-03-21T10:00:00Z', '2027-03-21'],
  ['5/3/25', '2025-03-05'],
  ['07.11.2024', '2024-11-07'],
  ['5-March-2026', '2026-03-05'],
  ['5-Machi-2026', '2026-03-05'],
  ['5-août-2026', '2026-08-05'],
  ['29/02/2026', ''],
  ['03/21/2027', ''],
  ['March 2027', ''],
])('reads the printed day %j as %j', (text, day) => {
  expect(printedDay(text)).toBe(day);
});
