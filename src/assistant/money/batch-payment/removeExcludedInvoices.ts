import { collapseWhitespace } from '../../language/phrases';
import { LEADING_EXCLUSION_WORDS, TRAILING_EXCLUSION_WORDS } from '../../reading/exclusionWords';
import { findAllInvoiceReferences } from '../../reading/readInvoiceReference';
import type { AssistantSession } from '../../turn/session';

const NUMBER = String.raw`[a-z]{1,6}-?\d{2,}`;
/** As in "HC-0287 iache kwanza" (leave HC-0287 for now) and "leave HC-0287 out". */
const OUT = new RegExp(
  String.raw`\b${NUMBER}[\s,]+${TRAILING_EXCLUSION_WORDS}\b|\b${LEADING_EXCLUSION_WORDS}\s+(?:(?:hiyo|ile|ya|the|invoice)\s+)*${NUMBER}`,
  'gi',
);

const NUMBERS = String.raw`${NUMBER}(?:(?:\s*,\s*|\s+(?:na|and)\s+)${NUMBER})*`;
/** Leaves out all other invoices: "QT-0378 peke yake kwa leo" (only QT-0378 for today). */
const ONLY = new RegExp(
  String.raw`\b${NUMBERS}\s+(?:tu|pekee|peke yake|peke yao|only|alone)\b|\b(?:only|just)\s+${NUMBERS}`,
  'i',
);

/** Removes the invoices from a batch that a reply leaves out. Null if there are none. */
export function removeExcludedInvoices(
  words: string,
  session: AssistantSession,
): { readonly labels: readonly string[]; readonly rest: string; readonly session: AssistantSession } | null {
  const { batchInvoicePayDraft: batch } = session;
  const [ids, labels] = [batch?.invoiceIds, batch?.invoiceLabels];
  if (!batch || !Array.isArray(ids) || !Array.isArray(labels)) return null;
  const numbersIn = (clauses: readonly string[]) =>
    clauses.flatMap((clause) => findAllInvoiceReferences(clause)).map((each) => each.toLowerCase());
  const [said, staying] = [numbersIn(words.match(OUT) ?? []), numbersIn(ONLY.exec(words)?.slice(0, 1) ?? [])];
  const isNamed = (label: unknown) =>
    said.includes(String(label).toLowerCase()) ||
    (staying.length > 0 && !staying.includes(String(label).toLowerCase()));
  const isOut = (label: unknown, at: number) => at >= Number(batch.position) && isNamed(label);
  const out = labels.filter(isOut).map(String);
  // Removing all invoices isn't possible here. The user has to cancel with "ghairi".
  if (out.length === 0 || out.length === labels.length - Number(batch.position)) return null;
  const others = (each: readonly unknown[]) => each.filter((_, at) => !isOut(labels[at], at));
  const left = { ...batch, invoiceIds: others(ids), invoiceLabels: others(labels) };
  const rest = collapseWhitespace(
    words
      .replace(OUT, ' ')
      .replace(ONLY, ' ')
      .replace(/^[\s,.]*(?:kwanza|for now|out|(?:kwa )?leo|today)?[\s,.]*/i, ''),
  );
  return { labels: out, rest, session: { ...session, batchInvoicePayDraft: left } };
}
