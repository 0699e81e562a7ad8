/*
 * Checks how a picture with several papers is taken apart and how many payments are found on it.
 * Papers beside each other are drawn as rows of text, split by papersBeside with arePapersBeside
 * as its judge, and read by linearizeOcrBlocks. Texts that are already in order go straight to
 * slipsInText, mayHoldAnother and hidesPaper. Two more tests turn or tilt the frames, to check
 * that uprightText and levelText restore the lines.
 */
import type { RecognisedText, TextFrame } from '@/platform/textRecognition';
import { arePapersBeside, hidesPaper, mayHoldAnother, slipsInText } from '@/records/documents/slips/slipsInText';
import { linearizeOcrBlocks } from './ocrLines';
import { papersBeside } from './papersBeside';
import { levelText, uprightText } from './uprightText';

/** As readers see it: one line over the whole picture, each word 20 pixels high and 10 for each letter. */
function blocksOf(lines: readonly string[], place = (frame: TextFrame) => frame): RecognisedText['blocks'] {
  // The spaces of a drawing place its words: "CRDB" at index 25 stands 250 pixels from the left.
  // The text of the line loses the extra spaces, but the frames keep the gap, so moving a word in
  // a drawing can change the result.
  const read = lines.map((text, row) => {
    const elements = [...text.matchAll(/\S+/g)].map(({ 0: word, index }) => ({
      text: word,
      frame: place({ left: index * 10, top: row * 30, width: word.length * 10, height: 20 }),
    }));
    const frame = place({ left: 0, top: row * 30, width: text.length * 10, height: 20 });
    return { text: text.replace(/\s+/g, ' '), frame, elements };
  });
  return [{ lines: read }];
}

const read = (lines: readonly string[]) =>
  papersBeside(blocksOf(lines), arePapersBeside).map((side) => linearizeOcrBlocks(side));

// In the first drawing the left slip ends at 210 and the right one starts at 250. "Nr" at 220 is
// too short to count as a word when gaps are sought, so it does not close this one, and it then
// falls to the right side.
it('reads two slips that lie beside each other one after the other, and a slip in two columns as one', () => {
  expect(
    read([
      // A shadow between the two, read as letters
      '                      Nr',
      'NMB BANK                 CRDB BANK',
      'Date 04/03/2026          Date 05/03/2026',
      'Amount      TZS 5,000    Total  TZS 70,000',
    ]),
  ).toEqual(['NMB BANK\nDate 04/03/2026\nAmount TZS 5,000', 'Nr\nCRDB BANK\nDate 05/03/2026\nTotal TZS 70,000']);
  // Labels and values leave an empty strip between them, too, but only the right side has a day.
  const columns = ['Date        04/03/2026', 'Amount      TZS 5,000', 'Ref No      7788112'];
  expect(read(columns)).toEqual(['Date 04/03/2026\nAmount TZS 5,000\nRef No 7788112']);
  // Only 2 of the 15 words stand to the right of the gap, less than the quarter that each side
  // needs.
  const withFigures = [
    'Deposit by JUMA ALLY      04/03/2026',
    'Ref 7788112 cash TZS      90,000',
    '9 notes of TZS 10,000',
  ];
  expect(read(withFigures)).toHaveLength(1);
  // Here the right column has 4 of 15 words, just enough to be tried as a paper, but the left side
  // has no day.
  const withColumn = [
    'INVOICE 2754               20/10/2026',
    'Tyre 2 at 690,000           1,380,000',
    'Fitted, invoice 2691          450,000',
    'TOTAL DUE                   1,830,000',
  ];
  expect(read(withColumn)).toHaveLength(1);
  // Used below a third paper whose long line crosses the gap between these two. The picture must
  // first be cut from side to side at the empty rows; only then is the gap free, and both halves
  // of the lower part have a day, as such a part requires.
  const tickets = [
    'Ticket 118836               Ticket KB-60917',
    'Date 25/12/2026             Date 27/12/2026',
    'TZS 5,000                   PAID TZS 10,000',
  ];
  // Whatever they are, no single paper says all of it twice.
  const bills = [
    'BORDER SERVICES             BORDER SERVICES',
    'INVOICE No. 4471            INVOICE No. 4468',
    '28/12/2026  Date            27/12/2026  Date',
    'T 315 DXS  Truck            T 748 DUG  Truck',
    '250,000  Clearance          235,000  Clearance',
  ];
  // Both sides share six longer words: border, services, invoice, date, truck and clearance. Five
  // would do, so the wording alone is enough to part them.
  expect(read(bills)).toHaveLength(2);
  // A third one lies above both.
  expect(read(['           TRUCK PARK, ticket 004418', '', '', ...bills.slice(0, 1), ...tickets])).toHaveLength(3);
  // The upper one hides what the other has cost.
  const receipts = [
    'DUMILA HIGHWAY FUEL         MKUKI ENERGIES',
    'Risiti 003982               RECEIPT NO 91446',
    '28/12/2026 21:14            28/12/2026 16:02',
    'Jumla                       TOTAL 974,160.00',
  ];
  // "Jumla" on the left has no figure, yet its own number and time must make that side a paper.
  expect(read(receipts)).toHaveLength(2);
});

it('tells papers apart whose lines run between each other, also where one hides the money of the other', () => {
  // Two such slips share only four longer words, one too few to be told apart by wording, so the
  // place of their lines has to decide.
  const slip = (time: string, number: string, name: string, paid: string) =>
    blocksOf(['PEPEA WAKALA', `28/12/2026 ${time}`, `Risiti ${number}`, name, `KIASI TSh ${paid}`]);
  const [covered, upper] = [
    slip('14:20', '55190372', 'RASHID KESSY', ''),
    slip('14:26', '55190418', 'URIO', '365,000'),
  ];
  const numbersAt = (left: number, sinks: number) => {
    const moved = (frame: TextFrame) => ({ ...frame, left: frame.left + left, top: frame.top + sinks });
    const lines = upper.flatMap((block) =>
      block.lines.map(({ elements, text }) => ({
        text,
        elements: elements.map((word) => ({ ...word, frame: word.frame && moved(word.frame) })),
      })),
    );
    return papersBeside([...covered, { lines }], arePapersBeside).map((side) =>
      linearizeOcrBlocks(side).match(/551\d+/g),
    );
  };
  // Rows are 30 pixels apart, so 14 pixels of sinking leave the middles of the two slips at least
  // 14 from each other, well over the 6 that are allowed in one line. Without sinking the rows
  // coincide, and the two pass for columns of one paper.
  expect(numbersAt(300, 14)).toEqual([['55190372'], ['55190418']]);
  expect(numbersAt(300, 0)).toHaveLength(1);
});

// Several papers need not be several payments. A stamp that repeats the 400,000, a part payment of
// a bill and a bank's message about the same USD 4,875.00 each count with the paper they belong
// to. In the last case, USD 2,400.00 at 2,600 is exactly the TZS 6,240,000 of the first part, the
// same money in another currency.
it.each([
  [
    'three tickets',
    ['TICKET 1\n26/12/2025\nTZS 5,000', 'TICKET 2\n27/12/2025\nTZS 6,000', 'TICKET 3\n28/12/2025\nTZS 7,000'],
    3,
  ],
  ['two receipts of other shops', ['T 619 DKW 28/12/2025\nTZS 10,000', 'GARAGE\nDate 29/12/2025\nTotal 45,000'], 2],
  ['a deposit with its stamp', ['Deposit slip 28/12/2025\nTZS 400,000', 'Teller 28 DEC 2025\n400,000.00'], 1],
  [
    'an advice above the message from which its bank knows it',
    [
      'CREDIT ADVICE\nOur reference ITT/2612/00583\nValue date 28/12/2026\nAmount received USD 4,875.00\nLess our commission USD 10.00\nNet amount credited USD 4,865.00',
      "SENDER'S REFERENCE LSB26361TT0419\nVALUE DATE 28/12/2026\nAMOUNT USD 4,875.00",
    ],
    1,
  ],
  [
    'a bill with what was paid of it',
    ['INVOICE 551 26/12/2025\nTotal TZS 420,000', 'PAID 28 DEC 2025\nTZS 200,000'],
    1,
  ],
  [
    'an advice that also tells what its dollars are worth',
    [
      'DEBIT ADVICE 23 December 2026\nOur ref: OTT/26/004418\nRate 2,600.00 / TZS 6,240,000.00 (for information)',
      'Amount remitted USD 2,400.00\nTotal debited USD 2,443.66\nValue date: 23 DEC 2026',
    ],
    1,
  ],
])('tells the slips on one picture apart: %s', (_, papers, count) => {
  expect(slipsInText(papers.join('\f'))).toHaveLength(count);
});

it('knows by its title a ticket whose money lies under another one, and no second copy', () => {
  const ticket = (number: string, time: string, paid = 'AMOUNT PAID\nK 240.00') =>
    `ROAD TOLL - ZAMBIA\nTKT ${number}\n24/12/2026 ${time}\nREG T 381 DZB\n${paid}`;
  const whole = ticket('0455120', '06:48');
  // The covered ticket ends at "CLASS 5" without money, so it is no slip of its own, but
  // hidesPaper must still report it. The whole ticket has to come back without any line of the
  // covered one.
  const both = `${ticket('0091873', '15:20', 'CLASS 5')}\n${whole}`;
  expect(slipsInText(both)).toEqual([whole]);
  expect(hidesPaper(both)).toBe(true);
  const three = `${both}\f${ticket('0318846', '11:35')}`;
  expect(hidesPaper(three, slipsInText(three).length)).toBe(true);
  // The same ticket twice, with both already counted, hides nothing.
  expect(hidesPaper(`${whole}\n${whole}`, 2)).toBe(false);
  // Left of the upper one, the end of a line of the other can be seen.
  const beside = whole.replace('ROAD TOLL', 'FEE ROAD TOLL');
  expect(slipsInText(`${ticket('0091873', '15:20', 'CLASS 5')}\n${beside}`)).toEqual([beside]);
});

it('gives the money of a receipt that covers another seller’s to its own number', () => {
  // This text ends at "Lita" without a price, so the TZS 715,000 further down must go to receipt
  // 30518 and not to 71930.
  const covered = 'NURU PETROLEUM ISAKA\nRisiti 71930\nTarehe 29-12-2025 19:06\nGari T 977 DCF\nDIESEL\nLita';
  const whole =
    'Bei FUNDI TRUCK SPARES\nJUMLA Gerezani\nTIN 112-640-775\nReceipt 30518\nDate 29/12/2025 12:48\nAir dryer 265,000\nBrake chamber 450,000\nTOTAL TZS 715,000';
  expect(slipsInText(`${covered}\n${whole}`)).toEqual([whole]);
  expect(hidesPaper(`${covered}\n${whole}`)).toBe(true);
});

it('finds no other slip in the notes that were counted for a deposit', () => {
  const printed = 'KILIMO SAVINGS BANK\nDate 28/12/2026\nCR 01891625371 TZS 1,350,000.00 SEQ 0042871';
  // The counted notes add up to the deposit: 1,200,000 + 120,000 + 30,000 = 1,350,000. The number
  // 0042871 stands on both papers, too.
  const notes = 'CASH DEPOSIT SLIP\nNo. 0042871\nPcs TZS\n120 1,200,000\n24 120,000\n15 30,000';
  expect(mayHoldAnother(`${printed}\f${notes}\f1,350,000`)).toBe(false);
});

it('takes the message that tells a bank’s fee for no other slip', () => {
  // The second message follows from the first: 12,200,000 less the fee of 1,500 leaves 12,198,500,
  // at the same minute.
  const told =
    'Ndugu mteja, umetoa TZS 400,000.00 ATM tarehe 30/12/2025 08:51. Kumb 636408851207. Salio TZS 12,200,000.00.\fMakato ya ATM TZS 1,500.00 yametozwa tarehe 30/12/2025 08:51. Salio TZS 12,198,500.00.';
  expect(mayHoldAnother(`8:56 H+ 72%\nZIWA BANK\n${told}`)).toBe(false);
});

it('knows the message on which a credit advice rests for a part of it, however it is misread', () => {
  const advice = '29-DEC-2026\nInstructed amount USD 2,100.00\nCharges USD 20.00\nNet amount credited USD 2,080.00';
  // The advice says 2,080 where this message was misread as 2086, but its last line still repeats
  // the instructed 2,100. The receipt checked afterwards has another day, sum and currency, and
  // must count as another paper.
  const message = (paid: string) => `Message text 29-DEC-2026\n32A 261229USD${paid},00\n33B USD2100,00`;
  expect(mayHoldAnother(`${advice}\f${message('2086')}`)).toBe(false);
  expect(mayHoldAnother(`${advice}\fRECEIPT 118\n28-DEC-2026\nTOTAL TZS 45,000`)).toBe(true);
});

// Each function places the frame of an upright word in a picture of 900 by 900 pixels. Turned to
// the right, a word at 0, 0 that is 30 wide and 20 high lands at left 880, 20 wide and 30 high, so
// the first line runs down the right edge.
it.each<[string, (frame: TextFrame) => TextFrame]>([
  [
    'to the right',
    ({ left, top, width, height }) => ({ left: 900 - top - height, top: left, width: height, height: width }),
  ],
  [
    'to the left',
    ({ left, top, width, height }) => ({ left: top, top: 900 - left - width, width: height, height: width }),
  ],
  [
    'upside down',
    ({ left, top, ...size }) => ({ left: 900 - left - size.width, top: 900 - top - size.height, ...size }),
  ],
])('reads a photo that was turned %s from its first line to its last', (_, place) => {
  const lines = ['NMB BANK PLC', 'Date 04/03/2026', 'Amount TZS 5,000'];
  expect(linearizeOcrBlocks(uprightText(blocksOf(lines, place)))).toBe(lines.join('\n'));
});

it('reads a paper that lies askew line by line', () => {
  // At 400 pixels from the left a line has sunk by 36, more than the 30 between two rows. "30,000"
  // thus lies at 66, closer to the start of the third line at 60 than to that of its own at 30.
  const sinking = (frame: TextFrame) => ({ ...frame, top: frame.top + frame.left * 0.09 });
  const lines = ['CASH SALE of 28/12/2026 No 371', 'Kuziba pancha ya tairi', 'Valve ya tairi moja tu'];
  const [{ lines: read = [] } = {}] = blocksOf(lines, sinking);
  const amounts = ['30,000', '5,000'].map((text, at) => {
    const frame = sinking({ left: 400, top: 30 + at * 30, width: 60, height: 20 });
    return { text, frame, elements: [{ text, frame }] };
  });
  expect(linearizeOcrBlocks(levelText([{ lines: [...read, ...amounts] }]))).toBe(
    `${lines[0]}\n${lines[1]} 30,000\n${lines[2]} 5,000`,
  );
});

// An equal sum is not enough. Three minutes apart, 1,298,640 is odd enough to prove one purchase,
// but 1,302,000 needs the litres as well: 420 x 3,100. Hours later, even the odd sum may be a
// second purchase.
test.each([
  ['07:51:20', 'the same odd sum', 'are of one purchase', '', '1,298,640', false],
  ['16:20:05', 'the same odd sum', 'may be two', '', '1,298,640', true],
  ['07:51:20', 'as many litres', 'are of one purchase', 'DIESEL 420.00 X 3,100\n', '1,302,000', false],
  ['07:51:20', 'the same round sum', 'may be two', '', '1,302,000', true],
])('a pump’s slip of 07:48 and a receipt of %s for %s %s', (time, _, __, litres, sum, mayBeTwo) => {
  const pump = `PUMP SLIP\nDIESEL 420.00 L\nAMOUNT ${sum}\n18/10/2026 07:48\nTXN 008814`;
  // The last line names 1,310,000.00, more than either sum, which must not pass for another
  // purchase.
  const receipt = `RISITI NA. 21907\nTAREHE 18/10/2026\nMUDA ${time}\n${litres}JUMLA ${sum}.00\nTASLIMU 1,310,000.00`;
  expect(mayHoldAnother(`${pump}\f${receipt}`)).toBe(mayBeTwo);
});

test.each([
  ['of its own', '104477', 1],
  ['of another one', '104478', 2],
])('a cheque beside the deposit slip %s is counted so', (_, number, payments) => {
  // Banks and days differ between cheque and slip while the amount agrees in both cases, so the
  // cheque's number alone decides between one payment and two.
  const cheque =
    'KILIMO SAVINGS BANK\nDate 29/12/2026\nCheque No. 104477\nPay HARBO LOGISTICS or order\nTZS 2,400,000/=';
  const slip = `BENKI YA PWANI\nCHEQUE DEPOSIT\nDate 30/12/2026\nAccount 06619236980\nCheque ${number}\nAmount TZS 2,400,000.00\nReference CQ26364118`;
  expect(slipsInText(`${cheque}\f${slip}`)).toHaveLength(payments);
});
