import { documentHtml, factTableHtml } from '@/reports/documents/documentHtml';
import { singleLineHtml } from '@/reports/writers/htmlText';
import { NARROW_MARGINS } from '@/reports/writers/pageLayout';

import {
  type BankAccountCustomerDetail,
  bankAccountCustomerDetailBodyRows,
  bankAccountCustomerDetailShareTitle,
} from './bankDetails';

export function buildBankAccountCustomerDetailHtml(detail: BankAccountCustomerDetail): string {
  const name = singleLineHtml(detail.accountName);
  const facts = factTableHtml(bankAccountCustomerDetailBodyRows(detail));
  return documentHtml({
    title: bankAccountCustomerDetailShareTitle(),
    layout: { margins: NARROW_MARGINS },
    styles: STYLES,
    content: `<main><h1>${name}</h1>${facts}<p class="stamp">${name}</p></main>`,
  });
}

const STYLES = `
  body { padding: 24px 12px; font-size: 15px; background: #f1f5f9 }
  main { max-width: 440px; margin: 0 auto; padding: 24px; border: 1px solid #e2e8f0; border-radius: 16px; background: #fff }
  h1 { margin-bottom: 16px; font-size: 20px; text-align: center; overflow-wrap: anywhere }
  table { table-layout: fixed }
  tr { border-top: 1px solid #e2e8f0 }
  th, td { padding: 10px 0; overflow-wrap: anywhere }
  th { width: 42%; font-weight: 400; color: #64748b }
  td { font-weight: 700; text-align: right }
  .stamp {
    margin-top: 16px; padding: 14px; border: 2px dashed #94a3b8; border-radius: 10px; font-size: 13px; font-weight: 700;
    letter-spacing: 0.12em; text-align: center; text-transform: uppercase; overflow-wrap: anywhere; color: #475569;
  }
`;
