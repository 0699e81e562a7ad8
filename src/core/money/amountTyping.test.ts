import {
  formatDecimalAmountTyping,
  formatWholeAmountTyping,
  markWrongNumber,
  type NumberKind,
  numberErrorMessage,
  parseAmountInput,
  parseWholeAmountInput,
  removeWrongNumberMark,
} from './amountTyping';

/** The text in the field after all keys were typed one by one. */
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

describe('a number field', () => {
  /** The form's text after the keys were typed one by one, or after one paste. */
  const enter = (keys: readonly string[], kind: NumberKind) =>
    keys.reduce((text, key) => {
      const typed = markWrongNumber(removeWrongNumberMark(text) + key, kind, text);
      return kind === 'whole' ? formatWholeAmountTyping(typed) : formatDecimalAmountTyping(typed, 3);
    }, '');

  it.each([
    ['50.000', 'whole', 'Use a comma for thousands'],
    ['251.300', 'amount', 'Use a comma for thousands'],
    ['2.4m', 'whole', 'Enter the amount in digits, such as 50,000.'],
    ['2.4', 'whole', 'Enter a whole number, such as 50,000.'],
  ] as const)('refuses %j as a number of the kind "%s", typed or pasted, and keeps it', (text, kind, complaint) => {
    for (const held of [enter([...text], kind), enter([text], kind)]) {
      expect([removeWrongNumberMark(held), numberErrorMessage(held)]).toEqual([text, complaint]);
      expect([parseAmountInput(held), parseWholeAmountInput(held)]).toEqual([Number.NaN, Number.NaN]);
    }
  });

  it.each([
    ['50000', 'whole', 50_000],
    ['500.00', 'whole', 500],
    ['1250000.00', 'whole', 1_250_000],
    ['251.30', 'amount', 251.3],
    ['2650.125', 'amount', 2650.125],
    ['12.500', 'quantity', 12.5],
  ] as const)('takes %j as a number of the kind "%s", typed or pasted, as %d', (text, kind, value) => {
    expect([enter([...text], kind), enter([text], kind)].map(parseAmountInput)).toEqual([value, value]);
  });

  it.each([
    ['2500,50', '', true],
    ['1,250,5', '1,250', true],
    ['2500,5', '?2500,50', true],
    ['2500,50', '1,000,000', true],
    ['2,50', '2,500', false],
    ['2,00', '2,500', false],
    ['2,500,7', '2,500,500', false],
    ['2,5', '250', false],
  ])('takes the comma in %j for a decimal point after %j: %s', (typed, before, isRefused) => {
    expect(Number.isNaN(parseAmountInput(markWrongNumber(typed, 'amount', before)))).toBe(isRefused);
  });

  it.each(['TZS 1,250,000.00', '1,250,000/=', 'Tsh. 1 250 000'])('takes "%s" as statements write it', (text) => {
    expect(parseAmountInput(enter([text], 'whole'))).toBe(1_250_000);
  });
});
