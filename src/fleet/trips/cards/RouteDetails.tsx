import { StyleSheet, Text, View } from 'react-native';

import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { accentText } from '@/core/theme/accentText';
import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { formatDisplayDateOnly } from '@/records/documentDates';

import { RouteExpenseReviewCard } from '../expenses/RouteExpenseReviewCard';
import { expenseRowId } from '../records/recordIdentity';
import { formatTzs, hasRowAmount, rowAmount, sortNewestFirst } from '../records/rowDisplay';
import { createPremiumStyles } from '../screen/tripsStyles';
import { useTrips, useTripsDesk } from '../screen/useTrips';
import { Fact } from './Fact';
import { type RoutePieceProps, tripPieces } from './laterPieces';
import {
  isClosedRoute,
  type RouteFact,
  type RouteMoney,
  routeDirectionWord,
  routeFacts,
  routeMoneyFacts,
  takesInvoice,
} from './routeCardValues';
import { useRevealed } from './useRevealed';

interface RouteDetailsProps extends RoutePieceProps {
  readonly money: RouteMoney | null;
}

const INVOICE_NUMBER = fieldList('invoice_number', 'id');
const INVOICE_DATE = fieldList('invoice_date', 'created_at');

/** What an opened route shows: its facts, its money, and all invoices and expenses behind it. */
export function RouteDetails({ money, ...of }: RouteDetailsProps) {
  const { RouteStage, RouteActions } = tripPieces;
  return (
    <>
      <Facts facts={routeFacts(of.route, of.routeId)} />
      {RouteStage && <RouteStage {...of} />}
      <Facts facts={routeMoneyFacts(of.route, money)} />
      {RouteActions && <RouteActions {...of} />}
      <Invoices money={money} {...of} />
      <Expenses money={money} {...of} />
    </>
  );
}

function Facts({ facts }: { readonly facts: readonly RouteFact[] }) {
  const styles = useStyles(createPremiumStyles);
  return (
    <View style={styles.facts}>
      {facts.map((fact) => (
        <Fact key={fact.label} {...fact} />
      ))}
    </View>
  );
}

function Invoices({ money, ...of }: RouteDetailsProps) {
  const styles = useStyles(createPremiumStyles);
  const { InvoiceForm } = tripPieces;
  const word = routeDirectionWord(of.route);
  const none = takesInvoice(of.route) ? `Hakuna ${word} invoice.` : 'Hakuna invoice.';
  return (
    <>
      <Text style={styles.section}>{`Invoices (${word}) (${money?.invoices.length ?? 'Checking…'})`}</Text>
      {money?.invoices.length === 0 && <Text style={styles.muted}>{none}</Text>}
      <View style={styles.grid}>
        {money &&
          sortNewestFirst(money.invoices).map((invoice, place) => (
            <InvoiceCard key={firstPresentText(invoice, INVOICE_NUMBER) || place} invoice={invoice} />
          ))}
      </View>
      {InvoiceForm && <InvoiceForm {...of} />}
    </>
  );
}

function InvoiceCard({ invoice }: { readonly invoice: JsonRecord }) {
  const styles = useStyles(createPremiumStyles);
  return (
    <View style={[styles.innerCard, styles.cell]}>
      <Text style={styles.title}>{`#${firstPresentText(invoice, INVOICE_NUMBER) || '-'}`}</Text>
      <View style={styles.facts}>
        <Fact label="Amount: " value={hasRowAmount(invoice) ? formatTzs(rowAmount(invoice)) : '—'} />
        <Fact label="Date: " value={formatDisplayDateOnly(firstPresent(invoice, INVOICE_DATE))} />
        <Fact label="Status: " value={fieldText(invoice.status) || '-'} />
      </View>
    </View>
  );
}

function Expenses({ money, ...of }: RouteDetailsProps) {
  const styles = useStyles(createPremiumStyles);
  const { ExpenseForm } = tripPieces;
  return (
    <>
      <Text style={styles.section}>{`Expenses (${money?.expenses.length ?? 'Checking…'})`}</Text>
      {ExpenseForm && <ExpenseForm {...of} />}
      {money?.expenses.length === 0 && <Text style={styles.muted}>Hakuna gharama bado.</Text>}
      <View style={styles.grid}>
        {money?.expenses.map((expense, index) => (
          <View key={expenseRowId(expense) || index} style={styles.cell}>
            <RouteExpenseRow {...of} expense={expense} index={index} />
          </View>
        ))}
      </View>
    </>
  );
}

interface RouteExpenseRowProps extends RoutePieceProps {
  readonly expense: JsonRecord;
  readonly index: number;
}

/** An expense of a route, framed once the user has chosen to view it. */
function RouteExpenseRow({ expense, index, ...of }: RouteExpenseRowProps) {
  const desk = useTripsDesk();
  const styles = useStyles(buildStyles);
  const id = expenseRowId(expense);
  const frame = useRevealed(id);
  const isChosen = useTrips(({ highlightedExpenseId }) => id !== '' && highlightedExpenseId === id);
  const { ExpenseActions } = tripPieces;
  return (
    <View ref={frame} style={isChosen && styles.chosen}>
      <RouteExpenseReviewCard
        expense={expense}
        index={index}
        closedRecord={isClosedRoute(of.route)}
        onView={id ? () => desk.write({ highlightedExpenseId: id }) : undefined}
        footer={ExpenseActions && <ExpenseActions {...of} expense={expense} />}
      />
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({ chosen: { borderWidth: 2, borderColor: accentText(palette), borderRadius: 10 } });
