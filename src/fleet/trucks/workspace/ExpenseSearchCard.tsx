/*
 * Lets the user search the route and indirect expenses of one truck, and shows the totals with the
 * first matches of each kind. The typed text goes up through onSearch, and the matches come back
 * through found, so the searching itself happens outside this card. Totals, lists and the loading
 * state come from the truck workspace instead. The notes compare those sources, so that a total
 * without lines is explained and not mistaken for a missing expense.
 */
import { startTransition, useState } from 'react';
import { Text, View } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { formatMoney } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { formatDisplayDateOnly } from '@/records/documentDates';
import { readExpenseRowPayeeLabel, readExpenseRowTypeName } from '@/records/expenses/expenseNames';
import { monthlyIndirectAmount, readMonthlyExpenseDate } from '@/records/expenses/monthly/monthlyExpenses';
import { pickAmount } from '@/reports/trucks/rowReaders';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { HiddenMatches } from '@/ui/lists/HiddenMatches';

import { openExpenseSearch } from './moduleLinks';
import type { FoundExpenses } from './truckWorkspaceRows';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { useTruckWorkspace } from './useTruckWorkspace';

/**
 * The title of an indirect expense takes the first filled of these. Route expenses use their type
 * name instead.
 */
const NAME = fieldList('expense_name', 'expenseName', 'name');
/**
 * The limit holds for each kind separately, so up to 16 matches can show. With 10 route matches, 8
 * are listed and HiddenMatches gets both numbers, 8 and 10.
 */
const MOST_SHOWN = 8;

interface ExpenseSearchCardProps {
  /**
   * Fills the field when the card first appears, and later changes of it don't alter what the
   * field shows. It may lag behind the typed text while a search is still pending.
   */
  readonly search: string;
  onSearch(text: string): void;
  readonly found: FoundExpenses;
}

/** The expense lists further down follow the same search. */
export function ExpenseSearchCard({ search, onSearch, found }: ExpenseSearchCardProps) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  // The notes below rest on the difference between null and an empty list in file. Null with at
  // least one load started means that the lines are still coming. An empty list means that they
  // came back empty, and then a total above zero brings up the note that the sum exists but its
  // lines don't. An unknown total counts as 0 there, so it raises no note.
  const { truckId, totals, lists, file } = useTruckWorkspace().view;
  // The field has its own state, so that typing stays smooth while thousands of expenses are searched.
  const [text, setText] = useState(search);
  // A dash means that the total isn't known yet. A known total of 0 is still formatted as money,
  // because only undefined gives the dash.
  const total = (amount: number | undefined) => (amount === undefined ? '—' : formatMoney(amount));
  // Gives "1 match", but "0 matches" and "2 matches".
  const counted = (rows: readonly JsonRecord[]) => `${rows.length} ${rows.length === 1 ? 'match' : 'matches'}`;
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Search expenses on this truck
      </Text>
      <Text style={styles.muted}>
        {`Tafuta kwa type, supplier, narration, au tarehe. Jumla: route ${total(totals?.routeExpense)} (${lists.expenses.length} lines) · indirect ${total(totals?.totalIndirect)} (${lists.indirectExpenses.length} lines).`}
      </Text>
      <SearchTextField
        placeholder="Search type, name, narration, supplier…"
        autoCapitalize="none"
        value={text}
        onChangeText={(typed) => {
          // This update is urgent, so the letter appears at once. If it were inside the transition
          // too, the field would lag behind the keyboard.
          setText(typed);
          // React may interrupt this work when another key is pressed, so a slow render for an
          // older text doesn't hold up the typing.
          startTransition(() => onSearch(typed));
        }}
      />
      {found.isSearching && (
        <Text role="status" style={[styles.text, styles.strong]}>
          {`Route: ${counted(found.expenses)} · Indirect: ${counted(found.indirectExpenses)}`}
        </Text>
      )}
      {file.loads > 0 && file.expenses === null && <Text style={styles.muted}>Inapakia mistari ya matumizi…</Text>}
      {file.expenses?.length === 0 && (totals?.routeExpense ?? 0) > 0 && (
        <Text style={styles.muted}>
          {`Matumizi ya route (jumla) · ${total(totals?.routeExpense)}\nJumla ipo kwenye summary ya lori. Orodha ya kina haijapatikana — pakia upya au tumia moduli ya utafutaji.`}
        </Text>
      )}
      {file.indirectExpenses?.length === 0 && (totals?.totalIndirect ?? 0) > 0 && (
        <Text style={styles.muted}>
          {`Indirect / monthly (jumla) · ${total(totals?.totalIndirect)}\nJumla ipo kwenye mfumo lakini mistari haijapatikana — jaribu pakia upya.`}
        </Text>
      )}
      {found.isSearching && (
        <>
          {found.expenses.slice(0, MOST_SHOWN).map((row, place) => (
            <Match
              key={`route ${firstFilledText(row, ID) || place}`}
              row={row}
              title={readExpenseRowTypeName(row) || `Route expense ${place + 1}`}
              amount={pickAmount(row)}
            />
          ))}
          <HiddenMatches shown={MOST_SHOWN} total={found.expenses.length} search={search} />
          {found.indirectExpenses.slice(0, MOST_SHOWN).map((row, place) => (
            <Match
              key={`indirect ${firstFilledText(row, ID) || place}`}
              row={row}
              title={firstFilledText(row, NAME) || `Indirect ${place + 1}`}
              amount={monthlyIndirectAmount(row)}
            />
          ))}
          <HiddenMatches shown={MOST_SHOWN} total={found.indirectExpenses.length} search={search} />
        </>
      )}
      <View style={styles.line}>
        <ActionButton
          label="Fungua moduli ya utafutaji wa matumizi"
          tone="quiet"
          onPress={() => openExpenseSearch(truckId)}
        />
      </View>
    </View>
  );
}

/**
 * Keys for the matches come from here, and a row without an id uses its place in the list. The
 * component above reads this only when it renders, after the module has been evaluated, so it may
 * be declared below it.
 */
const ID = fieldList('id', 'expense_id');

/**
 * The title and amount are worked out by the caller, because route and indirect expenses keep them
 * in different fields and need different readers.
 */
interface MatchProps {
  readonly row: JsonRecord;
  readonly title: string;
  readonly amount: number;
}

/**
 * The payee and date are read the same way for both kinds, so one line layout serves them all.
 */
function Match({ row, title, amount }: MatchProps) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  return (
    <Text style={[styles.text, styles.figure]}>
      <Text style={styles.strong}>{`${title} · ${formatMoney(amount)}`}</Text>
      {` · ${readExpenseRowPayeeLabel(row)} · `}
      <Text style={styles.muted}>{`Tarehe: ${formatDisplayDateOnly(readMonthlyExpenseDate(row))}`}</Text>
    </Text>
  );
}
