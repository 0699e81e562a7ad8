/*
 * Plays whole conversations over a bank statement: the file is handed over, a remark is made about
 * some lines, and the result is read from the reply or from the lines that end up in the books. So
 * the cases cover the reading of the remark together with the booking that follows.
 */
import { startTalk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

/**
 * Each balance follows from the one above, as 9,000,000 less 640,000 is 8,360,000, so a changed
 * amount changes all balances below it. Asha's payment of the 3rd and its reversal on the 4th
 * cancel out, and no case expects either in the books.
 */
const STATEMENT = `Account No,0150777
Date,Narration,Debit,Credit,Balance
01/03/2026,OPENING BALANCE,,,9000000
02/03/2026,CHQ 000412 JUMA,640000,,8360000
03/03/2026,TRF ASHA RENT,700000,,7660000
04/03/2026,REVERSAL TRF ASHA RENT,,700000,8360000
05/03/2026,TRF ASHA RENT,700000,,7660000
05/03/2026,TRANSFER FEES,7080,,7652920
06/03/2026,CHQ 000413 NEEMA,300000,,7352920`;

async function handOver() {
  const talk = startTalk();
  const { bankAccounts } = talk.side.records;
  const [known] = bankAccounts;
  if (!known) throw new Error('There are no accounts.');
  // The account has the number that stands in the file, and has to be there before the file is
  // handed over.
  bankAccounts.push({ ...known, id: 'new', account_name: 'Collections', account_number: '0150777', currency: 'TZS' });
  await talk.handsOver([new File([STATEMENT], 'march.csv')], 'Bank reconciliation', 'bank_statement');
  return talk;
}

test.each([
  ['hiyo cheki 413 ilikuwa ya Gurudumu, waongezee kwenye salio lao', '300,000'],
  ["the 640,000 cheque is Gurudumu's, put it on their balance", '640,000'],
])('"%s" tops up the supplier by %s', async (words, amount) => {
  const talk = await handOver();
  // A dot matches no line break, so the amount must stand on the very next line after the
  // supplier.
  expect((await talk.says(words)).message).toMatch(new RegExp(`Kwenda supplier: Gurudumu.*\n.*Kiasi: TZS ${amount}`));
});

// What is left is written as name and day of the month. Neema's 300,000 comes twice when split
// into 200,000 and 100,000, and not at all with 200,000 and 50,000, which make only 250,000.
test.each([
  [
    'ile ya tar 3 ya Asha ilikosewa, benki ikarudisha, kwa hiyo hizo mbili usiziweke kabisa',
    'JUMA2 ASHA5 FEES5 NEEMA6',
  ],
  [
    "the one from the 3rd went to the wrong account and came back, don't book either of them",
    'JUMA2 ASHA5 FEES5 NEEMA6',
  ],
  ['300,000 ni pesa ile ile ya ofisi, tumeizungusha tu. usiihesabu', 'JUMA2 ASHA5 FEES5'],
  ['makato ni 7,800 siyo 7,080, nimeona kwenye sms', 'JUMA2 ASHA5 FEES5 NEEMA6'],
  ['acha 7,080 kama ilivyo', 'JUMA2 ASHA5 FEES5 NEEMA6'],
  ['hapana, tuseme tu 300,000', 'JUMA2 ASHA5 FEES5 NEEMA6'],
  ['ya Neema gawanya: 200,000 kodi, 100,000 maji', 'JUMA2 ASHA5 FEES5 NEEMA6 NEEMA6'],
  // Where its parts don't come to it, only its own line waits.
  ['ya Neema gawanya: 200,000 kodi, 50,000 maji', 'JUMA2 ASHA5 FEES5'],
  ['Juma na Neema ni withdrawal za kawaida, na benki imetuma leo', 'JUMA2 ASHA5 FEES5 NEEMA6'],
  ['ile 300,000 ilitoka tarehe 5, ni ya petty cash Tunduma', 'JUMA2 ASHA5 FEES5 NEEMA5'],
  ['usiandike chochote cha Juma', 'ASHA5 FEES5 NEEMA6'],
  ['mstari wa 2 ni nini?', 'JUMA2 ASHA5 FEES5 NEEMA6'],
  ['wait, transfer 1,000,000 from operations to petty cash dar first', 'JUMA2 ASHA5 FEES5 NEEMA6'],
  ['hiyo cheki 00799 achana nayo, bado haija-clear', 'JUMA2 ASHA5 FEES5 NEEMA6'],
])('"%s" leaves %s to be booked', async (words, left) => {
  const talk = await handOver();
  await talk.says(words);
  for (const order of ['post zote', 'ndio']) await talk.says(order);
  const booked = talk.side.records.bankLines.filter(({ account_id }) => account_id === 'new');
  // Amounts are not compared here, only names and days. A booked line with none of the four names
  // reads "undefined" and fails the case.
  const lines = booked.map(
    ({ date, description }) => `${/JUMA|ASHA|FEES|NEEMA/.exec(String(description))?.[0]}${Number(date.slice(8))}`,
  );
  expect(lines.sort()).toEqual(left.split(' ').sort());
});
