/*
 * Gives DocumentButtons a handler for each bank document: statements, account details and pictures
 * of an account. The statements share statementOf, which collects two weeks of one account and
 * turns them into sections; the PDF and the workbook differ in the writer that takes these
 * sections. The pictures go another way: their handlers build a model and pass it through a ref to
 * a host component, which is why the two hosts are mounted beside the buttons.
 */
import { useRef } from 'react';

import { fetchBankAccountStatementRows, peekBankStatementSummary } from '@/core/server-calls/bankStatementRows';
import { businessDay } from '@/core/time/businessTime';
import { readBankAccountLabelFromRecord } from '@/records/treasury/bankAccountLabels';
import { BankAccountDetailSnapCard } from '@/reports/bank/BankAccountDetailSnapCard';
import { BankAccountDetailSnapHost } from '@/reports/bank/BankAccountDetailSnapHost';
import {
  type BankAccountCustomerDetail,
  type BankAccountDetailSnapModel,
  buildBankAccountCustomerDetailModel,
  buildBankAccountDetailSnapModel,
} from '@/reports/bank/bankDetails';
import { enrichBankStatementRowsForExport } from '@/reports/bank/statementEnrichment';
import { buildBankAccountStatementSections } from '@/reports/bank/statementSections';
import { shareBankAccountCustomerDetailPdf } from '@/reports/documents/documentPdfs';
import { PictureCaptureHost, type PictureHost } from '@/reports/sharing/PictureCaptureHost';
import { shareReportPdf } from '@/reports/writers/reportPdf';
import { shareReportXlsx } from '@/reports/writers/workbookShare';
import { DocumentButtons, type ReviewRecords } from '../kit/DocumentButtons';

async function statementOf(records: ReviewRecords, currency: string) {
  const accounts = await records.list('/bank-accounts');
  // If several accounts have this currency, the first one in the list is used.
  const account = accounts.find((one) => one.currency === currency) ?? {};
  const [token, id] = [await records.token(), String(account.id)];
  // The period starts 14 times 24 hours back: on 15 October it runs from 1 October to 15 October.
  const period = { from: businessDay(Date.now() - 14 * 24 * 60 * 60 * 1000), to: businessDay() };
  const lines = await enrichBankStatementRowsForExport(token, await fetchBankAccountStatementRows(token, id, period));
  const label = readBankAccountLabelFromRecord(account);
  // Takes the same id and period as the fetch above, but no token, and isn't awaited. Keep it
  // after that fetch.
  const summary = peekBankStatementSummary(id, period);
  return { label, sections: buildBankAccountStatementSections(label, lines, period, currency, summary) };
}

async function printStatement(records: ReviewRecords, currency: string): Promise<void> {
  const { label, sections } = await statementOf(records, currency);
  await shareReportPdf(`Bank statement — ${label}`, sections, `bank-statement-${label}`, { landscape: true });
}

export default function BankDocuments() {
  const customerPictures = useRef<PictureHost<BankAccountCustomerDetail>>(null);
  const brandedPictures = useRef<PictureHost<BankAccountDetailSnapModel>>(null);
  return (
    <>
      <DocumentButtons
        documents={{
          'Bank statement': (records) => printStatement(records, 'TZS'),
          'Bank statement in dollars': (records) => printStatement(records, 'USD'),
          'Bank statement workbook': async (records) => {
            // The same shilling account and period as in the first button; the label isn't needed,
            // because the name passed below is fixed.
            const { sections } = await statementOf(records, 'TZS');
            // A sheet has a name where a section has a heading, so each section becomes one sheet
            // with the same rows.
            await shareReportXlsx(
              sections.map(({ heading, rows }) => ({ name: heading, rows })),
              'statement',
            );
          },
          'Bank details': async (records) => {
            const account = await records.first('/bank-accounts');
            await shareBankAccountCustomerDetailPdf(account, String(account.account_name));
          },
          'Bank details picture': async (records) => {
            const account = await records.first('/bank-accounts');
            // While the host isn't mounted, current is null. The whole call is then skipped
            // without an error, and the model isn't built either. The same holds for the balance
            // picture below.
            await customerPictures.current?.captureAndShare(buildBankAccountCustomerDetailModel(account));
          },
          'Bank balance picture': async (records) => {
            const account = await records.first('/bank-accounts');
            await brandedPictures.current?.captureAndShare(buildBankAccountDetailSnapModel(account, ''));
          },
        }}
      />
      <BankAccountDetailSnapHost ref={customerPictures} />
      <PictureCaptureHost
        ref={brandedPictures}
        card={(model, onAssetsReady) => (
          <BankAccountDetailSnapCard model={model} showBalances onAssetsReady={onAssetsReady} />
        )}
        dialogTitle={({ accountTitle }) => accountTitle}
        fileBase={() => 'balance'}
        timeOutMessage="The logo did not load."
        missingViewMessage="There is no card."
      />
    </>
  );
}
