/*
 * Shows one indirect expense of a truck as a card with its name, amount, payee, facts and the
 * parts it is made of. The row is read directly and nothing is stored or changed here. Missing
 * values are either replaced by a plain word or left out with their label, so that sparse rows
 * remain readable.
 */
import { Text, View } from 'react-native';

import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoney } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { Fact } from '@/fleet/trips/cards/Fact';
import { readExpenseRowPayeeLabel, readExpenseRowTypeName } from '@/records/expenses/expenseNames';
import { monthlyIndirectAmount, readMonthlyExpenseDate } from '@/records/expenses/monthly/monthlyExpenses';

import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';

/**
 * Real names come first, and the free text serves only as a last choice for the title. An expense
 * with nothing but a narration therefore shows that text twice, as its title and as its narration.
 */
const NAME = fieldList('expense_name', 'expenseName', 'name', 'description', 'narration', 'narrative');
const NARRATION = fieldList('narration', 'narrative', 'description', 'expense_description');

/** An expense that belongs to the truck but not to a route, such as a monthly cost. */
export function IndirectExpenseRow({ expense, place }: { readonly expense: JsonRecord; readonly place: number }) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  // The mapping always yields two entries, so the defaults only settle the type. Missing amounts
  // are turned into zero by amountOrZero.
  const [paid = 0, unpaid = 0] = [expense.paid_amount, expense.unpaid_amount].map(amountOrZero);
  // The place counts from 0, so an unnamed expense at place 0 is called "Indirect 1". The title is
  // also the card's label for screen readers.
  const title = `${firstFilledText(expense, NAME) || `Indirect ${place + 1}`} · ${formatMoney(monthlyIndirectAmount(expense))}`;
  // Each part becomes one line, and a part without a category or name starts with "Source: Item".
  // With no parts the result is an empty string, which hides the block below.
  const breakdown = readRecords(expense.breakdown)
    .map(({ category, name, amount }) => {
      const what = `${fieldText(category) || 'Source'}: ${fieldText(name) || 'Item'}`;
      return `${what} · ${formatMoney(amountOrZero(amount))}`;
    })
    .join('\n');
  // A fact without a value is dropped along with its label. Paid and unpaid share one line, which
  // appears if either is above zero: 0 paid and 5000 unpaid shows both amounts, while 0 and 0
  // shows neither.
  const facts = [
    ['Type: ', readExpenseRowTypeName(expense)],
    ['Tarehe / mwezi: ', readMonthlyExpenseDate(expense)],
    ['Hali: ', fieldText(expense.status)],
    ['Imelipwa: ', (paid > 0 || unpaid > 0) && `${formatMoney(paid)} · Haijalipwa: ${formatMoney(unpaid)}`],
    ['Narration: ', firstFilledText(expense, NARRATION)],
  ] as const;
  return (
    <View role="group" aria-label={title} style={[styles.innerCard, styles.cell]}>
      <Text style={[styles.title, styles.figure]}>{title}</Text>
      <Text style={[styles.text, styles.strong]}>{readExpenseRowPayeeLabel(expense)}</Text>
      <View style={styles.facts}>
        {facts.map(([label, value]) => value && <Fact key={label} label={label} value={value} />)}
      </View>
      {breakdown !== '' && <Text style={[styles.muted, styles.figure]}>{breakdown}</Text>}
    </View>
  );
}
