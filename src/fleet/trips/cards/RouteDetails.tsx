import { Text, View } from 'react-native';

import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { codeToWords } from '@/core/text/codeToWords';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { formatDisplayDateOnly } from '@/records/documentDates';
import { RouteReportActions } from '@/ui/route-reports/RouteReportActions';

import { NewExpense } from '../expenses/NewExpense';
import { RouteExpenseRow } from '../expenses/RouteExpenseRow';
import { RouteActions } from '../forms/RouteActions';
import { RouteStage } from '../forms/RouteStage';
import { NewInvoice } from '../invoices/NewInvoice';
import { expenseRowId } from '../records/recordIdentity';
import { formatTzs, hasRowAmount, rowAmount, sortNewestFirst } from '../records/rowDisplay';
import { createPremiumStyles } from '../screen/tripsStyles';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { Fact } from './Fact';
import {
  buildRouteFacts,
  buildRouteFinanceFacts,
  isBillableRoute,
  type RouteFact,
  type RouteFinances,
  routeDirectionWord,
} from './routeCardValues';
import type { RouteRecordProps } from './tripRecordProps';
import { useScrollTarget } from './useScrollTarget';
import { routeInvoicesId } from './viewRouteInvoices';

interface RouteDetailsProps extends RouteRecordProps {
  readonly money: RouteFinances | null;
}

const INVOICE_NUMBER = fieldList('invoice_number', 'id');
const INVOICE_DATE = fieldList('invoice_date', 'created_at');
/** Parts of the route that load later push the invoices down. */
const ROOM_BELOW = 240;
const GROUP = { gap: PREMIUM_SPACE.xs };

export function RouteDetails({ money, ...of }: RouteDetailsProps) {
  const { token } = useTripsViewModel();
  return (
    <>
      <Facts facts={buildRouteFacts(of.route, of.routeId)} />
      <RouteStage {...of} />
      <Facts facts={buildRouteFinanceFacts(of.route, money)} />
      <RouteActions {...of} />
      <RouteReportActions token={token} routeId={of.routeId} />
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
  const saved = useTripsState(({ forms }) => forms.savedInvoices.get(of.routeId));
  const area = useScrollTarget(routeInvoicesId(of.routeId), ROOM_BELOW);
  const word = routeDirectionWord(of.route);
  const canBill = isBillableRoute(of.route) && money?.invoices.length === 0;
  const none = isBillableRoute(of.route) ? `Hakuna ${word} invoice.` : 'Hakuna invoice.';
  return (
    <>
      {saved && (
        <Text
          accessibilityLiveRegion="polite"
          style={[styles.text, styles.good]}
        >{`Invoice ${saved} saved — visible below.`}</Text>
      )}
      <View ref={area} style={GROUP}>
        <Text style={styles.section}>{`Invoices (${word}) (${money?.invoices.length ?? 'Checking…'})`}</Text>
        {money?.invoices.length === 0 && <Text style={styles.muted}>{none}</Text>}
        <View style={styles.grid}>
          {money &&
            sortNewestFirst(money.invoices).map((invoice, place) => (
              <InvoiceCard key={firstPresentText(invoice, INVOICE_NUMBER) || place} invoice={invoice} />
            ))}
        </View>
      </View>
      {canBill && <NewInvoice {...of} />}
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
        <Fact label="Status: " value={codeToWords(fieldText(invoice.status)) || '-'} />
      </View>
    </View>
  );
}

function Expenses({ money, ...of }: RouteDetailsProps) {
  const styles = useStyles(createPremiumStyles);
  return (
    <>
      <Text style={styles.section}>{`Expenses (${money?.expenses.length ?? 'Checking…'})`}</Text>
      <NewExpense {...of} />
      {money?.expenses.length === 0 && <Text style={styles.muted}>Hakuna gharama bado.</Text>}
      <View style={styles.grid}>
        {money?.expenses.map((expense, index) => (
          <RouteExpenseRow key={expenseRowId(expense) || index} {...of} expense={expense} index={index} />
        ))}
      </View>
    </>
  );
}
