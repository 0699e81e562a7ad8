/*
 * Checks that asksIfAgreed needs agreement and a question in the same clause: "sawa. ipi haipo?"
 * splits them, and "diesel" is no word of the list's owner.
 */
import { isWordOf } from '@/assistant/uploads/line-orders/bookingOrders';
import { asksIfAgreed } from './agreementAsked';

test.each([
  ['je tunalingana nao?', true],
  ['kibaha wametuma hii, iko sawa?', true],
  ['linganisha na order zetu, usipost kitu', true],
  ['do we agree with Kibaha?', true],
  ['sawa. ipi haipo?', false],
  ['bei ya diesel iko sawa?', false],
  ['basi sawa', false],
])('"%s" asks whether their list agrees with our books: %s', (words, isAsked) => {
  expect(asksIfAgreed(words, isWordOf('Kibaha Tyre Centre'))).toBe(isAsked);
});
