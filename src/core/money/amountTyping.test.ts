import {
  formatDecimalAmountTyping,
  formatWholeAmountTyping,
  parseAmountInput,
  parseWholeAmountInput,
} from './amountTyping';

/** The field's text after each key, as a form keeps it. */
function type(keys: string, format: (text: string) => string): string {
  return [...keys].reduce((text, key) => format(text + key), '');
}

it.each([
  ['0012a345', '12,345', 12_345],
  ['000', '0', 0],
  ['TZS', '', 0],
  ['50,000.50', '50,000.', 50_000],
  ['Tsh. 1 250 000/=', '1,250,000', 1_250_000],
  ['.75', '0.', 0],
  ['1.250.000', '1.250.000', Number.NaN],
  ['50.000,75', '50.000,75', Number.NaN],
  ['12345678901234567890', '12,345,678,901,234,567,890', Number.NaN],
])('takes the whole amount %j as %j', (pasted, shown, value) => {
  expect(formatWholeAmountTyping(pasted)).toBe(shown);
  expect(parseWholeAmountInput(shown)).toBe(value);
});

it.each([
  ['1234.567', '1,234.56', 1234.56],
  ['.5', '0.5', 0.5],
  ['-0012.50', '-12.50', -12.5],
  ['1.2.3', '1.23', 1.23],
  ['.', '.', Number.NaN],
  ['-', '-', Number.NaN],
  ['1.250.000', '1.250.000', Number.NaN],
])('takes the decimal amount %j as %j', (pasted, shown, value) => {
  expect(formatDecimalAmountTyping(pasted)).toBe(shown);
  expect(parseAmountInput(shown)).toBe(value);
});

it('never multiplies an amount by the digits behind its point', () => {
  expect(type('50000.50', formatWholeAmountTyping)).toBe('50,000.');
  expect(type('2650.1234567', (text) => formatDecimalAmountTyping(text, 6))).toBe('2,650.123456');
  expect(formatDecimalAmountTyping('0.12345678', -1)).toBe('0.12345678');
});

it.each([
  ['12.5', 13],
  ['', 0],
  ['1e5', Number.NaN],
  ['12 boxes', Number.NaN],
  [',', Number.NaN],
])('reads %j as %d', (text, value) => {
  expect(parseWholeAmountInput(text)).toBe(value);
});
