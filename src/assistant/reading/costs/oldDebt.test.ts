/*
 * Pins down which sentences `namesOldDebt` takes as paying off a debt, in Swahili and English.
 * Part payments, denials and a remainder left as debt must give false, though they use the same
 * words for paying and owing.
 */
import { namesOldDebt } from './oldDebt';

test.each([
  ['lile deni la mafuta la Makambako tumeshalipa', true],
  ['hatimaye tumemaliza deni la Chalinze', true],
  ['mkopo wa wiki iliyopita umelipwa', true],
  ['tumelipa Rusumo deni la T 315 DXS', true],
  ['hii ni ya kufunga deni la escort', true],
  ['we settled their old invoice', true],
  ['tumelipa laki tatu deni laki mbili', false],
  ['ni deni la mafuta, tumelipa nusu', false],
  ['deni la Isaka hatujalipa', false],
  ['deni la Isaka bado, la Chalinze tumelipa', false],
  ['tumelipa 200,000, iliyobaki deni', false],
  ['tumelipa nusu na nusu ni deni', false],
  ['deni 240,000 tumelipa 100,000', false],
])('"%s" speaks of a debt that is paid now: %s', (words, isPaid) => {
  expect(namesOldDebt(words)).toBe(isPaid);
});
