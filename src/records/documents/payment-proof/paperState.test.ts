import { paperStateOf, settlementOf } from './paperState';

beforeAll(() => {
  jest.useFakeTimers({ now: Date.parse('2026-10-20T09:00:00Z') });
});

it.each([
  // Where it stands, and in which form, says what a word is worth.
  ['Maker: G. Lyimo 19/10/2026\nChecker: pending\nTZS 90,000', 'waiting'],
  ['Approvals 1 of 2\nTZS 90,000', 'waiting'],
  ['M-PESA Business\nPayment to customer completed\nTZS 90,000\nRemarks: Hospital bill', undefined],
  ['Hali ya muamala: bado\nTZS 90,000', 'waiting'],
  // What stands above a bank's list, and what a bank says that money was for
  ['Pending (2) Approved Declined\nULINZI TZS 90,000\nAwaiting authorisation', 'waiting'],
  ['All Completed Failed Scheduled\nULINZI TZS 90,000\nCompleted 19 Oct 2026', undefined],
  ['TZS 90,000 imetolewa kwenye A/C 0189***371 kwenda CLINIC\nSVC CONTRACT. Salio TZS 9,000', undefined],
  // What isn't sent yet has failed only where nobody is waited for.
  ['Approvals\n1lof2\nAwaiting second approval\nFunds have not been sent\nTZS 90,000', 'waiting'],
  ['Awaiting second approval\nThe money will be sent after approver 2 has confirmed\nTZS 90,000', 'waiting'],
  ['Payment not executed, pending release by checker\nTZS 90,000', 'waiting'],
  ['Status not confirmed\nThe transfer may have gone through\nTZS 90,000', 'waiting'],
  ['FUNDS TRANSFER REQUEST\nAmount TZS 90,000\nPurpose Diesel\nPROCESSED - T07', undefined],
  ['Funds have not been sent\nTZS 90,000', 'failed'],
  ['Status: FAILED\nFunds have not been sent. Submitted for approval 10:05\nTZS 90,000', 'failed'],
  ['Inasubiri sahihi ya pili\nTZS 90,000', 'waiting'],
  ['Pesa itatumwa kesho\nTZS 90,000', 'waiting'],
  ['We will send this payment at 08:00 if there is enough balance', 'waiting'],
  ['Pay: Gurudumu Tyres\nDate: 05/11/2026\nTZS 90,000\nCHQ 100774', 'waiting'],
  ['Status: RETURNED - AC01 incorrect account number\nTZS 90,000', 'back'],
  ['Umerudishiwa TZS 90,000 kwenye akaunti yako', 'back'],
  ['TZS 90,000\nRefunded\nTo GURUDUMU TYRES\nSent 17 Oct 2026, 11:20', 'back'],
  // A photo has lost the first letter.
  ['Muamala wako wa TSh 90,000 kwenda OMARY\nMEREJESHWA kwenye akaunti yako', 'back'],
  ['Zuberi\nsalio la agent halitoshi. Hamisha 90,000\n10:04\nLeo hii?\n10:05 vv\nNdio\n10:06', undefined],
  ['Malipo yamesitishwa\nTZS 90,000', 'failed'],
  // Money that is asked back had gone out.
  [
    'Umefanikiwa kutuma TSh 90,000 kwa NEEMA. 19-10-\n2026 17:31. Salio: TSh 61,250\nOmbi lako la kurudishiwa TSh 90,000 limepokelewa',
    'unclear',
  ],
  // What was ordered with it is no paper of its own.
  ['SERVICE STATION\nTIN 104-771-290\nOrder no LPO 2291\nDIESEL 330 L\nTOTAL TZS 90,000.00\nCREDIT SALE', 'bill'],
  // Said of whoever has sent it
  ['Hujafanikiwa kutuma TZS 90,000 kwenda ASHA. Salio lako ni TZS 61,350', 'failed'],
  ['Transfer TZS 90,000 to ASHA\nUnable to process payment', 'failed'],
  // The field for what was paid is there on each bill.
  ['INVOICE 22\nTOTAL USD 230.00\nPaid\n0.00\nBALANCE DUE\n230.00', 'bill'],
  ['GOVERNMENT BILL\nControl number 9914\nBill amount TZS 90,000\nAmount paid 0.00\nStatus PENDING PAYMENT', 'demand'],
  ['LEGAL RECEIPT\nTIN: 109-771-358\nTOTAL INCL OF TAX 1,306,200.00\nINVOICE (CREDIT) 1,306,200.00', 'bill'],
  ['INVOICE 22\nTotal TZS 90,000\nPaid 90,000\nBalance 0.00', undefined],
  // Behind its total, a till prints what has taken it.
  ['RISITI HALALI\nTIN 118-204-775\nJUMLA KUU 90,000.00\nAKAUNTI YA MTEJA 90,000.00\nTASLIMU 0.00', 'bill'],
  ['LEGAL RECEIPT\nTIN 118-204-775\nTOTAL 90,000.00\nPAYMENT TYPE: ACCOUNT', 'bill'],
  ['FISCAL RECEIPT\nTIN 118-204-775\nTOTAL 90,000.00\nPaid by INVOICE', 'bill'],
  ['RCPT 4471\nTIN 118-204-775\nTOTAL 90,000.00\nMKOPO / CREDIT A/C\nASANTE', 'bill'],
  ['RCPT 4471\nTIN 118-204-775\nTOTAL 90,000.00\nCASH [X]\nCREDIT [ ]\nASANTE', undefined],
  ['LEGAL RECEIPT\nTIN 118-204-775\nTOTAL INCL OF TAX 90,000.00\nACCOUNT 0.00\nCASH 90,000.00', undefined],
  ['LEGAL RECEIPT\nTIN 118-204-775\nTOTAL 90,000.00\nCUSTOMER A/C 90,000.00\nPREPAID BALANCE 410,000.00', undefined],
  ['INVOICE 1187\nInjector cleaning and filter change\n4413 Alternator 90,000\nTOTAL 90,000', 'bill'],
  // Of what one order was to pay, some didn't go.
  ['Bulk payment\nSALARIES Partly processed\nTotal TZS 12,300,000.00\nPayments 64', 'partly'],
  ['Total amount TZS 12,300,000.00\nSuccessful 41\nFailed 2', 'partly'],
  ['Jumla TZS 8,450,000\n24 zimefanikiwa\n2 zimeshindikana', 'partly'],
  ['DECLINED\nTZS 90,000\nAPPROVED\nTZS 90,000', 'unclear'],
  ['Status: SUCCESS\nIf this transfer fails you will be informed', undefined],
  // What a paper advises, or says of payments in general, weighs less than its status, its stamp or the money booked.
  ['Status: PROCESSED. This advice needs no signature', undefined],
  ['Tsh90,000 imetumwa kwa ASHA. Salio lako ni Tsh14,885. Hakiki jina kabla ya\nkutuma', undefined],
  ['PROCESSED 16 OCT 2026\nForms without two signatures will be rejected', undefined],
  ['Status PENDING - AWAITING SECOND APPROVER\nOrders not approved by 15:30 are cancelled automatically.', 'waiting'],
  ['State: accepted, will be processed on 21 October\nRejected payments are listed in the report', 'waiting'],
  ['REMITTANCE ADVICE\nPayment of the invoice below is being arranged\nNet payment 90,000', 'waiting'],
  ['Request submitted successfully\nAwaiting authorisation by the second signatory', 'waiting'],
  ['Confirm payment\nTZS 90,000\nIngiza PIN', 'waiting'],
  ['Status: Failed\nYour earlier payments were processed', 'failed'],
  ['Status: Processed\nPayment is on hold, awaiting confirmation of name', 'unclear'],
  ['Inashughulikiwa\nTZS 90,000\nUtapata ujumbe utakapokamilika au ukishindikana.', 'waiting'],
  // Buttons stand below what has failed, too.
  ['Transaction failed\nNo money has been deducted\nTZS 90,000\nTry again\nCancel', 'failed'],
  ['Send money\nTZS 90,000\nTo ASHA\nCancel', 'waiting'],
  ['Umetuma TZS 90,000. Kama umekosea piga 100 kurudisha muamala', undefined],
  ['CASH SALE\nWaiting time 2 hours 40,000\nTOTAL 90,000', undefined],
  ['RECEIPT\nGoods returned by customers must be unused\nTOTAL 90,000', undefined],
  // Whoever sends money names in its details the invoice that he pays.
  ['INWARD SWIFT PAYMENT MT103\n70 Details\nINVOICE HL-0380\nUSD 1,700.00', undefined],
  ['DELIVERY NOTE & CASH RECEIPT 1027\n1 pc tyre 690,000\nTotal 690,000', undefined],
  // Whoever was weighed at a border has paid in its money.
  [
    'WAREHOUSE & WEIGHING RECEIPT\nConsignee MTO COPPER\nWeighing RWF 20,000\nTOTAL RWF 120,000\nPaid by\nCASH',
    undefined,
  ],
  ['WEIGHBRIDGE TICKET\nGROSS KG 56,900\nGVW limit 56,000 KG', 'goods'],
  // Of two titles in a line, the first is its own.
  ['TAX INVOICE 2291 / Job card 1807\nTotal due 354,000', 'bill'],
  ['JOB CARD / BILL 2276\nTOTAL 300,000', 'bill'],
  ['INVOICE 1187\nOil change 120,000\nTOTAL 120,000', 'bill'],
  ['JOB CARD 118\nJUMLA 560,000\nAmelipa 300,000\nBaki 260,000', 'bill'],
  ['Job card / Invoice No. 0417\nTOTAL 165,000', 'bill'],
  ['JOB CARD / INVOICE 5520 Tar: 27/12/26 Gari: T 632 DFU\nJUMLA 490,000', 'bill'],
  ['LPO No. 4471\nTAX INVOICE No. 22\nTotal 340,000', 'bill'],
  ['Job card 771 Date: 17/10/2026\nTOTAL 340,000\nWork finished and truck released', 'bill'],
  // A station's goods with the price of their litres were sold; others are a customer's.
  ['DELIVERY NOTE / CREDIT SALE\nDIESEL 420.00 3,110 1,306,200\nTERMS: ON ACCOUNT', 'bill'],
  ['DELIVERY NOTE\nDIESEL 420.00 L\nValue TZS 1,306,200', 'goods'],
  ['DELIVERY NOTE\nDIESEL\nT 619 DKW 300 3,110 933,000\nTo be paid at month end.', 'bill'],
  ['JOB CARD 882\nEstimated cost 340,000\nWork to be approved by owner', 'offer'],
  ['CREDIT NOTE CN-0117\nTotal credited 531,000', 'credit'],
  [
    'CREDIT NOTE CN-0219 Date 28/12/2026\nReference Sale of 25/12/2026, TZS 525,000, paid\nTotal credit 118,000',
    'credit',
  ],
  ['START OF LEGAL RECEIPT\nCREDIT NOTE\nRECEIPT NO 25311\nTOTAL 180,000', 'credit'],
  ['FISCAL RECEIPT\nTOTAL EXCL OF TAX: -320,500.00\nTOTAL INCL OF TAX: -320,500.00', 'credit'],
  ['RENEWAL NOTICE &\nINSURANCE QUOTATION\nQuoted premium 5,133,000', 'offer'],
  ['BENKI YA PWANI TRANSFER REQUEST\nTZS 90,000\nCT 2026\nEFT 2629300655', 'request'],
  ['TRANSFER REQUEST\nTZS 90,000\nPROCESSED 20 OCT 2026\nEFT 2629300655', undefined],
  ['TRANSFER REQUEST\nTT OUT 20OCT26 09:41:27\nDR 0189****371 90,000.00\nREF 002TT2629304', undefined],
  ['TRANSFER REQUEST\nDebit account 01891625371\nAmount 90,000.00', 'request'],
  [
    'NURU PETROLEUM\nTIN 112-903-447\nRCPT NO 91827\nPUMP 5\nSHIFT 1\nDIESEL 480.00 3,098.00\nTOTAL TZS 1,487,040\nTAX 0.00\nACCOUNT HARBO\nLPO NO 2281',
    undefined,
  ],
  ['MOTOR COVER NOTE & PREMIUM RECEIPT No. BS/118820\nTotal premium TZS 475,000\nReceived by bank', undefined],
  ['MOTOR COVER NOTE & PREMIUM RECEIPT\nExcess 750,000\nPremium 400,000\nTOTAL RECEIVED TZS 475,000', undefined],
  ['Government Bill\nControl Number 994180277316\nBilled amount 300,000', 'demand'],
  ['PROFORMA INVOICE\nTotal 749,300\nThis is not a tax invoice and not a\nreceipt', 'offer'],
  ['MOTOR COVER NOTE\nPremium TZS 450,000 NOT YET PAID', 'cover'],
  // A bank writes a cheque to an account before it has its money.
  ['CHEQUE DEPOSIT RECEIPT\nUSD 3,900.00\nSUBJECT TO CLEARANCE. Funds available on 23/10/2026', 'waiting'],
  ['CHEQUE DEPOSIT\nTZS 900,000\nUNCLEARED EFFECTS. Available after clearing:\n16/10/2026', undefined],
  ['JESHI LA POLISI\nTAARIFA YA KOSA\nFAINI TZS 30,000\nControl number 9953\nllipwe kabla ya 24/10/2026', 'demand'],
  ['KIBALI CHA KUINGIA\nKinaanza 28/12/2026\nKinaisha 27/12/2027\nKimelipiwa 120,000\nStakabadhi GPG-2201', 'cover'],
  // Its own status says more than that other papers like it were paid.
  [
    'NKHOMA BAY BANK\fIn progress\nYour international payment was passed to our correspondent bank.\nUSD 1,950.00\nMWK 3,385,200.00 debited at 1,736.00\nFROM\nKaranga Oils, current account 4471\nTO\nQIM TRANSPORT\nKilimo Savings Bank, Tanzania\n03258792527\nREFERENCE\nQT-0374 balance\nSUBMITTED\nTue 20 Oct 2026',
    'waiting',
  ],
  [
    'RISITI HALALI\nMKUKI ENERGIES\nTIN 118-402-557\nRISITI NA. 118806\nGARI: T 726 DLK\nPAMPU 04\nDIZELI\n945.000 L x 3,320 3,137,400.00\nJUMLA KUU TZS 3,137,400.00\nMALIPO: MKOPO (ANKARA YA MWEZI)\nMWISHO WA RISITI',
    'bill',
  ],
  ['LESENI YA UDEREVA\n1. SHIRIMA\n4b. 10.10.2031', 'identity'],
])('%j is %s', (text, state) => {
  expect(paperStateOf(text)?.is).toBe(state);
});

const PORT = `PWANI PORT TERMINAL
INVOICE / RECEIPT
No. PPT-26-771305
Berth 9-11, Dar es Salaam TIN 101-226-840 VRN 10-004412-A 16.10.2026 16:44
Customer: KIPEPEO HAULAGE
Truck: T 160 DXJ
Service Units Rate Amount
Storage after free days 3 20.00 60.00
Truck gate fee 1 10.00 10.00
Subtotal 70.00
VAT 18% 12.60
Total USD 82.60
Exchange rate of the day 2,600.00`;

test.each([
  ['RECEIVED IN TZS 214,760.00\nMode Bank transfer, ref. BP2636209917\nCASH OFFICE PAID', 'paid'],
  ['PLEASE PAY TZS 214,760.00\nwithin 14 days to Benki ya Pwani 06619236980', 'owed'],
])('what a bill with the end %j has cost is %s, as others like it were', (end, settled) => {
  expect(settlementOf(`${PORT}\n${end}`)).toBe(settled);
});
