import { tidy } from '../../language/phrases';
import { IS_LEFT_OUT, LEAVES_OUT } from '../../reading/leavesOut';
import { invoiceRefsIn } from '../../reading/readInvoiceReference';
import type { AssistantSession } from '../../turn/session';

const NUMBER = String.raw`[a-z]{1,6}-?\d{2,}`;
/** "HC-0287 iache kwanza", "acha HC-0287", "leave HC-0287 out" */
const OUT = new RegExp(
  String.raw`\b${NUMBER}[\s,]+${IS_LEFT_OUT}\b|\b${LEAVES_OUT}\s+(?:(?:hiyo|ile|ya|the|invoice)\s+)*${NUMBER}`,
  'gi',
);

/** The invoices of a batch that a reply takes out of it, and the session without them. */
export function leftOutOfBatch(
  words: string,
  session: AssistantSession,
): { readonly labels: readonly string[]; readonly rest: string; readonly session: AssistantSession } | null {
  const { batchInvoicePayDraft: batch } = session;
  const [ids, labels] = [batch?.invoiceIds, batch?.invoiceLabels];
  if (!batch || !Array.isArray(ids) || !Array.isArray(labels)) return null;
  const said = (words.match(OUT) ?? []).flatMap((clause) => invoiceRefsIn(clause)).map((each) => each.toLowerCase());
  const isOut = (label: unknown, at: number) =>
    at >= Number(batch.position) && said.includes(String(label).toLowerCase());
  const out = labels.filter(isOut).map(String);
  // Of all of them, nothing would be left: that is "ghairi".
  if (out.length === 0 || out.length === labels.length - Number(batch.position)) return null;
  const staying = (each: readonly unknown[]) => each.filter((_, at) => !isOut(labels[at], at));
  const left = { ...batch, invoiceIds: staying(ids), invoiceLabels: staying(labels) };
  const rest = tidy(words.replace(OUT, ' ').replace(/^[\s,.]*(?:kwanza|for now|out)?[\s,.]*/i, ''));
  return { labels: out, rest, session: { ...session, batchInvoicePayDraft: left } };
}
