import { namesToldApart } from './namesToldApart';

const SELLERS = ['Mkuki Energies Chalinze', 'Mkuki Energies Makambako', 'Morogoro Diesel Clinic'];

test.each([
  ['malori yote haya yalijaza Makambako', ['Mkuki Energies Makambako']],
  ['ni ya Mkuki', []],
  ['hii ni orodha ya diesel', []],
])('"%s" names %j', (text, named) => {
  expect(namesToldApart(SELLERS, text)).toEqual(named);
});
