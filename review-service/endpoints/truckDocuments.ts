/*
 * Keeps the papers of trucks and trailers, suggests form values from an upload, and reports which
 * required papers are missing. Creating, editing and batch renewal all read the form through
 * paperFields and save through store. That function copies names into the document, works out its
 * expiry status and adds an entry to paperHistory. The compliance report reads the same documents
 * but compares their dates with today itself, because a saved status does not change as days pass.
 */
import { randomUUID } from 'node:crypto';

import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, reply } from '../call';
import {
  day,
  type Field,
  file,
  flag,
  idIn,
  listOf,
  optional,
  orElse,
  quantity,
  readFields,
  record,
  recordAt,
  recordIn,
  text,
  type Values,
  wrongField,
} from '../fields';
import { REQUIRED_PAPERS } from '../records/pickLists';
import type { Truck } from '../records/trucks';
import type { VehicleDocument } from '../records/vehicleDocuments';
import { rowsOfVisibleTrucks, trailersFor, trucksFor } from '../rights';

const PATH = '/trucks/documents';
const DAY_MS = 24 * 60 * 60 * 1000;

export const truckDocumentEndpoints = endpoints()
  .get(`${PATH}/missing-ignores`, (call) => reply(call, call.var.side.records.ignoredPapers))
  .post(`${PATH}/missing-ignores`, async (call) => {
    const { trucks, pickLists, ignoredPapers } = call.var.side.records;
    // Checks both ids but keeps them as ids, because the result is stored directly in the list.
    const ignored = await readFields(call, { truck_id: idIn(trucks), document_type_id: idIn(pickLists.documentTypes) });
    ignoredPapers.push(ignored);
    return reply(call, ignored);
  })
  .get(`${PATH}/compliance`, (call) => reply(call, compliance(call)))
  .get(`${PATH}/history/:id`, (call) => {
    const { truckDocuments, paperHistory } = call.var.side.records;
    // Looks just among documents of trucks the user may see, so the history of other documents
    // cannot be asked for by id.
    const { id } = recordAt(call, rowsOfVisibleTrucks(call, truckDocuments), 'document');
    return reply(call, paperHistory.get(id) ?? []);
  })
  .post(`${PATH}/extract-preview`, async (call) => {
    const { document, text: words } = await readFields(call, { document: optional(file), text: optional(text) });
    // Recognised text wins over an uploaded file. The file's name is used when there is no text,
    // and with neither the request fails.
    if (words) return reply(call, { fields: fieldsInWords(words) });
    if (!document) throw wrongField('document', 'The document is required.');
    // Removes the ending: "T 123 ABC permit.pdf" suggests the document number "T 123 ABC permit"
    // and the registration "T 123 ABC".
    const name = document.name.replace(/\.\w+$/, '');
    // If the file's name begins with a plate, the document is for that truck.
    const registration = /^T \d{3} [A-Z]{3}/.exec(name)?.[0];
    // The expiry date here is a suggestion of one year from today and is not read from the file.
    return reply(call, {
      fields: { registrationNumber: registration, documentNumber: name, expiredDate: nextYear(), provider: '' },
    });
  })
  .post(`${PATH}/tiramis-check`, async (call) => {
    const { truckDocuments } = call.var.side.records;
    const { document_ids: found } = await readFields(call, { document_ids: listOf(recordIn(truckDocuments)) });
    // The name of the document type alone decides the outcome: "INSURANCE TRUCK" gives "Cover note
    // found", "LATRA TRUCK" gives "Skipped".
    const results = found.map(({ id, truck_registration_number: plate, document_type_name }) => ({
      document_id: id,
      plate,
      document_type_name,
      outcome: document_type_name.startsWith('INSURANCE') ? 'Cover note found' : 'Skipped',
      reason: document_type_name.startsWith('INSURANCE') ? '' : 'Not an insurance',
    }));
    return reply(call, { results });
  })
  .post(`${PATH}/batch-renew`, async (call) => {
    const { truckDocuments, trucks } = call.var.side.records;
    const item = record({
      ...paperFields(call),
      truck_id: recordIn(trucks),
      renewed_from_document_id: recordIn(truckDocuments),
    });
    const { items } = await readFields(call, { items: listOf(item) });
    // Each item is judged alone, so a refused one does not stop the rest. The results keep the
    // order of the items.
    const results = items.map(({ truck_id: truck, renewed_from_document_id: before, ...paper }) => {
      // The new date must lie after today; today itself is refused as well.
      const isRefused = (paper.expired_date ?? '') <= businessDay();
      // Passing null adds a new document with its own id. The old one stays in the list, and the
      // compliance report lets the valid one count.
      if (!isRefused) store(call, truck, paper, null);
      return {
        source_document_id: before.id,
        plate: before.trailer_registration_number ?? before.truck_registration_number,
        document_type_name: before.document_type_name,
        outcome: isRefused ? 'Refused' : 'Renewed',
        reason: isRefused ? 'The new expiry date is in the past.' : undefined,
      };
    });
    return reply(call, { results });
  })
  .post(`${PATH}/:truckId`, async (call) => {
    // The named POST paths above, such as batch-renew, would also fit this pattern, so they are
    // registered before it.
    const truck = recordAt(call, trucksFor(call), 'truck', 'truckId');
    return reply(call, store(call, truck, await readFields(call, paperFields(call)), null), 'Document saved.');
  })
  .put(`${PATH}/:truckId/:id`, async (call) => {
    const { trucks, truckDocuments } = call.var.side.records;
    const truck = recordAt(call, trucks, 'truck', 'truckId');
    const before = recordAt(call, truckDocuments, 'document');
    // The document keeps its id but takes the truck of the path, so a different truck there moves
    // it.
    return reply(call, store(call, truck, await readFields(call, paperFields(call), before), before));
  })
  .delete(`${PATH}/:truckId/:id`, (call) => {
    const { truckDocuments } = call.var.side.records;
    // Removes just the document. Its entries in paperHistory stay.
    truckDocuments.splice(truckDocuments.indexOf(recordAt(call, truckDocuments, 'document')), 1);
    return reply(call, null, 'Document deleted.');
  });

/** Accepts an uploaded file or just its name. */
const fileName: Field<string> = (sent, label) => (sent instanceof File ? sent.name : text(sent, label));

/**
 * Fields made with recordIn hold whole records under names that end in _id, and store depends on
 * that for the names it copies. Trailers can be chosen just from those the user may use.
 */
function paperFields(call: Call) {
  const { pickLists, suppliers } = call.var.side.records;
  return {
    trailer_id: optional(recordIn(trailersFor(call))),
    document_type_id: recordIn(pickLists.documentTypes),
    document_number: orElse(text, ''),
    provider_id: recordIn(pickLists.permitProviders),
    provider_brand_id: recordIn(pickLists.permitProviderBrands),
    supplier_id: recordIn(suppliers),
    issued_date: day,
    expired_date: optional(day),
    amount: quantity,
    notes: optional(text),
    document: optional(fileName),
    skip_expense_link: flag,
  };
}

/**
 * Derived from the form, so that a field added to paperFields also reaches store and is
 * type-checked there.
 */
type Paper = Values<ReturnType<typeof paperFields>>;

/** Reads the text that a phone or browser has recognised in a photo. */
function fieldsInWords(words: string) {
  // "Valid to: 05/03/2030" gives day 05, month 03 and year 2030, sent as "2030-03-05". Without a
  // match all three are undefined, and so is the date.
  const [, day, month, year] = /(?:valid to|expiry date)\D*(\d\d)\/(\d\d)\/(\d{4})/i.exec(words) ?? [];
  // The plate is returned as written, with or without spaces, and needs capital letters. "Policy
  // No: AB-12" gives the document number "AB-12".
  return {
    registrationNumber: /\bT ?\d{3} ?[A-Z]{3}\b/.exec(words)?.[0],
    documentNumber: /\b(?:policy|licence) no\W+([\w-]+)/i.exec(words)?.[1],
    expiredDate: year && `${year}-${month}-${day}`,
  };
}

function nextYear(): string {
  // Adds 365 days, so the result is one calendar day short when a 29 February lies in between.
  return businessDay(Date.now() + 365 * DAY_MS);
}

/** Saves a new document, or replaces `before`. */
function store(call: Call, truck: Truck, paper: Paper, before: VehicleDocument | null): VehicleDocument {
  const { truckDocuments, paperHistory } = call.var.side.records;
  const { trailer_id: trailer, document_type_id: type, provider_id: provider, provider_brand_id: brand } = paper;
  // Takes the records and the flag out of the form, so that `facts` holds plain values that can be
  // spread into the document.
  const { supplier_id: supplier, expired_date: expires, skip_expense_link: postsNothing, ...facts } = paper;
  // Counts calendar days from today's business day. A document that expires today has 0 and is
  // "expiring", 30 is still "expiring", 31 is "valid" and -1 is "expired". Without an expiry date
  // the count is 9999, which makes the document "valid".
  const days = expires ? Math.round((Date.parse(expires) - Date.parse(businessDay())) / DAY_MS) : 9999;
  // An edit keeps the id, so the history continues under it, and also keeps an existing
  // expense_id. Otherwise a new expense id is made unless the form asks to skip the link.
  const saved: VehicleDocument = {
    ...facts,
    id: before?.id ?? randomUUID(),
    name: `${type.name} · ${truck.registration_number}`,
    truck_id: truck.id,
    truck_registration_number: truck.registration_number,
    truck_is_active: truck.is_active,
    trailer_id: trailer?.id ?? null,
    trailer_registration_number: trailer?.registration_number ?? null,
    document_type_id: type.id,
    document_type_name: type.name,
    provider_id: provider.id,
    provider_name: provider.name,
    provider_brand_id: brand.id,
    provider_brand_name: brand.name,
    supplier_id: supplier.id,
    supplier_name: supplier.supplier_name,
    expired_date: expires ?? '',
    days_until_expiry: days,
    status: days < 0 ? 'expired' : days <= 30 ? 'expiring' : 'valid',
    expense_id: before?.expense_id ?? (postsNothing ? null : randomUUID()),
  };
  // An edit stores the state before it, and a new document stores its first state. The latest
  // state of an edited document is therefore in truckDocuments and not in the history.
  const change = {
    id: randomUUID(),
    created_at: new Date().toISOString(),
    change_type: before ? 'previous_version' : 'created',
    changed_by_name: `${call.var.account.first_name} ${call.var.account.last_name}`,
    snapshot: JSON.stringify(before ?? saved),
  };
  // Newest entries come first. A document without a history starts a new list.
  paperHistory.set(saved.id, [change, ...(paperHistory.get(saved.id) ?? [])]);
  // `before` must be the object from the list, since it is found by identity. The new version
  // takes its position.
  if (before) truckDocuments[truckDocuments.indexOf(before)] = saved;
  else truckDocuments.unshift(saved);
  return saved;
}

/** The missing and expired documents of all active trucks, with totals. */
function compliance(call: Call) {
  const { truckDocuments, pickLists } = call.var.side.records;
  const trucks = trucksFor(call);
  const today = businessDay();
  // Joins truck and type into one text, because a Set compares objects by identity and would not
  // find an equal pair.
  const key = (truckId: string | null, type: string) => `${truckId} ${type}`;
  const valid = new Set<string>();
  const expired = new Set<string>();
  for (const { truck_id, document_type_name, expired_date } of truckDocuments) {
    // A document without an expiry date counts as valid, and so does one that expires today. After
    // a renewal the same key can be in both sets.
    (expired_date && expired_date < today ? expired : valid).add(key(truck_id, document_type_name));
  }
  const active = trucks.filter(({ is_active }) => is_active);
  // Papers for a trailer are required just of trucks that have one.
  const rows = active.map((truck) => ({
    truckId: truck.id,
    plate: truck.registration_number,
    trailer: truck.trailer_id ? { plate: truck.trailer_registration_number } : null,
    lines: REQUIRED_PAPERS.filter((type) => truck.trailer_id || !type.endsWith('TRAILER')).map((type) => {
      const isOfTrailer = type.endsWith('TRAILER');
      // An expired paper still counts as recorded here, so "missing" means that there is none at
      // all. Expired ones appear in the counters below.
      const found = [valid, expired].some((papers) => papers.has(key(truck.id, type)));
      return {
        key: requirementKey(type),
        label: type,
        scope: isOfTrailer ? 'trailer' : 'truck',
        state: found ? 'recorded' : 'missing',
        typeId: pickLists.documentTypes.find(({ name }) => name === type)?.id,
        trailerId: isOfTrailer ? truck.trailer_id : null,
        trailerLabel: isOfTrailer ? truck.trailer_registration_number : null,
      };
    }),
  }));
  // Makes two counters of trucks for each required type: "INSURANCE TRUCK" gives
  // missingTruckInsurance and expiredTruckInsurance.
  const counters = REQUIRED_PAPERS.flatMap((type) => {
    const name = counterName(type);
    const missing = rows.filter(({ lines }) => lines.some((line) => line.label === type && line.state === 'missing'));
    // Counts a paper as expired just if the truck has no valid one of that type, so an old
    // document left after a renewal does no harm.
    const late = active.filter(({ id }) => expired.has(key(id, type)) && !valid.has(key(id, type)));
    return [
      [`missing${name}`, missing.length],
      [`expired${name}`, late.length],
    ];
  });
  // A truck counts once here, however many papers it lacks, so this can be less than the sum of
  // the missing counters.
  const lacking = rows.filter(({ lines }) => lines.some(({ state }) => state === 'missing'));
  return {
    activeTrucks: active.length,
    trucksWithMissingRequiredDocuments: lacking.length,
    ...Object.fromEntries(counters),
    trucks: rows,
  };
}

/** "INSURANCE TRUCK" becomes "truck_insurance", "LATRA TRUCK" becomes "latra_truck". */
function requirementKey(type: string): string {
  // Expects a name of two words, paper first and vehicle second. Further words are ignored.
  const [paper = '', vehicle = ''] = type.toLowerCase().split(' ');
  return paper === 'insurance' ? `${vehicle}_insurance` : `${paper}_${vehicle}`;
}

function counterName(type: string): string {
  // Turns "truck_insurance" into "TruckInsurance" by replacing the start or an underscore, with
  // the letter after it, by that letter in capitals. The result is part of field names in the
  // reply, so a change here renames them.
  return requirementKey(type).replace(/(?:^|_)(\w)/g, (_match, letter: string) => letter.toUpperCase());
}
