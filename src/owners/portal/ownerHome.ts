import type { Loaded } from '@/core/actions/loaded';
import { formatMoneyWhole } from '@/core/money/moneyText';

import {
  activeTrucks,
  type OwnerAmount,
  type OwnerCommandCenter,
  type OwnerPayoutAvailability,
  type OwnerTruck,
} from './ownerPortalRecords';

/** The trucks on the home screen. An empty list of operational trucks means none, even if `trucks` contains some. */
export function getOwnerHomeTrucks(center: OwnerCommandCenter | null | undefined): readonly OwnerTruck[] {
  return center?.operationalTrucks ?? activeTrucks(center?.trucks ?? []);
}

/** Warnings about trucks with missing or expired papers, or without GPS. */
export function buildOwnerTruckAlerts(trucks: readonly OwnerTruck[]): readonly string[] {
  const papers = trucks.filter(({ papers: { kind } }) => kind === 'missing' || kind === 'expired').length;
  const offline = trucks.filter(isOwnerTruckOffline).length;
  return [
    ...(papers > 0
      ? [papers === 1 ? '1 truck needs document attention.' : `${papers} trucks need document attention.`]
      : []),
    ...(offline > 0
      ? [offline === 1 ? '1 truck sends no GPS position.' : `${offline} trucks send no GPS position.`]
      : []),
  ];
}

export function isOwnerTruckOffline({ gps: { status } }: OwnerTruck): boolean {
  return status === 'offline' || status === 'unavailable';
}

export function formatAmountOrUnavailable(amount: OwnerAmount): string {
  if (amount === null) return '—';
  return Number.isFinite(amount) ? formatMoneyWhole(amount) : 'Unavailable';
}

export interface PayoutAvailabilityLine {
  readonly label: string;
  readonly text: string;
}

/** Figures that aren't loaded yet are "—". */
export function buildPayoutAvailabilityLines({
  value,
}: Loaded<OwnerPayoutAvailability | null>): readonly PayoutAvailabilityLine[] {
  const figure = (amount: OwnerAmount | undefined) => formatAmountOrUnavailable(amount ?? null);
  const cash = (amount: OwnerAmount | undefined) => (value?.isUnavailable ? 'Unavailable' : figure(amount));
  return [
    { label: 'Account balance', text: cash(value?.accountBalance) },
    { label: 'Reserved for requests', text: figure(value?.reserved) },
    // Left out at zero, because most owners have no such loans.
    ...(value?.employeeLoans ? [{ label: 'Outstanding employee loans', text: figure(value.employeeLoans) }] : []),
    { label: 'Available to request', text: cash(value?.availableToRequest) },
  ];
}
