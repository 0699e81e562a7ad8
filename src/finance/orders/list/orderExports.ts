import { buildOrderPaymentListSheet } from '@/reports/orders/orderPaymentSections';
import { buildStockOrderListSheet } from '@/reports/orders/stockOrderListSheet';
import type { ExportContent, ListExport } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import type { EndpointFlags } from '@/resource-list/engine/endpointFlags';
import {
  buildExportInfoTable,
  createCsvExport,
  createReportExports,
  listTitleForFileName,
} from '@/resource-list/exports/exportParts';
import { generalPictureExport } from '@/resource-list/exports/generalExports';

function isReportsOrdersEndpoint({ path }: EndpointFlags): boolean {
  return path === '/reports/orders';
}

function ordersModuleKey(flags: EndpointFlags): string {
  return isReportsOrdersEndpoint(flags) ? 'reports-orders' : 'stock-orders';
}

const fileBase = (list: OpenList) => `${ordersModuleKey(list.getSetup().flags)}-${listTitleForFileName(list)}`;

function orderContent(list: OpenList): ExportContent {
  const { props, flags } = list.getSetup();
  const label = isReportsOrdersEndpoint(flags) ? 'Orders report' : 'Stock orders';
  const orders = list.rows('visible');
  return {
    title: `${label} — ${props.title} (${orders.length})`,
    fileBase: fileBase(list),
    tables: [
      { ...buildExportInfoTable(list, ['Orders', orders.length]), sheet: null },
      { heading: 'Orders', sheet: label, rows: buildStockOrderListSheet(orders) },
    ],
  };
}

export const orderExports: readonly ListExport[] = [
  createCsvExport('CSV', fileBase, (list) => buildStockOrderListSheet(list.rows('visible'))),
  ...createReportExports({ pdf: 'PDF', xlsx: 'Excel' }, orderContent),
  generalPictureExport,
];

const paymentFileBase = (list: OpenList) => `order-payments-${listTitleForFileName(list)}`;

function paymentContent(list: OpenList): ExportContent {
  const payments = list.rows('visible');
  return {
    title: `Order payments — ${list.getSetup().props.title} (${payments.length})`,
    fileBase: paymentFileBase(list),
    tables: [
      { ...buildExportInfoTable(list, ['Payments', payments.length]), sheet: null },
      {
        heading: 'Payments',
        sheet: 'Order payments',
        rows: buildOrderPaymentListSheet(payments),
      },
    ],
  };
}

export const orderPaymentExports: readonly ListExport[] = [
  createCsvExport('CSV', paymentFileBase, (list) => buildOrderPaymentListSheet(list.rows('visible'))),
  ...createReportExports({ pdf: 'PDF', xlsx: 'Excel' }, paymentContent),
  generalPictureExport,
];
