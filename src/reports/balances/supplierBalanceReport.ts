import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoney } from '@/core/money/moneyText';
import { pickBestSupplier, supplierDisplayName, supplierMatchHints } from '@/records/matching/suppliers';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import { buildSupplierListSheet } from '@/reports/suppliers/supplierListSheet';
import { buildSupplierStatementSections } from '@/reports/suppliers/supplierStatement';
import { loadSupplierStatementExportData } from '@/reports/suppliers/supplierStatementData';
import { type RequestedFileFormat, shareReportTables } from '@/reports/writers/shareReportTables';

import { noMatchReply, type ReportReply, shareListReport } from './listReport';

export interface SupplierBalanceReportRequest {
  readonly supplierQuery: string;
  readonly format: RequestedFileFormat;
  readonly scope: 'supplier' | 'all';
  /** Limits the tables of one supplier's statement. */
  readonly period?: { readonly from: string; readonly to: string; readonly name: string };
}

/** Exports the balances of all suppliers, or the statement of one. */
export async function runExportSupplierBalanceReport(
  token: string,
  wish: SupplierBalanceReportRequest,
): Promise<ReportReply> {
  const { supplierQuery, scope, format } = wish;
  const suppliers = await loadSuppliersForReport(token);
  const count = suppliers.length;
  if (count === 0) return { message: 'No suppliers found.' };
  if (scope === 'all' || supplierQuery.trim() === '') {
    const title = 'Supplier balances';
    const facts = [
      ['Report', title],
      ['Suppliers', count],
    ];
    const shared = await shareListReport(title, facts, buildSupplierListSheet(suppliers), 'supplier-balances', format);
    return { message: `Supplier balance report exported (${count} supplier(s), ${shared}).` };
  }
  const supplier = pickBestSupplier(suppliers, supplierQuery);
  if (!supplier) return noMatchReply('supplier', supplierQuery, supplierMatchHints(suppliers));
  return exportStatement(token, supplier, wish);
}

/** On older servers, only `/suppliers` has the balances. */
export async function loadSuppliersForReport(token: string): Promise<readonly JsonRecord[]> {
  const answer = await fetchAuthedResource('/supplier-balances', token).catch(() =>
    fetchAuthedResource('/suppliers', token),
  );
  return normalizeApiListResponse(answer);
}

/** Throws if a part can't be loaded, because the rest would look complete. */
async function exportStatement(
  token: string,
  supplier: JsonRecord,
  { format, period }: SupplierBalanceReportRequest,
): Promise<ReportReply> {
  const id = readSupplierId(supplier);
  const name = supplierDisplayName(supplier);
  if (!id) return { message: 'Supplier id missing on server.' };
  const data = await loadSupplierStatementExportData(token, id);
  const fact = (field: string) => fieldText(data.supplier[field]) || fieldText(supplier[field]);
  const profile = {
    name,
    phone: fact('phone_number'),
    email: fact('email'),
    location: fact('location'),
    status: fact('status'),
  };
  const sections = buildSupplierStatementSections(
    profile,
    data,
    period ? { fromYmd: period.from, toYmd: period.to } : null,
  );
  const options = { landscape: true, compactUuids: true };
  const title = `Supplier statement — ${name}`;
  const shared = await shareReportTables(title, sections, `${name}-supplier-statement`, format, options);
  const { available_amount: available } = data.balance;
  return {
    message: [
      `Supplier balance report exported for ${name}${period ? `, ${period.name}` : ''} (${shared}).`,
      `Available: ${available === null ? '—' : formatMoney(available)}`,
    ].join('\n'),
  };
}
