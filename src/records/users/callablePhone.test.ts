import { callableTanzanianPhone, tanzaniaWhatsAppDigits } from './callablePhone';

it.each([
  ['0712-345-678', '+255712345678'],
  ['+255 712 345 678', '+255712345678'],
  [712345678, '+255712345678'],
  ['012345678', '+255012345678'],
])('dials %s as %s', (saved, tel) => {
  expect(callableTanzanianPhone(saved)).toEqual({ display: tel.replace('+255', '0'), tel });
});

it.each([
  [null, 'No mobile number is saved.'],
  ['0712345678 ext', 'This mobile number is not valid, so it cannot be dialed.'],
  ['00255712345678', 'This mobile number is not a valid Tanzanian number, so it cannot be dialed.'],
  ['1712345678', 'This mobile number is not a valid Tanzanian number, so it cannot be dialed.'],
])('says why %s can not be dialled', (saved, error) => {
  expect(callableTanzanianPhone(saved)).toEqual({ error });
});

it.each([
  ['0712 345 678', '255712345678'],
  ['712345678', '255712345678'],
  ['+260 97 1234567', '260971234567'],
  ['12345', null],
])('chats with %s at %s', (phone, digits) => {
  expect(tanzaniaWhatsAppDigits(phone)).toBe(digits);
});
