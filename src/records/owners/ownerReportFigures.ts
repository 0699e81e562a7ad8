import type { JsonRecord } from '@/core/json/jsonRecord';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { formatLocalYmd } from '@/core/time/deviceDay';

import { formatPhoneDisplay } from '../users/readPhoneNumbers';
import { resolveOwnerPositions, type SignedPosition } from './ownerPositions';
import { normalizeReportDate } from './ownerReportDates';
import { formatAmount } from './ownerReportLabels';
import { recalculateTruckOwnerFinanceRoot } from './ownerReportRoot';
import type { OwnerUnpaidInvoice } from './ownerUnpaidInvoices';
import { pickLargerNumber, pickNumber } from './reportFields';

/** The figures in an owner's printed report and workbook. */
export interface TruckOwnerReportFigures {
  readonly ownerName: string;
  readonly ownerPhone: string;
  readonly ownerEmail: string;
  readonly ownerGender: string;
  readonly ownerStatus: string;
  readonly trucksCount: number;
  readonly totalTrucks: number;
  readonly income: number;
  readonly directExp: number;
  readonly indirectExp: number;
  readonly netProfit: number;
  readonly personalExp: number;
  readonly personalRev: number;
  /** The position after all unpaid invoices have been collected. */
  readonly balPaid: SignedPosition;
  readonly ownerAmount: SignedPosition;
  readonly unpaidAmount: number;
  readonly totalTrucksValue: number;
  readonly totalTrailers: number;
  readonly totalTrailerValue: number;
  readonly unpaidInvoices: readonly OwnerUnpaidInvoice[];
  readonly reportPeriodFrom: string;
  readonly reportPeriodTo: string;
}

const OWNER = fieldList('owner', 'owner_details', 'details');
const NAME = fieldList('full_name', 'name');
const PHONE = fieldList('phone_number', 'owner_phone', 'phone');
const EMAIL = fieldList('email', 'owner_email');
const GENDER = fieldList('gender');
const STATUS = fieldList('status', 'owner_status', 'active_status');

export function parseTruckOwnerReportForPrint(
  report: JsonRecord,
  ownerName: string,
  fromDate: string,
  toDate: string,
): TruckOwnerReportFigures {
  const root = recalculateTruckOwnerFinanceRoot(report);
  const named = firstPresent(root, OWNER);
  const owner = isJsonRecord(named) ? named : root;
  const trucks = pickLargerNumber(
    root,
    ['total_trucks', 'trucks_count', 'truck_count'],
    ['totalTrucks', 'total_trucks'],
  );
  const { positionWhenPaid, currentPosition } = resolveOwnerPositions(root);
  return {
    ownerName: ownerName.trim() || firstFilledText(owner, NAME) || 'Truck Owner',
    ownerPhone: formatPhoneDisplay(firstFilledText(owner, PHONE)) || '-',
    ownerEmail: firstFilledText(owner, EMAIL) || '-',
    ownerGender: firstFilledText(owner, GENDER) || '-',
    ownerStatus: firstFilledText(owner, STATUS) || '-',
    trucksCount: trucks,
    totalTrucks: trucks,
    income: root.income,
    directExp: root.direct_expenses,
    indirectExp: root.indirect_expenses,
    netProfit: root.net_profit,
    personalExp: root.personal_expenses,
    personalRev: root.personal_revenue,
    balPaid: positionWhenPaid,
    ownerAmount: currentPosition,
    unpaidAmount: pickNumber(root, ['unpaid_invoices_amount']),
    totalTrucksValue: pickLargerNumber(
      root,
      ['total_trucks_value', 'trucks_value', 'totalTrucksValue'],
      ['totalTrucksValue', 'total_trucks_value'],
    ),
    totalTrailers: pickLargerNumber(
      root,
      ['total_trailers', 'trailers_count', 'total_trailer', 'totalTrailers'],
      ['totalTrailers', 'total_trailers'],
    ),
    totalTrailerValue: pickLargerNumber(
      root,
      ['total_trailer_value', 'trailers_value', 'totalTrailersValue'],
      ['totalTrailersValue', 'total_trailer_value'],
    ),
    unpaidInvoices: root.owner_unpaid_invoices,
    reportPeriodFrom: boundOf(fromDate, root.report_period_from, root.reportPeriodFrom),
    reportPeriodTo: boundOf(toDate, root.report_period_to, root.reportPeriodTo),
  };
}

/** The requested date takes precedence over the one in the report. */
function boundOf(...bounds: readonly unknown[]): string {
  return bounds.map(normalizeReportDate).find(Boolean) ?? '—';
}

export { formatAmount as formatTruckOwnerReportMoney };

/** The file name of an owner's report without its extension, such as "NORTH_ROAD_HAULIERS_LTD_2025_03_05". */
export function truckOwnerReportExportLabel(ownerName: string, date: Date = new Date()): string {
  const name = (ownerName || 'Truck_owner')
    .trim()
    .toUpperCase()
    .replace(/[^A-Za-z0-9_\u00C0-\u024F]+/g, '_')
    .replace(/^_+|_+$/g, '');
  return `${name || 'TRUCK_OWNER'}_${formatLocalYmd(date).replaceAll('-', '_')}`;
}
