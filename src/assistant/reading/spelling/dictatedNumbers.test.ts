import { withDictatedNumbers } from './dictatedNumbers';

const KNOWN = {
  plates: ['T744DBK', 'T160DXJ', 'T952DZX', 'T928DVC', 'T790DAW', 'T514DFL'],
  invoices: ['HL-0372', 'QT-0378'],
};

test.each([
  ['parking ya t moja sita sifuri d x j elfu themanini', 'parking ya T 160 DXJ elfu themanini'],
  ['t nine five two d z x and t nine two eight dvc fifty thousand', 'T 952 DZX and T 928 DVC fifty thousand'],
  ['kuosha gari tee seven nine zero dee ay double you sixty thousand', 'kuosha gari T 790 DAW sixty thousand'],
  ['lori t saba tisa sifuri laki nne', 'lori T 790 laki nne'],
  ['gari T mia saba tisini DAW bima laki nne', 'gari T 790 DAW bima laki nne'],
  ['gari mia tano kumi na nne DFL elfu sabini na tano', 'gari T 514 DFL elfu sabini na tano'],
  ['the one on seven forty four d b k', 'the one on T 744 DBK'],
  ['ankara qt sifuri tatu saba nane milioni moja laki tatu', 'ankara QT-0378 milioni moja laki tatu'],
  ['h l three seven two, 1.2 million', 'HL-0372, 1.2 million'],
  // Nobody has such a number: it is an amount, or written as it should be.
  ['toa laki tatu na hamsini elfu', 'toa laki tatu na hamsini elfu'],
  ['parking for the truck nine hundred thousand', 'parking for the truck nine hundred thousand'],
  ['two hundred and fifty thousand for T 744 DBK', 'two hundred and fifty thousand for T 744 DBK'],
  ['hl 0372, T 744 DBK 500 000', 'hl 0372, T 744 DBK 500 000'],
])('%s', (said, written) => {
  expect(withDictatedNumbers(said, KNOWN)).toBe(written);
});
