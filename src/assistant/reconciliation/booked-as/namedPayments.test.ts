/*
 * Checks what can be told from a bank narration: who was paid, what for, and whether the user must
 * be asked. Most tables build a bare unmatched line around each text and see whether the finding
 * becomes doubtful, which is how a question shows. Staff and suppliers are given by hand, so no
 * company list is read.
 */
import { asTopup, asUnexplained, isOfSomeTruck, mayTellOfNext, supplierReader } from './namedPayments';
import { onlyPersonReader, strangerReader } from './peoplePaid';

// Money that came in is asked about unless its words tell a purpose, or a phone number stands
// beside tyres or spares. "KIBAHA TYRE CENTRE" has no number, so it is still asked about.
test.each([
  ['FRANK MBILINYI / chenji ya posho T506DAK', false],
  ['OMARY LEMA amerudisha posho', false],
  ['CREDIT INTEREST Q3', false],
  ['RASHID ATHUMANI return load Lusaka', true],
  ['JOYCE MWAKALINGA', true],
  ['255700822417 HAMZA SALUM tairi mbovu 3', false],
  ['KIBAHA TYRE CENTRE', true],
])('of "%s", money that came in, its user is asked: %s', (narration, isAsked) => {
  const bankLine = { id: '1', number: 1, date: '2026-03-02', narration, debit: 0, credit: 40_000 };
  const { isDoubtful = false } = asUnexplained({ status: 'unmatched_bank', note: '', bankLine });
  expect(isDoubtful).toBe(isAsked);
});

// Money that went out is the other way round: it is asked about only if the words tell no more
// than a payee or a means of payment. Behind a name, "posho" alone isn't enough, but "chakula cha
// mkutano" is.
test.each([
  ['Cheque 000418', true],
  ['CHQ NO. 418 PAID', true],
  ['Cash cheque 000418', true],
  ['CASH WITHDRAWAL CHQ 000451', true],
  ['CASH WITHDRAWAL - truck owners', false],
  ['Cheque 000418 office rent', false],
  ['CHQ 000412 CASH J MASSAWE', true],
  ['SALARY DEC JOSEPHINE MASSAWE', false],
  ['Payment to 0700812266 Mama Ashura Ali', true],
  ['Payment to 0700812266 Mama Ashura posho', true],
  ['Umetuma kwa MARIAM KOMBA 0700855213', true],
  ['Umetuma kwa 0700368241 JACKSON SHIRIMA', true],
  ['Lipa kwa simu 0700368241 Jackson Shirima', true],
  ['Payment to 0700812266 Mama Ashura chakula cha mkutano', false],
  ['PAYMENT TO 0700100110 SAIDI MBWANA BUNDLE YA TRACKING', false],
  ['Umelipa MWAMPAMBA GUARDS 0700890177 ulinzi yard usiku', false],
  // Whose truck it was for isn't said.
  ['Payment to 0700100110 Saidi Mbwana parking ya Tunduma', true],
])('of "%s", money that went out, its user is asked: %s', (narration, isAsked) => {
  const bankLine = { id: '1', number: 1, date: '2026-03-02', narration, debit: 640_000, credit: 0 };
  // This one name makes "CHQ 000412 CASH J MASSAWE" a question: the patterns in asUnexplained
  // don't match it.
  const isOnlyPerson = onlyPersonReader(['Josephine Massawe']);
  const { isDoubtful = false } = asUnexplained({ status: 'unmatched_bank', note: '', bankLine }, isOnlyPerson);
  expect(isDoubtful).toBe(isAsked);
});

test('among salaries, a name that nobody has is found, however the others are spelt', () => {
  const salaries = ['SAL DEC26 JOSEPHINE MASSAWE', 'SAL DEC26 HALIMA OMARY', 'SAL DEC26 JOHN MABULA', 'TRA PAYE DEC26'];
  // "OMARY" passes for "Omari", and the PAYE line isn't taken for a person.
  const isStranger = strangerReader(salaries, ['Josephine Massawe', 'Halima Omari']);
  expect(salaries.filter(isStranger)).toEqual(['SAL DEC26 JOHN MABULA']);
});

// Two words in a row, from the name's first one on, are enough even if misspelt: "MOROGOR DEISEL".
// A beginning as short as "Moro" counts only when every word of the name follows, and "DIESEL
// CLINIC" lacks the first word.
test.each([
  ['MORO DIESEL CLINIC topup a/c', 'Morogoro Diesel Clinic'],
  ['Moro diesel 300L', undefined],
  ['TISS MORIGORO DIESEL CLINIC', 'Morogoro Diesel Clinic'],
  ['EFT MOROGOR DEISEL 0412', 'Morogoro Diesel Clinic'],
  ['DIESEL CLINIC MIKUMI', undefined],
])('"%s" has paid %s', (narration, name) => {
  const supplierOf = supplierReader([{ id: '1', name: 'Morogoro Diesel Clinic' }]);
  expect(supplierOf({ narration })[0]?.label).toBe(name);
});

test('of a top-up for nobody in the books, its user is asked whose it is', () => {
  const bankLine = {
    id: '1',
    number: 1,
    date: '2026-03-02',
    narration: 'Topup a/c Juma garage',
    debit: 9000,
    credit: 0,
  };
  // With no supplier found, the word "Topup" alone raises the question; a plain withdrawal would
  // come back unchanged.
  expect(asTopup({ status: 'unmatched_bank', note: '', bankLine }, [])).toMatchObject({ isDoubtful: true });
});

// Nothing is open only if the words before name a party and the last ones name neither a party nor
// a truck.
test.each([
  ['EFT IRINGA ROADSIDE GARAGE', 'RESENT - CORRECT ACCOUNT', false],
  ['EFT IRINGA ROADSIDE GARAGE', 'GURUDUMU TYRES', true],
  ['EFT IRINGA ROADSIDE GARAGE', 'T 103 DNG', true],
  ['advance', 'GURUDUMU TYRES', true],
])('"%s", and below it "%s", which may be the title of the next lines: %s', (words, endInDoubt, isOpen) => {
  const supplierOf = supplierReader([
    { id: '1', name: 'Iringa Roadside Garage' },
    { id: '2', name: 'Gurudumu Tyres' },
  ]);
  const narration = `${words} ${endInDoubt}`;
  const line = { id: '1', number: 1, date: '2026-03-02', narration, endInDoubt, debit: 40_000, credit: 0 };
  expect(mayTellOfNext(line, supplierOf, () => '')).toBe(isOpen);
});

// Litres show a purchase, but a plate already answers for which truck, and "deposit" means that
// nothing was bought yet. "gari 103" is only part of a plate, so it stays open.
test.each([
  ['POS MKUKI ENERGIES CARD *4471 SLIP 0123 100LTR', true],
  ['POS MKUKI ENERGIES 100LTR T744DBK', false],
  ['MKUKI ENERGIES deposit for 100 L', false],
  ['POS MKUKI ENERGIES', false],
  ['Pay Bill mzani gari 103', true],
])('"%s" has bought something for a truck, and leaves open for which: %s', (narration, isFill) => {
  const line = { id: '1', number: 1, date: '2026-03-02', narration, debit: 306_000, credit: 0 };
  expect(isOfSomeTruck(line)).toBe(isFill);
});
