import { fieldText } from '@/core/json/jsonRecord';
import { formatMoney } from '@/core/money/moneyText';
import { truckFinanceSnapshotFromListRow } from '@/records/trucks/truckFinance';
import type { CardLine } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { CardDefinition } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { loadStateSlice } from '@/resource-list/engine/loadStateSlice';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { createTruckWorkspaceOpener } from './createTruckWorkspaceOpener';

const TruckDetails = createLazyComponent(async () => (await import('./TruckDetails')).TruckDetails);

export const truckCard: CardDefinition = {
  header: (truck, list) => ({ lines: [...openTripLine(truck), ...moneyLines(truck, missingFigure(list))] }),
  details: TruckDetails,
  tap: createTruckWorkspaceOpener,
};

function openTripLine(truck: Row): readonly CardLine[] {
  return [{ label: 'Open trip:', value: openTrip(truck), isShort: true }];
}

function openTrip(truck: Row): string {
  const count = openTripCount(truck);
  if (count === null) return truck.isOnTrip === true || truck.isOnTrip === 1 ? 'yes' : 'none';
  return count > 0 ? fieldText(truck.open_trip_number) || 'number was not stored' : 'none';
}

/** Null if the server doesn't send the number of open trips. */
function openTripCount({ open_trip_count }: Row): number | null {
  const text = fieldText(open_trip_count);
  return text !== '' && Number.isFinite(Number(text)) ? Number(text) : null;
}

function missingFigure(list: OpenList): string {
  const { loading } = list.read(loadStateSlice);
  return loading === 'first' || loading === 'reload' ? 'Loading' : 'Unavailable';
}

function moneyLines(truck: Row, missing: string): readonly CardLine[] {
  const finance = truckFinanceSnapshotFromListRow(truck);
  const money = (amount: number | undefined) => (amount === undefined ? missing : formatMoney(amount));
  const isProvisional = finance !== null && (Boolean(truck.profitProvisional) || (openTripCount(truck) ?? 0) > 0);
  const net = money(finance?.truckNet);
  return [
    { label: 'Direct expenses:', value: money(finance?.directExpenses), strong: true },
    { label: 'Indirect expenses:', value: money(finance?.indirectExpenses) },
    { label: 'Total expenses:', value: money(finance?.totalExpenses) },
    { label: 'Total revenue:', value: money(finance?.totalRevenue), strong: true },
    {
      label: 'Net profit:',
      value: isProvisional ? `${net} · provisional while a trip is open` : net,
      tone: (finance?.truckNet ?? 0) < 0 ? 'bad' : 'good',
    },
  ];
}
