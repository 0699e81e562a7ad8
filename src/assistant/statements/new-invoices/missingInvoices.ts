import {
  type Company,
  customerOf,
  invoiceOfLine,
  readCompany,
  statementRouteId,
} from '@/assistant/statements/listed-lines/statementInvoice';

import { type CustomerStatementDraft, numbersThatAre } from '@/assistant/statements/statementDraft';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';

/** The company's trips once one of them has its invoice: it takes no other. */
export function withInvoiced(company: Company, routeId: string, number: string): Company {
  const routes = company.routes.map((route) =>
    statementRouteId(route) === routeId ? { ...route, invoice_number: number } : route,
  );
  return { ...company, routes };
}

/** Without a day, a line takes what trip the others leave. */
export function inOrderOfDays(lines: readonly CustomerStatementLine[]): readonly CustomerStatementLine[] {
  return [...lines.filter(({ date }) => date), ...lines.filter(({ date }) => !date)];
}

/** Why some of the missing invoices can't be created, by their numbers: people read it before they say yes. */
export async function problemsOfMissing(
  token: string,
  draft: CustomerStatementDraft,
): Promise<ReadonlyMap<string, string>> {
  const missing = numbersThatAre(draft, 'not_posted');
  const lines = draft.lines.filter(({ invoiceNumber }) => missing.includes(invoiceNumber));
  const problems = new Map<string, string>();
  // Whoever creates them reads the lists again, and says when he can't.
  let company = lines.length > 0 ? await readCompany(token).catch(() => null) : null;
  if (!company) return problems;
  for (const line of inOrderOfDays(lines)) {
    const prepared = invoiceOfLine(line, customerOf(draft), company, { mayLackShillings: true });
    if ('problem' in prepared) problems.set(line.invoiceNumber, prepared.problem);
    else company = withInvoiced(company, prepared.draft.routeId ?? '', line.invoiceNumber);
  }
  return problems;
}

const MOST_PROBLEMS = 12;

export function problemsText(problems: ReadonlyMap<string, string>): string {
  const reasons = [...problems.values()].map((reason) => `  • ${reason}`);
  const more = reasons.length > MOST_PROBLEMS ? [`  … na ${reasons.length - MOST_PROBLEMS} zingine`] : [];
  const title = `⚠️ Haziwezi kuwekwa zilivyo: ${reasons.length}`;
  return reasons.length > 0 ? ['', '', title, ...reasons.slice(0, MOST_PROBLEMS), ...more].join('\n') : '';
}
