/*
 * Renders four amount fields for trying out typing, formatting and errors. The first three are
 * controlled: each change goes through a formatter, and the formatted text is stored and handed
 * back as the value. The last keeps a fixed value and ignores changes, so its error stays in view.
 */
import { useState } from 'react';
import { View } from 'react-native';

import { formatDecimalAmountTyping, formatWholeAmountTyping } from '@/core/money/amountTyping';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';

export default function Amounts() {
  // Starts in the grouped form that the field displays, because the formatter runs only on changes
  // and not on this first value.
  const [shillings, setShillings] = useState('1,000');
  const [dollars, setDollars] = useState('');
  // Dots separate the groups here, unlike the commas in the first field. The text stays like this
  // until the first edit sends it through the whole-amount formatter.
  const [foreign, setForeign] = useState('1.250.000');
  return (
    <View style={{ gap: 16 }}>
      <AmountFieldWithCalculator
        label="Amount in shillings"
        placeholder="e.g. 50,000"
        value={shillings}
        onChangeText={(text) => setShillings(formatWholeAmountTyping(text))}
      />
      <AmountFieldWithCalculator
        placeholder="Amount in dollars *"
        calculatorTitle="Dollars"
        amountFormat="decimal"
        value={dollars}
        onChangeText={(text) => setDollars(formatDecimalAmountTyping(text))}
      />
      <AmountFieldWithCalculator
        label="Pasted amount"
        value={foreign}
        onChangeText={(text) => setForeign(formatWholeAmountTyping(text))}
      />
      <AmountFieldWithCalculator
        label="Refused amount"
        value="0"
        onChangeText={() => {}}
        error="The amount must be more than 0."
      />
    </View>
  );
}
