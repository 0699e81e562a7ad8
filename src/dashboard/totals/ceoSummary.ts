import type { JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { formatDeviceNumber, formatMoney, formatMoneyWhole } from '@/core/money/moneyText';
import type { ModulesRouteParams } from '@/navigation/workspace/moduleTab';

export type CeoCurrencyMode = 'tzs' | 'usd';

/** A figure that opens its records when pressed. */
export interface CeoFigure {
  readonly label: string;
  readonly text: string;
  readonly isLoss?: boolean;
  readonly note?: string;
  readonly link: string;
  readonly opens: ModulesRouteParams;
}

export interface CeoFigureGroup {
  readonly heading: string;
  readonly hint?: string;
  readonly figures: readonly CeoFigure[];
}

interface Balances {
  readonly tzsCash: unknown;
  readonly tzsBank: unknown;
  readonly usdCashCents: unknown;
  readonly usdBankCents: unknown;
}

/** With this search text, the routes module shows only open routes. */
const OPEN_ROUTES_QUERY = '__routes_status_open__';

/** Each balance separately, because shillings and dollars are never added up. */
export function dashboardCurrencyLines({ tzsCash, tzsBank, usdCashCents, usdBankCents }: Balances) {
  return {
    tzsCash: formatMoneyWhole(amountOrZero(tzsCash)),
    tzsBank: formatMoneyWhole(amountOrZero(tzsBank)),
    usdCash: `USD ${formatCentsAsDollars(usdCashCents)}`,
    usdBank: `USD ${formatCentsAsDollars(usdBankCents)}`,
  };
}

export function formatCeoBalances(summary: JsonRecord) {
  return dashboardCurrencyLines({
    tzsCash: summary.cash_balance,
    tzsBank: summary.bank_balance,
    usdCashCents: summary.cash_balance_usd,
    usdBankCents: summary.bank_balance_usd,
  });
}

export function formatCentsAsDollars(cents: unknown): string {
  return (amountOrZero(cents) / 100).toFixed(2);
}

export function buildCeoFigureGroups(summary: JsonRecord): readonly CeoFigureGroup[] {
  const count = (value: unknown) => formatDeviceNumber(amountOrZero(value), 0, 3);
  const money = (value: unknown) => formatMoney(amountOrZero(value));
  const trucks = summary.total_trucks_operational ?? summary.total_trucks;
  // True if the figure leaves out only test trucks. The list of trucks does the same by default, so both numbers match.
  const areAllCounted =
    amountOrZero(trucks) === amountOrZero(summary.total_trucks) - amountOrZero(summary.total_trucks_fixture);
  const profit = (value: unknown) => ({ text: money(value), isLoss: amountOrZero(value) < 0 });
  return [
    {
      heading: 'Malori na safari',
      hint: 'Open trips and open routes are different lists from this dashboard read. Truck list money is all dates in TZS.',
      figures: [
        {
          label: 'Malori (operational)',
          text: count(trucks),
          note: `${count(summary.total_trucks)} trucks in all, including ${count(summary.total_trucks_fixture)} test trucks. The truck list leaves out test trucks too.`,
          link: 'Fungua orodha ya malori →',
          opens: { openModuleId: 'trucks', openAction: areAllCounted ? undefined : 'active-only' },
        },
        {
          label: 'Open trips',
          text: count(summary.open_trips ?? summary.active_trips),
          note: 'Trips with status open, active, or initiated.',
          link: 'Open the trip list →',
          opens: { openModuleId: 'trips' },
        },
        {
          label: 'Open routes',
          text: count(summary.open_routes),
          note: 'Routes whose status is exactly open.',
          link: 'Open that route list →',
          opens: { openModuleId: 'routes', openSearchQuery: OPEN_ROUTES_QUERY },
        },
      ],
    },
    {
      heading: 'Leo (TZS)',
      figures: [
        {
          label: 'Mapato ya leo',
          text: money(summary.today_revenue),
          link: 'Fungua invoices/mapato →',
          opens: { openModuleId: 'invoices', openAction: 'today' },
        },
        {
          label: 'Faida ya leo',
          ...profit(summary.today_profit),
          link: 'Fungua uchambuzi wa trips →',
          opens: { openModuleId: 'reports-trips' },
        },
      ],
    },
    {
      heading: 'Mwezi huu (TZS)',
      figures: [
        {
          label: 'Mapato ya mwezi huu',
          text: money(summary.month_revenue),
          link: 'Fungua invoices za mwezi →',
          opens: { openModuleId: 'invoices', openAction: 'month' },
        },
        {
          label: 'Gharama za mwezi huu (jumla)',
          text: money(summary.month_expenses_total ?? summary.month_expenses_direct),
          link: 'Fungua gharama za mwezi →',
          opens: { openModuleId: 'expenses', openAction: 'month' },
        },
        {
          label: 'Faida ya mwezi huu',
          ...profit(summary.month_profit),
          link: 'Fungua uchambuzi wa faida →',
          opens: { openModuleId: 'sales-by-registration' },
        },
      ],
    },
    {
      heading: 'Ankra',
      figures: [
        {
          label: 'Idadi ankra zisizolipwa',
          text: count(summary.unpaid_invoices_count),
          note: `Kiasi cha ankra zisizolipwa: ${money(summary.unpaid_invoices_total)}`,
          link: 'Fungua ankra zisizolipwa →',
          opens: { openModuleId: 'invoices', openInvoiceFilter: 'unpaid' },
        },
      ],
    },
  ];
}
