import { useRef } from 'react';

import { normalizeApiListResponse } from '@/core/http/envelope';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { buildPersonalFinanceRefLookups } from '@/records/expenses/personal/personalRefs';
import { PersonalFinanceVoucherSnapHost } from '@/reports/personal/PersonalFinanceVoucherSnapHost';
import { buildPersonalFinanceListSheet } from '@/reports/personal/personalFinanceSheet';
import {
  buildPersonalFinanceVoucherHtml,
  getPersonalFinanceVoucherModel,
  type PersonalFinanceKind,
  type PersonalFinanceVoucherModel,
  personalFinanceVoucherFileBase,
} from '@/reports/personal/personalFinanceVoucher';
import { loadHarboLogoDataUri } from '@/reports/sharing/companyLogo';
import type { PictureHost } from '@/reports/sharing/PictureCaptureHost';
import { BalanceTransferVoucherSnapHost } from '@/reports/transfers/BalanceTransferVoucherSnapHost';
import { balanceTransferExportFileSlug } from '@/reports/transfers/balanceTransferNames';
import { buildBalanceTransferExcelSections } from '@/reports/transfers/balanceTransferSheets';
import {
  type BalanceTransferVoucherModel,
  buildBalanceTransferVoucherHtml,
  getBalanceTransferVoucherModel,
} from '@/reports/transfers/balanceTransferVoucher';
import { buildCashTransferVoucherHtml, CASH_TRANSFER_VOUCHER_TITLE } from '@/reports/transfers/cashTransferVoucher';
import { sharePrintableHtml } from '@/reports/writers/printableHtml';
import { shareReportPdf } from '@/reports/writers/reportPdf';
import { DocumentButtons, type ReviewRecords } from '../kit/DocumentButtons';

/**
 * A transfer as older servers send it, without the suppliers' names. These have to be found in the suppliers' own
 * records.
 */
async function transferWithLedgers(records: ReviewRecords) {
  const { from_supplier_name, to_supplier_name, ...transfer } = await records.first('/balance-transfers?limit=1');
  const ledgerOf = async (id: unknown) => {
    const balance = await records.record(`/supplier-balances/${id}`);
    return {
      out_transfered_balance: normalizeApiListResponse(balance.out_transfered_balance),
      in_transfered_balance: normalizeApiListResponse(balance.in_transfered_balance),
    };
  };
  const [from, to] = await Promise.all([ledgerOf(transfer.from_supplier_id), ledgerOf(transfer.to_supplier_id)]);
  return { transfer, from, to };
}

async function printPersonal(records: ReviewRecords, path: string, kind: PersonalFinanceKind): Promise<void> {
  const entry = await personalEntry(records, path);
  const html = buildPersonalFinanceVoucherHtml(entry, 'description', kind, await loadHarboLogoDataUri());
  await sharePrintableHtml({ html }, personalFinanceVoucherFileBase(entry, 'description', kind));
}

/** Adds an account, another owner's truck and a receipt, because the review service's records don't have them. */
async function personalEntry(records: ReviewRecords, path: string): Promise<JsonRecord> {
  const [entry, account] = await Promise.all([records.first(path), records.first('/bank-accounts')]);
  return {
    ...entry,
    account,
    truck_owner_name: 'Kilimanjaro Hauliers',
    narration: 'Paid for the second term of 2026, with books and uniforms; the school sent its receipt by post.',
    status: 'paid',
    receipt_url: `${globalThis.location.protocol}//localhost:4010/receipt.png`,
  };
}

export default function Vouchers() {
  const transferPictures = useRef<PictureHost<BalanceTransferVoucherModel>>(null);
  const personalPictures = useRef<PictureHost<PersonalFinanceVoucherModel>>(null);
  return (
    <>
      <DocumentButtons
        documents={{
          'Balance transfer voucher': async (records) => {
            const { transfer, from, to } = await transferWithLedgers(records);
            const html = buildBalanceTransferVoucherHtml(transfer, from, to, await loadHarboLogoDataUri());
            await sharePrintableHtml({ html }, balanceTransferExportFileSlug(transfer));
          },
          'Balance transfer picture': async (records) => {
            const { transfer, from, to } = await transferWithLedgers(records);
            await transferPictures.current?.captureAndShare(getBalanceTransferVoucherModel(transfer, from, to));
          },
          'Balance transfer details': async (records) => {
            const { transfer, from, to } = await transferWithLedgers(records);
            await shareReportPdf('Transfer', buildBalanceTransferExcelSections(transfer, from, to), 'details');
          },
          'Cash transfer voucher': async (records) => {
            const transfers = await records.list('/cash-transfer');
            const inDollars = transfers.find(({ from_account_currency: currency }) => currency === 'USD');
            const html = buildCashTransferVoucherHtml(inDollars ?? transfers[0] ?? {}, await loadHarboLogoDataUri());
            await sharePrintableHtml({ html }, CASH_TRANSFER_VOUCHER_TITLE);
          },
          'Personal expense voucher': (records) => printPersonal(records, '/personal-expenses', 'expense'),
          'Personal revenue voucher': (records) => printPersonal(records, '/personal-revenues', 'revenue'),
          'Personal expense picture': async (records) => {
            const entry = await personalEntry(records, '/personal-expenses');
            const model = getPersonalFinanceVoucherModel(entry, 'expense_name', 'expense');
            await personalPictures.current?.captureAndShare(model);
          },
          'Personal revenue list': async (records) => {
            const lookups = buildPersonalFinanceRefLookups([], [], await records.list('/bank-accounts'));
            const rows = buildPersonalFinanceListSheet(
              await records.list('/personal-revenues'),
              'description',
              lookups,
            );
            await shareReportPdf('Personal revenue', [{ heading: 'Personal revenue', rows }], 'list');
          },
        }}
      />
      <BalanceTransferVoucherSnapHost ref={transferPictures} />
      <PersonalFinanceVoucherSnapHost ref={personalPictures} />
    </>
  );
}
