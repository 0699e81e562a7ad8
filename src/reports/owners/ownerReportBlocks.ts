import { debtStatement, type SignedPosition } from '@/records/owners/ownerPositions';
import { formatReportDate } from '@/records/owners/ownerReportDates';
import { formatAmount } from '@/records/owners/ownerReportLabels';
import { escapeHtml } from '@/reports/writers/htmlText';

const LONGEST_DATE = 32;

/** One line of a printed report. `label` is escaped here, while `valueHtml` must already be safe. */
export function metricHtml(label: string, valueHtml: string): string {
  return `<div class="metric"><span>${escapeHtml(label)}</span><b>${valueHtml}</b></div>`;
}

export function moneyHtml(amount: unknown, currency = 'TZS'): string {
  return `${currency} ${formatAmount(amount)}`;
}

/** Who owes whom how much, in English and Swahili. Only the amount if the report has a first day. */
export function positionCardHtml(label: string, position: SignedPosition, from: string): string {
  const { english, swahili, explanation, amount } = debtStatement(position, from);
  const words = english && `<p><b>${english}</b></p><p>${swahili}</p>`;
  const money = amount === null ? '' : `<p class="amount">${moneyHtml(amount)}</p>`;
  return `<div class="card"><p class="label">${escapeHtml(label)}</p>${words}${money}<p class="note">${explanation}</p></div>`;
}

/** Such as "5 March 2025". A missing date becomes a dash, and text that isn't a date stays unchanged. */
export function formatPdfDate(value: string): string {
  const date = formatReportDate(value);
  return !date || date.toLowerCase() === 'n/a' ? '—' : escapeHtml(date.slice(0, LONGEST_DATE));
}

export function sectionHtml(title: string, content: string, { startsPage = false } = {}): string {
  return `<h2${startsPage ? ' class="new-page"' : ''}>${escapeHtml(title)}</h2>${content}`;
}

export function paragraphHtml(text: string, look = ''): string {
  return `<p${look && ` class="${look}"`}>${escapeHtml(text)}</p>`;
}

/** A heading with a few lines, kept together on one page. */
export function cardHtml(heading: string, lines: readonly string[]): string {
  return `<div class="card"><h3>${escapeHtml(heading)}</h3>${lines.join('')}</div>`;
}

/** Places blocks side by side, `perLine` in each line. A line is never split between two pages. */
export function sideBySideHtml(blocks: readonly string[], perLine: number): string {
  const lines = Array.from({ length: Math.ceil(blocks.length / perLine) }, (_, line) =>
    blocks.slice(line * perLine, (line + 1) * perLine),
  );
  return lines.map((line) => `<div class="line in-${perLine}">${line.join('')}</div>`).join('');
}

export const OWNER_REPORT_STYLES = `
  body { font-size: 10px; line-height: 1.4 }
  header { padding-bottom: 8px; border-bottom: 1px solid #cbd5e1 }
  header img { max-width: 220px; max-height: 52px }
  h1 { font-size: 17px }
  h2 { margin: 10px 0 6px; padding-bottom: 3px; border-bottom: 2px solid #1d4ed8; font-size: 13px; break-after: avoid }
  h2.new-page { break-before: page; margin-top: 0 }
  h3 { margin: 8px 0 4px; font-size: 11px; break-after: avoid }
  p { margin: 4px 0 }
  .title { display: flex; justify-content: space-between; gap: 16px; margin: 8px 0 }
  .title .days { color: #475569; text-align: right }
  .title p { margin: 0 }
  .office { margin-top: 4px; padding: 2px 10px; border-left: 4px solid #1d4ed8; background: #f1f5f9 }
  .office p { margin: 0 }
  .metric { display: flex; justify-content: space-between; gap: 10px; padding: 2px 0; border-bottom: 1px solid #e2e8f0; break-inside: avoid }
  .metric > * { max-width: 62%; overflow-wrap: anywhere }
  .metric b { text-align: right; font-variant-numeric: tabular-nums }
  .line { display: flex; align-items: flex-start; gap: 14px; margin: 8px 0; break-inside: avoid }
  .in-2 > * { width: calc((100% - 14px) / 2) }
  .in-3 > * { width: calc((100% - 28px) / 3) }
  .card { padding: 6px 10px; border: 1px solid #cbd5e1; border-radius: 4px; break-inside: avoid }
  .card h3 { margin-top: 0 }
  .narrow { max-width: 60% }
  .narrow .card { margin: 6px 0 }
  .card > p { margin: 2px 0 }
  .card .metric:last-child { border-bottom: 0 }
  .label { font-size: 9px; font-weight: 700; color: #475569 }
  .amount { font-size: 14px; font-weight: 700 }
  .note { font-size: 9px; color: #475569 }
  .warning { color: #b45309; font-weight: 700 }
  footer { margin-top: 16px; padding-top: 6px; border-top: 1px solid #cbd5e1; font-size: 9px; color: #64748b; text-align: center }
`;
