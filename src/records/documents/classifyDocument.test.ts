import { classifyDocumentText } from './classifyDocument';
import { BLANK_INTAKE } from './documentIntake';
import { OCR_DOCUMENT_BREAK } from './ocrLines';
import { suggestPlate } from './plateSuggestion';
import { readPrintedDate } from './readPrintedDate';
import { applyShareReview } from './shareCorrections';
import { guessSupplierFromName } from './supplierGuess';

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
    'COMESA YELLOW CARD\nPolicy No / Police No: YC-2026-00011\nRegistration No: T 103 DQC\nValid from / Valable du  Valid to / Valable au\n01/02/2026  31 JAN 2027',
    { documentNumber: 'YC-2026-00011', issueDate: '01/02/2026', expiryDate: '31-JAN-2027' },
  ],
  [
    'COMESA\n1. VALID FROM / VALABLE DU 2. VALID TO / AU 3. Card No / Carte No\n01-11-2026 31-10-2027 | TZ/4471902\n4. Registration No\nT 229 DFC',
    { documentNumber: 'TZ/4471902', issueDate: '01-11-2026', expiryDate: '31-10-2027', truckPlate: 'T229DFC' },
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
    'WAKALA\nRISITI YA KUWEKA PESA\nTarehe: 09/09/2026\nJina la akaunti: RASHID KOMBO\nKiasi: TZS 800,000\nKumbukumbu: 250909',
    { kind: 'balance_transfer', amount: '800000', date: '2026-09-09', reference: '250909', toLabel: 'RASHID KOMBO' },
  ],
  [
    RECEIPT.replace('SUCCESS', 'FAILED'),
    { amount: undefined, amountNote: expect.stringMatching(/this payment failed/) },
  ],
  // A receipt for an insurance payment isn't an insurance document.
  [
    'BIMA SALAMA INSURANCE\nOFFICIAL RECEIPT No 55121\n07/10/2026\nThe sum of TZS 1,770,000\nBeing motor insurance',
    { kind: 'personal_expense', amount: '1770000', reference: '55121' },
  ],
  ['Payment slip\nPremium 150,000', BLANK_INTAKE],
  // A bill for a licence isn't a licence.
  [
    'Government Bill\nControl Number 994210077318\nRoad service licence, T 899 DDC\nBilled amount 120,000.00\nExpires on 12-Nov-2026',
    { kind: 'invoice', amount: '120000', amountNote: expect.stringMatching(/asks for money/) },
  ],
  // The account that a truck's toll is charged to hasn't received money.
  [
    'MIZANI WEIGHBRIDGE\nTICKET 188204\n17 OCT 2026 22:36\nREG: T 742 DZG\nROAD TOLL FEE TZS 60,000\nCharged to account: HARBO',
    { kind: 'personal_expense', amount: '60000', truckPlate: 'T742DZG' },
  ],
  // A receipt without a title is recognised by its figures and the seller's tax number.
  [
    'KARIAKOO AUTO SPARES\nTIN 104-556-221\nBrake pads 2 x 60,000 120,000\nVAT 21,600\nTOTAL 141,600',
    { kind: 'personal_expense', amount: '141600' },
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
  ['29/02/2026', ''],
  ['03/21/2027', ''],
  ['March 2027', ''],
])('reads the printed day %j as %j', (text, day) => {
  expect(readPrintedDate(text)).toBe(day);
});
