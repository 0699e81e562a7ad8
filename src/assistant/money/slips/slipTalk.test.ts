import { startsConversation } from '@/assistant/turn/what-waits/openQuestion';
import { pdfs } from '../../../../test/platform/pdfText';
import { pictures, setReaderAvailable } from '../../../../test/platform/textRecognition';
import { startTalk, type Talk } from '../../../../test/talk';
import { ASSISTANT_QUICK_PROMPTS } from '../../help/quickPrompts';
import { emptyAssistantSession } from '../../turn/session';
import { createTurn } from '../../turn/turn';
import { parseSlipBatchAction } from './slipFlows';

beforeAll(() => {
  // After the days of the slips
  jest.useFakeTimers({ now: Date.parse('2026-10-20T09:00:00Z') });
  pdfs.set('open.pdf', 'CRDB BANK\nTotal TZS 50,000\nDate 2026-03-02');
  for (const [name, text] of [
    ['a.jpg', 'NMB BANK\nDate 2026-03-04\nAmount: TZS 150,000\nRef No 111222333\nNarration: Diesel Moro'],
    ['b.jpg', 'Jumla 250,000\nVAT 38,136\nDate 2026-03-06\nRef No 444555666'],
    ['dollars.jpg', 'Amount: USD 900\nDate 2026-03-06'],
    ['to.jpg', 'Sent TZS 100,000 to ABC SUPPLIES on 2026-03-04\nAccount 0150123456789'],
    ['a again.jpg', 'NMB BANK\nDate 2026-03-04\nAmount: TZS 150,000\nRef No 1112Z2333\nNarration: Diesel Moro'],
    ['toll 1.jpg', 'Toll receipt\nDate 2026-03-04\nAmount: TZS 10,000\nReceipt No 4471201'],
    ['toll 2.jpg', 'Toll receipt\nDate 2026-03-04\nAmount: TZS 10,000\nReceipt No 4471202'],
    [
      'two.jpg',
      'NMB BANK\nDate 2026-03-04\nAmount: TZS 150,000\nRef No 111222333\nNMB BANK\nDate 2026-03-05\nAmount: TZS 40,000\nRef No 111222888',
    ],
    [
      'messages.jpg',
      'AB12CD34EF Confirmed. Tsh60,000 sent to JUMA ALLY on 4/3/26.\nAB12CD99XY Confirmed. Tsh60,000 sent to ASHA MUSHI on 4/3/26.',
    ],
    [
      'others.jpg',
      'Umetuma Tsh 75,000 kwa JUMA ALLY. Kumbukumbu Na. 1183920457. 4/3/26 10:18\nTID AX260304.1200. Sent TSH 20,000 to ASHA MUSHI. 4/3/26 12:00',
    ],
    [
      'licence.jpg',
      'ROAD LICENCE OFFICE\nGoods vehicle licence - receipt of fee\nTruck T 693 DPT\nValid 16 Oct 2026 - 15 Oct 2027\nDate paid 16 Oct 2026\nLicence fee 500,000\nSticker and form 25,000\nTOTAL PAID TZS 525,000',
    ],
    [
      'card paid.jpg',
      'CRDB BANK\nPayment confirmation\nDate 19/10/2026\nReference FT26292K77A1\nFrom HARBO LOGISTICS operations 06619236980\nTo BIMA SALAMA INSURANCE\nAmount TZS 575,000.00\nDetails COMESA CARD T 329 DLR\nStatus: Completed',
    ],
    [
      'remitted.jpg',
      'TRANSACTION REF LSK26102900417\nAMOUNT USD 2,900.00\nDate 19/10/2026\fAmount received USD 2,900.00\nLess: charges USD 18.00\nCredited on 19/10/2026 USD 2,882.00',
    ],
    [
      'in words.jpg',
      'NBC - PAYMENT ORDER No 7719304\nTZS 1,800,000.00 16 OCT 2026\fAmount in words: one million eight hundred thousand shillings\nCRDB KARIAKOO 16 OCT 2026 PROCESSED',
    ],
    [
      'failed.jpg',
      'Samahani, muamala wa TSh 150,000 haujafanikiwa. 4/3/26 10:01\nUmetuma TSh 150,000 kwa JUMA ALLY. 4/3/26 10:06\nUmetuma TSh 30,000 kwa ASHA MUSHI. 10:09',
    ],
    [
      'in and out.jpg',
      'Umepokea TSh 300,000 kutoka kwa JUMA ALLY. 4/3/26 08:11\nUmetuma TSh 120,000 kwa ASHA MUSHI. 4/3/26 08:40',
    ],
    [
      'cheque of customer.jpg',
      'ZIWA COMMERCIAL BANK Date 18-10-2026\nPay ar 0\nor order\nTZS Z,700,000/=\nfor TWIGA TILES LTD\n000417',
    ],
    [
      'fine by hand.jpg',
      'JESHI LA POLISI\nNamba ya gari: T 93% DB®\nTarehe: 19/10/2026\nFaini: Tshs 30,000/=\nControl No 991177302265',
    ],
    [
      'clinic.jpg',
      'ZAHANATI YA UPENDO\nSTAKABADHI Na. 11904\nJina: Ibrahim Urio\nTarehe: 19/10/2026\nJUMLA Tsh 47,500/=',
    ],
    [
      'wallet.jpg',
      'HaloPesa\nI. URIO 0700369022\nMAEGESHO KOROGWE - 25,000\nM\nLeo, 07:12\nSTENDI MOMBO -12,000\nS\nLeo, 05:40\nHALIMA OMARI + 200,000\nH\nJana, 17:25\nASHA URIO - 40,000\nA\n17 Okt, 20:16',
    ],
    ['bill.jpg', 'BILL No 7733\nDate 14.10.2026\nTOTAL TZS 120,000\nPlease pay before 30.10.2026'],
    ['to driver.jpg', 'Umetuma TSh 180,000 kwa RASHID FUNGO. Kumbukumbu Na. 1183920499. 19/10/26 10:18'],
    ['toll in dollars.jpg', 'ROAD TOLL RECEIPT 0071926\nDate 19/10/2026\nTruck T 619 DKW\nPaid USD 150.00'],
    ['in francs.jpg', 'KIGALI TRUCK PARKING\nReceipt 88120\nDate 19/10/2026\nTruck T 619 DKW\nTotal RWF 45,000'],
    [
      'driver and fee.jpg',
      'Umetuma TSh 180,000 kwa RASHID FUNGO. Ada TSh 3,000. Kumbukumbu Na. 1183920498. 19/10/26 10:18',
    ],
    [
      'fine.jpg',
      'WEIGHBRIDGE VIGWAZA\nPAYMENT DEMAND NOTE\nControl number 991120034455\nVehicle T 619 DKW\nAmount due TZS 140,000\nDate 19/10/2026\nStatus: NOT PAID',
    ],
    [
      'licence paid.jpg',
      'MAMLAKA YA USAFIRI ARDHINI (LATRA)\nSTAKABADHI YA MALIPO YA SERIKALI\nNamba ya Stakabadhi 926363104418\nLeseni ya usafirishaji T 619 DKW\nKiasi kilicholipwa 420,000.00 TZS\nSalio 0.00\nTarehe ya malipo 19-10-2026',
    ],
    ['escort.jpg', 'Sent TZS 85,000 to ULINZI ESCORT on 2026-10-12. Ref 5550001112'],
    ['weighbridge.jpg', 'Sent TZS 85,000 to MIZANI WEIGHBRIDGE AGENTS on 2026-10-18. Ref 5550001119'],
    [
      'own with fee.jpg',
      'KILIMO SAVINGS BANK\nFrom 01891625371 QIM TRANSPORT\nTo 06619236980 HARBO LOGISTICS\nAmount TZS 3,000,000.00\nCharges TZS 11,800.00\nDate 19-10-2026',
    ],
    [
      'with fee.jpg',
      'DKL3P8Q1ZZ Imethibitishwa. Tsh180,000.00 imetumwa kwa JUMA SEIF tarehe 19/10/26 saa 9:17 AM. Ada Tsh 2,000.00. Salio lako jipya ni Tsh 90,450.00.',
    ],
    ['tyres.jpg', 'Sent TZS 750,000 to GURUDUMU TYRES on 2026-10-11. Ref 7770001112'],
    // The same, of which a photo has lost the day and a digit.
    ['tyres in part.jpg', 'Sent TZS 750,000 to GURUDUMU TYRES. Ref 777001112'],
    [
      'fees.jpg',
      'Kilimo Savings Bank\nPAYMENT RECEIPT\n17/10/2026\nPaid from\ngreut QM TRANS\nAMOUNT PAID\nTZS 950,000.00',
    ],
    ['nuru isaka.jpg', 'Sent TZS 3,500,000 to NURU PETROLEUM ISAKA on 2026-10-19. Ref 8812061'],
    ['nuru tunduma.jpg', 'Sent TZS 2,000,000 to NURU PETROLEUM TUNDUMA on 2026-10-19. Ref 8812045'],
    [
      'crane.jpg',
      'NGUVU CRANE HIRE\nVoucher 0517\n13/10/2026\nCrane hire\n2,900,000\nPartner share 50%\n1,450,000\nSigned',
    ],
    [
      'shared.jpg',
      'CRANE HIRE\n13/10/2026\nTo be shared 7,500,000\nOmary Bakari 40% 3,000,000\nEsther Luhende 35%\n2,625,000',
    ],
    ['for owners.jpg', 'CRANE HIRE\n13/10/2026\nOmary Bakari 900,000\nEsther Luhende 600,000\nTOTAL 1,500,000'],
    ['kenya.jpg', 'Confirmed. KES 7,500 sent to NAMANGA PARK on 2026-10-11. Ref 8880001112'],
    [
      'quote.jpg',
      'GURUDUMU TYRES\nQUOTATION No 771\nDate 14/10/2026\nT 103 DQC\nTyre 2 100,000 200,000\nTOTAL TZS 200,000',
    ],
    ['garage.jpg', 'Risiti No. 0418\nTarehe 14.10.2026\nT 103 DQC\nTOTAL 275,000/='],
    [
      'tyre bill.jpg',
      'Tax invoice KTC 10488\nT 103 DQC 17-Oct-2026\nDrive tyres 2 720,000 1,440,000\nTOTAL TZS 1,440,000\nPayment: customer account',
    ],
    ['zambia.jpg', 'Road toll receipt No 118842\nT 103 DQC\nDate 18/10/2026\nAmount ZMW 250.00'],
    ['unsure.jpg', 'Risiti No. 0817\n14.10.2026\nT 103 DQC\n45,000'],
    ['dayless.jpg', 'Sent TZS 30,000 to ASHA MUSHI. Ref 9990001112'],
    ['toll.jpg', 'Toll receipt\nDate 2026-10-14\nAmount: TZS 10,000\nReceipt No 1147'],
    ['blank.jpg', ''],
    [
      'reversed.jpg',
      'DJJ1T60PLM Imethibitishwa. Tsh180,000.00 imetumwa kwa IRINGA GARAGE tarehe 19/10/26 saa 12:02 PM.\nDJJ4R09XWB Imethibitishwa. Muamala DJJ1T60PLM wa Tsh180,000.00 umerudishwa tarehe 19/10/26 saa 12:40 PM.',
    ],
    [
      'reversed across lines.jpg',
      'TZS 1,250,000.00 imetolewa\nA/C 0189***371 kwenda KIBA\nHA TYRE CENTRE 17/10/2026\n10:05. Kumb KS628990114\fREVERSAL: muamala KS6289\n90114 umerudishwa. TZS 1,2\n50,000.00 imerejeshwa A/C 0\n189***371 17/10/2026 10:48',
    ],
    [
      'to closed.jpg',
      'CASH DEPOSIT\nA/C 03987552947\nHL-0382\nAmount: TZS 3,000,000\nDate 2026-10-19\nRef No 6660001121',
    ],
    ['declined.jpg', 'Transaction failed\nTo: RUSUMO BORDER SERVICES\nAmount TZS 4,000,000\nDate 2026-10-12'],
    ['pending.jpg', 'Payment pending\nTo: GURUDUMU TYRES\nAmount TZS 500,000\nDate 2026-10-12\nRef 5550001113'],
    [
      'customer.jpg',
      'CASH DEPOSIT\nA/C 06619236980 HARBO LOGISTICS\nNarration: HL-0382\nAmount: TZS 3,000,000\nDate 2026-10-19\nRef No 6660001112',
    ],
    [
      'receipt of ours.jpg',
      'RECEIPT / RISITI 00347\nQIM TRANSPORT\nDate 19/10/2026\nReceived with thanks from Mlima Steel & Pipes\nFor invoice HL-0382\nCash\nShs 3,000,000/=',
    ],
    [
      'imprest back.jpg',
      'HARBO LOGISTICS\nRISITI 77\n19/10/2026\nTumepokea kutoka kwa Godfrey Haule\nSafari imprest\nTZS 85,000\nMpokeaji: B. Komba',
    ],
    [
      'old order.jpg',
      'GURUDUMU TYRES\nOFFICIAL RECEIPT 2217\n19 Oct 2026\nReceived from Harbo Logistics\nbeing payment of tyres, your order SO-0122\nTZS 1,280,000/=',
    ],
    [
      'tax.jpg',
      'TANZANIA REVENUE AUTHORITY\nTAX PAYMENT RECEIPT\nTaxpayer HARBO LOGISTICS\nValue Added Tax\nAmount paid (TZS) 6,840,000.00\nPaid at Benki ya Pwani, 19/10/2026',
    ],
    [
      'paid cover.jpg',
      'BIMA SALAMA INSURANCE\nMOTOR COVER NOTE & PREMIUM RECEIPT\nCover note no. IN-77130\nT 816 DQV\nSum insured TZS 139,000,000\nPremium TZS 1,250,000\nVAT 18% TZS 225,000\nTotal paid TZS 1,475,000\nPaid on 19/10/2026 - bank transfer\nIN-15010\nReplaces',
    ],
    [
      'paid latra.jpg',
      'MAMLAKA YA UDHIBITI USAFIRI ARDHINI (LATRA)\nNamba ya Stakabadhi 926363104418\nLeseni ya usafirishaji mizigo T 379 DMG\nKiasi kilicholipwa 420,000.00 TZS\nTarehe ya malipo 19-10-2026',
    ],
    [
      'advance.jpg',
      'Benki ya Pwani\nPAYMENT EXECUTED\nDebit account 06619236980\nBeneficiary ULINZI ESCORT SERVICES\nAmount TZS 900,000.00\nPurpose ADVANCE FOR JANUARY\nDate 19/10/2026',
    ],
    [
      'drawn by driver.jpg',
      'WAKALA: NEEMA SHOP\nKUTOA FEDHA\nTarehe 19/10/2026\nMteja ESTHER SHIRIMA\nMuamala om i i mm\nKiasi TZS 320,000\nAda ya kutoa TZS 6,500',
    ],
    [
      'tools.jpg',
      'HARBO LOGISTICS\nPETTY CASH VOUCHER\nNo. PCV 1172\n19/10/2026 Office: Dar\nPay to: Godfrey Haule\nSpanner set 420,000\nTotal 420,000',
    ],
    [
      'phone.jpg',
      'BENKI PWANI\nJana 18:00\nNdugu mteja, A/C ****6980 imetolewa TZS 28,500.00 tarehe 19-10-2026. MAELEZO: ADA YA\nMWEZI. Salio TZS 900,000.00\nLeo 09:31\nNdugu mteja, A/C ****6980 imewekewa TZS\n3,000,000.00 tarehe 20-10-2026. KUTOKA:\nMLIMA STEEL & PIPES. MAELEZO: HL-0382.\nSalio TZS 3,900,000.00',
    ],
    [
      'till.jpg',
      'KILIMO WAKALA\nCASH DEPOSIT\n28.12.2026 17:31\nAkaunti: 01891625371\nJina: QIM TRANSPORT\nMwekaji: PETTY CASH DSM\nKiasi: TZS 700,000/=\nKumb: KW90814',
    ],
    [
      'own.jpg',
      'Debit account 06619236980\nCredit account 08206021411\nAmount TZS 8,000,000\nDate 2026-10-19\nRef 6660001113',
    ],
    [
      'changed.jpg',
      'Deal confirmation\nUSD 5,000.00 at 2,590 TZS 12,950,000.00\nDate 2026-10-19\nDebited 03481764389\nCredited 06619236980',
    ],
    [
      'sold dollars.jpg',
      'Customer sells\nUSD 5,000.00\n03481764389\nDebit account\nCustomer buys\nTZS 12,950,000.00\n06619236980\nCredit account',
    ],
    [
      'sold beside.jpg',
      'WE DEBITED (SOLD BY CUSTOMER) WE CREDITED\nUSD 5,000.00 TZS 12,950,000.00\nA/C 03481764389 A/C 06619236980\n19-10-2026',
    ],
    [
      'order.jpg',
      'TRANSFER SLIP\nFrom 06619236980\nTo GURUDUMU TYRES\nAmount TZS 1,750,000.00\nDetails S0-0118 BALANCE\nDate 2026-10-18',
    ],
    [
      'bill for order.jpg',
      'GURUDUMU TYRES\nTAX INVOICE No. GT/4471\nDate 18/10/2026\nBill to: HARBO LOGISTICS\nYour order: SO-0122\nVAT 18% 195,254.24\nTOTAL DUE 1,280,000.00',
    ],
    [
      'order in the dark.jpg',
      'TRANSFER SLIP\nFrom 06619236980\nTo GURUDUMU TYRES\nAmount TZS 1,750,000.00\nDate 2026-10-18',
    ],
    [
      'order in books.jpg',
      'TRANSFER SLIP\nFrom 06619236980\nTo GURUDUMU TYRES\nAmount TZS 1,750,000.00\nDetails S0-0118 HALF\nDate 2026-10-19',
    ],
    [
      'order by agent.jpg',
      'AGENT DEPOSIT SLIP\nTo GURUDUMU TYRES\nAmount TZS 1,280,000.00\nDetails SO-0122\nDate 2026-10-19',
    ],
    [
      'iringa.jpg',
      'Transfer completed\nReference FT26289LM36\nDate 16 Oct 2026\nFrom account 06619236980\nTo IRINGA ROADSIDE GARAGE\nAmount TZS 9,400,000.00',
    ],
    [
      'our invoice.jpg',
      'HARBO CARRIERS LTD INVOICE\nNo. HC-0361\nDate: 12/10/2026\nTo: Kopa Ridge Mining\nTransport 3,900,000\nTOTAL TZS 3,900,000',
    ],
    [
      'cover.jpg',
      'BIMA SALAMA INSURANCE\nMOTOR COVER NOTE CN-26-083317\nIssued 20/10/2026\nRegistration T 619 DKW\nValid from 20/10/2026\nPremium excl. VAT 400,000.00\nVAT 18% 72,000.00\nTOTAL TZS 472,000.00',
    ],
    [
      'owed cover.jpg',
      'BIMA SALAMA INSURANCE\nMOTOR COVER NOTE CN-26-083399\nIssued 17/10/2026\nRegistration T 748 DUG\nPremium excl. VAT 394,067.80\nVAT 18% 70,932.20\nTOTAL TZS 465,000.00',
    ],
    ['rent.jpg', 'STAKABADHI YA KODI\nMbezi Beach, 17/10/2026\nJumla: Sh. 2,700,000/='],
    ['agent.jpg', 'SELCOM WAKALA\nNURU PETROLEUM ISAKA\nTotal TZS 1,500,000\nDate 2026-10-17\nRef 4440001112'],
    ['for two.jpg', 'Cash deposit 2026-10-19\nKARANGA OILS\nUSD 3,650.00\nQT-0374: 1,950\nHC-0324: 1,700'],
    [
      'less charges.jpg',
      'Inward swift\nOrdering customer: KARANGA OILS\nSender charges USD 25.00\nDate 2026-10-19\nCredited to 03481764389 USD 3,625.00',
    ],
    [
      'letter.jpg',
      'FUNDI TRUCK SPARES\nTumelipa TZS 900,000 kutoka salio lenu kwenda MKUKI ENERGIES CHALINZE\nTarehe 2026-10-19',
    ],
    [
      'of garage.jpg',
      'IRINGA ROADSIDE GARAGE\n19 October 2026\nHARBO LOGISTICS LTD\nWe have moved TZS 1,850,000 from your balance with us to your balance at\nMorogoro Diesel Clinic.',
    ],
    [
      'on behalf.jpg',
      'ULINZI ESCORT SERVICES\n20 Oktoba 2026\nHARBO LOGISTICS\nLeo tumelipa kwa niaba yenu MIZANI\nWEIGHBRIDGE AGENTS kutoka kwenye salio lenu:\nSalio kabla 26,240,000\nKiasi 4,150,000\nSalio linalobaki 22,090,000',
    ],
    ['maize.jpg', 'STAKABADHI\n18/10/2026\nMuuzaji BEATRICE PALLANGYO\nAmelipwa TZS 5,182,128'],
    [
      'for insurance.jpg',
      'TRANSFER\nFrom 06619236980\nTo BIMA SALAMA INSURANCE\nAmount TZS 470,000\nDetails Truck insurance T 671 DXT\nDate 2026-10-19\nRef 6660001145',
    ],
    [
      'from funds.jpg',
      'MOROGORO DIESEL CLINIC\nReceipt 20417\nDate 15/10/2026\nService contract T 514 DFL\nTZS 240,000\nDeducted from your deposit with us',
    ],
    [
      'parking of two.jpg',
      'MIZANI WEIGHBRIDGE AGENTS\nSlip Y-5518\nDate 20/10/2026\nTruck T 281 DWZ\nParking\nTZS 45,000\nOn account\fMIZANI WEIGHBRIDGE AGENTS\nSlip Y-5519\nDate 20/10/2026\nTruck T 113 DPH\nParking\nTZS 35,000\nOn account',
    ],
    [
      'cashpoint.jpg',
      'KILIMO SAVINGS BANK\nATM KARIAKOO 2\n18/10/26\nSEQ NO\n004418\nCASH WITHDRAWAL\nAMOUNT\nTZS 400,000',
    ],
    [
      'weighbridge form.jpg',
      'MIZANI WEIGHBRIDGE AGENTS\nRECEIPT 004418\nTarehe 19/10/2026\nIkiwa ni malipo ya Weighbridge subscription\nGariNa. T928 DVC_\nTZS 85,000/=',
    ],
    [
      'chat.jpg',
      'Hassan Kileo Mkuki Chalinze\nTZS 2,400,000 imetoka kwenye balance ya HARBO kwenda\nULINZI ESCORT SERVICES. Ref BT-2217\n19/10/2026',
    ],
    [
      'float.jpg',
      'TRANSFER\nFrom 08206021411\nTo NURU PETROLEUM ISAKA\nAmount TZS 700,000\nDate 2026-10-19\nRef 6660001118',
    ],
    [
      'branch.jpg',
      'TRANSFER\nFrom 08206021411\nTo MKUKI ENERGIES\nAmount TZS 710,000\nDate 2026-10-19\nRef 6660001119',
    ],
    [
      'drawn.jpg',
      'KILIMO WAKALA\nKilimo Savings Bank - Agency Banking\nKUTOA FEDHA / CASH WITHDRAWAL\nDATE 19/10/2026\nTIME 11:26:41\nACCOUNT\nNAME\nQIM TRANSPORT COLL\nAMOUNT\nTZS 1,000,000.00\nCUSTOMER FEE\nTZS 7,500.00\nRRN\n636311264190',
    ],
    [
      'sold.jpg',
      'BENKI YA PWANI\nDEBIT ADVICE\nAccount 03481764389 Currency USD\nWe have debited your account with\nUSD 5,000.00\nBeing: SALE OF FOREIGN CURRENCY\nDate 19/10/2026',
    ],
    ['in the dark.jpg', 'BENKI YA PWANI\nCASH I THDRANA\nA/C 06619236980\nPaid to BARAKA KOMBA\nAmount TZS 500,000'],
    ['cash.jpg', 'CASH WITHDRAWAL\nA/C 06619236980\nAmount TZS 500,000\nDate 2026-10-19\nRef 6660001119'],
    [
      'cheque.jpg',
      'Ziwa Commercial Bank\nCheque No. 004418\nPay HARBO LOGISTICS LTD or order\nTZS 3,900,000\nDate 2026-10-19\nNote HL-0382',
    ],
    [
      'dollars of HL-0383.jpg',
      'Credit advice\nOrdering customer: NYOTA FERTILISERS\nAmount USD 4,175.00\nHL-0383\nDate 2026-10-19\nCredited 03481764389',
    ],
    [
      'half of premium.jpg',
      'BIMA SALAMA INSURANCE\nPREMIUM RECEIPT\nRC/0917\n18/10/2026\nVehicle T 619 DKW\nTotal premium 1,770,000\nRECEIVED NOW TZS 885,000\nBalance, due 18/11/2026 885,000\nBank transfer 066****6980',
    ],
    [
      'private car.jpg',
      'BIMA SALAMA INSURANCE\nPREMIUM RECEIPT\nReceipt 09917\nPrivate car\nTOTAL PAID TZS 826,000\nDate 18/10/2026',
    ],
    [
      'put in.jpg',
      'CASH DEPOSIT SLIP\nAccount no 06619236980\nDeposited by Cashier\nAmount TZS 500,000\nDate 18/10/2026\nRef 6660001141',
    ],
    [
      'float filled.jpg',
      'KUWEKA FEDHA\nTarehe 18/10/2026\nAkaunti 08206021411\nJina HARBO LOGISTICS\nMwekaji EMMANUEL NYONI\nTZS 600,000.00\nStatus IMEFANIKIWA',
    ],
    ['sold tyres.jpg', 'CASH DEPOSIT SLIP\nTarehe: 17/10/2026\nMaelezo: mauzo ya tairi\nJUMLA TZS 370,000'],
    ['of mto.jpg', 'Credit advice\nOrdering customer: MTO COPPER TRADERS\nAmount USD 1,500.00\nCredited 03481764389'],
    ['of another.jpg', 'Credited 06619236980\nPayer: ZIWA GRAIN MILLERS\nHL-0382\nAmount TZS 900,000\nDate 2026-10-19'],
    [
      'teller.jpg',
      'BENKI YA PWANI\nCASH WITHDRAWAL\nAccount 06619236980\nTZS 650,000\nDate 14/10/2026\nSeq 4471\nHARBO LOGISTICS',
    ],
    [
      'filled wallet.jpg',
      'Umeweka TSh 400,000 kupitia wakala 554120. Salio jipya TSh 412,300.\nUmetuma TSh 350,000 kwa MARIAM SHAYO tarehe 16/10/2026. Salio lako ni TSh 58,700.',
    ],
    ['cover of two.jpg', 'Sent TZS 900,000 to BIMA SALAMA INSURANCE on 2026-10-17. Ref 5550001188'],
    ['later.jpg', 'Sent TZS 90,000 on 2026-10-28. Ref 9990001119'],
    [
      'below luku.jpg',
      'DJI2M7Y4QKZ Imethibitishwa. Umenunua LUKU ya Tsh20,000.00 tarehe 18/10/26 saa 8:11 PM. Salio lako jipya la M-Pesa ni Tsh739,350.00.\nDJJ4K8R2TXM Imethibitishwa. Tsh450,000.00 imetumwa kwa 55700566235 - GURUDUMU\nTYRES tarehe 19/10/26 saa 4:52 PM. Salio lako jipya la M-Pesa ni Tsh284,350.00.',
    ],
    [
      'to mpaka.jpg',
      'TRANSFER\nFrom 08206021411\nTo MPAKA CLEARING AGENTS\nAmount TZS 240,000\nDate 2026-10-19\nRef 6660001131',
    ],
    [
      'to kasumbalesa.jpg',
      'TRANSFER\nFrom 08206021411\nTo KASUMBALESA TRANSIT DESK\nAmount TZS 185,000\nDate 2026-10-19\nRef 6660001145',
    ],
    [
      'cut name.jpg',
      'TRANSFER\nFrom 08206021411\na ENERGIES MAKAMBAKO\nAmount TZS 300,000\nDate 2026-10-19\nRef 6660001152',
    ],
    ['allowance.jpg', 'POSHO\n150,000\n20/10/2026'],
    ['no name.jpg', 'TRANSFER\nFrom 08206021411\nAmount TZS 90,000\nDate 2026-10-19\nRef 6660001177'],
    [
      'request.jpg',
      'TRANSFER REQUEST\nDebit account 06619236980\nBeneficiary: Ulinzi Escort Services\nAmount TZS 2,750,000\nDate 2026-10-19\nCT 2026\nEFT 2629300655',
    ],
    [
      'in shadow.jpg',
      'Muamala 4471902836 umekamilika. Umetuma\n1 MIZANI WEIGHBRIDGE\nAGENTS 0700530897 tarehe 19/10/2026 09:36\nAda TSH 3,200. Salio jipya TSH 51,300.',
    ],
    [
      'days above.jpg',
      'Jumatatu, 12 Okt - 08:14\nUmetuma TSh 75,000 kwa JUMA ALLY. Salio TSh 90,000.\nJumapili, 18 Okt - 11:07\nUmetuma TSh 20,000 kwa ASHA MUSHI. Salio TSh 70,000.',
    ],
    [
      'app.jpg',
      'Muamala umefanikiwa\nTZS 4,750,000\nKutoka\nHARBO LOGISTICS LTD\nseee soe 6980 Benki ya Pwani\nKwenda\nRUSUMO BORDER SERVICES\nNBC 04154717916\nTarehe\n20 Okt 2026, 09:41',
    ],
    ['at agent.jpg', 'BENKI YA PWANI\nKUTOA FEDHA\nA/C\nHARBO\nTAREHE 19/10/2026\nTZS 1,200,000\nRRN 629217480355'],
    [
      'receipt of cover.jpg',
      'BIMA SALAMA INSURANCE\nCOVER NOTE & RECEIPT BS/MC/26/10-3349\nInsured HARBO LOGISTICS LTD\nVehicle T 221 DVF\nCover 09/10/2026 - 08/11/2026\nReceipt date 19/10/2026\nTOTAL TZS 450,000.00',
    ],
    ['to own.jpg', 'KUWEKA FEDHA\nTarehe 20/10/2026\nAkaunti 01891625371\nMwekaji GODFREY HAULE\nTZS 415,000.00'],
    [
      'harvest.jpg',
      'GHALA LA NAFAKA\nStakabadhi Na. 7716\nTarehe 18/10/2026\nThamani\nTZS 1,000,000\nUshuru 3%\n-TZS 30,000\nAmelipwa mkulima\nTZS 970,000',
    ],
    [
      'card.jpg',
      'COMESA YELLOW CARD\nCard No. TZ/26/0418827\nBIMA SALAMA INS\nRegistration No T329DLR\nValid from / to\n20/10/2026 - 19/10/2027\nPremium',
    ],
    [
      'to insurer.jpg',
      'Transfer successful\nTZS 455,000.00\nFrom\nQIM TRANSPORT LTD\n0189¢ee371\nTo\nBIMA SALAMA INSURANCE\nZiwa Commercial Bank\nDescription\nT879DTL bima ya Oktoba\nDate\n20 Oct 2026, 09:14\nReference\nKM26293T08114',
    ],
    [
      'cut toll.jpg',
      'CHITAMBO TOLL PLAZA\nReceipt CTP-00931\nDate 18/10/2026\nVehicle T744DBK\nLevy 250\nTOTAL PAID (ZMW)\nK 1,25',
    ],
    [
      'subscriptions.jpg',
      'A\nMIZANI WEIGHBRIDGE AGENTS\nMW-60418\nRECEIPT 19/10/2026\nT 103 DNG\nTOTAL EXCL OF TAX 50,847.46\n9,152.54\nTOTAL INCL OF TAX 60 000.60\fMIZANI WEIGHBRIDGE AGENTS\nRECEIPT MW-60419\nDATE 19/10/2026\nT 381 DZB\nTOTAL INCL OF TAX 105,000.00',
    ],
    ['cut withdrawal.jpg', 'ZIWA COMMERCIAL BANK\n17/10/2026 18:43\nNO 118204\nDRAWAL TZS 400,000.00'],
    ['torn.jpg', 'TAREHE 16/10/2026\nFROM KASU\nTRANSIT DESK\nAMOUNT 1 50\nREF KS2628940062'],
    [
      'telegraphic.jpg',
      'OUTWARD TELEGRAPHIC TRANSFER\nDate 19/10/2026\nOrdering customer: KARANGA OILS\nBeneficiary: HARBO LOGISTICS\nAccount: 03481764389\nAmount: USD 1,950.00',
    ],
    [
      'exchange.jpg',
      'FOREIGN EXCHANGE DEAL SLIP\nDate 19/10/2026\nCustomer sells: USD 5,000.00\nDebit: 03481764389\nCredit: 06619236980',
    ],
    [
      'parking voucher.jpg',
      'PETTY CASH VOUCHER\nNo. 0467\nDate 19/10/2026\nMaelezo\nShs\nParking siku 3 Kasumbalesa\n45,000/=\nT 619 DKW\nJUMLA\n45,000/=\nImelipwa toka: Petty cash Tunduma',
    ],
    [
      'voucher of office.jpg',
      'PETTY CASH VOUCHER\nNo. 0457\nDate: 19/10/2026\nCash box Dar es Salaam\nPay to: Joyce, dereva\nPosho safari ya Mbeya\n180,000/=\nT 619 DKW\nTOTAL\n180,000/=',
    ],
    [
      'title below.jpg',
      'HARBO CARRIERS\nOfisi ya Tunduma\nTarehe: 19/10/2026\nAlipwe: Hamisi Minja (dereva)\nPosho ya safari, T 619 DKW\nPETTY CASH VOUCHER\nJUMLA 250,000/=',
    ],
    [
      'office voucher.jpg',
      'PETTY CASH VOUCHER No. 0612\nPaid to Halima Omari 19/10/2026\nMaji ya kunywa 24,000\nPrinter paper 46,000\nTOTAL 70,000',
    ],
    [
      'gate charges.jpg',
      'Benki ya Pwani\nGovernment payment receipt\nControl number 993120448871\nName: HARBO LOGISTICS\nDebit account 06619236980\nPort gate and handling, truck T 619 DKW\nAmount paid TZS 1,416,000.00\nDate 19/10/2026\nPAID',
    ],
    [
      'sent to agent.jpg',
      'Transfer successful\nTZS 437,000.00\nFrom\nHARBO LOGISTICS\n06619236980\nTo\nMPAKA CLEARING AGENTS\nReason\nClearance T619DKW\nDate\n19 Oct 2026 20:14\nReference\nPM362-660175',
    ],
    [
      'receipt of order.jpg',
      'FUNDI TRUCK SPARES\nCUSTOMER: QIM TRANSPORT\nORDER:\nS0-0123\nENGINE OIL 20 L\n12 x 185,000.00 2,220,000.00\nTOTAL 2,220,000.00\nBANK TRANSFER 2,220,000.00\nRECEIPT NO: 10377\nDATE: 19/10/2026',
    ],
    [
      'dollars came.jpg',
      'PWANI BANK\nA/C 034****4389: USD 12.00 debited\n18/10/2026. Monthly charge.\nA/C 034****4389: USD 1,700.00 credited\n19/10/2026 16:21. From KARANGA OILS. Details: HC-0324. Ref\nFT26292K7721. Avail. bal USD 73,534.00',
    ],
    [
      'shot twice.jpg',
      'RUSUMO BORDER SERVICES\nOne Stop Border Post, Rusumo\nRECEIPT RBS-7043\nDate: 19/10/2026\nTruck: T 619 DKW\nFor: clearance of 15/10/2026\nPaid by bank: HARBO\nTZS 295,000\nBalance: NIL\nUwase C.\fRUSUMO BORDER SERV\nOne Sto p Border post\nRECE pT RBS-7043\npate: 19/10/2026\nTruck: T3150\nFor: clearance\npaid by bank H HARBO\n12S 295,000\nBalance: NIL\nywase C-',
    ],
    ['only its head.jpg', 'NURU\nPETROLEUM'],
    ['goods.jpg', 'DELIVERY NOTE\nDate 2026-10-19\nTruck T 537 DPK\n600 bags'],
  ] as const) {
    pictures.set(name, text);
  }
});
beforeEach(() => setReaderAvailable(true));

const TO_TYRES = 'topup gurudumu kutoka fuel float';
const ROUTE = 'kutoka Nuru Petroleum Isaka kwenda Gurudumu';

function booked({ side }: Talk): readonly unknown[] {
  return side.records.balanceTransfers
    .filter(({ description }) => String(description).startsWith('tairi'))
    .map(({ to_supplier_name: to, amount, date }) => [to, amount, date]);
}

test('slips wait for a purpose, past other requests and a restart, and are booked with the sum that was shown', async () => {
  const talk = startTalk('Accountant');
  const handed = await talk.handsOver(['a.jpg', 'b.jpg', 'a.jpg', 'dollars.jpg', 'broken.pdf', 'only its head.jpg']);
  expect(handed.said).toBe('Uploaded 6 slips · jumla TZS 400,000');
  expect(handed.message).toMatch(
    /^Haikusomeka: broken\.pdf, only its head\.jpg[\s\S]*mara moja: a\.jpg\.[\s\S]*Jumla: TZS 400,000\n/,
  );
  expect(handed.message).toContain('Hazimo kwenye jumla: dollars.jpg.');

  const waiting = talk.session().slipBatchDraft;
  const options = { token: null, role: '', showAllModules: false };
  for (const { example } of ASSISTANT_QUICK_PROMPTS) {
    // What records money itself takes the place of the slips.
    if (startsConversation(createTurn(example, emptyAssistantSession(), options))) continue;
    if (parseSlipBatchAction(example)) continue;
    await talk.says(example);
    expect([example, talk.session().slipBatchDraft]).toEqual([example, waiting]);
  }
  await talk.says('asante');
  expect((await talk.handsOver(['open.pdf'])).message).toContain('Jumla: TZS 450,000');
  await talk.says('hapana, kiasi 460000');
  expect((await talk.handsOver(['to.jpg'])).message).toContain('Jumla: TZS 460,000');
  await talk.says('maelezo: tairi za Machi');
  await talk.says('tarehe 2026-03-07');
  talk.restart();
  expect((await talk.says(ROUTE)).message).toMatch(
    /^Sawa — Balance transfer\.[\s\S]*Kwenda: Gurudumu Tyres\nKiasi: TZS 460,000\nTarehe: 2026-03-07\nMaelezo: tairi za Machi\n/,
  );
  await talk.says('ndio');
  expect(booked(talk)).toEqual([['Gurudumu Tyres', 460_000, '2026-03-07']]);
});

test('a slip adds its amount to an open transfer once, and replaces nothing that was typed', async () => {
  const talk = startTalk('Accountant');
  await talk.says(`Fanya transfer ${ROUTE} kiasi 500000 maelezo tairi`);
  const { message } = await talk.handsOver(['to.jpg', 'a.jpg']);
  expect(message).toMatch(
    /zilizoongezwa: TZS 250,000[\s\S]*Kwenda: Gurudumu Tyres\nKiasi: TZS 750,000\nTarehe: 2026-03-04\nMaelezo: tairi\n/,
  );
  expect((await talk.handsOver(['a.jpg'])).message).toMatch(/mara moja: a\.jpg\.[\s\S]*Kiasi: TZS 750,000\n/);
  await talk.says('ndio');
  expect(booked(talk)).toEqual([['Gurudumu Tyres', 750_000, '2026-03-04']]);
});

test('a payment that was photographed twice counts once or twice, as its user says, before anything else', async () => {
  const talk = startTalk('Accountant');
  const { message, suggestions } = await talk.handsOver(['a.jpg', 'a again.jpg'], ROUTE);
  expect(message).toMatch(/zinafanana sana:\n• a\.jpg: .*111222333\n• a again\.jpg: .*1112Z2333\nNi malipo moja/);
  talk.restart();
  expect((await talk.says(suggestions?.[0] ?? '')).message).toMatch(/Kwenda: Gurudumu Tyres\nKiasi: TZS 150,000\n/);
  const again = await talk.handsOver(['a again.jpg', 'toll 1.jpg', 'toll 2.jpg']);
  expect(again.message).toMatch(/Sijaongeza a again\.jpg[\s\S]*Kiasi: TZS 170,000\n/);
  expect((await talk.says(again.suggestions?.[0] ?? '')).message).toContain('Kiasi: TZS 320,000\n');

  await talk.says('ghairi');
  await talk.handsOver(['a.jpg', 'a again.jpg']);
  await talk.says(ROUTE);
  expect((await talk.says('Ni malipo mawili')).message).toMatch(/Kiasi: TZS 300,000\n/);
});

test('two slips on one photo are two', async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['two.jpg', 'messages.jpg', 'others.jpg']);
  expect(message).toMatch(/1\. two\.jpg \(1\) — TZS 150,000.*\n2\. two\.jpg \(2\) — TZS 40,000/);
  expect(message).toMatch(/messages\.jpg \(1\) — TZS 60,000.*\n.*messages\.jpg \(2\) — TZS 60,000/);
  expect(message).toMatch(/others\.jpg \(1\) — TZS 75,000.*\n.*others\.jpg \(2\) — TZS 20,000/);
  for (const one of ['in words.jpg', 'remitted.jpg'])
    expect((await startTalk('Accountant').handsOver([one])).message).not.toMatch(/\(2\)|slip nyingine/);
});

test('what came in is never added to what went out', async () => {
  const talk = startTalk('Accountant');
  const { message, suggestions } = await talk.handsOver(['in and out.jpg']);
  expect(message).toMatch(/\(1\): ni pesa iliyoingia[\s\S]*Jumla: TZS 120,000\n/);
  expect(suggestions).not.toContain('kiasi 420000');
});

test('a failed message speaks only for itself', async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['failed.jpg']);
  expect(message).toMatch(/^failed\.jpg \(1\), TZS 150,000: .*yameshindikana[\s\S]*Jumla: TZS 180,000\n/);
});

test.each([
  [
    'was taken back',
    'reversed.jpg',
    'topup iringa',
    /^reversed\.jpg \(1\), TZS 180,000.* yamerudishwa.*\nreversed\.jpg \(2\), .* yamerudishwa/,
  ],
  [
    'was taken back, with its number on two lines',
    'reversed across lines.jpg',
    'topup kibaha tyre',
    /\(1\), TZS 1,250,000.* yamerudishwa.*\n.*\(2\), TZS 1,250,000.* yamerudishwa/,
  ],
  ['went to a closed account', 'to closed.jpg', 'mlima wamelipa', /^to closed\.jpg, TZS 3,000,000: .* imefungwa/],
  [
    'still waits',
    'pending.jpg',
    TO_TYRES,
    /^pending\.jpg, TZS 500,000 kwa GURUDUMU TYRES: .* bado hayajathibitika\. Imeandikwa .Payment pending/,
  ],
  ['moved between own accounts', 'own.jpg', 'balance transfer', /operations kwenda .*Fuel float\. .*Cash Transfers\./],
  ['a till has paid in', 'till.jpg', 'balance transfer', /Petty cash Dar es Salaam kwenda .*collections\. .*KW90814/],
  ['was changed between them', 'changed.jpg', '', /dollars kwenda .*operations\. .*Cash Transfers\./],
  ['was sold out of one of them', 'sold dollars.jpg', '', /dollars kwenda .*operations\. .*Cash Transfers\./],
  ['was sold, its sides beside each other', 'sold beside.jpg', '', /dollars kwenda .*operations\. .*Cash Transfers\./],
  [
    'was paid for an order of the store',
    'old order.jpg',
    'tairi za stoo, tumelipa leo',
    /ni malipo ya order SO-0122\./,
  ],
  [
    'was paid for a request',
    'tools.jpg',
    'hela ya Godfrey ya vifaa',
    /ni malipo ya ombi PR-0004 .*kutoka .*Petty cash Dar es Salaam .*420,000 .*Requests & Approvals\./,
  ],
  ['was paid for an order', 'order.jpg', 'oda ya gurudumu', /ni malipo ya order SO-0118\. .*Order Payments\./],
  [
    'was paid on the invoice for an order',
    'bill for order.jpg',
    'tumelipa hii leo kutoka operations',
    /ni malipo ya order SO-0122\. Ya kuandika: kutoka operations · TZS 1,280,000 · 2026-10-20/,
  ],
  ['the books have of an order', 'order in books.jpg', '', /order SO-0118 yapo kwenye vitabu tayari/],
  ['is no money at all', 'goods.jpg', '', /hati ya mzigo, .*Route Documents\./],
])('what %s is told, and begins no draft', async (_, name, words, told) => {
  const talk = startTalk('Accountant');
  expect((await talk.handsOver([name], words)).message).toMatch(told);
  expect((await talk.says('basi tutajaribu kesho, deni libaki hivyo hivyo')).message).toMatch(
    /^Sawa\. Sijarekodi kitu/,
  );
  expect((await talk.says('ndio')).message).toMatch(/^Sawa\. Sijarekodi kitu/);
  expect((await talk.says('kwa hiyo imeingia au?')).message).toMatch(told);
});

test('who has paid an order of parts is told with what to write down for it', async () => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['order by agent.jpg']);
  const { message } = await talk.says('hela imetoka HARBO LOGISTICS operations');
  expect(message).toMatch(/order SO-0122 .*Ya kuandika: kutoka .*operations/);
});

test.each([
  ['na ile 5,900 ya benki iweke kama bank charge', /operations\n.*Kiasi: TZS 5,900/],
  ['ile ada ya benki 5900 iandike peke yake', /operations\n.*Kiasi: TZS 5,900/],
  ['ile 45,000 ya chai iweke, petty cash dar', /cash withdraw:\n.*Petty cash Dar es Salaam\n.*Kiasi: TZS 45,000/],
])('below the payment of an order, another sum is an order of its own: "%s"', async (words, told) => {
  const talk = startTalk('Accountant');
  const paid = 'Transfer successful\nTZS 2,220,000.00\n19 Oct 2026\nFrom\nHARBO LOGISTICS operations';
  pictures.set('oil.jpg', `${paid}\nTo\nFUNDI TRUCK SPARES\nReference\nSO-0123\nTransfer fee\nTZS 5,900.00`);
  await talk.handsOver(['oil.jpg'], 'tumelipa oil ya store');
  expect((await talk.says(words)).message).toMatch(told);
});

test.each([
  [
    'boss amekubali, weka order ya store, tutalipa baadaye',
    /Stock Orders[\s\S]*6 × Tyre 315\/80 R22\.5 drive \(TZS 715,000\)/,
  ],
  ['place it, we pay later', /Stock Orders[\s\S]*jumla TZS 4,290,000/],
  // Others are asked for.
  ['onyesha order za wiki hii', /^Order/],
])('below an offer of tyres: "%s"', async (words, told) => {
  const talk = startTalk('Accountant');
  const offer =
    'GURUDUMU TYRES\nPROFORMA INVOICE PF 0932\nFor: HARBO LOGISTICS LTD\n19 October 2026\nItem Qty Price Total';
  pictures.set('offer.jpg', `${offer}\nTyre 315/80 R22.5 drive 6 715,000 4,290,000\nTotal TZS 4,290,000`);
  expect((await talk.handsOver(['offer.jpg'], 'weka hii')).message).toContain('si risiti');
  expect((await talk.says(words)).message).toMatch(told);
});

test.each([
  [
    'tairi za stoo hizi, bado hatujalipa',
    '',
    /Stock Orders[\s\S]*Gurudumu Tyres · 4 × .* · 2 × .* TZS 4,908,800, pamoja na VAT/,
  ],
  [
    'tairi za stoo hizi, zimefika leo',
    'tulilipa 2,880,000 toka operations, inayobaki ijumaa',
    /Order Payments[\s\S]*TZS 2,880,000 · kutoka .*operations/,
  ],
  ['weka hii, ni deni', 'ni ya store', /Stock Orders[\s\S]*Gurudumu Tyres · 4 × /],
  ['weka hii, ni deni', 'ya 103 DQC', /itabaki deni: TZS 4,908,800/],
  ['tairi za 810, bado hatujalipa', '', /itabaki deni: TZS 4,908,800[\s\S]*T 810 DVD/],
])('a bill for tyres that nobody has paid is an order of the store, or a cost: "%s"', async (beside, reply, told) => {
  const talk = startTalk('Accountant');
  const bill = 'GURUDUMU TYRES\nTAX INVOICE No. GT/8841\nBill to: QIM TRANSPORT\nDate: 19/10/2026';
  const things = 'Tyre 315/80 R22.5 4 720,000 2,880,000\nTyre 12.00 R20 2 640,000 1,280,000';
  pictures.set('store.jpg', `${bill}\n${things}\nSubtotal 4,160,000\nVAT 18% 748,800\nTOTAL DUE 4,908,800`);
  const { message } = await talk.handsOver(['store.jpg'], beside);
  expect(reply ? (await talk.says(reply)).message : message).toMatch(told);
});

test.each([
  [
    'hii ni invoice na malipo yake',
    'MOROGORO DIESEL CLINIC\nTax invoice MDC-882\n18/10/2026\nT 938 DBQ\nInjector service 180,000\nLabour 70,000\nVAT 18% 45,000\nTOTAL 295,000',
    'Benki ya Pwani\nPayment successful\nAmount TZS 295,000\nTo MOROGORO DIESEL CLINIC\nFrom account ending 6980\nNote MDC-882\nDate 19/10/2026 09:12',
    /operations: TZS 295,000[\s\S]*T 938 DBQ · Repair/,
  ],
  [
    'border, invoice na risiti ya malipo',
    'RUSUMO BORDER SERVICES\nINVOICE No. 4471\n18/10/2026\nT 619 DKW\nClearance 150,000\nAgency fee 50,000\nTOTAL DUE 200,000\nPay to: Kilimo Savings Bank 0771200034',
    // Its tick isn't read.
    '09:14\nKilimo App\nTZS 200,000.00\nKwenda: RUSUMO BORDER SERVICES\nKutoka: ****5371\nAda: TZS 2,000\n19/10/2026 09:13\nInv 4471',
    /QIM TRANSPORT collections: TZS 200,000[\s\S]*T 619 DKW · Border clearance/,
  ],
])('a bill and its payment on one picture are a cost that is paid: "%s"', async (words, bill, payment, told) => {
  pictures.set('bill and payment.jpg', `${bill}\f${payment}`);
  const { message } = await startTalk('Accountant').handsOver(['bill and payment.jpg'], words);
  expect(message).toMatch(told);
});

test('what a paid receipt has brought into the store is an order, and no cash that was taken out', async () => {
  const talk = startTalk('Accountant');
  const tyres =
    'KIBAHA TYRE CENTRE\nTIN: 125-903-441\nRECEIPT NO\n9034\n19/10/2026\nTYRE 315/80 R22.5\n4 x 715,000 2,860,000.00';
  pictures.set('tyres of store.jpg', `${tyres}\nTOTAL INCL OF TAX 2,860,000.00\nBANK TRANSFER 2,860,000.00`);
  const { message } = await talk.handsOver(
    ['tyres of store.jpg'],
    'tairi nne za store, tumelipa kwa bank ya HARBO operations',
  );
  expect(message).toMatch(
    /Stock Orders[\s\S]*Kibaha Tyre Centre · 4 × TYRE 315\/80 R22\.5 .*imelipwa kutoka .*operations/,
  );
});

test('a slip that is written down elsewhere is known when it comes again', async () => {
  const talk = startTalk('Accountant');
  expect((await talk.handsOver(['order.jpg'], 'oda ya gurudumu')).message).not.toContain('inafanana');
  expect((await talk.handsOver(['order.jpg'], 'oda ya gurudumu')).message).toContain('yaandike mara moja tu');
  expect((await talk.says('hii ni ile ile au nyingine?')).message).toContain('yaandike mara moja tu');
  // Of which the order can't be read, and which would be a top-up
  const { message } = await talk.handsOver(['order in the dark.jpg'], 'malipo ya Gurudumu');
  expect(message).toMatch(/yaandike mara moja tu\.\n\n⚠️ Vitabu vina .* Order SO-0118 .*\n\nThibitisha supplier topup/);
});

test('a cover note is a debt once its user says that nobody has paid it', async () => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['cover.jpg']);
  expect((await talk.says('bado haijalipwa')).message).toMatch(/Haijalipwa, itabaki deni: TZS 472,000/);
});

test('below a paper that was refused, other questions and what it was to be change nothing', async () => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['pending.jpg']);
  expect((await talk.says('ni top up ya Gurudumu')).message).toMatch(/^Sawa\. Sijarekodi kitu/);
  expect((await talk.says('poa nitamwambia Elisha alipe kesho')).message).toMatch(/^Sawa\. Sijarekodi kitu/);
  expect((await talk.says('bei ya dhahabu duniani leo ni ngapi?')).message).not.toContain('pending.jpg');
});

test('what is asked below a paper that was refused is about its supplier, its truck or its order', async () => {
  const talk = startTalk('Accountant');
  pictures.set(
    'offer.jpg',
    'PROFORMA INVOICE\nFUNDI TRUCK SPARES\nTruck T 355 DNJ\nBattery 2 x 420,000\nTOTAL TZS 840,000',
  );
  await talk.handsOver(['offer.jpg'], 'weka hii');
  expect((await talk.says('basi acha, usiiweke')).message).not.toContain('offer.jpg');
  expect((await talk.says('wana hela yetu kiasi gani?')).message).toMatch(/^Salio la Fundi Truck Spares/);
  expect((await talk.says('gari hiyo iko wapi?')).message).toContain('T 355 DNJ');
  pictures.set(
    'gone.jpg',
    'Transfer failed\nAmount TZS 2,220,000\nTo FUNDI TRUCK SPARES\nDetails SO-0118\nDate 19/10/2026',
  );
  await talk.handsOver(['gone.jpg'], 'nimelipa hii');
  expect((await talk.says('order yenyewe inadaiwa ngapi?')).message).toMatch(/^Order — SO-0118: /);
  pictures.set('new.jpg', 'ROAD SERVICE LICENCE\nLicence No LA-104772\nTruck T 355 DNJ\nValid until 18/10/2027');
  await talk.handsOver(['new.jpg'], 'leseni mpya');
  expect((await talk.says('ile ya zamani iliisha lini?')).message).toMatch(/^Hati za LATRA — T 355 DNJ/);
});

test("a customer's deposit pays the invoice that it names, into the account that it names", async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['customer.jpg'], 'mlima wamelipa');
  expect(message).toMatch(/Invoice: HL-0382 .*\n• Kiasi: TZS 3,000,000\n• Benk: .*operations\n• Tarehe: 2026-10-19\n/);
  expect((await talk.says('mlima wamelipa invoice yao')).message).toContain('Invoice: HL-0382');
  await talk.says('ghairi');
  // "Clearing" may be part of a customer's name: the paper tells that it is no cost.
  expect((await talk.handsOver(['customer.jpg'], 'clearing hao', 'expense')).message).toContain('Invoice: HL-0382');
  await talk.says('ghairi');
  // Banks leave out the stroke, and photos see a letter in a zero.
  pictures.set('narrow.jpg', 'CASH DEPOSIT\nA/C 06619236980\nINV HLO382\nAmount: TZS 2,000,000\nDate 2026-10-18');
  expect((await talk.handsOver(['narrow.jpg'], 'wamelipa')).message).toContain('Invoice: HL-0382');
  await talk.says('ghairi');
  // Its day stands there, but can't be read.
  pictures.set('undated.jpg', 'CASH DEPOSIT\nDate\nA/C 06619236980\nINV HL-0382\nAmount: TZS 2,000,000');
  expect((await talk.handsOver(['undated.jpg'], 'wamelipa')).message).toContain('Pesa ililipwa lini?');
  expect((await talk.says('jana')).message).toMatch(/Invoice: HL-0382 [\s\S]*Tarehe: 2026-10-19\n/);
  await talk.says('ghairi');
  await talk.handsOver(['customer.jpg'], TO_TYRES);
  expect((await talk.says('subiri')).message).toMatch(/iliyoingia kwenye .*operations, hapa unarekodi iliyotoka/);
});

test('where a paper leaves open which way its money went, its user is asked, unless the books or his words tell it', async () => {
  const theirBank =
    'Good morning, we have paid, see below\nLAKE TRUST BANK: Acct **7716 has been DEBITED USD 1,500.00 on';
  pictures.set('their bank.jpg', `${theirBank} 19-10-2026 10:41. Details: HARBO CARRIERS transport. Ref OT90418.`);
  const talk = startTalk('Accountant');
  const asked = await talk.handsOver(['their bank.jpg'], 'slip');
  expect(asked.message).toMatch(/imeingia au imetoka[\s\S]*Hii ni nini\?/);
  expect((await talk.says('malipo ya invoice')).message).toMatch(/invoice/i);
  await talk.says('ghairi');
  const cheque = 'TANGA HARBOUR BANK\nCheque no. 000418\nDate 19-10-2026\nPay HARBO CARRIERS\nor order';
  pictures.set('cheque to us.jpg', `${cheque}\n8,840,000/=\nJENGO CEMENT WORKS`);
  expect((await talk.handsOver(['cheque to us.jpg'], 'cheque ya Jengo')).message).toContain('Malipo ya invoice');
  await talk.says('ghairi');
  // Whom a cheque pays tells no account that has its money.
  pictures.set(
    'cheque to QIM.jpg',
    `${cheque.replace('HARBO CARRIERS', 'QIM TRANSPORT')}\n8,840,000/=\nJENGO CEMENT WORKS`,
  );
  expect((await talk.handsOver(['cheque to QIM.jpg'], 'cheque ya Jengo')).message).toMatch(
    /ni hundi, haionyeshi kuwa imewekwa benki[\s\S]*Malipo ya invoice[\s\S]*kutoka wapi\?/,
  );
  await talk.says('ghairi');
  // Its user has paid one of those on a screen that also shows what came in.
  const screen =
    'QIM TRANSPORT collections - 01891625371\nTZS 125,951,000.00\nKOPA RIDGE MINING\n+1,350,000.00\nMapokezi';
  pictures.set('latest.jpg', `${screen}\nGURUDUMU TYRES\n-266,000.00\nMalipo 19/10/2026`);
  expect((await talk.handsOver(['latest.jpg'], 'ya Gurudumu Tyres')).message).not.toContain('Mteja amelipa');
  await talk.says('ghairi');
  // "Ziwa" is a bank, too.
  const wallet = 'NYUKI PESA\nYou have received TZS 650,000.00 from ZIWA GRAIN MILLERS on 19/10/2026. HC-0366 balance';
  pictures.set('to wallet.jpg', wallet);
  expect((await talk.handsOver(['to wallet.jpg'], 'Ziwa Grain wamelipa')).message).toMatch(
    /HC-0366[\s\S]*kutoka wapi\?/,
  );
});

test('what the books have of a customer is not recorded again, and a paid invoice is replaced by no other one', async () => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['customer.jpg'], 'mlima wamelipa');
  await talk.says('ndio');
  expect((await talk.handsOver(['customer.jpg'], 'mlima wamelipa')).message).toMatch(
    /HL-0382 yapo kwenye vitabu tayari/,
  );
  expect((await talk.says('hapana, ni nusu ya pili')).message).toMatch(/Invoice: HL-0382 [\s\S]*vina malipo kama haya/);
  await talk.says('ghairi');
  // The same alert twice on one screen, of which the second one is new
  const alert = (time: string, ref: string) =>
    `A/C 0661***980 CR TZS 3,000,000.00 19/10/26 ${time}\nMLIMA STEEL HL-0382. Ref ${ref}`;
  pictures.set('alerts.jpg', `BENKI PWANI\n${alert('09:01', '6660001112')}\n${alert('17:19', 'PW1719-8872')}`);
  const { message } = await talk.handsOver(['alerts.jpg'], 'mlima wamelipa');
  expect(message).toMatch(/alerts\.jpg \(1\), .* yapo kwenye vitabu tayari/);
  expect(message).not.toMatch(/alerts\.jpg \(2\), .* yapo/);
  const again = 'BENKI PWANI\nA/C 0661***980 CR TZS 3,000,000.00 19/10/26\nMLIMA STEEL HL-0382';
  pictures.set('again.jpg', again).set('second.jpg', `${again} second instalment`);
  expect((await talk.handsOver(['again.jpg'], 'mlima wamelipa')).message).toContain('yapo kwenye vitabu tayari');
  expect((await talk.handsOver(['second.jpg'], 'mlima wamelipa')).message).toContain('Invoice: HL-0382');
  // Its account lacks just as much as has come in.
  const { bankAccounts, invoices } = talk.side.records;
  const balance = bankAccounts.find(({ account_number }) => account_number === '06619236980')?.current_balance ?? 0;
  pictures.set('another.jpg', `${again}\nSalio TZS ${(balance + 3_000_000).toLocaleString('en')}.00`);
  expect((await talk.handsOver(['another.jpg'], 'mlima wamelipa')).message).toContain('Invoice: HL-0382');
  await talk.says('ghairi');
  const paid = invoices.find(({ unpaid_amount, invoice_type }) => unpaid_amount === 0 && invoice_type === 'usd');
  const open = invoices.find((each) => each.customer_name === paid?.customer_name && each.unpaid_amount_usd > 0);
  pictures.set(
    'paid.jpg',
    `CREDIT ADVICE\nOrdering customer ${paid?.customer_name}\nAmount credited USD ${open?.unpaid_amount_usd}.00\nDate 2026-10-20\nFor ${paid?.invoice_number}\nRef IR26293K00912`,
  );
  const other = await startTalk('Accountant').handsOver(['paid.jpg'], 'malipo ya invoice');
  expect(other.message).toContain(`inataja invoice ${paid?.invoice_number}, ambayo haidaiwi kitu`);
  expect(other.message).not.toContain('Thibitisha?');
});

test('a slip that was laid into the wrong draft goes into another one', async () => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['tyres.jpg'], 'personal expense');
  expect((await talk.says('hapana, ni topup ya gurudumu kutoka fuel float')).message).toMatch(
    /Gurudumu Tyres\nKiasi: TZS 750,000\nTarehe: 2026-10-11\n/,
  );
});

test.each([
  // Nobody has said what has paid it: the company's own funds are meant, and that is told.
  ['rent.jpg', 'kodi ya esther luhende', '', /Supplier: QIM\nTruck owner: Esther Luhende\n[\s\S]*\nChanzo hakikutajwa/],
  ['fees.jpg', 'ada ya esther luhende', 'personal expense', /Ni akaunti gani ya benk\?/],
  [
    'rent.jpg',
    'kodi ya esther luhende',
    'petty cash Dar',
    /Benk: Cash .*\nTruck owner: Esther Luhende\nKiasi: TZS 2,700,000\nTarehe: 2026-10-17/,
  ],
  ['b.jpg', 'za gurudumu', 'topup kutoka fuel float', /Kwenda supplier: Gurudumu Tyres\nKiasi: TZS 250,000/],
  ['agent.jpg', '', 'topup kutoka fuel float', /Kwenda supplier: Nuru Petroleum Isaka\nKiasi: TZS 1,500,000/],
  [
    'a.jpg',
    '',
    'personal expense ada ya mtoto wa mama Shayo, petty cash Dar, ikatwe kwenye T 676 DLG',
    /Truck owner: Mariam Shayo\nKiasi: TZS 150,000\n.*\nMaelezo: ada ya mtoto/,
  ],
  [
    'letter.jpg',
    '',
    'balance transfer fundi spares kwenda mkuki',
    /Kwenda: Mkuki Energies Chalinze\nKiasi: TZS 900,000/,
  ],
  [
    'owed cover.jpg',
    'monthly expense',
    'toka salio la bima salama',
    /malipo ya monthly expense:\nJina: Truck insurance\nTruck: T 748 DUG/,
  ],
  [
    'owed cover.jpg',
    'monthly expense',
    'ililipwa jana na operations',
    /operations: TZS 465,000 → salio letu kwa Bima Salama[\s\S]*Tarehe malipo: 2026-10-19/,
  ],
  // Another order is none of a paper that was refused.
  ['owed cover.jpg', 'monthly expense', 'toa operations 200000 ya vibarua', /cash withdraw:\n.*\nKiasi: TZS 200,000\n/],
  ['letter.jpg', 'balance transfer', '', /Kutoka: Fundi Truck Spares\nKwenda: Mkuki Energies Chalinze/],
  ['of garage.jpg', 'balance transfer', '', /Kutoka: Iringa Roadside Garage\nKwenda: Morogoro Diesel Clinic/],
  ['on behalf.jpg', 'balance transfer', '', /Kutoka: Ulinzi Escort Services\nKwenda: Mizani Weighbridge Agents/],
  [
    'for insurance.jpg',
    'monthly expense',
    '',
    /^(?![\s\S]*⚠️)[\s\S]*Truck: T 671 DXT\nJina: Truck insurance\n[\s\S]*Supplier: Bima Salama.*\nBenk: .*operations\n/,
  ],
  [
    'parking of two.jpg',
    'monthly expense parking',
    '',
    /T 281 DWZ · .*TZS 45,000 · gharama ya mwezi 10\n.*T 113 DPH · .*TZS 35,000 · gharama ya mwezi 10\n/,
  ],
  [
    'cashpoint.jpg',
    'cash withdraw, chakula cha walinzi',
    '',
    /Benk: Kilimo Savings Bank · QIM TRANSPORT collections\nKiasi: TZS 400,000\n/,
  ],
  ['weighbridge form.jpg', 'monthly expense', '', /Jina la gharama ni lipi/],
  [
    'weighbridge form.jpg',
    'monthly expense, imelipwa kwa balance yao',
    '',
    /Jina: Weighbridge subscription\n[\s\S]*kwenye salio la: Mizani Weighbridge Agents\n/,
  ],
  [
    'from funds.jpg',
    'monthly expense',
    '',
    /^(?![\s\S]*⚠️)[\s\S]*Jina: Service contract\n[\s\S]*kwenye salio la: Morogoro Diesel Clinic\n/,
  ],
  [
    'garage.jpg',
    'personal expense ya Agnes Maro, brake pads',
    'kutoka QIM',
    /Personal expense:\n[\s\S]*Maelezo: brake pads\n/,
  ],
  ['own with fee.jpg', 'balance transfer', 'makto ya bank yaingie pia', /Kiasi: TZS 11,800\n[\s\S]*bank charges/],
  ['letter.jpg', 'wamehamisha kwenda mkuki', '', /Kutoka: Fundi Truck Spares\nKwenda: Mkuki Energies Chalinze/],
  ['chat.jpg', 'balance transfer', '', /Kutoka: Mkuki Energies Chalinze\nKwenda: Ulinzi Escort Services/],
  ['private car.jpg', 'personal expense, bima ya Mariam Shayo', '', /Supplier: QIM\n.*Mariam Shayo/],
  ['receipt of cover.jpg', '', 'toa kwenye salio lao', /Tarehe ya gharama: 2026-10-09[\s\S]*salio la: Bima Salama/],
  ['garage.jpg', 'gharama ya lori', '', /^Ukaguzi wa pamoja[\s\S]*T 103 DQC/],
  ['float.jpg', 'tumewawekea nuru isaka pesa kwenye salio lao', '', /supplier topup:\nKutoka benk: .*Fuel float/],
  ['of another.jpg', '', '', /mlipaji ni ZIWA GRAIN MILLERS, na invoice ni HL-0382/],
  ['branch.jpg', '', 'hiyo ni topup ya mafuta Mkuki Makambako', /Kwenda supplier: Mkuki Energies Makambako/],
  ['float.jpg', 'iingie kwenye balance yao', '', /Kutoka benk: .*Fuel float\nKwenda supplier: Nuru Petroleum Isaka/],
  [
    'cash.jpg',
    'nimetoa cash benki kwa ajili ya petty cash ya dar',
    '',
    /^Sijarekodi kitu\. .* Cash Transfers[\s\S]*kutoka .*HARBO LOGISTICS operations kwenda .*Petty cash Dar es Salaam · TZS 500,000/,
  ],
  ['cash.jpg', 'nimetoa operations nikaweka tunduma petty cash', '', /kwenda .*Petty cash Tunduma · TZS 500,000/],
  // "QIM" alone is a fund of the company.
  [
    'tyres.jpg',
    'top up ya Gurudumu, from QIM TRANSPORT collections',
    '',
    /topup:\nKutoka benk: .*QIM TRANSPORT collections\n/,
  ],
  [
    'cheque.jpg',
    'wamelipa, imeingia HARBO LOGISTICS operations',
    '',
    /HL-0382[\s\S]*Benk: .*HARBO LOGISTICS operations/,
  ],
  ['dollars of HL-0383.jpg', 'wamelipa invoice yao ya 4200', '', /Invoice: HL-0383[\s\S]*USD 4,175\n/],
  ['garage.jpg', 'repair ya T 103 DQC, imelipwa fuel float', '', /Imelipwa kutoka Fuel float: TZS 275,000/],
  ['tyre bill.jpg', 'tyres, Tunduma', '', /TZS 1,440,000 .*haijulikani nani amelipa/],
  ['garage.jpg', 'repair Tunduma, mkopo', '', /itabaki deni: TZS 275,000[\s\S]*T 103 DQC · Repair/],
  ['garage.jpg', 'gereji wameleta bili, bado hatujawalipa', '', /itabaki deni: TZS 275,000[\s\S]*T 103 DQC · Repair/],
  ['to driver.jpg', 'nimemtumia hela ya njia, petty cash dar', '', /Petty cash Dar[\s\S]*T 619 DKW · Driver allowance/],
  [
    'in francs.jpg',
    'parking',
    'sijui rate, ni kama 81,000 ya kwetu. rudisha toka petty cash dar',
    /kutoka Petty cash Dar es Salaam: TZS 81,000/,
  ],
  ['toll in dollars.jpg', '', 'toll. 2600 kwa dola. petty cash tunduma', /kutoka Petty cash Tunduma: TZS 390,000/],
  [
    'driver and fee.jpg',
    'posho ya dereva',
    'makato achana nayo, petty cash dar',
    /mistari 1\n\s*1\. .* Driver allowance · TZS 180,000/,
  ],
  ['fine.jpg', 'tumepigwa fine', 'weka kama road toll, bado hatujalipa', /itabaki deni: TZS 140,000/],
  [
    'fine.jpg',
    'hii ishalipwa?',
    'nimeilipa sasa hivi cash ya dar, weka kwenye safari yake',
    /T 619 DKW .*TZS 140,000.*Petty cash Dar|kutoka Petty cash Dar es Salaam: TZS 140,000/,
  ],
  ['to driver.jpg', 'petty cash dar', 'ni ya kula ya dereva', /Petty cash Dar[\s\S]*T 619 DKW · Driver allowance/],
  ['escort.jpg', 'bima ya T 748 DUG, imelipwa petty cash', '', /"petty cash" ni akaunti gani\?/],
  ['escort.jpg', 'bima ya T 748 DUG, petty cash dar', '', /Jina: Truck insurance[\s\S]*Kutoka Cash · Petty cash Dar/],
  ['customer.jpg', 'personal revenue ya Rashid Macha, mahindi', '', /Benk: .*operations\nTruck owner: Rashid Macha/],
  [
    'with fee.jpg',
    'matumizi ya Esther Ngowi, dawa',
    'petty cash dar, bila ada',
    /Benk: Cash .*\n.*\nKiasi: TZS 180,000/,
  ],
  // As much is owed for something else.
  [
    'weighbridge.jpg',
    'monthly expense parking T 816 DQV',
    '',
    /monthly expense:\nTruck: T 816 DQV\nJina: parking\n[\s\S]*Supplier: Mizani Weighbridge Agents\n/,
  ],
  [
    'weighbridge.jpg',
    'monthly expense T 816 DQV',
    'petty cash dar',
    /Kutoka Cash .*: TZS \d.* → salio letu kwa Mizani/,
  ],
  [
    'escort.jpg',
    'Clears what we owe for the insurance of T 748 DUG',
    '',
    /T 748 DUG · Truck insurance, .*\nSlip haionyeshi kilicholipa/,
  ],
  ['escort.jpg', 'lipa bima ya T 748 DUG kutoka operations', '', /operations: TZS 85,000 → salio letu kwa Bima Salama/],
  [
    'escort.jpg',
    'lipa bima ya T 748 DUG',
    'kutoka salio lao',
    /Malipo: TZS 85,000\nYanakatwa kwenye salio la: Bima Salama/,
  ],
  [
    'subscriptions.jpg',
    'monthly expense zote mbili',
    'petty cash Dar',
    /^Thibitisha.*\n.*T 103 DNG .*TZS 60,000\n.*T 381 DZB .*TZS 105,000\n/,
  ],
  ['cut withdrawal.jpg', 'cash wthdraw, genereta', '', /Benk: .*Fuel float\n[\s\S]*Maelezo: genereta\n/],
  [
    'others.jpg',
    'personal expense ya Esther Luhende, zote isipokuwa ya 75,000',
    '',
    /Kiasi: TZS 20,000\n.*\nMaelezo: others/,
  ],
  ['tyres.jpg', 'topup gurudumu', 'cash ilitolewa fuel float', /^Thibitisha.*\n.*Fuel float\n.*Gurudumu Tyres\n/],
  [
    'later.jpg',
    'topup gurudumu kutoka fuel float',
    'tarehe leo',
    /Gurudumu Tyres\nKiasi: TZS 90,000\nTarehe: 2026-10-20/,
  ],
  [
    'teller.jpg',
    'Withdrawal, marekebisho ya ofisi (rangi)',
    '',
    /HARBO LOGISTICS operations[\s\S]*Njia: cash\nMaelezo: marekebisho ya ofisi \(rangi\)\n/,
  ],
  [
    'filled wallet.jpg',
    'matumizi binafsi ya Mariam Shayo, pesa ya petty cash Dar',
    '',
    /malipo mengine kwenye picha: Umeweka[\s\S]*Kiasi: TZS 350,000\n/,
  ],
  [
    'cover of two.jpg',
    'new truck cost: truck insurance for October, T 810 DVD and T 728 DWS, 450k each',
    '',
    /TZS 450,000 kwa kila lori, jumla TZS 900,000/,
  ],
  ['garage.jpg', 'repair ya T 103 DQC, iandikwe kwa QIM', '', /Supplier: QIM/],
  ['fine.jpg', 'faini ya mizani hiyo, bado hatujalipa', '', /itabaki deni: TZS 140,000[\s\S]*T 619 DKW · Road toll/],
  ['fine.jpg', 'slip', 'hapana haijalipwa, iandike tu kama deni la gari', /itabaki deni: TZS 140,000/],
  ['fine.jpg', 'slip', 'weka kama road toll basi', /Road toll · TZS 140,000 .*haijulikani nani amelipa/],
  ['fine.jpg', 'slip', 'hapana usiandike', /Sijarekodi kitu/],
  [
    'licence paid.jpg',
    'latra ya T 619 DKW imelipwa tayari',
    'kutoka fuel float',
    /Fuel float: TZS 420,000[\s\S]*T 619 DKW · latra/,
  ],
  [
    'receipt of ours.jpg',
    'mlima wameleta cash ofisini',
    'ipo petty cash dar',
    /Invoice: HL-0382 [\s\S]*Kiasi: TZS 3,000,000\n.*Petty cash Dar/,
  ],
  [
    'paid cover.jpg',
    'bima mpya ya T 816 DQV',
    'imelipwa kutoka operations',
    /T 816 DQV · Truck insurance · TZS 1,475,000/,
  ],
  [
    'paid latra.jpg',
    '',
    'operations ya benki ya pwani',
    /operations: TZS 420,000[\s\S]*T 379 DMG · .*gharama ya mwezi/,
  ],
  ['advance.jpg', 'hela ya januari', '', /supplier topup:[\s\S]*Ulinzi Escort Services\n.*900,000/],
  ['drawn by driver.jpg', 'posho ya T 938 DBQ', '', /TZS 320,000 .*— imelipwa\. Kutoka akaunti gani/],
  ['tax.jpg', 'VAT, imetoka qim collections', '', /cash withdraw:\n.*QIM TRANSPORT collections/],
  [
    'tax.jpg',
    'VAT ya Septemba',
    'imetoka operations',
    /cash withdraw:\n.*operations\n.*6,840,000[\s\S]*VAT ya Septemba/,
  ],
  [
    'imprest back.jpg',
    'godfrey karudisha',
    'petty cash dar',
    /Cash Deposits.*huko: Petty cash Dar es Salaam · TZS 85,000/,
  ],
  ['to own.jpg', 'deposit, mauzo ya tairi chakavu', '', /zinarekodiwa kwenye Cash Deposits/],
  [
    'to own.jpg',
    'nimepeleka cash ya petty ya hapa Dar benki',
    '',
    /uhamisho kutoka .*Petty cash Dar es Salaam kwenda .*QIM TRANSPORT collections/,
  ],
  ['to own.jpg', 'mteja amelipa, petty cash Dar haina kitu', '', /Hii ni nini\?/],
  [
    'to own.jpg',
    'deposit',
    'tumeuza tairi chakavu',
    /Cash Deposits.*collections · TZS 415,000 · .* · tumeuza tairi chakavu/,
  ],
  // The day of a cost is none of its payment.
  [
    'receipt of cover.jpg',
    'monthly expense',
    'ile ya T 221 DVF ya 9/10, toa balance ya Bima',
    /Tarehe ya gharama: 2026-10-09\n[\s\S]*Tarehe malipo: 2026-10-19/,
  ],
  ['sold tyres.jpg', 'deposit', '', /^⚠️ sold tyres\.jpg: Cash Deposits ina hii tayari, TZS 370,000 · 2026-10-17/],
  ['customer.jpg', 'mlima wamelipa', "it's theirs, don't make a new invoice", /kulipa invoice bado inasubiri/],
  [
    'customer.jpg',
    'mlima wamelipa',
    'Mlima wamelipa invoice HL-0382, weka iliyoingia 3,000,000',
    /^Muhtasari[\s\S]*Tarehe: 2026-10-19/,
  ],
  ...['mlima wamelipa', 'hii imeingia leo'].map((said): [string, string, string, RegExp] => [
    'phone.jpg',
    said,
    '',
    /^Nimeacha malipo mengine kwenye picha: .*28,500[\s\S]*Invoice: HL-0382 [\s\S]*Tarehe: 2026-10-20\n/,
  ]),
  ['of mto.jpg', 'apply to hc0360', '', /Invoice: HC-0360 [\s\S]*USD 1,500\n/],
  ['of mto.jpg', '', 'sio HC-0268, ni HC-0360', /Invoice: HC-0360 [\s\S]*USD 1,500\n/],
  ['cash.jpg', '', 'cash withdraw ya posho za madereva', /Kiasi: TZS 500,000\n[\s\S]*Maelezo: posho za madereva\n/],
  [
    'letter.jpg',
    'balance transfer',
    'Fundi spares kwenda Mkuki Makambako, not chalinze. walituambia jana',
    /Kutoka: Fundi Truck Spares\nKwenda: Mkuki Energies Makambako\nKiasi: TZS 900,000/,
  ],
  [
    'put in.jpg',
    'balance transfer',
    'ilitoka petty cash ya Dar',
    /kutoka .*Petty cash Dar es Salaam kwenda .*HARBO LOGISTICS op/,
  ],
  ['float filled.jpg', 'kutoka petty cash dar', '', /kutoka .*Petty cash Dar es Salaam kwenda .*Fuel float/],
  ['cash.jpg', '', 'transfer, operations kwenda petty cash ya Dar', /^Sijarekodi kitu\. .* Cash Transfers/],
  ['own.jpg', 'transfer', 'harbo operations kwenda fuel float', /^Sijarekodi kitu\. .* Cash Transfers/],
  ['own.jpg', 'transfer', 'miamala kutoka operations kwenda fuel float wiki hii', /^Miamala/],
  ['to own.jpg', 'transfer petty cash tunduma', 'kwenda fuel float', /^Sijarekodi kitu\. .* Cash Transfers/],
  [
    'cash.jpg',
    'cash withdraw',
    'Elisha kaileta yote, ipo kwenye petty cash ya Dar',
    /^Sijarekodi kitu\. .* Cash Transfers/,
  ],
  [
    'cash.jpg',
    'cash withdraw',
    'cash ya ofisi ya Tunduma, iingie petty cash Tunduma',
    /^Sijarekodi kitu\. .* Cash Transfers/,
  ],
  ['in the dark.jpg', '', 'cash ya matumizi ofisi ya Dar', /kwenda .*Petty cash Dar es Salaam/],
  ['in the dark.jpg', '', 'leseni ya LATRA ya T 948 DHV', /T 948 DHV · leseni ya LATRA · TZS 500,000/],
  ['in the dark.jpg', '', 'hii imeshaandikwa?', /^Sikuiona kwenye vitabu/],
  ['in the dark.jpg', '', 'office cash', /Imeingia petty cash ipi\?/],
  ['cash.jpg', '', 'balance transfer, cash ya ofisi ya Tunduma', /kwenda .*Petty cash Tunduma/],
  ['iringa.jpg', 'supplier topup', 'angalia kwanza: ikiwepo iache', /^Supplier Topups ina hii tayari/],
  ['iringa.jpg', 'supplier topup', 'kama ilishaingia acha', /^Supplier Topups ina hii tayari/],
  // A yes takes the only amount that was proposed, and is asked for another one before anything is booked.
  ['dollars.jpg', 'personal expense ya Esther Swai', 'ndio', /Truck owner: Esther Swai\nKiasi: TZS [\d,]+\n/],
  ['maize.jpg', 'personal revenue, mahindi', 'ndio', /Truck owner: Beatrice Pallangyo\nKiasi: TZS 5,182,128\n/],
  // What an owner has got in dollars may have stayed so.
  ['dollars.jpg', 'personal revenue ya Esther Swai', 'ndio', /zirekodi kwenye Personal Revenue/],
  [
    'our invoice.jpg',
    'Kopa wamelipa hii',
    'yote, jana, iliingia HARBO LOGISTICS operations',
    /HC-0361[\s\S]*Benk: .*operations\n• Tarehe: 2026-10-19/,
  ],
  [
    'request.jpg',
    'cash withdraw',
    'hapana, supplier topup',
    /haionyeshi wazi[\s\S]*operations\nKwenda supplier: Ulinzi Escort Services\nKiasi: TZS 2,750,000\nTarehe: 2026-10-19/,
  ],
  [
    'in shadow.jpg',
    '',
    'topup Mizani 240,000 kutoka fuel float',
    /Mizani Weighbridge Agents\nKiasi: TZS 240,000\nTarehe: 2026-10-19/,
  ],
  ['to mpaka.jpg', '', 'advance deposit to Mpaka, add it to the balance we hold with them', /Kwenda supplier: Mpaka/],
  // What has failed may have been sent again, which only its user knows.
  ['declined.jpg', '', 'topup Rusumo 4,000,000 kutoka operations', /^⚠️ Kwa declined\.jpg, .* haikulipwa/],
  ['declined.jpg', '', 'topup Mizani 4,000,000 kutoka operations', /^Thibitisha/],
  // Another order is none of the slip's.
  [
    'in shadow.jpg',
    '',
    'topup Gurudumu 240,000 kutoka fuel float',
    /Gurudumu Tyres\nKiasi: TZS 240,000\nTarehe: 2026-10-20/,
  ],
  [
    'below luku.jpg',
    'topup ya gurudumu, petty cash dar',
    '',
    /Nimeacha .*LUKU ya Tsh20,000[\s\S]*Kiasi: TZS 450,000\nTarehe: 2026-10-19\n/,
  ],
  // What was read wrongly is no note either.
  [
    'to mpaka.jpg',
    'balance transfer kutoka Rusumo Border',
    'kiasi 250000',
    /Kiasi: TZS 250,000\n(?![\s\S]*Maelezo: .*240,000)/,
  ],
  ['app.jpg', 'topup', '', /Kutoka benk: .*operations\nKwenda supplier: Rusumo Border Services\nKiasi: TZS 4,750,000/],
  [
    'at agent.jpg',
    '',
    'withdraw ya operations 1,200,000, matumizi ya ofisi, tarehe 19',
    /operations\nKiasi: TZS 1,200,000\nTarehe: 2026-10-19\n.*\nMaelezo: matumizi ya ofisi\n/,
  ],
  // Nobody is named who gave it.
  ['at agent.jpg', 'balance transfer kwenda Gurudumu', '', /Kutoka — ni supplier gani/],
  ['to mpaka.jpg', 'balance transfer', 'kutoka Rusumo Border', /Kwenda: Mpaka Clearing Agents/],
  ['days above.jpg', '', '', /75,000 · 2026-10-12[\s\S]*20,000 · 2026-10-18/],
  ['others.jpg', 'topup gurudumu kutoka fuel float', 'ile ya pili tu', /Kiasi: TZS 20,000\n/],
  ['others.jpg', 'huo ujumbe wa mwisho ni topup ya gurudumu kutoka fuel float', '', /Kiasi: TZS 20,000\n/],
  ['others.jpg', 'ya chini tu, topup ya gurudumu kutoka fuel float', '', /Kiasi: TZS 20,000\n/],
  ['others.jpg', 'topup gurudumu kutoka fuel float', 'Asha aliyelipwa ni wa kwangu, iache', /Kiasi: TZS 75,000\n/],
  ['crane.jpg', 'personal revenue ya Omary Bakari', 'share tu', /Kiasi: TZS 1,450,000\n/],
  ['shared.jpg', 'personal revenue ya Esther Luhende tu', '', /Kiasi: TZS 2,625,000\n/],
  ['shared.jpg', '', 'personal revenue ya omary bakari', /Kiasi: TZS 3,000,000\n/],
  ['for owners.jpg', 'personal revenue ya Esther Luhende', '', /Kiasi: TZS 600,000\n/],
  // What it came to in shillings is settled with its rate.
  [
    'kenya.jpg',
    'personal expense ya Agnes Maro, hospitali, rate 20',
    '',
    /^(?![\s\S]*⚠️)[\s\S]*TZS 150,000\n.*\nMaelezo: hospitali\n/,
  ],
  // An insurer's agents renew licences, too.
  [
    'licence.jpg',
    'monthly expense, supplier bima salama',
    '',
    /Truck: T 693 DPT\nJina: vehicle licence\nKiasi: TZS 525,000\n[\s\S]*Supplier: Bima Salama/,
  ],
  ['card paid.jpg', 'monthly expense', '', /Truck: T 329 DLR\nJina: COMESA CARD\nKiasi: TZS 575,000\n/],
  // A lone name turns nothing round.
  ['letter.jpg', 'balance transfer hiyo ya mkuki chalinze', '', /Kutoka: Fundi.*\nKwenda: Mkuki Energies Chalinze\n/],
  [
    'others.jpg',
    'personal expense ya Esther Luhende',
    'weka kila moja peke yake',
    /Kiasi: TZS 75,000\n[\s\S]*Kiasi: TZS 20,000\n[\s\S]*Thibitisha zote 2\?/,
  ],
  [
    'harvest.jpg',
    'personal revenue Esther Luhende, mahindi, weka net',
    '',
    /Kiasi: TZS 970,000\n.*\nMaelezo: mahindi\n/,
  ],
  ['others.jpg', 'ile ya 20k, personal expense ya Esther Luhende', '', /Kiasi: TZS 20,000\n(?![\s\S]*siku tofauti)/],
  [
    'to insurer.jpg',
    'monthly expense',
    '',
    /Kutoka Kilimo.* QIM TRANSPORT collections: TZS 455,000 → salio letu kwa Bima/,
  ],
  [
    'card.jpg',
    'comesa T 329 DLR, monthly expense',
    '585,000 salio la bima salama',
    /kutoka salio letu kwa Bima Salama Insurance: TZS 585,000/,
  ],
  [
    'cut toll.jpg',
    'toll ya zambia T 744 DBK',
    'kwacha 1250, rate 110, petty cash Tunduma',
    /kutoka Petty cash Tunduma: TZS 137,500/,
  ],
  // It says all, but for the day of its slip.
  [
    'torn.jpg',
    'transfer',
    'balance ya kasumbalesa kwenda rusumo 1,750,000',
    /Kiasi: TZS 1,750,000\nTarehe: 2026-10-16/,
  ],
  // The only amount that was proposed
  ['bill.jpg', '', 'ndio', /Jumla: TZS 120,000/],
  ['telegraphic.jpg', '', 'that settles QT-0374', /Invoice: QT-0374 · Karanga Oils[\s\S]*HARBO LOGISTICS dollars/],
  ['exchange.jpg', '', 'tulichenji kwa 2,580', /USD 5,000 ni TZS 12,900,000/],
  [
    'drawn.jpg',
    '',
    'pesa ya petty cash dar',
    /kutoka Kilimo.* QIM TRANSPORT collections kwenda .*Petty cash Dar es Salaam/,
  ],
  ['sold.jpg', 'transfer', 'zimeingia HARBO LOGISTICS operations, rate 2,600', /USD 5,000 ni TZS 13,000,000/],
  ['to.jpg', 'umeme wa ofisi', 'petty cash dar', /Petty cash Dar es Salaam\n[\s\S]*Maelezo: umeme wa ofisi/],
  [
    'to.jpg',
    'vitu vya ofisi hivi, nimetumia petty cash',
    'ya dar',
    /Petty cash Dar es Salaam\n[\s\S]*Maelezo: vitu vya ofisi/,
  ],
  // What is paid is said in passing, and no order of its own.
  [
    'to.jpg',
    '',
    'posho ya ziada ya dereva, T 103 DQC wamekwama border. toa petty cash Tunduma',
    /T 103 DQC · TZS 100,000 · Petty cash Tunduma/,
  ],
  ['a.jpg', '', 'ililipwa lini?', /^a\.jpg · TZS 150,000 · 2026-03-04/],
  ['for two.jpg', '', '', /QT-0374 .* USD 1,950\n• HC-0324 .* USD 1,700\n[\s\S]*Malipo kutoka wapi/],
  ['parking voucher.jpg', 'voucher ya Hamisi', '', /Petty cash Tunduma: TZS 45,000[\s\S]*T 619 DKW · Parking/],
  ['voucher of office.jpg', 'posho hii', '', /Petty cash Dar es Salaam: TZS 180,000[\s\S]*Driver allowance/],
  ['title below.jpg', 'slip', '', /Petty cash Tunduma: TZS 250,000/],
  ['office voucher.jpg', 'slip', '', /"PETTY CASH" ni akaunti gani\? Zipo 2/],
  ['gate charges.jpg', 'slip', '', /T 619 DKW · TZS 1,416,000 · HARBO LOGISTICS operations — aina haijulikani/],
  ['sent to agent.jpg', 'ya mpaka, T 619 DKW', '', /HARBO LOGISTICS operations: TZS 437,000[\s\S]*Border clearance/],
  [
    'shot twice.jpg',
    'risiti ya mpaka, nimepiga mara mbili ya kwanza ilitikisika',
    '',
    /nimeyahesabu mara moja[\s\S]*Mistari: 1 [\s\S]*2026-10-19 · T 619 DKW · .*TZS 295,000/,
  ],
  // The account stands before the money in the message of its bank.
  [
    'dollars came.jpg',
    'karanga hao, wameingiza',
    '',
    /Invoice: HC-0324 [\s\S]*HARBO LOGISTICS dollars\n[\s\S]*Thibitisha/,
  ],
  // Photos take the letter of an order's number for a zero.
  [
    'receipt of order.jpg',
    'oil za stoo',
    'QIM collections',
    /order SO-0123 [\s\S]*QIM TRANSPORT collections · TZS 2,220,000/,
  ],
  // What the bank has kept was paid, too.
  [
    'less charges.jpg',
    '',
    'wamelipa QT-0374 na HC-0324',
    /Invoice: QT-0374[\s\S]*Invoice: HC-0324[\s\S]*Kiasi: USD 25\n[\s\S]*Thibitisha zote 3/,
  ],
  [
    'cover.jpg',
    'bima mpya imetoka',
    'tumelipia hela yote kwa akaunti ya HARBO operations',
    /Imelipwa kutoka HARBO LOGISTICS operations: TZS 472,000/,
  ],
  ['cover.jpg', '', 'basi iache kwanza, nitaongea na boss', /^Sawa\. Sijarekodi kitu\.$/],
  // What its seller has "received" went out, and has paid a part.
  [
    'half of premium.jpg',
    '',
    '',
    /kutoka HARBO LOGISTICS operations: TZS 885,000[\s\S]*deni: TZS 885,000[\s\S]*T 619 DKW · Truck insurance · TZS 1,770,000/,
  ],
  ['cover.jpg', '', 'cash, petty cash dar', /Imelipwa kutoka Petty cash Dar es Salaam: TZS 472,000/],
  // A customer's cheque is no money that was taken out.
  [
    'cheque of customer.jpg',
    'cheki ya twiga, nimeipeleka benki, akaunti ya operations',
    '',
    /Invoice: HL-0271 [\s\S]*Kiasi: TZS 2,700,000\n.*HARBO LOGISTICS operations/,
  ],
  // Whoever takes money for a truck or its driver has cost that truck: only the kind is asked.
  [
    'fine by hand.jpg',
    'faini imeshalipwa',
    'petty cash dar',
    /T 938 DBQ · TZS 30,000 · Petty cash Dar.*aina haijulikani/,
  ],
  ['clinic.jpg', 'dereva aliumwa njiani', '', /T 105 DYL · TZS 47,500 — aina haijulikani/],
  [
    'wallet.jpg',
    'dereva wa T 105 DYL, zile mbili za leo tu ni parking. petty cash dar',
    '',
    /^Nimeacha .*HALIMA.*ASHA[\s\S]*: TZS 37,000[\s\S]*Parking · TZS 25,000[\s\S]*Parking · TZS 12,000/,
  ],
])('who and what is meant stands on %s or beside it: "%s"', async (name, beside, choice, told) => {
  const talk = startTalk('Accountant');
  const handed = await talk.handsOver([name], beside);
  expect((choice ? await talk.says(choice) : handed).message).toMatch(told);
});

test.each([
  [
    'cover.jpg',
    'slip',
    'iwe monthly expense ya gari hilo',
    /T 619 DKW · Truck insurance · TZS 472,000 · gharama ya mwezi 10/,
  ],
  [
    'tyres.jpg',
    'expense',
    'nimebonyeza kimakosa. hii haihusu gari lolote, ni matumizi binafsi ya Agnes Tarimo, hospitali, petty cash Dar',
    /Truck owner: Agnes Tarimo\nKiasi: TZS 750,000/,
  ],
  [
    'tyres.jpg',
    'expense',
    'kwa hiyo iingie kwenye matumizi binafsi ya Agnes Tarimo, petty cash Dar',
    /Truck owner: Agnes Tarimo\nKiasi: TZS 750,000/,
  ],
  ['quote.jpg', 'expense', 'ndio, toa kwenye salio letu gurudumu', /salio letu kwa Gurudumu Tyres: TZS 200,000/],
  ['quote.jpg', 'expense', 'ni risiti, tulilipa cash petty cash dar', /kutoka Petty cash Dar es Salaam: TZS 200,000/],
] as const)(
  '%s, refused or opened as another one (%s), is what its user says: "%s"',
  async (name, intent, said, told) => {
    const talk = startTalk('Accountant');
    await talk.handsOver([name], '', intent);
    expect((await talk.says(said)).message).toMatch(told);
  },
);

test('of two slips, each is a cost of the truck that stands with its name', async () => {
  const said = 'clearance, Mpaka ni ya T 103 DQC na Kasumbalesa ni ya T 816 DQV';
  const { message } = await startTalk('Accountant').handsOver(['to mpaka.jpg', 'to kasumbalesa.jpg'], said);
  expect(message).toMatch(/1\. .* T 103 DQC .*\n *2\. .* T 816 DQV /);
});

test('each supplier gets his own topup, and a reply may mean one of them only', async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['to mpaka.jpg', 'to kasumbalesa.jpg'], 'topup za border');
  expect(message).toMatch(
    /Mpaka Clearing Agents\nKiasi: TZS 240,000\n[\s\S]*Desk\nKiasi: TZS 185,000\n[\s\S]*zote 2\?/,
  );
  await talk.says('ya kasumbalesa tu');
  await talk.says('ndio');
  expect((await talk.says('ndio')).message).toMatch(/^Hakuna kitu/);
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([{ amount: 185_000 }]);
  const other = startTalk('Accountant');
  await other.handsOver(['to mpaka.jpg', 'to kasumbalesa.jpg'], 'topup za border');
  await other.says('ndio');
  expect(other.side.bookings.map(({ body }) => body)).toMatchObject([{ amount: 240_000 }, { amount: 185_000 }]);
});

test('a number that a photo has torn is that of the invoice by which its customer has paid the rest', async () => {
  pictures.set(
    'torn.jpg',
    'A/C 03481764389 CREDITED with USD 3,650.00 on 19/10/2026 by KARANGA OILS. Narration: INV HC:\n0324 AND QT-0374',
  );
  const { message } = await startTalk('Accountant').handsOver(['torn.jpg'], 'Karanga wamelipa');
  expect(message).toMatch(/QT-0374 .* USD 1,950\n• HC-0324 .* USD 1,700\n/);
});

test('a yes to the invoices that one deposit has paid books each of them, whatever its number is like', async () => {
  const talk = startTalk('Accountant');
  pictures.set(
    'for both.jpg',
    'Inward swift\nReference No: TT-55120\nOrdering customer: KARANGA OILS\nDate 2026-10-19\nCredited to 03481764389 USD 3,650.00',
  );
  const { message } = await talk.handsOver(['for both.jpg'], 'wamelipa QT-0374 na HC-0324');
  expect(message).toMatch(/Malipo ya invoice 2:[\s\S]*Jumla: USD 3,650\n[\s\S]*Maelezo: ref TT-55120/);
  await talk.says('ndio');
  const paid = talk.side.bookings.map(({ body }) => body);
  expect(paid).toMatchObject([{ amount_paid_usd: 1950 }, { amount_paid_usd: 1700 }]);
});

test.each([
  ['cut name.jpg', /halikusomeka lote, nimechukua Mkuki Energies Makambako[\s\S]*Thibitisha zote 2\?/],
  ['no name.jpg', /Mpaka Clearing Agents\nKiasi: TZS 240,000\n[\s\S]*Baada ya hii: "topup 90000 /],
])('whom %s has paid is looked up or asked for, and it is never left out', async (name, told) => {
  const talk = startTalk('Accountant');
  expect((await talk.handsOver([name, 'to mpaka.jpg'], 'topup zote mbili')).message).toMatch(told);
});

test.each([
  ['ndio', 'allowance.jpg', /lori ya TZS 150,000 \(.*T 977 DCF, petty cash dar\)\?/, 'TZS 150,000'],
  ['ya pili', 'two sums.jpg', /lori \(.*T 977 DCF, petty cash dar\)\. Andika kilicholipwa/, 'TZS 80,000'],
])(
  'while only the amount of a cost is unsure, what else is said of it is kept and told: %s',
  async (answer, name, told, paid) => {
    pictures.set('two sums.jpg', 'Umetuma pesa\nTZS 120,000\nKwenda AGNES MFINANGA\nTZS 80,000\nMuda 18-10-2026 07:57');
    const talk = startTalk('Accountant');
    await talk.handsOver([name], 'gharama ya lori');
    await talk.says('posho ya T 977 DCF');
    expect((await talk.says('petty cash dar')).message).toMatch(told);
    expect((await talk.says(answer)).message).toMatch(
      new RegExp(`kutoka Petty cash Dar es Salaam: ${paid}[\\s\\S]*T 977 DCF`),
    );
  },
);

test('of payments to others on one screenshot, its user says which is meant, and what for', async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['others.jpg'], 'personal expense ya Esther Luhende');
  expect(message).toMatch(/^Picha ina malipo zaidi ya moja.*\n1\. .*75,000.*\n2\. .*20,000/);
  expect((await talk.says('ndio')).message).toBe(message);
  await talk.says('kodi ya nyumba');
  expect((await talk.says('ya pili, zingine achana nazo')).message).toMatch(
    /Kiasi: TZS 20,000\n.*\nMaelezo: kodi ya nyumba\n/,
  );
  const other = startTalk('Accountant');
  await other.handsOver(['others.jpg'], 'personal expense ya Esther Luhende');
  expect((await other.says('topup gurudumu 500,000 kutoka fuel float')).message).toMatch(
    /Gurudumu Tyres\nKiasi: TZS 500,000\n/,
  );
});

test("of the payments that a bank's screen lists, one is meant: what is said of it tells which, or it is asked", async () => {
  pictures.set(
    'list.jpg',
    'Recent transactions\nJENGO CEMENT WORKS +1,100,000.00\n19 Oct 2026 - Inward transfer\nINZI ESCORT SERVICES -650,000.00\n18 Oct 2026 - Kasumb.\nTRUCK OWNERS -29,000,000.00\n17 Oct 2026 - Weekly share\nMTO COPPER TRADERS +900,000.00\n16 Oct 2026 - Inward transfer',
  );
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['list.jpg'], 'hiyo niliyozungushia tu, escort ya T 977 DCF');
  expect(message).toMatch(/^Nimeacha .*JENGO.*OWNERS[\s\S]*2026-10-18 · T 977 DCF · .*TZS 650,000/);
  const other = startTalk('Accountant');
  expect((await other.handsOver(['list.jpg'], 'gharama ya truck')).message).toMatch(/^Picha ina malipo zaidi ya moja/);
  expect((await other.says('ya kwanza tu')).message).toContain('TZS 1,100,000');
  const byName = await startTalk('Accountant').handsOver(['list.jpg'], 'ingiza ya Mto tu');
  expect(byName.message).toMatch(/^Nimeacha .*JENGO[\s\S]*TZS 900,000/);
});

test.each(['hiyo 350 ni posho ya dereva T 977 DCF, petty cash Dar', 'posho ya dereva T 977 DCF, petty cash Dar'])(
  'what has filled a wallet is no cost beside what it paid: %s',
  async (words) => {
    pictures.set(
      'filled.jpg',
      'DLS4R81KTQ Imethibitishwa. Umepokea Tsh900,000.00 kutoka HARBO LOGISTICS tarehe 18/10/26. Salio lako ni Tsh1,012,400.00.\nDLS7K2M9QX Imethibitishwa. Tsh350,000.00 imetumwa kwa RASHID SABUNI tarehe 18/10/26. Salio lako ni Tsh658,800.00.',
    );
    const talk = startTalk('Accountant');
    await talk.handsOver(['filled.jpg']);
    expect((await talk.says(words)).message).toMatch(/Jumla ya zisizokuwa: TZS 350,000\n/);
  },
);

test('the purpose that a draft of slips has already is no new one', async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['rent.jpg'], 'kodi ya esther luhende');
  expect((await talk.says('Personal expense')).message).toBe(message);
});

test('the number of a truck is no amount beside a slip', async () => {
  const talk = startTalk('Accountant');
  expect((await talk.handsOver(['garage.jpg'], 'clutch ya 103, petty cash Dar')).message).toMatch(
    /T 103 DQC · Spare parts · TZS 275,000/,
  );
  await talk.says('ghairi');
  expect((await talk.handsOver(['garage.jpg'], 'monthly clutch 103')).message).toMatch(
    /Truck: T 103 DQC\n[\s\S]*Kiasi: TZS 275,000\n/,
  );
});

test.each([
  ['garage.jpg', 'weka hii ya clutch kwenye T 103 DQC pls', { description: 'clutch · Receipt 0418', qty: 1 }],
  [
    'tyre bill.jpg',
    'tairi 2 za T 103 DQC kabla hajaondoka',
    { description: 'tairi 2 kabla hajaondoka · Receipt 10488', qty: 2 },
  ],
  ['zambia.jpg', 'toll ya T 103 DQC, kwa hela yetu ni 27,500', { description: 'toll · Receipt 118842', total: 27_500 }],
])('the cost of a truck on %s has a note, its number of pieces and shillings', async (paper, words, cost) => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver([paper], words);
  expect(message).not.toContain('Sina uhakika');
  expect(talk.session().expenseImport).toMatchObject({ rows: [{ file: cost }] });
});

test('a truck cost whose amount is unsure waits for it', async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['unsure.jpg'], 'pancha ya T 103 DQC, petty cash Dar');
  expect(message).toContain('andika kilicholipwa');
  expect((await talk.says('kiasi 45000')).message).toMatch(/T 103 DQC · Tyres · TZS 45,000/);
});

test.each([
  ['monthly', 'T 103 DQC Insurance', /Jina: Truck insurance\n[\s\S]*Maelezo: posho\n/],
  ['Cash withdraw', 'Fuel float TZS', /Maelezo: posho\nRejea: 111222333, 444555666/],
  ['transfer', 'kutoka QIM kwenda Gurudumu', /^Balance transfer[\s\S]*Maelezo: posho\n/m],
  ['expense', 'Esther Swai kutoka supplier QIM', /Truck owner: Esther Swai\n[\s\S]*Maelezo: posho\n/],
])('"%s" chooses what slips were for and names nobody, and their note is kept', async (choice, names, summary) => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['a.jpg', 'b.jpg']);
  await talk.says('maelezo posho');
  expect((await talk.says(choice)).message).toMatch(/^Sawa — /);
  expect((await talk.says(names)).message).toMatch(summary);
});

test('a receipt tells what its trucks have cost and which account has paid, and a torn one that cash was taken out', async () => {
  const talk = startTalk('Accountant');
  pictures.set(
    'fees.jpg',
    'STAKABADHI YA MALIPO YA SERIKALI\nStakabadhi Na. 926356114820077\nImepokelewa kutoka kwa HARBO LOGISTICS\nKiasi 850,000.00 (TZS)\nAda ya mwaka ya barabara T 355 DNJ 425,000.00\nAda ya mwaka ya barabara T 221 DVF 425,000.00\nImelipwa kupitia Benki ya Pwani, a/c 06619236980\nTarehe ya malipo 19-10-2026',
  );
  const { message } = await talk.handsOver(['fees.jpg'], 'slip');
  expect(message).toMatch(/2026-10-19 · T 355 DNJ .*425,000 · .*operations[\s\S]*2026-10-19 · T 221 DVF .*425,000/);
  await talk.says('ghairi');
  pictures.set(
    'torn.jpg',
    'ZIWA COMMERCIAL BANK\nATM 0417\n19/10/26 18:07\nA/C 0820XXX1411\nCASH WITHDRAWAL\nAMOUNT TZS 40\nFEE TZS 1\nBALANCE TZS',
  );
  expect((await talk.handsOver(['torn.jpg'], 'slip')).message).toMatch(/Fuel float\n[\s\S]*Kiasi cha kutoa/);
});

test('a truck cost is that of the truck on its slip', async () => {
  const talk = startTalk('Accountant');
  expect((await talk.handsOver(['garage.jpg'])).message).toMatch(/^Ukaguzi wa pamoja[\s\S]*T 103 DQC/);
  await talk.says('ghairi');
  await talk.handsOver(['garage.jpg'], 'monthly expense');
  expect((await talk.says('Clutch')).message).toMatch(/T 103 DQC/);
});

test('dollars of a slip that are typed again are no shillings', async () => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['dollars.jpg'], 'monthly expense truck T 103 DQC insurance');
  expect((await talk.says('kiasi 900')).message).toContain('Slip inasema USD 900, hapa kiasi ni cha TZS');
  expect((await talk.says('kiasi 912')).message).toContain('nimeelewa USD 912, hapa kiasi ni cha TZS');
  expect((await talk.says('rate 2600')).message).toContain('Kiasi: TZS 2,340,000');
});

test.each(['tumia 2600 kwa dola', 'dola ni 2,600'])(
  '%s, before anybody has said what was paid, is no amount',
  async (rate) => {
    const talk = startTalk('Accountant');
    await talk.handsOver(['dollars.jpg'], 'risiti', 'slip');
    expect((await talk.says(rate)).message).toMatch(/^Slip zimepakiwa: 1[\s\S]*Jumla: TZS 2,340,000/);
  },
);

test('papers that were refused are let go once several messages were about something else', async () => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['cover.jpg'], '', 'slip');
  for (const _ of Array(5)) await talk.says('salio la Gurudumu');
  expect((await talk.says('iwe monthly expense ya gari hilo')).message).not.toContain('472,000');
});

test('shillings of slips never leave an account in dollars, and dollars do', async () => {
  const dollars = startTalk('Accountant');
  await dollars.handsOver(['dollars.jpg']);
  expect((await dollars.says('cash withdraw QIM TRANSPORT dollars')).message).toContain('Kiasi: USD 900\n');
  const talk = startTalk('Accountant');
  await talk.handsOver(['b.jpg'], 'cash withdraw');
  expect((await talk.says('QIM TRANSPORT dollars')).message).toMatch(/ni akaunti ya USD, si TZS/);
  expect((await talk.says('90')).message).toContain('Kiasi: USD 90\n');
  expect((await talk.handsOver(['a.jpg'])).message).toContain('Kiasi: USD 90\n');
});

test.each([
  [
    'a bill, also once its amount is given',
    ['bill.jpg'],
    ['kiasi 120000', 'cash withdraw fuel float'],
    /haithibitishi malipo/,
  ],
  ['a slip for somebody else', ['escort.jpg'], [TO_TYRES], /escort\.jpg: mpokeaji ni Ulinzi Escort Services, si Guru/],
  ['no day, where its amount was typed', ['blank.jpg'], ['kiasi 145000', 'cash withdraw fuel float'], /hii ni ya leo/],
  [
    'several days, which become one',
    ['a.jpg', 'b.jpg', 'dayless.jpg'],
    ['cash withdraw fuel float'],
    /\(2026-03-04, 2026-03-06\)\. dayless\.jpg haina tarehe .* moja ya 2026-03-06/,
  ],
  ['another amount', ['tyres.jpg'], ['topup gurudumu 570000 kutoka fuel float'], /Slip inasema TZS 750,000/],
])('the summary tells what is unsure of its slips: %s', async (_, [first = '', ...others], said, doubt) => {
  const talk = startTalk('Accountant');
  await talk.handsOver([first, ...others]);
  for (const words of said) await talk.says(words);
  const { message } = await talk.says('subiri');
  expect(message).toMatch(doubt);
  expect(message).toMatch(/Thibitisha\? Jibu ndio/);
});

test('an order takes the day and the number of its slip, which is booked a second time only knowingly', async () => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['tyres.jpg']);
  const first = await talk.says(TO_TYRES);
  expect(first.message).toMatch(/Kiasi: TZS 750,000\nTarehe: 2026-10-11\nMaelezo: .*ref 7770001112/);
  expect(first.message).not.toContain('⚠️');
  await talk.says('ndio');
  expect((await talk.handsOver(['tyres.jpg'], TO_TYRES)).message).toMatch(/7770001112 imerekodiwa tayari/);
  await talk.says('ghairi');
  expect((await talk.handsOver(['tyres in part.jpg'], TO_TYRES)).message).toMatch(/777001112 imerekodiwa tayari/);
  await talk.says('ghairi');
  expect((await talk.handsOver(['tyres.jpg'], 'na hii')).message).toMatch(/^⚠️ .*7770001112 imerekodiwa tayari/);
  expect((await talk.says('kama ni ile ile usiingize tena')).message).toContain('Nimeiacha');
  // A short number, on the same day and with the same amount
  const toll = () => talk.handsOver(['toll.jpg'], 'cash withdraw fuel float');
  expect((await toll()).message).not.toContain('imerekodiwa tayari');
  await talk.says('ndio');
  expect((await toll()).message).toMatch(/1147 imerekodiwa tayari/);
});

test('personal money that the books have already is left alone where its user says so', async () => {
  const talk = startTalk('Accountant');
  const { owner_name, amount, expense_date } = talk.side.records.personalExpenses[1] ?? {};
  pictures.set('again.jpg', `RECEIPT 20771\nDate ${expense_date}\nTOTAL PAID TZS ${amount?.toLocaleString('en')}`);
  const { message } = await talk.handsOver(['again.jpg'], `personal expense ${owner_name}`);
  expect(message).toContain('ina hii tayari');
  expect((await talk.says('kama ipo tayari acha')).message).toContain('nimeiacha');
});

test.each([
  [
    'of an order that has its amount',
    ['topup gurudumu 750000 kutoka fuel float', ''],
    /Tyres\nKiasi: TZS 750,000\nTarehe: 2026-10-11/,
  ],
  [
    'that an order in any words is for',
    ['', 'toa fuel float'],
    /withdraw:\n.*Fuel float\nKiasi: TZS 750,000\nTarehe: 2026-10-11/,
  ],
])('a slip counts once: one %s', async (_, [before = '', after = ''], summary) => {
  const talk = startTalk('Accountant');
  if (before) await talk.says(before);
  const handed = await talk.handsOver(['tyres.jpg']);
  expect((after ? await talk.says(after) : handed).message).toMatch(summary);
});

test('of two slips, an order may mean the one of its amount', async () => {
  const talk = startTalk('Accountant');
  await talk.handsOver(['tyres.jpg', 'escort.jpg']);
  const { message } = await talk.says('topup ulinzi 85000 kutoka fuel float');
  expect(message).toMatch(/ipakie tena: tyres\.jpg\.[\s\S]*TZS 85,000\nTarehe: 2026-10-12\nMaelezo: escort\.jpg.*\n\n/);
});

test('what a bank took for a payment is offered as a withdrawal of its own', async () => {
  pictures.set('sent.jpg', 'From 08206021411\nTo NURU PETROLEUM ISAKA\nAmount TZS 700,000\nFee 2,360\nDate 2026-10-19');
  const talk = startTalk('Accountant');
  await talk.handsOver(['sent.jpg'], 'top up Nuru Isaka');
  const { suggestions = [] } = await talk.says('ndio');
  await talk.says(suggestions[0] ?? '');
  await talk.says('ndio');
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([
    { amount: 700_000 },
    { amount: 2360, date: '2026-10-19', notes: 'makato ya benki' },
  ]);
});

test('slips for two suppliers are a topup for each, and never one for the first', async () => {
  const talk = startTalk('Accountant');
  const { message, suggestions = [] } = await talk.handsOver(['nuru tunduma.jpg', 'nuru isaka.jpg'], 'topup');
  expect(message).toMatch(/wapokeaji tofauti/);
  await talk.says(suggestions[1] ?? '');
  expect((await talk.says('fuel float')).message).toMatch(/Nuru Petroleum Isaka\nKiasi: TZS 3,500,000\n/);
});

test('"both" means each supplier on the slips, whatever word of a name stands behind it', async () => {
  const slip = (to: string, amount: string) =>
    `BENKI YA PWANI\nFROM 0661****6980\nHARBO LOGISTICS\nTO ${to}\nAMOUNT TZS ${amount}\nDATE 19/10/2026`;
  pictures.set('rusumo.jpg', slip('RUSUMO BORDER SERVICES', '2,000,000'));
  pictures.set('mpaka.jpg', slip('MPAKA CLEARING AGENTS', '1,500,000'));
  const { message } = await startTalk('Accountant').handsOver(
    ['rusumo.jpg', 'mpaka.jpg'],
    'zote mbili ni top up za hao mawakala wa border',
  );
  expect(message).toMatch(
    /Rusumo Border Services\nKiasi: TZS 2,000,000[\s\S]*Mpaka Clearing Agents\nKiasi: TZS 1,500,000/,
  );
});

test.each([
  [
    'that ends like the number of whoever got it',
    'From 08206021411\nTo 0820****118\nNURU PETROLEUM ISAKA\nAmount TZS 700,000\nDate 2026-10-19\nRef 6660001128',
    'top up Nuru Isaka',
    /Kutoka benk: .*Fuel float\nKwenda supplier: Nuru Petroleum Isaka/,
  ],
  [
    'whose number begins otherwise',
    'From A/C 0325 **** 411\nTo NURU PETROLEUM ISAKA\nAmount TZS 700,000\nDate 2026-10-19\nRef 6660001128',
    'top up Nuru Isaka',
    /Kutoka benk gani/,
  ],
  [
    'whose name and number a screen has cut off, but that one',
    'Transfer successful\nTZS 700,000.00From ***+6980 HARBO LOG..\nTo FUNDI TRUCK SPARES\nDate 19 Oct 2026\nRef 6660001128',
    'advance ya spare, iingie kwenye funds zao',
    /topup:\nKutoka benk: .*HARBO LOGISTICS operations\nKwenda supplier: Fundi Truck Spares/,
  ],
  [
    'into which the cash was put',
    'KUTOA PESA\nA/C\nJINA QIM TRANSPORT\nKIASI TZS 800,000\nTAREHE 14/10/2026\nRRN 628710044182',
    'cash ya kuweka petty cash tunduma',
    /uhamisho kutoka .*QIM TRANSPORT collections kwenda .*Petty cash Tunduma/,
  ],
  [
    'other than the one that is named beside the amount',
    'OFFICIAL RECEIPT 26118402\nDate: 16 October 2026\nTotal paid KES 30,000.00',
    'personal expense Esther Ngowi 600,000 tsh, HARBO operations',
    /expense:\nBenk: .*HARBO LOGISTICS operations\n.*Esther Ngowi\nKiasi: TZS 600,000\n/,
  ],
])('money never leaves an account %s', async (_, text, words, summary) => {
  pictures.set('paper.jpg', text);
  expect((await startTalk('Accountant').handsOver(['paper.jpg'], words)).message).toMatch(summary);
});

test.each([
  [
    'others.jpg',
    'personal expense Esther Ngowi, ya kwanza',
    'school fees, operations',
    75_000,
    'school fees · 1183920457',
  ],
  [
    'kenya.jpg',
    'personal expense Esther Ngowi',
    'ada ya shule, at 20.5, toka operations',
    153_750,
    'ada ya shule · 8880001112',
  ],
  ['escort.jpg', 'topup ulinzi kutoka fuel float', 'maelezo mzigo mpana', 85_000, 'mzigo mpana\nref 5550001112'],
  ['escort.jpg', 'topup ulinzi kutoka fuel float', 'futa maelezo', 85_000, 'Via Assistant'],
])('what is said below the slip of %s tells what for', async (name, beside, said, amount, description) => {
  const talk = startTalk('Accountant');
  await talk.handsOver([name], beside);
  await talk.says(said);
  await talk.says('ndio');
  expect(talk.side.bookings.at(-1)?.body).toMatchObject({ amount, description });
});

test('a message that is pasted is a slip', async () => {
  const talk = startTalk('Accountant');
  await talk.says('AB12CD34EF Confirmed. Tsh60,000 sent to JUMA ALLY on 4/10/26. New balance is Tsh1,204,350.');
  expect((await talk.says('cash withdraw fuel float')).message).toMatch(
    /TZS 60,000\nTarehe: 2026-10-04[\s\S]*AB12CD34EF/,
  );
});

test('what the user says beside the slips is what they are for', async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.handsOver(['a.jpg', 'b.jpg'], ROUTE);
  expect(message).toMatch(/Kwenda: Gurudumu Tyres\nKiasi: TZS 400,000\n/);
});

test('slips wait on when their user may not record it, and end with a no', async () => {
  const talk = startTalk('Viewer');
  await talk.handsOver(['a.jpg', 'b.jpg']);
  await talk.says(ROUTE);
  expect(talk.session().slipBatchDraft?.items).toHaveLength(2);
  expect((await talk.says('ghairi')).message).toBe('Slip batch imeghairiwa.');
  expect(talk.session().slipBatchDraft).toBeNull();
});

test.each([
  [true, 'Sikupata maandishi kwenye picha'],
  [false, 'Kisoma maandishi ya picha hakipatikani'],
])('a picture without text is a slip all the same, reader there: %s', async (isThere, sentence) => {
  setReaderAvailable(isThere);
  const talk = startTalk('Accountant');
  expect((await talk.handsOver(['blank.jpg'])).message).toContain(sentence);
  expect((await talk.says('kiasi 500000')).message).toContain('Jumla: TZS 500,000');
  const { message } = await talk.says('ni 510,000, petty cash Dar');
  expect(message).toMatch(/^Sawa, imetoka Petty cash Dar es Salaam[\s\S]*Jumla: TZS 510,000/);
});

test.each(['malipo ya mpaka, ilitoka petty cash dar', 'imetoka petty cash dar'])(
  'whoever has paid a border agent for a truck has withdrawn no cash: "%s"',
  async (said) => {
    const talk = startTalk('Accountant');
    const owed = talk.side.records.expenses.find(
      ({ expense_type_name: type, total_amount, unpaid_amount }) =>
        type === 'Border clearance' && unpaid_amount === total_amount,
    );
    const { truck_registration_number: truck = '', supplier_name: supplier, total_amount: total = 0 } = owed ?? {};
    const paid = `BLQ3M81TRA Imethibitishwa. TZS ${total.toLocaleString('en')}.00 zimelipwa kwa ${supplier}, Lipa Namba 5520817`;
    pictures.set('agent.jpg', `${paid}, tarehe 20/10/2026 saa 7:39 PM\nKumbukumbu: ${truck?.replaceAll(' ', '')}.`);
    const { message } = await talk.handsOver(['agent.jpg'], said);
    expect(message).toContain(`inalipa deni la ${owed?.expense_date}`);
  },
);

test('whoever got just what an order of parts owes him was paid for that, however his name is spelt', async () => {
  const paid = 'BENKI YA PWANI\nCheque No. 000482\nDate 20/10/2026\nPay Gurudumu Tires or order\nTZS 1,750,000/=';
  pictures.set('misspelt.jpg', `${paid}\nA/C 06619236980 HARBO LOGISTICS`);
  const { message } = await startTalk('Accountant').handsOver(['misspelt.jpg'], 'slip');
  expect(message).toContain('Ni malipo ya order SO-0118 · Gurudumu Tyres');
});

test.each(['Tumewalipa asubuhi, malizia kwenye vitabu', 'lile deni la mpaka tumeshalipa'])(
  'a transfer whose details name a truck and its cost pays what is owed for that, and tops nobody up: "%s"',
  async (said) => {
    const talk = startTalk('Accountant');
    const owed = talk.side.records.expenses.find(
      ({ expense_type_name: type, total_amount, unpaid_amount }) =>
        type === 'Border clearance' && unpaid_amount === total_amount,
    );
    const { truck_registration_number: truck, supplier_name: supplier, total_amount: total = 0 } = owed ?? {};
    const paid = `Status COMPLETED\nExecuted 20/10/2026 11:16\nDEBIT Account 06619236980\nBeneficiary ${supplier}`;
    pictures.set('order.jpg', `PAYMENT ORDER\n${paid}\nAmount TZS ${total}.00\nNarration Border clearance ${truck}`);
    const { message } = await talk.handsOver(['order.jpg'], `${supplier}: ${said}`);
    expect(message).toContain(`inalipa deni la ${owed?.expense_date}`);
    expect((await talk.says('hapana, bado hatujalipa')).message).toContain('itabaki deni');
  },
);

test.each([
  ['wamelipwa ile clearance, petty cash Dar', 'inalipa deni la'],
  ['lile deni la clearance limelipwa petty cash Dar', 'inalipa deni la'],
  ['clearance, petty cash Dar', 'inalipa deni la'],
  // A truck may be filled again for the same sum.
  ['diesel, petty cash Dar', 'huenda imerekodiwa tayari', 'Diesel'],
])('a receipt beside "%s" pays what is owed, or its user is asked', async (words, told, kind = 'Border clearance') => {
  const talk = startTalk('Accountant');
  const owed = talk.side.records.expenses.find(
    ({ expense_type_name: type, total_amount, unpaid_amount }) => type === kind && unpaid_amount === total_amount,
  );
  const { truck_registration_number: truck, supplier_name: supplier, total_amount: total = 0 } = owed ?? {};
  const receipt = `${supplier}\nCASH RECEIPT 4471\nDate 20/10/2026\nVehicle ${truck}\n${kind}`;
  pictures.set('cleared.jpg', `${receipt}\nTotal TZS ${total.toLocaleString('en')}\nPaid in cash`);
  expect((await talk.handsOver(['cleared.jpg'], words, 'expense')).message).toContain(told);
});

test.each([
  ['BILL 4471', 'Total due', /Imelipwa kutoka Petty cash Dar es Salaam, tarehe 2026-10-20/],
  ['CASH RECEIPT 4471', 'Paid in cash', /ililipwa 2026-10-20, risiti inasema 2026-10-19: nimechukua ya risiti/],
])('whoever has paid a bill today is believed, unless its receipt has another day: %s', async (title, paid, told) => {
  const talk = startTalk('Accountant');
  const bill = `IRINGA ROADSIDE GARAGE\n${title}\nDate 19/10/2026\nVehicle T 379 DMG\nWelding of chassis`;
  pictures.set('welded.jpg', `${bill}\n${paid} TZS 185,000`);
  await talk.handsOver(['welded.jpg'], 'petty cash Dar', 'expense');
  expect((await talk.says('tumelipa leo')).message).toMatch(told);
});

test('of two photos of a bill, the dark one that shows only its odd sum counts for nothing', async () => {
  const bill = 'MKUKI ENERGIES\nTIN 104-771-290\nOrder no LPO 2291\nTOTAL TZS 1,030,260.00\nCREDIT SALE';
  pictures.set('dark.jpg', bill);
  pictures.set(
    'clear.jpg',
    bill.replace('Order', 'Receipt 77120\nDate 19/10/2026\nReg. no T 938 DBQ\nAGO DIESEL\nOrder'),
  );
  const { message } = await startTalk('Accountant').handsOver(['dark.jpg', 'clear.jpg']);
  expect(message).toMatch(/yale yale[\s\S]*2026-10-19 · T 938 DBQ .*TZS 1,030,260/);
  expect(message).not.toContain('Kihakikishe');
});

test('where no number can be read, bank, holder and money tell the account into which a deposit came', async () => {
  const talk = startTalk('Accountant');
  const owed = talk.side.records.invoices.find(({ unpaid_amount_usd }) => Number(unpaid_amount_usd) > 0);
  const { invoice_number: number, unpaid_amount_usd: sum } = owed ?? {};
  const slip = `Date: 19/10/2026\nAccount name: HARBO LOGISTICS\nTotal USD ${sum}.00\nNarration: ${number}`;
  for (const [bank, told] of [
    ['BENKI YA PWANI', 'Benki ya Pwani · HARBO LOGISTICS dollars'],
    ['UMOJA BANK', 'Malipo kutoka wapi?'],
  ]) {
    pictures.set('deposit.jpg', `CASH DEPOSIT SLIP\n${bank}\n${slip}\nTELLER 04 - RECEIVED`);
    expect((await talk.handsOver(['deposit.jpg'], 'wamelipa')).message).toContain(told);
    await talk.says('ghairi');
  }
});

test.each([
  ['+ {sum}\nTZS - Money in\nSender\n{customer}', /Invoice: /],
  ['Imeingia\nTZS {sum}\nMtumaji\n{customer}', /Invoice: /],
  ['TZS {sum}\nFrom\n{customer}', /Invoice: /],
  ['Payment sent\nDebited TZS {sum}\nSender\n{customer}', /Invoice: /],
  ['- {sum}\nTZS - Money out\nRecipient\nGURUDUMU TYRES', /supplier topup/],
])("a bank's screen is headed by our account, whichever way the money went: %s", async (screen, told) => {
  const talk = startTalk('Accountant');
  const owed = talk.side.records.invoices.find(({ unpaid_amount: sum }) => Number(sum) > 0);
  const sum = `${Number(owed?.unpaid_amount).toLocaleString('en')}.00`;
  const read = screen.replace('{sum}', sum).replace('{customer}', String(owed?.customer_name).toUpperCase());
  pictures.set(
    'screen.jpg',
    `HARBO LOGISTICS operations\n06619236980\n${read}\nBooked\n19 Oct 2026\nReference\nZCB7710/2912`,
  );
  expect((await talk.handsOver(['screen.jpg'], 'slip hii')).message).toMatch(told);
});

test.each([
  'Amount in words: Two million and seventy thousand shillings only',
  'Kiasi kwa maneno: milioni mbili na elfu sabini tu',
])('a deposit whose words differ from its figure is asked about, whatever is owed: %s', async (written) => {
  const talk = startTalk('Accountant');
  const owed = talk.side.records.invoices.find(({ unpaid_amount: sum }) => Number(sum) > 0);
  const sum = Number(owed?.unpaid_amount).toLocaleString('en');
  const slip = `CASH DEPOSIT\nDate: 19/10/2026\nAccount No: 06619236980\nAccount name: HARBO LOGISTICS\nFor: ${owed?.invoice_number}`;
  pictures.set('written.jpg', `${slip}\nAmount: TZS ${sum}/=\n${written}`);
  const { message } = await talk.handsOver(['written.jpg'], 'wamelipa');
  expect(message).toContain(`kwa maneno ni TZS 2,070,000, kwa tarakimu ni TZS ${sum}`);
  expect(message).not.toContain('Thibitisha');
  expect((await talk.says(`nimepiga simu benki, iliyoingia ni ${sum}`)).message).toContain(`Kiasi: TZS ${sum}`);
});

test('whoever has paid in is the customer, though the bank writes out his "&" and a supplier is called alike', async () => {
  const talk = startTalk('Accountant');
  const owed = talk.side.records.invoices.find(
    ({ customer_name: name, unpaid_amount: sum }) => String(name).startsWith('Pwani Clearing') && Number(sum) > 0,
  );
  pictures.set(
    'paid in.jpg',
    `DEPOSIT RECEIPT\nDate 19/10/2026\nAccount 06619236980\nName HARBO LOGISTICS\nDeposited by\nPWANI CLEARING AND FORWARDING\nAmount TZS ${Number(owed?.unpaid_amount).toLocaleString('en')}.00`,
  );
  const { message } = await talk.handsOver(
    ['paid in.jpg'],
    'From Pwani Clearing, deposited yesterday. Please post it.',
  );
  expect(message).toContain(`Invoice: ${owed?.invoice_number}`);
  expect(message).toMatch(/Benk: .*HARBO LOGISTICS operations/);
  await talk.says('yes, that one');
  expect(talk.side.bookings).toHaveLength(1);
});

test('slips that lie side by side pay each its own invoice, in the money of the account that they name', async () => {
  const talk = startTalk('Accountant');
  const owed = talk.side.records.invoices.filter(({ unpaid_amount_usd }) => Number(unpaid_amount_usd) > 0).slice(0, 2);
  const slips = owed.map(
    ({ invoice_number: number, unpaid_amount_usd: sum }, at) =>
      `FOREIGN CASH DEPOSIT 5581${at}\nDate: 19/10/2026\nA/C: 03481764389\nName: HARBO LOGISTICS\nFor: ${number}\nusp ${sum}.00\nTELLER 02 - PAID IN`,
  );
  pictures.set('each.jpg', slips.join('\f'));
  const { message } = await talk.handsOver(['each.jpg'], 'kila mtu kwenye invoice yake');
  for (const { invoice_number: number } of owed) expect(message).toContain(`• ${number} · `);
  expect(message).toContain('Malipo ya invoice 2:');
});

test.each([
  [
    'nimerudia, imepita, hela ileile',
    /Slip ya malipo haya mapya sijaiona[\s\S]*Imelipwa kutoka HARBO LOGISTICS operations: TZS 250,000/,
  ],
  ['haijapita bado', /^Sawa\. Sijarekodi kitu\./],
])('below a payment that failed, "%s"', async (words, told) => {
  const talk = startTalk('Accountant');
  pictures.set(
    'failed.png',
    'Transaction failed\nTZS 250,000.00\nTo\nIRINGA ROADSIDE GARAGE\nFrom\nHARBO LOGISTICS ops ***6980\nDate\n19/10/2026\nDetails\nT 810 DVD gear',
  );
  await talk.handsOver(['failed.png'], 'tumelipa gereji');
  expect((await talk.says(words)).message).toMatch(told);
  expect(talk.side.bookings).toEqual([]);
});

test('money that lowers a debt goes to the balance with whoever got it, and its user reads so', async () => {
  const talk = startTalk('Accountant');
  pictures.set(
    'lowered.png',
    'Transfer successful\nTZS 5,000,000.00\nFrom\nHARBO LOGISTICS operations\n06619236980\nTo\nNURU PETROLEUM ISAKA\nDate\n19 Oct 2026',
  );
  const { message } = await talk.handsOver(['lowered.png'], 'tumepunguza deni la mafuta Isaka');
  expect(message).toMatch(/kwenye salio letu kwao[\s\S]*Kwenda supplier: Nuru Petroleum Isaka/);
});

test('what has left an account for somebody pays what the books have of him, and no till gives cash away at an agent', async () => {
  const talk = startTalk('Accountant');
  const { expenses, trucks } = talk.side.records;
  const sent = (name: unknown, sum: unknown, day: unknown) =>
    `BENKI YA PWANI\nNdugu HARBO LOGISTICS, umetuma TZS ${Number(sum).toLocaleString('en')}.00 kutoka akaunti *******6980 kwenda PesaRahisi 0754***418 ${String(name).toUpperCase()} tarehe ${String(day)} 08:36. Kumb: PW6363A71904. Salio TZS 120,912,500.00.`;
  const owed = expenses.find(
    ({ supplier_name, unpaid_amount, expense_date }) => supplier_name && Number(unpaid_amount) > 0 && expense_date,
  );
  pictures.set('supplier.png', sent(owed?.supplier_name, owed?.unpaid_amount, '2026-10-20'));
  expect((await talk.handsOver(['supplier.png'], 'slip')).message).toContain(`inalipa deni la ${owed?.expense_date}`);
  await talk.says('ghairi');
  const { driver_name: driver, registration_number: truck } = trucks.find(({ driver_name }) => driver_name) ?? {};
  pictures.set('driver.png', sent(driver, 77_000, '2026-10-20'));
  expect((await talk.handsOver(['driver.png'], 'slip')).message).toMatch(new RegExp(`${truck} · TZS 77,000 · HARBO`));
  await talk.says('ghairi');
  pictures.set('agent.jpg', 'MAWIMBI PESA\nRISITI YA WAKALA\n19/10/2026 12:01\nKUTOA PESA\nKiasi 500,000\nAda 7,000');
  const { message } = await talk.handsOver(['agent.jpg'], 'cash ya Tunduma');
  expect(message).toContain('kwenda Cash · Petty cash Tunduma · TZS 500,000');
  expect((await talk.says('kutoka operations')).message).toMatch(/uhamisho kutoka .*operations kwenda .*Tunduma/);
  expect(talk.side.bookings).toEqual([]);
});

test('of two payments on one picture, each pays what the books have as owed for its truck', async () => {
  const talk = startTalk('Accountant');
  const { expenses } = talk.side.records;
  const ofFuel = expenses.filter(({ expense_type_name: type, supplier_name: name }) => type === 'Diesel' && name);
  const owed = ofFuel.find(({ unpaid_amount, total_amount }) => unpaid_amount === total_amount);
  const paid = ofFuel.find(({ unpaid_amount }) => Number(unpaid_amount) === 0);
  const slips = [owed, paid].map(
    (cost, at) =>
      `taphela LIPA\n${cost?.supplier_name?.toUpperCase()}\nLipa Namba 602 114\n${cost?.expense_date} 0${at + 6}:48\nMALIPO YAMEKAMILIKA\nTZS ${cost?.total_amount?.toLocaleString('en')}.00\nMLIPAJI GRACE LYIMO\nKUMB ${cost?.truck_registration_number?.replaceAll(' ', '')} DIESEL\nID TH-58811-0276${at}\nMAKATO 0.00`,
  );
  pictures.set('both.jpg', slips.join('\f'));
  await talk.handsOver(['both.jpg'], 'gharama');
  expect((await talk.says('imelipwa na operations')).message).toContain(`inalipa deni la ${owed?.expense_date}`);
});

test.each([
  [
    'a driver got what the books have as his allowance',
    'Umetuma TSh 290,000 kwa JACKSON MBILINYI. Kumbukumbu Na. 1183920477. 29/12/26 10:18',
    /Ipo kwenye vitabu tayari: 2026-12-29 · T 355 DNJ · Driver allowance · TZS 290,000/,
  ],
  [
    'a supplier got just what an order owes him',
    'BENKI YA PWANI\nFrom 06619236980\nTo KIBAHA TYRE CENTRE\nAmount TZS 1,450,000\nDate 2026-12-30',
    /Ni malipo ya order SO-0099 · Kibaha Tyre Centre/,
  ],
  [
    'a seller asks for just what an order owes him',
    'GURUDUMU TYRES\nTAX INVOICE No. GT-5562\nDate 29/12/2026\nTOTAL 1,280,000.00\nPaid to date 0.00\nBalance due 1,280,000.00',
    /ni bili ya order SO-0122, bado haijalipwa/,
  ],
  [
    'a supplier got any other sum',
    'BENKI YA PWANI\nFrom 06619236980\nTo NURU PETROLEUM ISAKA\nAmount TZS 3,000,000\nDate 2026-12-30',
    /Thibitisha supplier topup[\s\S]*Nuru Petroleum Isaka/,
  ],
  [
    'a shop was paid for what no truck needs',
    'TANDIKA ELECTRONICS\nReceipt 00871\n29/12/2026 11:02\nWIFI ROUTER 145,000.00\nTOTAL 145,000.00\nCASH 150,000.00\nCHANGE 5,000.00',
    /Ni gharama ya ofisi · TZS 145,000 .*akaunti gani/,
  ],
  [
    'the company’s own voucher says whom it pays',
    'HARBO LOGISTICS\nPETTY CASH VOUCHER\nPV No. 1187\nDate: 29/12/2026 Ofisi Dar es Salaam\nPay to: Thomas Kapinga (dereva)\nPosho ya safari T 379 DMG 250,000\nTOTAL 250,000/=\nApproved D. Mrema\nReceived T. Kapinga',
    /Ipo kwenye vitabu tayari: 2026-12-29 · T 379 DMG · Driver allowance · TZS 250,000/,
  ],
  [
    'one of its vouchers says who has received it',
    'HARBO CARRIERS\nHATI YA MALIPO\nNa. 771\nTarehe 28/12/2026\nMlipwe: Mpaka Clearing Agents\nKwa ajili ya: clearance T 103 DQC\nTZS 406,000\nImeidhinishwa D. Mrema\nImepokelewa na Sichone',
    /T 103 DQC · Border clearance · TZS 406,000 .*imelipwa\. Kutoka akaunti gani/,
  ],
  [
    'the name of whoever has paid in was cut off, and one of his invoices owes just that sum',
    'KILIMO SAVINGS BANK\nHATI YA KUWEKA FEDHA\nTawi / Branch Mwanza Tarehe 28/12/2026\nJina la akaunti QIM Transport\nNamba ya akaunti 01891625371\nImewekwa na Mto Copper Tra\nJUMLA\n2,200,000\n28DEC26 11:04 CSHDEP TZS 2,200,000.00 CR SEQ 004419',
    /Tawi: Mwanza\n[\s\S]*Invoice: HL-0372 · Mto Copper Traders/,
  ],
  [
    'a screen still offers to call it off',
    'Hakiki malipo\nKutoka 06619236980\nKwenda IRINGA ROADSIDE GARAGE\nKiasi TZS 285,000\nGhairi\nThibitisha na utume',
    /bado hayajathibitika[\s\S]*Sijarekodi kitu/,
  ],
])('nobody is asked what a payment was for where %s', async (_, printed, told) => {
  jest.setSystemTime(Date.parse('2026-12-30T09:00:00Z'));
  pictures.set('told.jpg', printed);
  expect((await startTalk('Accountant').handsOver(['told.jpg'])).message).toMatch(told);
});

test.each([
  [
    'its lines come to something else',
    'KIBAHA AUTO GARAGE\nCASH SALE No. 0412\n19/10/26\nBreki pad 80,000\nGrisi 25,000\nUfundi 40,000\nJUMLA 154,000/=',
    /kiasi ni TZS 154,000 au TZS 145,000\?/,
  ],
  [
    'a customer’s bank has still to send it',
    'Waiting for approval (1 of 2)\nTZS 2,700,000.00\nFrom TWIGA TILES\nTo HARBO LOGISTICS\nBenki ya Pwani\n20/10/2026',
    /hayajathibitika.* pesa ya kuingia kwetu: (?!.*mara mbili)/,
  ],
])('what was paid is doubted where %s', async (_, printed, told) => {
  pictures.set('doubted.jpg', printed);
  expect((await startTalk('Accountant').handsOver(['doubted.jpg'])).message).toMatch(told);
});

const OF_FUEL =
  'NURU PETROLEUM ISAKA\nReceipt 44120\nDate 19/10/2026 14:02\nDIESEL\n310.00 ltr x 3,118.00 966,580.00\nTOTAL TZS 966,580.00\nPaid by card';
const OF_CARD =
  'ZIWA COMMERCIAL BANK\nNURU PETROLEUM ISAKA\n19/10/26 14:04:30\nSALE\nRRN 636411270555\nAMOUNT TZS 965,000.00\nAPPROVED';
const CONTROL_BILL =
  'Mamlaka ya Bandari\nANKARA YA MALIPO\nTarehe 17/10/2026\nNamba ya kumbukumbu ya malipo 991180372001\nKiasi cha kulipa TZS 475,000.00';
const BILL_PAID =
  'Benki ya Pwani\nGovernment bill paid\nTZS 475,000.00\n18 Oct 2026, 11:07\nFrom HARBO LOGISTICS\nControl no 991180372001\nReference BP26291GV00177';

test.each([
  ['a receipt and the slip of a card', OF_FUEL, OF_CARD, /mara moja[\s\S]*kiasi ni TZS 966,580 au TZS 965,000\?/],
  ['a bill and what was sent for it', CONTROL_BILL, BILL_PAID, /^bought\.jpg ni bili .* mara moja\.[\s\S]*TZS 475,000/],
])('%s are one payment', async (_, bought, paid, told) => {
  pictures.set('bought.jpg', bought);
  pictures.set('paid.jpg', paid);
  expect((await startTalk('Accountant').handsOver(['bought.jpg', 'paid.jpg'])).message).toMatch(told);
});

test('a top-up that nobody has ordered is the cost of a truck once that is said', async () => {
  const talk = startTalk('Accountant');
  pictures.set('sent.jpg', 'From 06619236980\nTo NURU PETROLEUM ISAKA\nAmount TZS 3,000,000\nDate 2026-10-19');
  await talk.handsOver(['sent.jpg']);
  expect((await talk.says('hapana, ni diesel ya T 671 DXT')).message).toMatch(/T 671 DXT[\s\S]*TZS 3,000,000/);
});
