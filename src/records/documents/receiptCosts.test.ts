import { HARDLY_SEEN } from '@/platform/bothReadings';
import { parseExpenseRowsFromPlainText } from '@/records/documents/cost-texts/costsInText';
import { withPartOfEach } from '@/records/documents/receipts/partsPaid';
import { classifyDocumentText } from './classifyDocument';
import { costsOfReceipts, paymentOfBill, withPaymentAsOne } from './receiptCosts';

const FUEL = `MKUKI ENERGIES
PUMP 4
Receipt No 18422
Date 19/10/2026
Vehicle T355DNJ
DIESEL (AGO) 1,050 x 3,128
TOTAL TZS 3,284,400
CASH 3,284,400`;
const TICKET = (truck: string, amount: string, number: string, time: string) =>
  `PARKING RECEIPT\n${truck}\nTSH ${amount}\n19/10/2026 ${time}\nReceipt No ${number}`;

it.each([
  ['a receipt with other figures', FUEL, [[3_284_400, 1050, 'T 355 DNJ']]],
  [
    'diesel and oil below the number of their receipt',
    'NURU PETROLEUM ISAKA\nCash sale 8831   18/10/2026\nGari: T 315 DXS\nDiesel 260 l x 3,098   805,480\nEngine oil 20 l   185,000\nTotal paid   990,480',
    [
      [805_480, 260, 'T 315 DXS'],
      [185_000, 20, 'T 315 DXS'],
    ],
  ],
  [
    'two receipts',
    `${TICKET('T 221 DVF', '40,000', '771203', '14:05')}\n${TICKET('T 575 DRU', '30,000', '771209', '14:09')}`,
    [
      [40_000, 1, 'T 221 DVF'],
      [30_000, 1, 'T 575 DRU'],
    ],
  ],
  [
    'two receipts that only their numbers tell apart, one without its "T"',
    'Rept No. 22774\nDate 17/10/2026\nAUTOMOTIVE GAS OIL\n380 @ 3,160 1 200,800.00 E\nTOTAL 1,200,800.00\fISAKA TRUCK PARK\nRisiti 7715\nTarehe 17/10/2026\nGari 748 DUG\nParking 15,000\n15,000',
    [
      [1_200_800, 380, ''],
      [15_000, 1, 'T 748 DUG'],
    ],
  ],
  [
    'two receipts side by side, one with lines that are no costs of their own',
    'KABANGA BORDER\nTRUCK PARKING\nNo 66218\n17/10/2026\nT 952 DZX\n1 night 15,000\nTZS 15,000\nPAID\fRUSUMO BORDER SERVICES\nReceipt RBS-3071\n17/10/2026\nT 952 DZX\nTransit papers 180,000\nSeal 45,000\nAgency fee 35,000\nTOTAL TZS 260,000',
    [
      [15_000, 1, 'T 952 DZX'],
      [260_000, 1, 'T 952 DZX'],
    ],
  ],
  [
    "a border agent's bill, beside whose truck stands its trailer",
    'KASUMBALESA TRANSIT DESK INVOICE\nNo: KTD-4410 Date: 17/10/2026\nTruck: T 876 DGX | T 787 EGP\nTransit declaration 120,000\nAgency fee 80,000\nBorder parking 30,000\nTOTAL TZS 230,000',
    [[230_000, 1, 'T 876 DGX']],
  ],
  [
    'a bill that tells how it came about, and what comes if it is late',
    'UPEPO NET\nBill no. 26-10-20418   Bill date 18/10/2026\nPrevious bill (18/09/2026)   236,000.00\nPayment received 02/10/2026   -236,000.00\nNew charges   236,000.00\nPay this amount by 30/10/2026   TZS 236,000.00\nReconnection 5 days after the due date 20,000.00',
    [[236_000, 1, '']],
  ],
  [
    "a cover note, whose limits stand far from their words, as a PDF's columns do",
    `MOTOR COVER NOTE & RECEIPT No. 118820\nIssued 18/10/2026\nRegistration T 575 DRU\nLimit of liability, third party property${' '.repeat(40)}TZS 50,000,000\nPremium TZS 350,000\nVAT 18% TZS 63,000\nTotal premium payable TZS 413,000`,
    [[413_000, 1, 'T 575 DRU']],
  ],
  [
    'a rent whose tax is withheld, which is no part of it that was paid',
    'MAKUTANO PROPERTIES INVOICE\n18 October 2026\nRent of truck yard 3,500,000\nVAT 18% 630,000\nGross 4,130,000\nLess withholding tax 10%\nto the revenue authority -350,000\nNET PAYABLE TO US 3,780,000',
    [[3_780_000, 1, '']],
  ],
  [
    'a garage whose items a photo has misread, where what was paid and what is left prove the total',
    'IRINGA ROADSIDE GARAGE\nJOB CARD / ANKARA No. 1862\nGari T 103 DNG 18-10-2026\nwheel bearing 710,000\noil seal 25,000\ngrisi 10,000\nufundi 40,000\nJUMLA 185,000\nKALIPA 100,000\nBAKI 85,000',
    [[185_000, 1, 'T 103 DNG', '2026-10-18', undefined]],
  ],
  [
    'litres with a discount, which was no misread digit',
    'MKUKI ENERGIES\nFLEET DELIVERY NOTE & RECEIPT\nT 726 DLK\n17/10/2026\nAGO (diesel)\nLitres 300.00\nPump price / L 3,090.00\nGross 927,000.00\nFleet discount 50 / L -15,000.00\nNET CHARGED TZS 912,000.00',
    [[912_000, 300, 'T 726 DLK']],
  ],
  [
    'what was sent, below money that had come in',
    'DLR4T0X9MA Imethibitishwa. Umepokea Tsh300,000.00 kutoka 255715000118 tarehe 17/10/26. Salio lako ni Tsh1,265,900.00.\fDLS8K2PQ41 Imethibitishwa. Tsh250,000.00 imetumwa kwa JACKSON SHIRIMA tarehe 18/10/26. Ada Tsh3,600.00.',
    [[250_000, 1, '']],
  ],
  [
    'a list of costs',
    'Date 19/10/2026\nT 249 DGQ parking 15,000\nT 103 DQC toll 20,000',
    [
      [15_000, 1, 'T 249 DGQ'],
      [20_000, 1, 'T 103 DQC'],
    ],
  ],
  [
    'a list of costs in round dollars',
    'Date 19/10/2026\nT 249 DGQ toll USD 200\nT 103 DQC toll USD 150',
    [
      [200, 1, 'T 249 DGQ'],
      [150, 1, 'T 103 DQC'],
    ],
  ],
  [
    'a list of costs with balances below its total',
    'Monthly subscription, official receipt MW/26/12/0882\nT 816 DQV 27/12/2026 85,000\nT 229 DFC 27/12/2026 100,000\nTotal paid 185,000\nDeposit before: 22,620,000 Deposit after: 22,435,000',
    [
      [85_000, 1, 'T 816 DQV'],
      [100_000, 1, 'T 229 DFC'],
    ],
  ],
  [
    'a bill whose lines say less than its total',
    'TAX INVOICE No. IRG 1187\nP.O. Box 904 19/10/2026\nT 379 DMG\nFuel filter 95,000\nLabour 305,000\nVAT 18% 72,000\nTOTAL TZS 472,000',
    [[472_000, 1, 'T 379 DMG']],
  ],
  [
    'a bill of which a part was paid before',
    'BILL 0771\n18/10/2026\nT 876 DPT\nEscort 2 days x 150,000 300,000\nAdvance paid 16/10 100,000\nBalance due 200,000',
    [[300_000, 2, 'T 876 DPT']],
  ],
  [
    'a bill with a discount',
    'GURUDUMU TYRES\nInvoice GT-3318 28/12/2026 Truck T 133 DPA\nRetread 11R22.5 3 240,000 720,000\nTube 35,000 105,000\nW IN ) Discount -25,000\nTO PAY 800,000',
    [[800_000, 1, 'T 133 DPA']],
  ],
  [
    'a bill whose total was not read: no line of it is the whole',
    'GURUDUMU TYRES\nInvoice GT-3318 28/12/2026 Truck T 133 DPA\nRetread 11R22.5 3 240,000 720,000\nTube 35,000 105,000',
    [[0, 1, 'T 133 DPA']],
  ],
  [
    'a job card of which an advance was paid',
    'JOB CARD No 5521\nDate 18/10/2026\nT 876 DPT\nGearbox repair 310,000\nTOTAL TZS 310,000\nAdvance paid 100,000\nBalance due 210,000',
    [[310_000, 1, 'T 876 DPT']],
  ],
  [
    'a job card of which a part was paid after its discount',
    'JOB CARD / INVOICE No. 7741\n28/12/2026\nGari: T 632 DFU\nInjector 4 145,000 580,000\nPump 1 200,000 200,000\nJumla 780,000\nPunguzo -30,000\nNet 750,000\nAmelipa cash 300,000\nBaki 450,000',
    [[750_000, 1, 'T 632 DFU']],
  ],
  [
    'a total that can hardly be read, below lines that come to nearly as much',
    `NO 66218\n28/12/2026\nT 490 DBT\nHose\n4 @ 35,000 140,000\nGrease 2 @ 100,000 200,000\nTOTAL TZS 340,008${HARDLY_SEEN}\nASANTE`,
    [[340_000, 1, 'T 490 DBT']],
  ],
  [
    'a debit note in shillings with dollars and a deposit beside it',
    'DEBIT NOTE MCA/2217\n29 Dec 2026\nTruck: T103 DQC\nDeclared value: USD 18,400\nService Qty Rate TZS\nAgency fee 1 250,000 250,000\nTotal due 250,000\nYour deposit with us before this note: TZS 9,280,000\nDuties and charges are not included: USD 2,944.',
    [[250_000, 1, 'T 103 DQC']],
  ],
  [
    'litres that were taken off a deposit',
    'FLEET ACCOUNT DELIVERY NOTE\nDate 28/12/2026\nTruck T 938 DBQ\nDIESEL (AGO)\nLitres 400.00\nPrice / L 3,090\nvalue TZS 1,236,000\nFunds 17,600,000\nThis delivery -1,236,000\nCurrent funds 16,364,000',
    [[1_236_000, 400, 'T 938 DBQ']],
  ],
  [
    "a wallet's screen whose tick was read as a sign",
    'Airtel Money\n@\nTsh 185,000\nMalipo yamefanikiwa\nLipa kwa IRINGA ROADSIDE GARAGE\nTarehe 28 Des 2026 17:39\nAda Tsh 0\nSalio Tsh 74,150',
    [[185_000, 1, '']],
  ],
  [
    "a wallet's screen that lists the taxes within its amount",
    'HaloPesa\nTSh 100,000\nLUKU imenunuliwa\nUnits 280.9 kWh\nVAT 184 14,516.13\nEWURA 1% TSh 806.45\nREA 3% = TSh 2,419.35\nTarehe 28/12/2026 20:16\nSalio TSh 41,300',
    [[100_000, 1, '']],
  ],
  [
    "a wallet's screen with its amount above all labels",
    'Malipo yamefanikiwa\nTZS 450,000\fUmelipa kwa KIBAHA TYRE\nLipa Namba 5521907\nTarehe 18/10/2026\nMakato TZS 1,500\nJumla TZS 451,500\nSalio TZS 88,240',
    [[450_000, 1, '']],
  ],
  [
    'a bill from which old tyres were taken off',
    'Invoice 5520\n18.10.2026\nT 952 DZX\nTairi mpya 2 610,000 1,220,000\nTairi za zamani 2 -60,000 -120,000\nJumla 1,100,000',
    [[1_100_000, 1, 'T 952 DZX']],
  ],
  [
    'litres with a discount on each of them',
    'MKUKI ENERGIES\nRECEIPT NO: 90481\nT160DXJ\n18/10/2026\nDIESEL\n350.00 x 3,110.00 1,088,500.00 E\nDISCOUNT 50/L -17,500.00\nTOTAL INCL OF TAX: 1,071,000.00',
    [[1_071_000, 350, 'T 160 DXJ']],
  ],
  [
    'so many at the price of a litre, where nothing says what they were',
    'POINT LTD\nSlip 221\n18/10/2026\nT 103 DNG\n3,120 x 250\n780,000',
    [[780_000, 250, 'T 103 DNG']],
  ],
  [
    'litres that only the message of a payment names',
    'Malipo yamekamilika\nUmelipa NURU PETROLEUM\nKiasi TSh 1,092,000\nTarehe 18 Okt 2026\nUjumbe T103DQC 350L @3120',
    [[1_092_000, 350, 'T 103 DQC']],
  ],
  [
    'things with a size of their own, on the bill that was paid in cash',
    'TRUCK SPARES CASH INVOICE\nNo. 7720\n18/10/2026\nItem Vehicle Qty Price Total\nBrake pads, set T 381 DZB 2 145,000 290,000\nBattery 200 Ah T 742 DZG 1 385,000 385,000\nTOTAL TZS 675,000\nPAID CASH',
    [
      [290_000, 2, 'T 381 DZB'],
      [385_000, 1, 'T 742 DZG'],
    ],
  ],
  [
    'a parking ticket beside a receipt',
    `${FUEL}\f${'USHURU WA MAEGESHO\n19/10/2026\nT 221 DVF\nTZS 15,000'}`,
    [
      [3_284_400, 1050, 'T 355 DNJ'],
      [15_000, 1, 'T 221 DVF'],
    ],
  ],
  [
    'litres behind the number of a nozzle',
    'MKUKI ENERGIES\nTIN 104-771-902\nVEHICLE T671DXT\nDATE 20/10/2026\nPUMP 04 NOZZLE 2\nDIESEL\n300.00 LT X 2,995.00 898,500.00 C\nTOTAL 898,500.00',
    [[898_500, 300, 'T 671 DXT']],
  ],
  [
    'litres behind a pump and its nozzle',
    'NURU PETROLEUM\nTIN 121-550-908\nDATE 19/10/2026\nPUMP / NOZZLE 04 / 2\nVEHICLE T103DQC\nDIESEL (AGO)\n620.00 L x 3,095 1,918,900.00\nTOTAL INCL OF TAX 1,918,900.00',
    [[1_918_900, 620, 'T 103 DQC']],
  ],
  [
    'litres that were paid in kwacha',
    'TAX INVOICE\nDATE 18-10-2026 06:12\nVEH T 744 DBK\nDIESEL LSG\n220.00 L @ K28.40\nTOTAL K6,248.00\nCASH K6,300.00\nCHANGE K52.00',
    [[6248, 220, 'T 744 DBK']],
  ],
  [
    'litres that were misread, beside their price with its cents',
    'TAX INVOICE\nDATE 27/12/2026\nVEH T 744 DBK\nDIESEL\n200.80 L @ K29.85\nTOTAL K5,970.00',
    [[5970, 200, 'T 744 DBK']],
  ],
  [
    'a total that is less than one of its lines, for the beginning of a plate',
    'CASH SALE\nTarehe: 24/12/2026\ngari T 876\nKubadili taa 50,000\nWaya 12,000\nKuchomea 23,000\nJUMLA 25,000/=',
    [[85_000, 1, 'T 876']],
  ],
  [
    'a fee of the state, paid at an agent',
    'JAMHURI YA MUUNGANO\nWA TANZANIA\nKITUO CHA MIZANI\nDATE 27/12/2026 21:19\nT726DLK\nOVERLOADING FEE: TZS 145,000.00\nCHANNEL MNO / WAKALA',
    [[145_000, 1, 'T 726 DLK']],
  ],
  [
    'each message of a wallet, with the moment above it',
    'HaloPesa\n19/10/2026 19:20\nUmelipa TSH 85,000 LUKU. Salio jipya TSH 526,900. Kumbukumbu 8843300916.\n20/10/2026 10:18\nUmetuma TSH 400,000 kwa ULINZI ESCORT. Salio jipya TSH 123,400. Kumbukumbu 8844019258.',
    [
      [85_000, 1, '', '2026-10-19'],
      [400_000, 1, '', '2026-10-20'],
    ],
  ],
  [
    'pieces whose number stands on another line',
    'Tax invoice KTC 10488\nT742DZG 17-Oct-2026\nKilima 315/80 drive 720,000 1,440,000\nFitting 2 free\nTOTAL 1,440,000',
    [[1_440_000, 2, 'T 742 DZG']],
  ],
  [
    'two things of which one costs half',
    'CASH SALE No. 0817\nT 491 DFG 19/10/26\n2 Hose 30,000\nClamp 20,000\nGlue 10,000\nTOTAL 60,000',
    [[60_000, 1, 'T 491 DFG']],
  ],
  [
    'a receipt without its total: its lines tell what to ask for',
    'CASH RECEIPT\nDate 19/10/2026\nBrake fluid 56,000\nGrease 67,500',
    [[123_500, 1, '', '2026-10-19', [123_500]]],
  ],
  [
    'a fine under a control number',
    'STAKABADHI YA MALIPO\nNamba ya malipo 993 410 228 651\nGari T 103 DNG\nTZS 30,000.00\n19/10/2026',
    [[30_000, 1, 'T 103 DNG']],
  ],
  [
    'a bill with its VAT below the number of what was sold',
    'TAX INVOICE KTC/26/3318\nDate: 28/12/2026\nT 476 DMU\nTyre 2 550,000.00 1,100,000.00\nSerial 4226-81190, 4226-81204\nSub total 1,100,000.00\nVAT 18% 198,000.00\nTOTAL 1,298,000.00',
    [[1_298_000, 2, 'T 476 DMU']],
  ],
  [
    'a weighbridge that was paid in cash',
    'WEIGHBRIDGE\nRECEIPT 221\n19/10/2026\nT 742 DZG\nWeighing 20,000\nPermit 25,000\nTOTAL 45,000\nCASH 50,000\nCHANGE 5,000',
    [
      [20_000, 1, 'T 742 DZG'],
      [25_000, 1, 'T 742 DZG'],
    ],
  ],
  [
    'half a litre, on a slip that was torn off above its amount',
    'NURU PETROLEUM\nSLIP 331908\n19/10/2026\nT 742 DZG\nDIESEL\nVOLUME\n412.50 L\nPRICE\n3,208 TZS/L\nAMOU',
    [[1_323_300, 413, 'T 742 DZG']],
  ],
  [
    'a weighbridge that prints its bill below the axles',
    'WEIGHBRIDGE AGENTS\n19/10/2026\nT 742 DZG\nAXLE KG LIMIT\nSTEER 7,240 8,000\nGVM 48,800 50,000\nFEE TSH 29,661\nVAT 18% TSH 5,339\nPAID CASH TSH 35,000',
    [[35_000, 1, 'T 742 DZG']],
  ],
  [
    'litres whose price stands beside "total", on a day whose year is smudged',
    'Slip 70555\n19/10/202¢\nT 952 DZX\nDIESEL\n260.00\nJUMLA 3,081\n801,060',
    [[801_060, 260, 'T 952 DZX']],
  ],
  [
    "a wallet's payout with its fee on the lower half",
    'Payout receipt\n19/10/2026 13:20\nAmount paid out\nTZS 450,000\fFrom wallet HARBO\nBank account, Ziwa Bank\nReference 071588294406\nFee TZS 1,500',
    [[450_000, 1, '']],
  ],
  [
    'a receipt whose total was misread',
    'MKUKI ENERGIES\nRCPT 20388 18/10/2026\nT 619 DKW\nDIESEL 400L @3128 1,251,260.00\nTOTAL EXCL TAX 1,251,200.00\nTOTAL INCL TAX 1,251,260.00',
    [[1_251_200, 400, 'T 619 DKW']],
  ],
  [
    'litres without their price',
    'CREDIT SALE VOUCHER No 10883\n19/10/2026\nGari T 103 DQC\nAina: Diesel Lita: 500\nJumla Tsh: 1,595,000/=',
    [[1_595_000, 500, 'T 103 DQC']],
  ],
  [
    'a number that divides the total by chance',
    'STATION 2000\n19/10/2026\nT 103 DQC\nMafuta\nJumla Tsh: 3,000,000/=',
    [[3_000_000, 1, 'T 103 DQC']],
  ],
  [
    'a table of several trucks',
    'RECEIPT No. 1881 18/10/2026\n| T103 DQC | Clearance 350,000 |\nT 816 DQV | Clearance 350,000\nTotal received 700,000',
    [
      [350_000, 1, 'T 103 DQC'],
      [350_000, 1, 'T 816 DQV'],
    ],
  ],
  [
    'a receipt that lies there with its copy',
    `${TICKET('T 221 DVF', '40,000', '771203', '14:05')}\f${TICKET('T 221 DVF', '40,000', '771203', '14:05')}`,
    [[40_000, 1, 'T 221 DVF']],
  ],
  [
    'a copy that has lost a digit of the amount',
    ['40,000', '240,000'].map((sum) => `${TICKET('T 221 DVF', sum, '771203', '14:05')}\nCUSTOMER COPY`).join('\f'),
    [[240_000, 1, 'T 221 DVF']],
  ],
  [
    'a plate and a count that were misread',
    'MKUKI ENERGIES\n19/10/2026\nVEMICLE: T6710XT\nDIESEL\n156 x 3,160.00 474,000.00\nTOTAL 474,000.00',
    [[474_000, 150, 'T 671 DXT']],
  ],
  [
    'a truck beside its trailer',
    'INVOICE No. 2204\n19/10/2026\n<x | Trailer T919 DBP / T 426 E22\nClearance\nTOTAL 625,400',
    [[625_400, 1, 'T 919 DBP']],
  ],
  [
    'two tickets of which one can hardly be read',
    'ROAD FEE TICKET KB-118206\n19/10/2026 08:14\nT 379 DMG\nROAD FEE 55,000/=\nPAID BY DEPOSIT A/C\fROAD FEE\nDATE KB-117954\n17/10/2026 15:52\nROAD FEp\nGROSS 24,770 ke\nPAID By 40,000/:',
    [
      [55_000, 1, 'T 379 DMG'],
      [40_000, 1, ''],
    ],
  ],
  [
    'two tickets of other booths, one with the trailer',
    'TRUCK PARK\nT 103 DQC\n19/10/26 08:10\nADA TSH 20,000\fROAD FEE\nNo. 551903\n19/10/2026 08:47\nT 103 DQC\nT 219 EBL\nTZS 30,000.00',
    [
      [20_000, 1, 'T 103 DQC'],
      [30_000, 1, 'T 103 DQC'],
    ],
  ],
  [
    'a bill whose tax was misread',
    'PORT GATE 5\nDate 20/10/2026\nTruck T506 DAK\nGate entry 20,000\nWeighing 15,000\nStorage, 1 day 50,000\nTotal excl. VAT 85,000\nVAT 18% 15 300\nTOTAL TZS 100,300',
    [[100_300, 1, 'T 506 DAK']],
  ],
  [
    "a wallet's screen without what came in",
    'M-Pesa Miamala\n20 Oktoba 2026 - Salio TSh 118,260\nZAINABU FUNGO -30,000.00\nLeo 11:48 - Umetuma\nTH LUHENDE\nLeo 09:33 - Umetuma\nREHEMA KISANGA +200,000.00\nLeo 08:02 - Umepokea\nOMARY KESSY -20,000.00\nJana 18:51 - Umetuma',
    [
      [30_000, 1, '', '2026-10-20'],
      [0, 1, '', '2026-10-20', []],
      [20_000, 1, '', '2026-10-19'],
    ],
  ],
  [
    'one order that has paid several',
    'Batch BD-261020-03 Completed 2/2\nCreated 20 Oct 2026 08:22\n1 LEONARD MAKAME 0768 330 127 T509DUC posho 190,000 1,500 Success\n2 RASHID LEMA 0788 041 239 T550DMW posho 200,000 : 1,500 Success\nTotal sent 390,000\nFees 3,000\nTotal deducted 393,000',
    [
      [190_000, 1, 'T 509 DUC', '2026-10-20'],
      [200_000, 1, 'T 550 DMW', '2026-10-20'],
    ],
  ],
  [
    'payouts of which one has failed',
    'Batch 20/10/2026\n3 requested TZS 600,000 - 2 paid TZS 420,000\nOMARY KESSY TZS 200,000\nT 742 DZG PAID\nFATUMA NGOWI TZS 180,000\nT 938 DBQ FAILED - number not registered\nKASSIM NYERENDA TZS 220,000\nT 160 DXJ PAID',
    [
      [200_000, 1, 'T 742 DZG', '2026-10-20'],
      [180_000, 1, 'T 938 DBQ', '2026-10-20'],
      [220_000, 1, 'T 160 DXJ', '2026-10-20'],
    ],
  ],
  ['an offer with several lines', 'QUOTATION\nT 928 DVC cover 4,200,000\nT 928 DVC COMESA 150,000', []],
  [
    'litres that a pump counts with three decimals',
    'MKUKI ENERGIES\nRECEIPT NO 88213\nT160DXJ\n18/10/2026\nDIESEL (AGO)\n400.000 x 3,070.00 1,228,000.00 E\nTOTAL INCL OF TAX 1,228,000.00',
    [[1_228_000, 400, 'T 160 DXJ']],
  ],
  ['what was only ordered', 'LOCAL PURCHASE ORDER\nNo. 5520\nDate 20/10/2026\nDiesel 600 litres', []],
])('reads the costs of %s', (_, text, costs) => {
  const rows = costsOfReceipts(text, parseExpenseRowsFromPlainText(text));
  const facts = rows.map(({ total, qty, truckHint, expenseDate, amounts }) => {
    return [total, qty, truckHint, expenseDate, amounts];
  });
  expect(facts.map((each, at) => each.slice(0, costs[at]?.length))).toEqual(costs);
});

it.each([
  ['RECEIPT NO: 48213', 'Diesel · Receipt 48213'],
  ['TICKET NO MK/26/0%9', 'Diesel'],
  ['RECU / RECEIPT N° 07714', 'Diesel · Receipt 07714'],
])('finds the paper again by its number, where all of it was read: %s', (number, description) => {
  const [cost] = costsOfReceipts(`PUMA\n${number}\n19/10/2026\nDiesel\nTOTAL TZS 300,000`, []);
  expect(cost).toMatchObject({ description });
});

it.each([
  ['INVOICE No. KTD-5590\nT 816 DQV 18-Oct-2026\nTransit clearance 1 620.00 620.00\nTOTAL USD 620.00', 620, 'USD'],
  [
    'TAX INVOICE KTD-5604\n19/10/2026\nClearance 1,480.00\nScanner 120.00\nAMOUNT DUE 1,600.00\nAll charges are in United States dollars.\nTZS a/c 01444820011, USD a/c 01444820029',
    1600,
    'USD',
  ],
  // As a photo shows "USD"
  ['RECEIPT 1163\n19/10/2026\nEscort T 202 DMW\nTotal usb 350\ncash 400\nChange 50', 350, 'USD'],
])('never makes shillings of a bill in dollars: %j', (text, total, currency) => {
  expect(costsOfReceipts(text, parseExpenseRowsFromPlainText(text))).toMatchObject([{ total, currency }]);
});

it.each([
  // The total and the small print below it
  [
    'CASH SALE No. 0881\n20/10/26\nKuziba pancha 1 45,000 45,000\fJUMLA TZS 45,000\fMali haitarudishwa',
    'Kuziba pancha · Receipt 0881',
  ],
  // The pump that has printed it, and its taxes
  [
    'MKUKI ENERGIES\nTIN 119-204-733\nPUMP FISCAL UIN 02TZ300714-P05\nRCPT NO 88120\n20/10/2026\nDIESEL\n420.00 L x 3,115.00 1,308,300.00 E\nTOTAL EXCL OF TAX 1,308,300.00\nTOTAL INCL OF TAX 1,308,300.00',
    'DIESEL · Receipt 88120',
  ],
  // Each of several things, also where its price stands below it
  [
    'FUNDI TRUCK SPARES\nRECEIPT NO 2261\n20/10/2026\nBRAKE LINING SET\n2 x 145,000.00 290,000.00 A\nSLACK ADJUSTER RH\n1 x 85,000.00 85,000.00 A\nTOTAL 375,000.00',
    'BRAKE LINING SET, SLACK ADJUSTER RH · Receipt 2261',
  ],
  // What a licence is made up of
  [
    'LATRA ROAD LICENCE - RENEWAL RECEIPT\nReceipt no. 10925 19/10/2026\nLicence fee 350,000\nAgency service 50,000\nTOTAL TZS 400,000',
    'LATRA ROAD LICENCE · Receipt 10925',
  ],
  [
    'MAMLAKA YA USAFIRI\nLATRA\nSTAKABADHI YA MALIPO\nStakabadhi LT26-440\n16/10/2026\nLeseni, mwaka 1 350,000.00\nFomu na stika 25,000.00\nJUMLA TZS 375,000.00',
    'LATRA · Receipt LT26-440',
  ],
  [
    'KILIMO WAKALA\nMALIPO YA SERIKALI\n16/10/2026\nHuduma: leseni ya gari la mizigo\nKimelipwa TZS 135,000\nRisiti KW3621',
    'leseni ya gari · Receipt KW3621',
  ],
  // A fee of any kind, below what it was for
  ['JIJI LA MBEYA\nMAEGESHO YA MALORI\nNa 70418\n18/10/2026\nUshuru TZS 10,000', 'MAEGESHO YA MALORI · Receipt 70418'],
  ['MAEGESHO YA MALORI\nUlinzi saa 24\n18/10/2026\nADA TSh 10,000\nIMELIPWA', 'MAEGESHO YA MALORI'],
  ['PARKING POIDS LOURDS\n18/10/2026\nMontant USD 20\nLe parking décline toute responsabilité', 'PARKING POIDS LOURDS'],
  // A station's pump is no part of a truck.
  [
    'RISITI NA. 117208\n18/10/2026\nPampu / Nozzle 04 / 2\nAGO (DIESEL)\nLita 600.00\nBei/Lita 3,115.00\nJUMLA TZS 1,869,000',
    'AGO (DIESEL) · Receipt 117208',
  ],
  // What a truck weighs
  [
    'TICKET WB-206614\n18/10/2026\nUZITO (KG)\nEKSELI 1 6,740\nEKSELI 2 8,920\nKUPIMA TZS 20,000\nKIBALI CHA NJIA TZS 25,000\nJUMLA TZS 45,000',
    'KUPIMA, KIBALI CHA NJIA · Receipt WB-206614',
  ],
])('notes what was bought, and nothing else that stands there: %j', (text, description) => {
  const [cost] = costsOfReceipts(text, parseExpenseRowsFromPlainText(text));
  expect(cost).toMatchObject({ description });
});

it('of two tickets that lie together, the one without "PAID" is no debt, but a bill is', () => {
  const ticket = 'WEIGHBRIDGE\nTicket UY-5521\n18/10/2026\nT 491 DFG\nFee TZS 30,000\nPAID';
  const paidBeside = (other: string) => costsOfReceipts(`${ticket}\f${other}`, []).map(({ isPaid }) => isPaid);
  expect(paidBeside('MAEGESHO YA MALORI\nNa MB 70418\n18/10/2026\nT 491 DFG\nUshuru TZS 10,000')).toEqual([true, true]);
  expect(paidBeside('TAX INVOICE 771\n18/10/2026\nT 491 DFG\nHose 45,000\nTOTAL 45,000')).toEqual([true, undefined]);
});

it('what was paid of a bill has paid one line after the other', () => {
  const text =
    'INVOICE 2207\nT 632 DFU 18/10/2026\nTyre 180,000\nParking 65,000\nDiesel 140,000\nTOTAL 385,000\nPaid 200,000\nBalance due 185,000';
  const costs = costsOfReceipts(text, parseExpenseRowsFromPlainText(text));
  expect(costs.map(({ partPaid }) => partPaid)).toEqual([180_000, 20_000, 0]);

  // Where lines are read one by one, neither the payment nor the rest is a cost.
  const receipt = 'RISITI No. 91\n18/10/2026\nEscort 1,900,000\nImelipwa leo 700,000\nDeni 1,200,000';
  const [escort, ...others] = withPartOfEach(parseExpenseRowsFromPlainText(receipt), receipt);
  expect([escort?.total, escort?.partPaid, others]).toEqual([1_900_000, 700_000, []]);

  // Nor is what stands below them, and the lines are of the payment's day where the bill has none.
  const repair =
    'Time in 17/10/2026 17:10\nTime out 18/10/2026 12:35\nWork and parts Qty Rate Total\nInjector nozzle 6 95,000 570,000\nCalibration of fuel pump 1 450,000 450,000\nDiesel filter 2 32,000 64,000\nLabour 6h 30,000 180,000\nVAT 18% 227,520\nInvoice total TZS 1,491,520\nPAYMENT RECEIVED 18/10/2026 cash receipt R-3097 TZS 900,000\nBalance to be paid by 15/01/2027: TZS 591,520\nWarranty on nozzles 3 months.';
  const repairs = costsOfReceipts(repair, parseExpenseRowsFromPlainText(repair));
  expect(repairs.map(({ partPaid, expenseDate }) => [partPaid, expenseDate])).toEqual([
    [672_600, '2026-10-18'],
    [227_400, '2026-10-18'],
    [0, '2026-10-18'],
    [0, '2026-10-18'],
  ]);
});

it('what was paid and what is left come to a price, but not to what an account has had', () => {
  const partOf = (total: string, paid: string) =>
    costsOfReceipts(`RECEIPT 3307\n18/10/2026\n${total} 1,100,000\n${paid} 650,000\nBalance 450,000`, [])[0];
  expect(partOf('Total fees', 'Amount paid (bank transfer)')).toMatchObject({ total: 1_100_000, partPaid: 650_000 });
  expect(partOf('Balance b/f 1,100,000\nTotal', 'This cheque')).not.toHaveProperty('partPaid');
});

it.each([
  // Half of it
  [150_000, 'Advance paid 16/10 150,000\nBalance due 28/11/2026 150,000'],
  [100_000, 'Advance paid 16/10 100,000\nBalance due 200,000'],
])('knows on which day a part of a bill was paid: %d', (part, paid) => {
  const text = `BILL 0771\n18/10/2026\nT 876 DPT\nEscort 300,000\n${paid}`;
  const [cost] = costsOfReceipts(text, parseExpenseRowsFromPlainText(text));
  expect(cost?.datedPart).toEqual({ part, day: '2026-10-16' });
});

it('what a wallet took is no cost of its own, also where its message is read line by line', () => {
  const text = 'Malipo yamefanikiwa\nUmelipa TZS 600,000\nAda TZS 5,000\nTozo TZS 1,200\nJumla TZS 606,200';
  const costs = withPaymentAsOne(parseExpenseRowsFromPlainText(text), text);
  expect(costs.map(({ total }) => total)).toEqual([600_000]);
});

it.each([
  ['Agreed price 850,000/=\nPaid now 500,000/=\nBalance 350,000/=', 850_000, 500_000],
  ['Bei 400,000\nAmelipwa 150,000\nBaki 250,000', 400_000, 150_000],
  ['Clutch cable 365,000\nUfundi 120,000\nJUMLA 485,000\nAmelipa (advance) 200,000\nBAKI 285,000', 485_000, 200_000],
  ['Escort charges 600,000\nPart payment 200,000\nRemaining 400,000', 600_000, 200_000],
  ['Bei ya kazi 650,000/=\nAmetoa kwanza 300,000/=\nImebaki 350,000/=', 650_000, 300_000],
  ['Bei: 400,000\nMteja kaacha 150,000. Salio 250,000', 400_000, 150_000],
  // What is taken off money that was there is no part of a price.
  ['Salio la awali 9,000,000\nMafuta ya leo 1,200,000\nSalio jipya 7,800,000', 1_200_000, undefined],
  ['Nauli 1,900,000\nImelipwa leo 700,000\nDeni 1,200,000', 1_900_000, 700_000],
  // However often it was paid for
  ['Escort 350,000\nAdvance received 17/10: 100,000\nPaid today: 250,000\nBalance: NIL', 350_000, undefined],
  ['Gearbox 900,000\n1st payment 300,000\n2nd payment 250,000\n3rd payment 350,000\nBalance 0', 900_000, undefined],
  [
    'Overhaul 2,400,000\nLess advance 1,000,000\nLess second payment 900,000\nBalance due 500,000',
    2_400_000,
    1_900_000,
  ],
  ['Total 275,000\nAdvance paid 100,000\nBalance due 175,000\nBalance to be paid later', 275_000, 100_000],
  // What was changed was bought, and no money given back.
  ['Welding 120,000\nChange air valve 65,000\nTotal 185,000', 185_000, undefined],
  ['Oil change 65,000\nBrake pads 120,000\nTotal 185,000', 185_000, undefined],
  ['Change\nair valve 65,000\nWelding 120,000\nTotal 185,000', 185_000, undefined],
  ['Belt 65,000\nTotal 65,000\nCash 100,000\nChange TZS 35,000', 65_000, undefined],
])('costs what its figures prove together: %j', (lines, total, partPaid) => {
  const [cost] = costsOfReceipts(`RECEIPT No. 746\n18/10/2026\nT 632 DFU\n${lines}`, []);
  expect([cost?.total, cost?.partPaid]).toEqual([total, partPaid]);
});

it("counts the litres of a station's list, and takes none of them for money or for the number of a receipt", () => {
  const text =
    'FUEL SHEET\n18/10/2026\nPrice per litre: 3,090\nTruck Driver Litres TZS\nT 977 DCF R. Sabuni 300 927,000\nT 742 DZG O. Kessy 80 247,200\nT 617 DAR S. Kapinga 280.00 865,200\nTOTAL 660 2,039,400';
  const costs = costsOfReceipts(text, parseExpenseRowsFromPlainText(text));
  expect(costs.map(({ qty, unitPrice, documentNumber }) => [qty, unitPrice, documentNumber])).toEqual([
    [300, 3090, undefined],
    [80, 3090, undefined],
    [280, 3090, undefined],
  ]);
  const litresLast = text.replace(/Litres TZS/, 'TZS Litres').replace(/(\d\S*) (\S+,\d{3})$/gm, '$2 $1');
  expect(costsOfReceipts(litresLast, parseExpenseRowsFromPlainText(litresLast))).toMatchObject(
    costs.map(({ qty, total, truckHint }) => ({ qty, total, truckHint })),
  );
  // Its trucks are those of its lines.
  expect(classifyDocumentText(text)).toMatchObject({ amount: '2039400' });
  expect(classifyDocumentText(text)).not.toHaveProperty('trailerPlate', expect.anything());
});

it('takes no message that only tells a balance for a payment', () => {
  const text =
    'Jumapili, 18 Oktoba\nSalio lako ni Tsh 712,400.00. Piga *155#\n09:12\nJumatatu, 19 Oktoba\nDLS7K20XQ4 Imethibitishwa. Umetuma Tsh 250,000.00 kwa RASHID ALLY tarehe 19/10/2026. Ada Tsh 4,500.00. Salio lako jipya ni Tsh 457,900.00.';
  expect(costsOfReceipts(text, [])).toMatchObject([{ total: 250_000, expenseDate: '2026-10-19' }]);
});

it('gives its line the day that the rest of a receipt proves', () => {
  const text = 'VEH REG: T 619 DKW\nZ NUMBER: 570/20261019\nDATE: 9/10/2026\nROAD TOLL 96,000.00\nTOTAL 96,000.00';
  const rows = parseExpenseRowsFromPlainText(text);
  expect(rows).toMatchObject([{ expenseDate: '2026-10-09' }]);
  expect(costsOfReceipts(text, rows)).toMatchObject([{ expenseDate: '2026-10-19', truckHint: 'T 619 DKW' }]);
});

it.each([
  [
    'Tyre 1,380,000\nThis invoice 1,380,000\nBalance brought forward (invoice 2691) 450,000\nTOTAL DUE 1,830,000',
    1_380_000,
  ],
  ['Tracking October 35,000\nSeptember (unpaid) 450,000\nTOTAL TO PAY 485,000', 35_000],
  ['Deni la nyuma 450,000\nTairi 1,380,000\nKufunga 20,000\nJUMLA 1,850,000', 1_400_000],
  ['Tyre 1,380,000\nThis invoice\nBalance b/f\nTOTAL DUE\n1,380,000\n450,000\n1,830,000', 1_380_000],
])('a bill costs nothing of what was owed before: %j', (lines, total) => {
  const costs = costsOfReceipts(`INVOICE No. 2754\nDate 20/10/2026\nT 671 DXT\n${lines}`, []);
  expect(costs).toMatchObject([{ total, oldBalance: 450_000, documentNumber: '2754' }]);
});

it('tells a total that is more than its items', () => {
  const [cost] = costsOfReceipts('CASH SALE\n18/10/26\nbulb 4 50,000\nfuse 35,000\nTotal 95,000/=', []);
  expect(cost).toMatchObject({ total: 95_000, totalBelow: { stated: 95_000, read: 85_000 } });
});

it('multiplies litres without a price by none, and asks where a total is a tenth of what they cost', () => {
  const costOf = (diesel: string) =>
    costsOfReceipts(`NURU PETROLEUM\nSlip 8831\n18/10/26\nT 748 DUG\n${diesel}`, [])[0];
  expect(costOf('DIESEL 350.00')).toMatchObject({ qty: 350, total: 0, doubt: 'amount' });
  expect(costOf('260.00 L x 3,080\nTOTAL 80,080')).toMatchObject({ doubt: 'amount', amounts: [800_800, 80_080] });
});

it('asks what litres have cost that were corrected without their amount, but not where a photo has misread them', () => {
  const costOf = (litres: number) =>
    costsOfReceipts(`FUEL VOUCHER\nGari T 315 DXS\nLita\n${litres}\nBei kwa lita\n2,880\nKiasi TZS\n1,728,000`, [])[0];
  expect(costOf(560)).toMatchObject({ doubt: 'amount', amounts: [1_728_000, 1_612_800] });
  expect(costOf(690)).toMatchObject({ total: 1_728_000 });
});

it('asks which amount was paid where a total was added up wrongly, and not where a photo has lost a line', () => {
  const costOf = (total: string) =>
    costsOfReceipts(`CASH SALE\n18/10/26\nbracket 95,000\nhose 63,000\nJUMLA ${total}`, [])[0];
  expect(costOf('185,000')).toMatchObject({ doubt: 'amount', amounts: [158_000, 185_000] });
  expect(costOf('212,000')?.doubt).toBeUndefined();
});

it('proposes no sum that counts an unreadable total among its items', () => {
  const text = 'CASH SALE\n18/10/26 T 315 DXS\nbracket 45,000\n2 U-bolt 35,000 70,000\nUfundi 30,000\n185,000\uFEFF';
  expect(costsOfReceipts(text, [])).toMatchObject([{ doubt: 'amount', amounts: [145_000, 185_000] }]);
});

it('counts no printed notes of a bank’s form that nobody has filled in', () => {
  const text =
    'CASH DEPOSIT SLIP No. 2207164\nTarehe 18/10/2026\nIdadi TZS\nJina 700 120 1,200,000\nQIM Transport 5,000 30 150,000\nAccount 2,000\nSarafu 1,000\nJUMLA 1,350,000/=';
  const [cost] = costsOfReceipts(text, []);
  expect(cost).toMatchObject({ total: 1_350_000 });
  expect(cost?.doubt).toBeUndefined();
});

it.each([
  ['Deducted from your deposit with us.', true],
  ['To be charged to your balance at the garage', true],
  ['PAID BY\nPREPAID\nACCOUNT', true],
  ['Settlement From client deposit with Bima Salama', true],
  ['Malipo: kwenye deposit ya Harbo', true],
  ['Charged to your dollar deposit.', true],
  ['Amounts in TZS, to be drawn on your deposit', true],
  ['We have drawn this on your float with us', true],
  ['CUSTOMER ADVANCE A/C 3,284,400', true],
  ['FLEET ACCOUNT 3,284,400 00\nACC BALANCE 16,832,500 00', true],
  ['FLEET ACCOUNT 3,284,400 00', undefined],
  ['Malipo\nAKAUNTI/PREPAID', true],
  ['ACCOUNT (PREPAID): 3,284,400.00', true],
  ['ACCOUNT (PREPAID): 500,000.00', undefined],
  ['CUSTOMER DEPOSIT 500,000', undefined],
  ['Cash / Cheque No. Advance', true],
  ['Interest of 2% is charged on your balance after 30 days', undefined],
  ['Not covered by your deposit', undefined],
  ['Charged to your account.', undefined],
  ['Paid by: bank deposit', undefined],
  ['Deducted from your deposit 500,000, balance in cash', undefined],
  ['Late returns may be charged to your deposit', undefined],
  ['Pay through your deposit with us or Benki ya Pwani', undefined],
  ['By bank transfer, or deducted from your deposit', undefined],
])('a supplier says what has paid his receipt: "%s"', (said, isFromDeposit) => {
  expect(costsOfReceipts(`${FUEL}\n${said}`, [])[0]?.isFromDeposit).toBe(isFromDeposit);
});

it.each([
  ['Kutoka\nPetty cash Dar', 'Petty cash Dar', true],
  ['Debit account 06619236980 (TZS Current)', '06619236980', true],
  ['PETTY CASH VOUCHER', 'PETTY CASH', true],
  ['Payment sent', undefined, true],
  ['Selcom Business\nPayout successful', 'Selcom', true],
  ['Imelipwa taslimu. Ahsante.', 'cash', true],
  ['Malipo\nTASLIMU', 'cash', true],
  ['Malipo: taslimu Mkusanyaji: POS 14', 'cash', true],
  ['Malipo: Taslimu Hundi: Kadi:', undefined, true],
  ['JUMLA 10,000.00\nFEDHA TASLIMU 20,000.00\nCHENJI 10,000.00', 'cash', true],
  ['Payment mode: CARD', undefined, true],
  ['Malipo: Taslimu / Mkopo', undefined, true],
  ['TOTAL TAX: 1,525.00\nMOBILE MONEY', undefined, true],
  ['TOTAL TAX: 1,525.00\nCASH', 'cash', true],
  ['Total received 10,000\nCash [X] Cheque [] Mobile []', 'cash', true],
  ['PAYMENT RECEIPT\nBENKI YA PWANI - a/c 06619236980', '06619236980', true],
  ['Received from HARBO LOGISTICS', undefined, true],
  ['IMELIPWA (BENKI) 10,000', undefined, true],
  ['CASH 20,000 00\nCHANGE 10,000 00', 'cash', true],
  ['CASH 0.00\nCUSTOMER A/C 10,000.00', undefined, undefined],
  ['Bill 2-048119\nCASH 15,000\nCHANGE 5,000', 'cash', true],
  ['INVOICE 7781\nCASH 15,000\nLabour 5,000\nBalance due 40,000', undefined, true],
  // No word says how, but such papers are paid in cash.
  [
    'STAKABADHI\nNimepokea kutoka kwa dereva\nUshuru wa maegesho, usiku mmoja\nMkusanyaji: Asha\nAsante, safari njema. Tunza risiti hii',
    'cash',
    true,
  ],
  ['Received from HARBO LOGISTICS\nBalance due 5,000.00', undefined, true],
  ['From Dar es Salaam', undefined, true],
  ['Approved by J. Mushi', undefined, true],
  ['STAKABADHI YA MAEGESHO', undefined, true],
  ['*** START OF LEGAL RECEIPT ***', undefined, true],
  ['QUITTANCE N° 0047716\nMode de paiement: ESPECES', 'cash', true],
  ['INVOICE 7781\nVAT inclusive - PAID - CASH', 'cash', true],
  ['JUMLA TZS 30,000\nAMELIPA\nCASH\nSafari njema', 'cash', true],
  ['ANKARA 7781\n\\MELIPWA\n29/12/2026', undefined, true],
  // Its stamp lies on another line.
  ['INVOICE 7781\nPAID .M-PESA Labour 5,000', undefined, true],
  ['INVOICE 7781\nPaid\n4,000\nRemaining', undefined, true],
  ['INVOICE 7781\nPaid 0\nBalance 10,000', undefined, undefined],
  ['INVOICE 7781\nOFFICIAL RECEIPT 0938\nfor this invoice. Balance: NIL', undefined, true],
  ['INVOICE 7781\nAsk for your official receipt', undefined, undefined],
  ['FEE DUE TZS\n10,000\nPAID TZS\n10,000\nBALANCE\ntm om', undefined, true],
  ['Deni 10,000\nKilicholipwa 10,000.00', undefined, true],
  ['AMOUNT DUE 10,000\nPaid 4,000', undefined, true],
  ['Due 10,000\nPaid 10,000\nBalance due 10,000', undefined, true],
  ['AIRTEL MONEY WAKALA\nKUWEKA PESA / CASH IN\nMuamala\nCI261229.1027.B44190', undefined, true],
  ['HALOPESA AGENT\nCash out\nTxn ID 88120377411', undefined, true],
  ['Lipa kwa M-PESA 5512001\nNamba 88120377411', undefined, true],
  ['TZS 10,000\nFedha taslimu', 'cash', true],
  ['Kutoka akaunti inayoishia na 6980\nIMELIPWA', 'Kutoka akaunti inayoishia na 6980', true],
  ['TZS 10,000\nPAID FUEL CARD', undefined, true],
  ['PAYÉ EN USD 3,80', undefined, true],
  ['TOTAL PAYE 10 000 FC', undefined, true],
  ['To be paid in USD 4', undefined, true],
])('what somebody has paid, or may have paid, is no debt: %j', (said, paidFrom, isHeld) => {
  const [cost] = costsOfReceipts(`PARKING\nT 221 DVF\n19/10/2026\n${said}\nTOTAL TZS 10,000`, []);
  expect([cost?.paidFrom, cost?.isPaid ?? cost?.mayBePaid]).toEqual([paidFrom, isHeld]);
});

it.each([
  ['STAKABADHI YA MAEGESHO', true, '771820'],
  ['STATEMENT OF ACCOUNT', undefined, undefined],
])('has all trucks of a receipt paid, but not those of a list: %s', (title, isPaid, documentNumber) => {
  const text = `${title}\nNamba TMT 771820\n29/12/2026\nT 103 DQC 20,000\nT 816 DQV 10,000\nJUMLA KUU 30,000\nMalipo: taslimu`;
  const costs = costsOfReceipts(text, parseExpenseRowsFromPlainText(text));
  const each = { isPaid, documentNumber };
  expect(costs.map((cost) => ({ isPaid: cost.isPaid, documentNumber: cost.documentNumber }))).toEqual([each, each]);
});

const JOBS = `ULINZI ESCORT SERVICES
Uyole, Mbeya Tel 0700557786
BILL UES/12/094 28 December 2026
HARBO LOGISTICS LTD
Date Truck Section Charge TZS
20 Dec T 379 DMG Tunduma - Mbeya 625,000
22 Dec T 221 DVF Dar - Rusumo 900,000
23 Dec T 816 DQV Mbeya - Tunduma 700,000
24 Dec T 748 DUG Dar - Kabanga 850,000
Total for 4 escorts 3,075,000
Asante kwa kufanya kazi nasi.`;

test('a list of jobs is owed until it says that it was paid, however many papers like it were', () => {
  expect(paymentOfBill(JOBS)).toEqual({});
  expect(paymentOfBill(`${JOBS}\nIMELIPWA`)).toEqual({ isPaid: true });
});

test('what was sold on account is owed, unless the paper names what has paid it', () => {
  const sold = `FUNDI TRUCK SPARES
SALES ON ACCOUNT HARBO / QIM 25-29 DEC 2026
Date Inv Truck Item TZS
28/12 7744 T 506 DAK Clutch plate 430 mm 680,000
29/12 7749 T 457 DRK Air dryer cartridge 95,000
TOTAL 775,000
Goods once sold are returnable within 7 days with receipt.`;
  expect(paymentOfBill(sold)).toEqual({});
  expect(paymentOfBill(`${sold}\nPAID CASH 775,000`)).toEqual({ isPaid: true, paidFrom: 'cash' });
});

const PUMP = `*** START OF LEGAL RECEIPT ***
NURU PETROLEUM, ISAKA DEPOT
TIN: 118-204-775 VRN: 40-012288-K SERIAL NO: 10TZ104482
CUSTOMER: QIM TRANSPORT, VEHICLE: T 619 DKW, DRIVER R. FUNGO
RECEIPT NO: 51920
19-10-2026 15:22:08
PUMP 1 NOZZLE 1 DIESEL
1,000.00 L X 2,960.00 2,960,000.00 E
TOTAL EXCL OF TAX 2,960,000.00
TAX E - EXEMPT 0.00
TOTAL INCL OF TAX 2,960,000.00`;

it.each([
  ['ACCOUNT 2,960,000.00\nCASH 0.00', {}],
  ['CASH 2,960,000.00', { isPaid: true }],
  // Nothing tells how it was paid.
  ['RECEIPT VERIFICATION CODE\n*** END OF LEGAL RECEIPT ***', { mayBePaid: true }],
])('a receipt is owed only where it says so: %j', (end, payment) => {
  const [{ isPaid, mayBePaid } = {}] = costsOfReceipts(`${PUMP}\n${end}`, []);
  expect({ isPaid, mayBePaid }).toEqual(payment);
});

it.each([
  [
    'WHEEL GREASE\n1 X 30,000 30,000.00 A\nBRAKE LINING SET\n1 X 140,000 140,000.00 A\nTOTAL EXCL OF TAX 144,067.80\nTAX A 18% 25,932.20\nTOTAL INCL OF TAX 170,000.00',
    'BRAKE LINING SET',
  ],
  ['12.00R20 Double Star 150,000\nFitting + valve 20,000\nTOTAL 170,000', '12.00R20 Double Star'],
  // Each has its share of the tax.
  [
    'Export cargo handling 100,000\nGate and yard charge 44,068\nVAT 18% 25,932\nTOTAL 170,000',
    'Export cargo handling',
  ],
  // Whoever fits parts sells them with his work.
  ['Injector nozzle 110,000\nUfundi 60,000\nTOTAL 170,000', 'Ufundi'],
])('names a receipt of several things after the kind that most of the money went to: %j', (lines, expenseTypeName) => {
  const [cost] = costsOfReceipts(`TRUCK PARTS\n19/10/2026\n${lines}`, []);
  expect(cost).toMatchObject({ total: 170_000, expenseTypeName });
});
