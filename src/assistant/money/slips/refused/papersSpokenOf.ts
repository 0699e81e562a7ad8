/*
 * Turns a single held paper into what the next question can refer back to. The paper comes from
 * the session's held papers; its text and hints yield a party, a truck plate, an invoice, an order
 * and the name of the paper it replaces. These are laid over what the session already remembers,
 * and the result is a new session object. With no paper, several papers or no token, the session
 * comes back as it was.
 */
import { loadCustomers } from '@/assistant/lists/moneyLists';
import { loadSuppliersForAssistant } from '@/assistant/lists/supplierLists';
import { isTruckPaper, stockOrdersOn } from '@/assistant/money/slips/on-papers/noPayment';
import type { SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { onlyNamed } from '@/assistant/reading/words-left/wordAccount';
import type { AssistantSession } from '@/assistant/turn/session';
import type { Spoken } from '@/assistant/turn/spokenOf';
import type { Turn } from '@/assistant/turn/turn';
import { fieldText } from '@/core/json/jsonRecord';
import { classifyDocumentText } from '@/records/documents/classifyDocument';
import type { DocumentKind } from '@/records/documents/documentIntake';
import { isYellowCard } from '@/records/documents/truck-papers/cardCover';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { customerDisplayName } from '@/records/matching/customers';
import type { CompanyName } from '@/records/matching/mentions';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { formatPlateForDisplay } from '@/records/trucks/plates';
import { papersHeldIn } from './heldPapers';

/** The one supplier or customer that a paper names */
export async function partyOn(
  { hints: { rawText = '' } }: SlipBatchItem,
  token: string,
): Promise<CompanyName | undefined> {
  // If either list fails to load, both count as empty: no party is found, and the turn goes on
  // without one.
  const lists = await Promise.all([loadSuppliersForAssistant(token), loadCustomers(token)]).catch(() => []);
  const [suppliers = [], customers = []] = lists;
  const known = [
    ...suppliers.map((row) => ({ kind: 'supplier' as const, name: supplierDisplayName(row), id: fieldText(row.id) })),
    ...customers.map((row) => ({ kind: 'customer' as const, name: customerDisplayName(row), id: fieldText(row.id) })),
  ];
  const named = onlyNamed(
    rawText,
    known.map(({ name }) => name),
  );
  // Suppliers stand first in the list, so a name that is both a supplier's and a customer's gives
  // the supplier.
  return known.find(({ name }) => name === named);
}

/**
 * Kinds left out here have no earlier paper to ask about: paperBefore then gives an empty name,
 * which is filtered out later.
 */
const CALLED: { readonly [Kind in DocumentKind]?: string } = {
  truck_licence: 'LATRA',
  truck_insurance: 'bima',
  inspection: 'inspection',
  permit: 'kibali',
};

/** "Ile ya zamani iliisha lini?", below a truck's new licence: the books have the one before it. */
function paperBefore({ hints: { rawText = '', truckPlate } }: SlipBatchItem): string {
  const called = isYellowCard(rawText) ? 'COMESA' : CALLED[classifyDocumentText(rawText).kind];
  return called && truckPlate ? `${called} ya zamani ya ${formatPlateForDisplay(truckPlate)}` : '';
}

/** Whoever asks on below a paper of which nothing was booked means its truck, its invoice or its supplier: "hiyo order", "wao". */
export async function withPapersSpokenOf(session: AssistantSession, turn: Turn): Promise<AssistantSession> {
  const { items = [] } = papersHeldIn(session) ?? {};
  const [paper, another] = items;
  const { token } = turn.options;
  if (!paper || another || !token) return session;
  const { hints, paidInvoice, invoices = [], notOwed } = paper;
  const party = await partyOn(paper, token);
  const plates = hints.truckPlate ? [hints.truckPlate] : [];
  // A printed number counts only when it is the sole one. With two on the paper and nothing in
  // paidInvoice, invoices or notOwed, the name stays empty and an invoice spoken of earlier is
  // kept.
  const [printed = '', other] = invoiceNumbersIn(hints.rawText ?? '');
  const [order = '', nextOrder] = stockOrdersOn(paper);
  const spoken: readonly Spoken[] = [
    { sort: 'invoice' as const, name: paidInvoice || invoices[0] || notOwed || (other ? '' : printed) },
    { sort: 'order' as const, name: nextOrder ? '' : order },
    { sort: 'paper' as const, name: paperBefore(paper) },
    { sort: 'truck' as const, name: plates[0] ?? '' },
    { sort: 'supplier' as const, name: party?.kind === 'supplier' ? party.name : '' },
  ].filter(({ name }) => name);
  // "Bima yake", below a truck's paper, isn't that of its insurer.
  const isOfTruck = plates.length > 0 && (!party || isTruckPaper(hints));
  const names = party && !isOfTruck ? [party] : [];
  // Either the party or the plate is remembered, not both: a delivery note with a known supplier
  // and a plate keeps the supplier here, while the truck still goes into spokenOf.
  const lastAsked = { says: [], names, plates: isOfTruck ? plates : [], numbers: [], periods: [] };
  // New entries go first and push out older ones of their own sort; other sorts stay.
  return {
    ...session,
    spokenOf: [...spoken, ...session.spokenOf.filter(({ sort }) => spoken.every((each) => each.sort !== sort))],
    conversationMemory:
      party || plates.length > 0
        ? { ...session.conversationMemory, lastAsked, lastActionKind: undefined }
        : session.conversationMemory,
  };
}
