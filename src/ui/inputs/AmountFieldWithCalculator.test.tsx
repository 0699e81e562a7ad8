import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { formatWholeAmountTyping } from '@/core/money/amountTyping';

import { AmountFieldWithCalculator } from './AmountFieldWithCalculator';

function Field() {
  const [amount, setAmount] = useState('');
  return (
    <AmountFieldWithCalculator
      label="Amount"
      value={amount}
      onChangeText={(text) => setAmount(formatWholeAmountTyping(text))}
    />
  );
}

const input = () => screen.getByLabelText('Amount.');
const press = (...keys: readonly string[]) => {
  for (const key of keys) fireEvent.press(screen.getByLabelText(`Calculator ${key}`));
};

it('reckons on with the amount of the field and hands the result back as typed', () => {
  render(<Field />);
  fireEvent.changeText(input(), '1000.');
  fireEvent.press(screen.getByLabelText('Open calculator'));
  press('+', '2', '5', '0', '×');
  fireEvent.press(screen.getByLabelText('Use amount'));
  screen.getByText('1000+250×');
  press('2');
  screen.getByText('1,500');
  fireEvent.press(screen.getByLabelText('Use amount'));
  expect(input().props.value).toBe('1,500');

  fireEvent.press(screen.getByLabelText('Open calculator'));
  press('7');
  expect(screen.getAllByText('7')).toHaveLength(3);
  fireEvent.press(screen.getByLabelText('Close calculator'));
  fireEvent.press(screen.getByLabelText('Open calculator'));
  expect(screen.getAllByText(/^1,?500$/)).toHaveLength(2);
});

const COMPLAINT = 'Use a comma for thousands';

it('says when it is left with an amount that cannot be read, and keeps it', () => {
  render(<Field />);
  fireEvent(input(), 'focus');
  fireEvent.changeText(input(), '1.250.000');
  expect(screen.queryByText(COMPLAINT)).toBeNull();
  fireEvent(input(), 'blur');
  screen.getByText(COMPLAINT);
  expect(input().props.value).toBe('1.250.000');
});

it.each([
  ['2500,50', '2,500,50', 'Enter a whole number, such as 50,000.'],
  ['2500,5⌫7', '2,500,7', 'Enter a whole number, such as 50,000.'],
  ['2,500,', '2,500', null],
  ['2500⌫', '250', null],
  ['2,5000', '25,000', null],
])('after the keys %s it shows %s', (keys, shown, complaint) => {
  render(<Field />);
  fireEvent(input(), 'focus');
  for (const key of keys) {
    const text = input().props.value;
    fireEvent.changeText(input(), key === '⌫' ? text.slice(0, -1) : text + key);
  }
  fireEvent(input(), 'blur');
  expect(input().props.value).toBe(shown);
  expect(screen.queryByText(/^(Use a|Enter) /)?.props.children ?? null).toBe(complaint);
});
