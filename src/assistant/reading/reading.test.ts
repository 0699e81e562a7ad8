import { parseGroupedMoney } from '@/core/money/groupedMoney';

import { parseAmountFromText } from './amounts';
import { findUnexplainedWords } from './findUnexplainedWords';
import { readNote, readNoteOrPurpose } from './readNote';
import { readReplyAmount, readReplyShillings } from './readReplyAmount';
import { isValidDate, readReplyDate } from './readReplyDate';
import { readReplyPlate } from './readReplyPlate';
import { readYesOrNo } from './readYesOrNo';
import { isCancelText, isConfirmText } from './replyWords';
import { moveAmountToEnd, standardizeMoneyWords } from './standardizeMoneyWords';

test.each([
  ['1.5 milioni', 1_500_000],
  ['1,5 milioni', 15_000_000],
  ['milioni 3', 3_000_000],
  ['5m', 5_000_000],
  ['3 millions', null],
  ['5 laki', 500_000],
  ['laki 5', null],
  ['kiasi 3 milioni', 3_000_000],
  ['kiasi: 1,250,000', 1_250_000],
  ['TZS 1.250.000', 1_250_000],
  ['1 500 000', 1_500_000],
  ['1,250,000.50', 1_250_001],
  ['99', null],
  ['kiasi 50', null],
  ['Lipa invoice INV-3017 kiasi 500000', 500_000],
  ['Lipa invoice INV-3017 500000', 3_017_500_000],
  ['12 Jan 500000', 12],
  ['Lipa 500,000. Kesho', null],
  ['Lipa 500,000.', 500_000],
  ['jumla 2 milioni', null],
  ['total 1,500,000', 1_500_000],
  ['750 k', 750],
  ['750k', null],
])('%s is %s shillings', (text, amount) => {
  expect(parseAmountFromText(text)).toBe(amount);
});

test.each([
  ['1,250', 1250],
  ['1,25', 1],
  ['12,50', 13],
  ['12345.678', null],
  ['0', null],
  ['-500', 500],
  ['TZS 1,250,000/=', 1_250_000],
  [null, null],
])('a cell with %s holds %s', (cell, amount) => {
  expect(parseGroupedMoney(cell)).toBe(amount);
});

test('words for yes and no stand at the beginning, whole', () => {
  const yes = ['Ndio!', 'ok sasa', 'OK', 'okay', 'sawa sawa', 'do it', 'fanya', 'Fanya!', 'fanya ?'];
  const no = ['no', 'No.', 'hapana asante', 'STOP'];
  const neither = ['okey', 'do  it', 'fanya transfer', 'nothing', 'cancelled', 'achana', '', undefined];
  expect(yes.filter((text) => !isConfirmText(text) || isCancelText(text))).toEqual([]);
  expect(no.filter((text) => !isCancelText(text) || isConfirmText(text))).toEqual([]);
  expect(neither.filter((text) => isCancelText(text) || isConfirmText(text))).toEqual([]);
});

test.each([
  ['ndio tafadhali', 'yes'],
  ['Ndiyo, thibitisha.', 'yes'],
  ['ndio lipa', 'yes'],
  ['sawa, fanya hivyo', 'yes'],
  ['Ndiyo, lakini kwa NMB', null],
  ['ndio kiasi 600000', null],
  ['ndio kutoka CRDB', null],
  ['ndio 600000', null],
  ['ok fungua invoices', null],
  ['ndio, hapana subiri', null],
  ['ndio kisha toa ripoti ya Tuvi', null],
  ['hapana asante', 'no'],
  ['ok wait', null],
  ['hapana subiri', null],
  ['ndio malizia', null],
  ["ok don't", 'no'],
  ['sawa futa', 'no'],
  ['usitume', 'no'],
  ['futa ratiba 1', null],
  ['Yes, that is correct, thank you.', 'yes'],
  ['bosi amekubali, endelea', 'yes'],
  ['On second thought, please cancel this request.', 'no'],
  ['Asante. Basi tuache kwa leo, tutafanya kesho.', 'no'],
  ['500000', null],
])('"%s" answers %s', (words, answer) => {
  expect(readYesOrNo(words)).toBe(answer);
});

test.each([
  ['500000', 500_000],
  ['TZS500000', 500_000],
  ['500000tsh', 500_000],
  ['500,000/=', 500_000],
  ['kiasi 50 USD', 50],
  ['10milioni', 10_000_000],
  ['kwa 20 laki', 2_000_000],
  ['milioni 3', 3_000_000],
  ['1.5 milioni', 1_500_000],
  ['Lipa invoice INV-3017 500000', 500_000],
  ['INV-7 500000', 500_000],
  ['kiasi ni 1 500 000', 1_500_000],
  ['1 500 000 PUMA', 1_500_000],
  ['lori T 125 DEF 500000', 500_000],
  ['Permit mwezi 6 750000', 750_000],
  ['12 Jan 500000', 500_000],
  ['2026-05-20 500000', 500_000],
  ['20/5/2026', null],
  ['tarehe 2026-05-20', null],
  ['simu 0712 345 678', null],
  ['lori T 125 DEF', null],
  ['INV-3017', null],
  ['jumla', null],
  ['PUMA 400000 leo', 400_000],
  ['Lipa 500,000. Kesho', 500_000],
  ['kiasi 500k', 500_000],
  ['laki tano', 500_000],
  ['kutoka QIM elfu 50', 50_000],
  ['milioni 2 na laki 5', 2_500_000],
  ['milioni moja na nusu', 1_500_000],
  ['1,5 milioni', 1_500_000],
  ['kiasi sio 600000 ni 500000', 500_000],
  ['badilisha kutoka laki 6 kwenda laki 5', 500_000],
  ['tarehe 5 500 000', 500_000],
  ['cheque 445566 500000', 500_000],
  ['cheque 500000', 500_000],
  ['insurance 2027 500000', 500_000],
  ['kutoka QIM rejea 998877', null],
])('the reply "%s" names %s', (words, amount) => {
  expect(readReplyAmount(words)).toBe(amount);
});

test('a note takes the rest of the reply, whatever it says', () => {
  const words = 'kiasi 500000 maelezo: lipa 20 laki kwa PUMA';
  expect(readNote(words)).toEqual({ note: 'lipa 20 laki kwa PUMA', rest: 'kiasi 500000' });
  for (const begins of ['Maelezo', 'maelezo ni', 'Maelezo iwe']) {
    expect(readNote(`${begins} mafuta ya safari`)).toEqual({ note: 'mafuta ya safari', rest: '' });
  }
  expect(readNote('NMB notebook 5000').note).toBeNull();
});

test.each([
  ['lori t 125 def Insurance 500000', 'T125DEF'],
  ['Edit truck T125DEF', 'T125DEF'],
  ['lori T514 namba INV-1', 'T514'],
  ['m 20 laki', null],
])('"%s" names the truck %s', (words, plate) => {
  expect(readReplyPlate(words)).toBe(plate);
});

test.each([
  ['tarehe 5/3/26', '2026-03-05'],
  ['kutoka SELCOM jana', '2026-02-28'],
  ['5 machi 2026', '2026-03-05'],
  ['28 desemba', '2025-12-28'],
  ['NMB 5000, the day before yesterday', '2026-02-27'],
  ['NMB 5000 on the 1st of last month', '2026-02-01'],
  ['tarehe 2 kiasi 500000', '2026-02-02'],
  ['kiasi 500000', null],
  ['NMB 18/2 kodi', '2026-02-18'],
  ['tarehe 19 mwezi wa 2', '2026-02-19'],
  ['lipa 3/4', null],
  ['invoice 12/10', null],
  ['NMB ijumaa iliyopita mkopo', '2026-02-27'],
  ['petty cash j3 nauli', '2026-02-23'],
  ['juzi jumamosi 130000 ya kamba', '2026-02-28'],
  ['puma 400000 ya ijumaa', '2026-02-27'],
  ['kwa ajili ya sherehe ya ofisi Ijumaa', null],
  ['NMB 50000 kodi ya mwezi wa jana', null],
  ['deni la mwaka jana, nimelipa jana', '2026-02-28'],
  ['NMB 50000 tarehe 1 mwezi jana', '2026-02-01'],
  ['NMB 50000 tarehe 20 februari mwaka jana', '2025-02-20'],
  // A period limits the day beside it, on either side.
  ['NMB 50000 mwezi wa jana tarehe 1', '2026-02-01'],
  ['NMB 50000 januari tarehe 20', '2026-01-20'],
  ['NMB 50000 tarehe 20 mwezi wa kumi na mbili', '2025-12-20'],
  ['NMB 50000 mwaka jana tarehe 20 februari', '2025-02-20'],
  ['NMB 50000 jumanne ya wiki iliyopita', '2026-02-17'],
  ['NMB 50000 last week on Tuesday', '2026-02-17'],
  ['NMB 50000 kodi ya mwezi uliopita tarehe 1', '2026-03-01'],
  ['bima ya T 103 DEC tarehe 20', '2026-02-20'],
  // Neither an amount nor the next clause belongs to the day.
  ['NMB tarehe 20 mwezi wa 12 2000', '2025-12-20'],
  ['NMB 50000 tarehe 1, mwezi uliopita hatukulipa', '2026-03-01'],
])('on 1 March, "%s" names %s', (words, day) => {
  jest.useFakeTimers({ now: Date.parse('2026-03-01T08:00:00Z') });
  expect(readReplyDate(words)).toBe(day);
  jest.useRealTimers();
});

test('a day is read as it was written, and the calendar may lack it', () => {
  expect([readReplyDate('tarehe 2026-02-31'), isValidDate('2026-02-31'), isValidDate('2028-02-29')]).toEqual([
    '2026-02-31',
    false,
    true,
  ]);
});

test.each([
  ['500000', 500_000, undefined],
  ['kutoka benk CRDB USD kiasi 500000', 500_000, undefined],
  ['kiasi 300 USD', undefined, 'USD 300'],
  ['$1,200', undefined, 'USD 1,200'],
  ['dola 50', undefined, 'USD 50'],
  ['Asha 500000 na Tuvi 200000', 500_000, 'TZS 200,000'],
  ['Asha 500000 tarehe 12/12/2026 lori T 125 DEF', 500_000, undefined],
])('of "%s" a record in shillings takes %s, and the reply names %s', (words, amount, untaken) => {
  expect(readReplyShillings(words).amount).toBe(amount);
  expect(readReplyShillings(words).untaken?.split(':')[0]).toBe(untaken);
});

test.each([
  ['hamisha 500000 toka QIM maelezo mafuta toka Moro', 'hamisha 500000 kutoka QIM maelezo mafuta toka Moro'],
  ['sio T 103 DQC ni T 810 DVD', '  ni T 810 DVD'],
  ['toa 500000 kutoka benk NMB', 'toa kutoka benk NMB 500000'],
  ['ongeza 2 milioni kwenye salio la QIM', 'ongeza salio la QIM 2 milioni'],
  ['toa 3 suppliers', 'toa 3 suppliers'],
  ['Habari za asubuhi. Naomba uhamishe 500000 kwa Bi. Asha. Asante sana.', 'hamisha 500000 kwa Asha'],
  ['hamisha 500000 kutoka QIM, samahani, kutoka PUMA', 'hamisha 500000 kutoka PUMA'],
  ['Mto Copper 500000', 'Mto Copper 500000'],
  ['490,000 kama mwezi uliopita', '490,000'],
  ['lipa tarehe kumi na tano', 'lipa tarehe 15'],
])('"%s" means "%s"', (words, meant) => {
  expect(moveAmountToEnd(standardizeMoneyWords(words))).toBe(meant.trim());
});

test('each word that a result does not explain is left over', () => {
  const result = {
    from: 'SELCOM',
    to: 'Kibaha Tyre Centre',
    amount: 500_000,
    date: '2026-10-20',
    description: 'mafuta',
  };
  const leftOf = (words: string) =>
    findUnexplainedWords(words, { result, vocabulary: 'hamisha, kutoka, kwenda', names: new Set(['puma']) }).map(
      ({ text, mayChangeMeaning }) => `${text}${mayChangeMeaning ? '!' : ''}`,
    );
  expect(leftOf('hamisha laki tano kutoka selcom kwenda Kibaha tafadhali, maelezo mafuta')).toEqual([]);
  expect(leftOf('hamisha 500000 kutoka selcom kwenda kibaha na 200000 puma')).toEqual(['200000 puma!']);
  expect(leftOf('hamisha 500000 selcom kibaha mapema')).toEqual(['mapema']);
  expect(leftOf('hamisha 500000 selcom kibaha bila T 103 DQC')).toEqual(['bila T 103 DQC!']);
  expect(leftOf('kopesha selcom 500000')).toEqual(['kopesha!']);
});

test('what money is for names nobody', () => {
  expect(readNoteOrPurpose('Asha kwa ajili ya matibabu 200000 kutoka QIM')).toEqual({
    note: 'matibabu',
    rest: 'Asha 200000 kutoka QIM',
  });
});
