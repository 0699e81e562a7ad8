import { evaluateAmountExpression, formatPreview, pressCalculatorKey } from './amountExpression';

it.each([
  ['1,000+250×2', 1500],
  ['(1 + 2) × 3 - 4 ÷ 2', 7],
  ['2*-3', -6],
  ['5--3', 8],
  ['8÷2÷2', 2],
  ['.5+5.', 5.5],
])('reckons %s', (expression, value) => {
  expect(evaluateAmountExpression(expression)).toBe(value);
});

it.each(['', '5÷0', '5÷(2-2)', '(1+2', '1+2)', '2(3)', '-(2+3)', '--5', '+5', '5++', '1.2.3', '.', '-', '50%', '()'])(
  'has no result for %j',
  (expression) => {
    expect(evaluateAmountExpression(expression)).toBeNull();
    expect(formatPreview(expression, 'whole', 2)).toBe('—');
  },
);

it.each([
  ['1000+250×2', 'whole', 2, '1,500'],
  ['7÷2', 'whole', 2, '4'],
  ['3-5', 'whole', 2, '0'],
  ['3-5', 'decimal', 2, '0'],
  ['10÷3', 'decimal', 2, '3.33'],
  ['1.005', 'decimal', 2, '1'],
  ['25÷2', 'decimal', 2, '12.5'],
  ['1÷8000000', 'decimal', 8, '0.00000013'],
  ['1000000×1000000×1000000×1000000', 'whole', 2, '1,000,000,000,000,000,000,000,000'],
] as const)('previews %s (%s, %d decimals) as %s', (expression, format, decimals, preview) => {
  expect(formatPreview(expression, format, decimals)).toBe(preview);
});

it.each([
  ['12..5+7', 'decimal', '12.5+7'],
  ['1.5+2.', 'decimal', '1.5+2.'],
  ['(1.5).', 'decimal', '(1.5)'],
  ['1.5', 'whole', '15'],
  ['7÷2=', 'whole', '4'],
  ['10÷3=', 'decimal', '3.33'],
  ['1000×2=', 'decimal', '2000'],
  ['5++=', 'whole', '5++'],
  ['12C34⌫', 'whole', '3'],
  ['12=75', 'whole', '75'],
  ['12=.⌫5', 'whole', '15'],
  ['12=÷2', 'whole', '12÷2'],
] as const)('turns the keys %s (%s) into %s', (keys, format, expression) => {
  const empty = { expression: '', isAmount: false };
  expect([...keys].reduce((shown, key) => pressCalculatorKey(shown, key, format, 2), empty)).toMatchObject({
    expression,
  });
});
