/*
 * Turns server replies about cargo jobs into display-ready records, and typed forms into request
 * bodies. Reading goes through inner, which unwraps the reply, and then readCargoJob, which builds
 * finished text lines so that views needn't format anything. The form builders go the other way:
 * they take ids from the choices and parse typed amounts, which can come out as NaN and must be
 * checked before sending.
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { parseAmountInput } from '@/core/money/amountTyping';
import { formatWhole } from '@/core/money/moneyText';
import type { ModuleId } from '@/core/navigation/moduleIds';
import type { ListChoice } from '@/navigation/screens/resourceListProps';

/**
 * The line is ready to show, while payable stays a boolean so that code can decide by it without
 * reading the text.
 */
export interface CargoSubcontract {
  readonly id: string;
  readonly registrationName: string;
  readonly line: string;
  /** True if the company owes an outside supplier money for this subcontract. */
  readonly payable: boolean;
}

export interface CargoJobLink {
  readonly id: string;
  readonly kind: string;
  readonly recordId: string;
}

/** Cargo of one customer. Parts of it can be given to subcontractors. */
export interface CargoJob {
  readonly id: string;
  readonly jobNumber: string;
  readonly lines: readonly string[];
  readonly remaining: string;
  readonly warnings: readonly string[];
  readonly margins: readonly string[];
  readonly subcontracts: readonly CargoSubcontract[];
  readonly links: readonly CargoJobLink[];
  readonly events: readonly string[];
}

/**
 * Missing fields become empty text instead of failing, so an incomplete row still gives a job,
 * even one without an id.
 */
function readCargoJob(row: JsonRecord): CargoJob {
  const text = (name: string) => fieldText(row[name]);
  // A remaining quantity of 12 with unit t reads "12 t", here and at the end of the route line.
  const remaining = joinFilled([text('remainingQuantity'), text('unit')], ' ');
  return {
    id: text('id'),
    jobNumber: text('jobNumber'),
    lines: [
      joinFilled([text('jobNumber'), text('cargo')], ' · '),
      joinFilled([text('customerName'), text('contractingRegistrationName')], ' · '),
      `${text('pickup')} → ${text('destination')} · remaining ${remaining}`,
    ],
    remaining,
    warnings: [
      ...(row.customerRatesHidden ? ['Customer selling rates are hidden for this role.'] : []),
      ...(row.subcontractCostsHidden ? ['Subcontract costs are hidden for this role.'] : []),
    ],
    margins: readRecords(row.margins).map((margin) => {
      const sum = (name: string) => {
        // A missing or unreadable amount shows as a dash, so it can't be mistaken for a real zero,
        // which is formatted as a number.
        const amount = amountOrNull(margin[name]);
        return amount === null ? '—' : formatWhole(amount);
      };
      const sums = `revenue ${sum('customerRevenue')} · clearing ${sum('clearingCosts')} · subcontract ${sum('subcontractCosts')} · own ${sum('ownFleetCosts')} · margin ${sum('margin')}`;
      // Gives one line per margin row, each with its own currency in front. Amounts in different
      // currencies are never added together.
      return `${fieldText(margin.currency)}: ${sums}`;
    }),
    subcontracts: readRecords(row.subcontracts).map(readSubcontract),
    links: readRecords(row.links).map(({ id, kind, recordId }) => ({
      id: fieldText(id),
      kind: fieldText(kind),
      recordId: fieldText(recordId),
    })),
    events: readRecords(row.events)
      .slice(0, 6)
      .map(({ action, notes }) => `History: ${joinFilled([fieldText(action), fieldText(notes)], ' · ')}`),
  };
}

/**
 * The same flag picks the wording and is returned as payable, so the text and the field can't
 * disagree.
 */
function readSubcontract(row: JsonRecord): CargoSubcontract {
  const text = (name: string) => fieldText(row[name]);
  const payable = Boolean(row.payable);
  const owed = payable ? 'external payable (unpaid until recorded in payments)' : 'internal, not an external payable';
  const amount = joinFilled([text('currency'), text('amount')], ' ');
  const facts = [text('registrationName'), text('relationship'), text('quantity'), amount, text('status'), owed];
  return { id: text('id'), registrationName: text('registrationName'), line: joinFilled(facts, ' · '), payable };
}

/**
 * Replies come as { data: { jobs } } or as { jobs }, and both give the same record. Anything that
 * isn't a record becomes an empty one, so callers can read fields without checking.
 */
function inner(reply: unknown): JsonRecord {
  if (!isJsonRecord(reply)) return {};
  return isJsonRecord(reply.data) ? reply.data : reply;
}

export function readCargoJobs(reply: unknown): readonly CargoJob[] {
  return readRecords(inner(reply).jobs).map(readCargoJob);
}

/** Null if the answer to a write contains no job. */
export function readCargoJobReply(reply: unknown): CargoJob | null {
  const { job } = inner(reply);
  return isJsonRecord(job) ? readCargoJob(job) : null;
}

/**
 * Only trips and invoices have a case of their own; every other kind, known or not, opens the
 * expenses module. A new kind with its own module needs a line here.
 */
export function getLinkedRecordModule(kind: string): ModuleId {
  if (kind === 'trip') return 'trips';
  return kind === 'invoice' ? 'invoices' : 'expenses';
}

/**
 * Quantity is kept as typed, so a half-finished number can stand in the input. It is parsed only
 * when the body is built.
 */
export interface CargoJobForm {
  readonly customer: ListChoice;
  readonly registration: ListChoice;
  readonly cargo: string;
  readonly quantity: string;
  readonly pickup: string;
  readonly destination: string;
}

export interface CargoChargeForm {
  readonly kind: string;
  readonly quantity: string;
  readonly rate: string;
}

export interface SubcontractForm {
  readonly registration: ListChoice;
  readonly relationship: 'external_supplier' | 'internal_unit';
  readonly supplier: ListChoice;
  readonly quantity: string;
  readonly rate: string;
}

/**
 * The unit and the currency are fixed here and not part of the form: a typed 25 is sent as 25 with
 * unit t and currency TZS.
 */
export function buildCargoJobBody({
  customer,
  registration,
  cargo,
  quantity,
  pickup,
  destination,
}: CargoJobForm): JsonRecord {
  return {
    customer_id: customer.id,
    contracting_registration_id: registration.id,
    cargo,
    quantity: parseAmountInput(quantity),
    unit: 't',
    pickup,
    destination,
    currency: 'TZS',
  };
}

/**
 * The kind also serves as the description, so a transport charge is described as "transport".
 */
export function buildCargoChargeBody({ kind, quantity, rate }: CargoChargeForm): JsonRecord {
  return { kind, description: kind, quantity: parseAmountInput(quantity), rate: parseAmountInput(rate) };
}

/**
 * The supplier goes along only for an external subcontract with one chosen. If supplier 7 was
 * picked and the relationship then changed to internal_unit, the form still holds 7 but the body
 * has no supplier_id, because spreading a falsy value adds nothing.
 */
export function buildSubcontractBody({
  registration,
  relationship,
  supplier,
  quantity,
  rate,
}: SubcontractForm): JsonRecord {
  const isExternal = relationship === 'external_supplier';
  return {
    registration_id: registration.id,
    ...(isExternal && supplier.id && { supplier_id: supplier.id }),
    relationship,
    quantity: parseAmountInput(quantity),
    rate: parseAmountInput(rate),
    scope: isExternal ? 'External subcontract' : 'Internal unit allocation',
  };
}
