/*
 * Checks how the text of a payment slip becomes structured hints, and what is then made of those
 * hints. One complete deposit slip is parsed and compared as a whole, and the same result is
 * passed on to the functions that choose an action, rate the confidence and write the summary. A
 * long table then runs short texts in Swahili, English and French through the parser alone, with
 * only the fields that matter listed for a row. The last test passes empty hints to the summary
 * and the action. The tests share constant data only, so their order doesn't matter.
 */
import {
  formatSlipHintsSummary,
  inferSlipActionFromHints,
  parseSlipHintsFromText,
  type SlipHints,
  slipMetadataConfidence,
} from './slipHints';

/**
 * The details of this text are deliberate test conditions, so take care when editing it. The date
 * 04/03 is valid in either order, which makes the test pin down day before month. The account
 * number has spaces and is followed by the bare label "Branch", which must end up neither in the
 * number nor as a branch name. The reference has hyphens that must disappear. Lines start at the
 * left margin because a template literal keeps indentation, and the text is later compared with
 * `rawText`.
 */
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

// This is the only test that looks at the full set of hints for a slip. The three helper functions
// below get the parsed object, not a handwritten one, so they are also checked against the field
// values that the parser really produces. If the comparison of the hints fails, the test stops
// there and the helpers aren't reached.
it('reads a whole slip', () => {
  // The parser decides the kind of transaction before it reads the account, because a missing
  // account name is looked up elsewhere only for a deposit. Here the word "deposit" gives 2 points
  // and the title "deposit slip" another 4. That makes 6, while the other kinds get 0, and at
  // least 2 are needed for a result other than 'unknown'. Words such as "received from" would turn
  // the deposit into a payment, so adding them to the sample changes more than the narration.
  const hints = parseSlipHintsFromText(DEPOSIT);
  // `toEqual` ignores properties that are undefined, so `branchName: undefined` matches although
  // the parser removes such keys before it returns. The line is there to say that no branch may be
  // found. A field with a value that isn't listed here, such as `beneficiary` or `isUnpaid`, makes
  // the test fail. The narration comes from its label. Without that line, the first line in words
  // would be the bank's letterhead, and the parser would then write "Kutoka" and the payer's name
  // instead.
  expect(hints).toEqual({
    amount: 500_000,
    date: '2026-03-04',
    reference: '0123456789',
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
  // A deposit leads to this action directly, before the amount or the bank is looked at, so a
  // deposit slip with an unreadable amount gives the same answer. A withdrawal is stricter: it
  // needs a word for cash in `rawText` and no beneficiary, or else the result is null.
  expect(inferSlipActionFromHints(hints)).toBe('supplier_topup');
  // The rating is 'high' only if the amount, the bank and a kind other than 'unknown' are all
  // present. If this slip lost its bank name, it would drop to 'medium', and so it would if it
  // lost its amount, because the known kind alone is enough for that.
  expect(slipMetadataConfidence(hints)).toBe('high');
  // Both lines are in one string to check that the charges come directly after the amount, and
  // that only the amount is bold. They share one currency, which falls back to TZS when the hints
  // have none. A charge of zero would leave its line out, because lines without a value are
  // dropped. The rest of the summary isn't compared, so other lines can change without breaking
  // this test.
  expect(formatSlipHintsSummary(hints)).toContain('• Kiasi: **TZS 500,000**\n• Tozo/gharama: TZS 2,000');
});

it.each<[string, SlipHints]>([
  // Labels and values are in two columns.
  [
    'Terminal ID\nAmount\nRef No\n12345678\nAPPROVED\nTZS 500,000\n987654321',
    { amount: 500_000, reference: '987654321' },
  ],
  ['Terminal ID\nAmount\nRef No\n12345678\nTZS 500,000\nDate: 2026-03-04', { amount: 500_000, date: '2026-03-04' }],
  // The paid amount includes VAT.
  ['RISITI\nJumla 500,000\nVAT 76,271', { amount: 500_000 }],
  ['TZS 500,000\nVAT TZS 76,271\nFee TZS 1,000', { amount: 500_000, charges: 1000 }],
  ['TZS 500,000\nTZS 450,000', { amountNeedsReview: true }],
  ['Amount: TZS 1000,000', { amount: 1_000_000 }],
  ['500,000\n450,000', { amountNeedsReview: true }],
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
  // Figures that add up show what each of them is.
  [
    'RECEIPT NO 4471\n14/09/2026\nTOTAL EXCL OF\nTAX 1,000,000\nTOTAL TAX 180,000\nTOTAL INCL OF\nTAX 1,180,000\nTotal Items 4',
    { amount: 1_180_000, reference: '4471', date: '2026-09-14' },
  ],
  ['TZS 3,400,000\nCharges 6,000\nVAT on charges 1,080\nTotal debited 3,407,080', { amount: 3_400_000, charges: 7080 }],
  ['Opening 2,310,400\nTransaction 500,000\nCharge 1,500\nClosing 1,808,900', { amount: 500_000, charges: 1500 }],
  ['Lunch 45,000\nCASH 50,000\nCHANGE 5,000', { amount: 45_000 }],
  ['DIESEL 460.00 L x 2,800\n1,288,000\nODO 512,330', { amount: 1_288_000 }],
  ['Invoice amount 900,000\nPaid 400,000\nBalance due 500,000', { amount: 400_000 }],
  ['2 Lining 170,000/=\n1 Labour 80,000/=\nTOTAL 250,000/=', { amount: 250_000 }],
  [
    'Gross freight 8,000,000\nLess advance 2,000,000\nLess fuel 1,500,000\nNet payable 4,500,000',
    { amount: 4_500_000 },
  ],
  ['Denomination Pcs Amount\n10,000 200 2,000,000\n5,000 100 500,000\nTotal 2,500,000', { amount: 2_500_000 }],
  ['Cost 40,983.61\nVAT 18% 7,377.05\nEWURA 1% 409.84\nREA 3% 1,229.50\nTOTAL TZS 50,000', { amount: 50_000 }],
  ['Kamba\nTurubai\nJUMLA\n25,000\n60,000\n85,000', { amount: 85_000 }],
  ['Total USD 413.00\nExchange rate 2,607.14\nTotal TZS 1,076,750.00', { amount: 1_076_750, currency: 'TZS' }],
  ['STAKABADHI YA KODI\nNimepokea TZS 1,800,000\nkwa miezi 6 (300,000 kwa mwezi)', { amount: 1_800_000 }],
  ['Amount TZS 1\n250 000', { amount: 1_250_000 }],
  // An amount in words confirms a figure, or replaces an unreadable one.
  ['The sum of shillings: Mia mbili sabini na tano elfu tu', { amount: 275_000 }],
  ['5,000 300,000\nOne million eight hundred fifty thousand shillings only', { amount: 1_850_000 }],
  ['Amount 1,250,000\nShilingi milioni moja laki mbili na elfu sitini tu', { amountNeedsReview: true }],
  ['Shillings wo million four hundre:! fifty thousand only\nTZS 2,450,000', { amount: 2_450_000 }],
  ['Charge Amount Tsh 300,000.00\nTsh 2,000.00', { amountNeedsReview: true }],
  ['Gross wages 22,400,000.00\nContribution 4,480,000.00\nAmount paid [448000000', { amountNeedsReview: true }],
  ['Total fees 3,600,000\nPaid (this receipt) 1,200,000\nOutstanding 2,400,000', { amount: 1_200_000 }],
  ['Total TZS 18,450,000.00\nProcessed 41\nFailed 0', { amount: 18_450_000 }],
  // In a dark photo, OCR may misread letters and lose digits.
  ['T5h350,000 sent to ASHA MUSHI. New balane is Tsh22,100. Tota1 fee Tsh900', { amount: 350_000, charges: 900 }],
  ['Total 1,50,000\n1,000,000', { amountNeedsReview: true }],
  ['Invoice total 2,802,500\nAmount Paid 1,000,000\nBalance Due 1,802,500', { amount: 1_000_000 }],
  ['Amount received TZS 500,000\nOutstanding TZS 975,000', { amount: 500_000 }],
  ['Currency USD\nAmount 1,500.00\nRate 2,617.45\nPaid 3,926,175.00', { amount: 3_926_175, currency: 'TZS' }],
  ['Charge USD\nRoad toll 315.00\nTOTAL DUE 735.00', { amount: 735, currency: 'USD' }],
  ['300.00 L x K28.50 K8, 550.00\nTOTAL K8, 550.00', { amount: 8550, currency: 'ZMW' }],
  ['Deni lako ni Tsh45,000.00. Ongeza salio kabla\nya tarehe 25/10/26', {}],
  // These documents only name a price.
  ['DELIVERY NOTE No 2291\nOur Invoice No 88123\nValue TZS 14,200,000', { isUnpaid: true }],
  ['PREMIUM QUOTE\nTotal 495,600', { isUnpaid: true, amountNeedsReview: true }],
  ['QUOTATION\nTotal 3,068,000', { isUnpaid: true, amountNeedsReview: true }],
  ['Nimepokea shilingi 7,200,000/=\uFEFF (milioni moja laki mbili)', { amount: 1_200_000 }],
  ['Mpunga 2,400 1,150 2,760,000\nUshuru - 60,000\nALIYOLIPWA 2,700,000/=', { amount: 2_700_000 }],
  ['Tuition 1,150,000\nMeals 180,000\nTotal received 1,330,000\nBalance remaining 250,000', { amount: 1_330_000 }],
  [
    'LICENCE PAYMENT RECEIPT\nGVW 56,000 kg\nFee 840,000.00\nSticker 60,000.00\nTOTAL PAID 900,000.00',
    { amount: 900_000 },
  ],
  [
    'Debit account: KOPA RIDGE MINING — USD 4410 0029 18\nAmount USD 4,200.00',
    { amount: 4200, payer: 'KOPA RIDGE MINING' },
  ],
  // The amounts are cut off at the photo's edge.
  ['Date 17/10/20\nSub-total 400,\nVAT 72,\nTOTAL TZS 472,', { amountNeedsReview: true, date: '2026-10-17' }],
  ['Jumla 1,585,0\nPunguzo 35,0\nALIYOLIPA 1,550,0', { amountNeedsReview: true }],
  // One figure was misread, or belongs to another slip in the photo.
  ['EXCL TAX 1,000,000\nTAX 180,000\nINCL TAX 1,780,000', { amountNeedsReview: true }],
  ['Net 100,000\nVAT 18,000\nTotal 118,000\nUmetuma TZS 60,000', { amountNeedsReview: true }],
  ['Ksh12,500.50 sent to MALABA. Transaction cost, Ksh57.00', { amount: 12_500.5, currency: 'KES', charges: 57 }],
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
    'CASH DEPOSIT SLIP\nA/C Name KASUMBALESA TRANSIT DESK\nTZS 90,000',
    { amount: 90_000, accountName: 'KASUMBALESA TRANSIT DESK' },
  ],
  // The total was misread, but the items and the cash agree on the right one.
  ['SUBTOTAL 187,000\nDISCOUNT -7,000\nTOTAL 180,600\nCASH 200,000\nCHANGE 20,000', { amount: 180_000 }],
  ['Weight(kg) Limit(kg)\n1 Steering 7,180 8,000\nGVW 48,240 50,000', {}],
  ['FISCAL RECEIPT\nR/No. 41002 Z 0288\nTOTAL TZS 629,000', { amount: 629_000, reference: '41002' }],
  ['INV A-70415\nTOTAL TZS 957,000', { amount: 957_000, reference: 'A70415' }],
  ['Reçu No KL-772018\nMontant 300,00 USD', { amount: 300, currency: 'USD', reference: 'KL772018' }],
  ['CLEARING AGENTS No. 1847\nFour hundred fifty dollars only\nUSD 450.00', { amount: 450, reference: '1847' }],
  [
    'COVER NOTE No. BS/0077412\nFrom 20/10/2026 to 19/10/2027\nTotal premium TZS 5,740,700\nDate of issue 16/10/2026',
    { amount: 5_740_700, date: '2026-10-16', reference: 'BS0077412' },
  ],
  [
    'Benki ya Pwani\nTransfer successful\nTZS 90,000\nTo FUNDI TRUCK SPARES\n0150334455600\nBank CRDB Bank PLC',
    { amount: 90_000, bankName: 'Benki ya Pwani', beneficiary: 'FUNDI TRUCK SPARES' },
  ],
  [
    'Amount : 11,500.00\n50K: Ordering Customer\n/4401882017\nKARANGA OILS LTD\n59: Beneficiary Customer\n/03481764389\nHARBO LOGISTICS',
    { amount: 11_500, payer: 'KARANGA OILS LTD', beneficiary: 'HARBO LOGISTICS' },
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
    'DEBIT NOTE\nPeriod 15/10/2026 - 14/10/2027\nLimit any one load: TZS 250,000,000\nPremium 3,200,000\nVAT 576,000\nStamp duty 500\nAmount due TZS 3,776,500',
    { amount: 3_776_500, isUnpaid: true, date: '2026-10-15' },
  ],
  ['Gasoil 350 L x 1,75\nTotal 612,50 USD\nPaye en especes', { amount: 612.5, currency: 'USD' }],
  ['WEIGHBRIDGE\nAX1 7,420\nAX2 16,980\nTOTAL 24,400 KG', {}],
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
  [
    'Invoice total 4,640,000\nPaid earlier 2,000,000\nPaid today 1,500,000\nBalance 1,140,000',
    { amountNeedsReview: true },
  ],
  // Not paid: transfers that wait or were returned, orders, insurances, sales on credit, and the fee on a licence.
  ['LEGAL RECEIPT\nTIN 131-774-902\nTOTAL 312,800\nPAYMENT: CREDIT', { amount: 312_800, isUnpaid: true }],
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
  ['*165*S*42,000 RWF transferred to Jean. Fee was: 250 RWF', { amount: 42_000, currency: 'RWF', charges: 250 }],
  ['Engine 12,130 cc\nLicence fee 300,000', { amount: 300_000 }],
  ['Date : 12 octobre 2026\nTrans ID: C0261017.0941.B8OO12', { date: '2026-10-12', reference: 'CO2610170941B80012' }],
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
  // A bank may charge several fees, and one of them may have another label.
  [
    'TELEGRAPHIC TRANSFER\nAmount 27,500,000\nCommission 25,000\nSWIFT 35,400\nTotal 27,560,400',
    { amount: 27_500_000, charges: 60_400 },
  ],
  [
    'Amount\nTZS 1,750,000\nCharges (VAT included)\nTZS 2,360\nTotal debited\nTZS 1,752,360',
    { amount: 1_750_000, charges: 2360 },
  ],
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
  ['KIASI TSh 300,000\nKumb. €0261017', { amount: 300_000, currency: 'TZS' }],
  ['ngs Seven hundred and fifty thousand only\n50,000/=', { amountNeedsReview: true }],
  ['TZS 90,000\nValue date 15OCT2026', { amount: 90_000, date: '2026-10-15' }],
  ['TZS 90,000\nDate 07/16/2026', { amount: 90_000 }],
  // The last digits are hidden in a fold.
  ['Payment voucher\nAmount TZS 1,450,\nPaid to: Juma Ally', { amount: 1450, isAmountGuessed: true }],
  // The first digits are hidden by a thumb.
  ['Amount 385,000\uFEFF\nWith thanks', { amount: 385_000, isAmountGuessed: true }],
  ['CASH DEPOSIT SLIP\n04/03/2026\nTZS 90,000', { amount: 90_000, date: '2026-03-04' }],
  ['WITHDRAWAL SLIP\ncredit note 7', { slipTitle: 'WITHDRAWAL SLIP', transactionKind: 'withdraw' }],
  ['CRDB USD account\nAmount: TZS 700,000', { amount: 700_000, currency: 'TZS' }],
  ['Currency USD\nAmount: 700', { amount: 700, currency: 'USD', bankQuery: 'USD' }],
  ['Reference: CASH DEPOSIT 778899', { reference: '778899' }],
  ['Mar 4, 2026', { date: '2026-03-04' }],
  ['31/02/2026 or 04-03-2026', { date: '2026-03-04' }],
  ['Due date 09/04/2026\n04/03/2026\n05/03/2026', { date: '2026-03-05', isDateGuessed: true }],
  // Date codes, mileages, prices and numbers below a column heading aren't paid amounts.
  ['32A: VALUE/CCY/AMOUNT 261019 USD 6,775.00', { amount: 6775, currency: 'USD' }],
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
  // Plates and the numbers of other documents aren't the number of the payment.
  ['KUMB: T221DVF\nTZS 405,000\nRisiti AG771203', { amount: 405_000, reference: 'AG771203' }],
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
  // A bill for weighing, counted banknotes, a total of litres, and an amount that OCR sees in a QR code.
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
  // An offer in a letter, an account statement, a cheque with a future date, and a reprint.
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
  ['kutoka MIRLO OIL\n500', { sourceKind: 'supplier', sourceLabel: 'MIRLO OIL' }],
  [' \n', {}],
])('reads %j', (text, found) => {
  // Rows that expect a `transactionKind` also check the weights. "You have sent" gives a
  // withdrawal 2 + 2 = 4 points and a payment 2, so it is a withdrawal. "WITHDRAWAL SLIP" scores 2
  // + 4 = 6, and the "credit note" below it adds nothing to a deposit, because "credit" counts
  // only before account, a/c, advice or alert. The petty cash voucher has none of the weighted
  // words and gets 'unknown', which stays in the result because only undefined values are removed.
  const hints = parseSlipHintsFromText(text);
  // `toMatchObject` compares only the fields that a row lists, so an extra reference, charge or
  // flag goes unnoticed. If a row is meant to prove that such a field is absent, that needs a
  // check of its own, as the amount and the date have below. Arrays must match in full:
  // `amountsFound: [3_000_000]` fails if a second amount is found.
  expect(hints).toMatchObject(found);
  // A row without an amount requires that none is returned, which the partial comparison above
  // can't tell. This gives rows that expect `{}` their meaning, such as the loan offer of
  // Tsh500,000. It also covers the ways in which the parser withholds an amount. A failed payment
  // loses it entirely, and a quotation or a waiting transfer has it moved to `amountsFound` with
  // `amountNeedsReview` set, while an invoice keeps it beside `isUnpaid`. `toBe` allows no
  // rounding, so 12,500.50 must come out as exactly 12500.5.
  expect(hints.amount).toBe(found.amount);
  // Dates are compared as ISO strings, and a row without a date must give none. So 07/16/2026 has
  // to stay unread, because there is no month 16 and the parser may not swap day and month to
  // rescue it. An impossible date doesn't end the search either: after 31/02/2026, the next date
  // in the text, 04-03-2026, is taken as 4 March.
  expect(hints.date).toBe(found.date);
});

// Empty hints are a normal result, not an error. The parser returns them for blank text, as in the
// last row of the table, so the functions that take hints must cope with an object in which no
// field is set.
it('says when a slip tells nothing', () => {
  // With no fields, the summary's lines are all empty and get filtered out, so the advice to take
  // a clearer picture or type the amount and date takes their place under the heading. The default
  // currency alone doesn't produce a line, because it is used only together with an amount or
  // charges. The pattern matches just the start of the advice, which leaves the rest of the
  // wording free to change.
  expect(formatSlipHintsSummary({})).toMatch(/Sikupata maelezo ya kutosha/);
  // Without a kind, the function first looks for petty cash in the text and then stops at the
  // missing amount. The result must be null and not undefined, because `toBeNull` accepts nothing
  // else, and null is how the function says that the action isn't certain.
  expect(inferSlipActionFromHints({})).toBeNull();
});
