/*
 * Manages the mileage setup: templates with routes and payment stages, driver rates, and the
 * places for overstay and loading waits. Handlers work on one setup object from the caller's
 * records and change it directly. A template's routes aren't stored as a list but worked out from
 * its origins, destinations and excluded keys whenever they are needed. `takeSnapshot` turns a
 * template into a driver's own stages and counts that use, and the count then restricts how the
 * template may be changed or deleted.
 */
import { randomUUID } from 'node:crypto';

import { type Call, endpoints, reply } from '../call';
import {
  amount,
  count,
  day,
  flag,
  idIn,
  listOf,
  oneOf,
  optional,
  orElse,
  quantity,
  readFields,
  record,
  recordAt,
  text,
  type Values,
  wrongField,
} from '../fields';
import type { MileagePlace, MileageTemplate } from '../records/mileageSetup';

export const mileageSetupEndpoints = endpoints()
  .get('/mileage/configuration', (call) => {
    const { templates, rates, overstay } = setupOf(call);
    // A single active overstay location is enough to empty `missing`, whatever its rate;
    // deactivated ones are still listed but don't count.
    return reply(call, {
      templates: templates.length,
      driverRates: rates.length,
      overstayLocations: overstay.map(({ id, name, active, rate, basis }) => ({
        id,
        locationName: name,
        active,
        rateAmount: rate,
        rateBasis: basis,
      })),
      missing: overstay.some(({ active }) => active) ? [] : ['No overstay location is configured.'],
    });
  })
  .get('/mileage/templates', (call) =>
    reply(
      call,
      setupOf(call).templates.map((template) => templateRow(call, template)),
    ),
  )
  .post('/mileage/templates/preview-pairs', async (call) => {
    const sent = await readFields(call, pairFields(call));
    const pairs = pairsOf(call, sent);
    const same = sent.origin_ids.filter((id) => sent.destination_ids.includes(id));
    // The message appears only when the overlap leaves nothing. Origin A with destination A has no
    // pairs and is blocked; origins A and B with destination A still give B to A, so nothing is
    // reported. Two empty lists give no pairs and no message either.
    return reply(call, {
      pairs,
      blocked: pairs.length === 0 && same.length > 0 ? ['A place has no way to itself.'] : [],
    });
  })
  .get('/mileage/templates/:id', (call) => reply(call, templateRecord(call, templateAt(call))))
  .post('/mileage/templates', async (call) => {
    const sent = await readTemplate(call);
    // `snapshots` starts at 0, so edits need no confirmation until `takeSnapshot` has used the
    // template.
    const template = { id: randomUUID(), active: true, snapshots: 0, ...sent };
    setupOf(call).templates.push(template);
    return reply(call, { id: template.id });
  })
  .put('/mileage/templates/:id', async (call) => {
    const template = templateAt(call);
    const sent = await readTemplate(call);
    const { edit_mode } = await readFields(call, { edit_mode: optional(text) });
    // This check must stay before the assignment below, so that a refused edit leaves the shared
    // template as it was.
    if (template.snapshots > 0 && edit_mode !== 'update_shared') {
      throw wrongField('edit_mode', 'Trips run on this template. Confirm that it is changed for all pairs.');
    }
    // The stored object is changed in place and keeps its position, which `takeSnapshot` relies on
    // to find the newest template first.
    Object.assign(template, sent);
    return reply(call, { id: template.id });
  })
  .delete('/mileage/templates/:id', (call) => {
    const { templates, rates } = setupOf(call);
    const template = templateAt(call);
    // A template that was copied to a driver or has driver rates is kept, because rates point to
    // it by id. Being inactive, it is passed over by `takeSnapshot`, but it stays in the template
    // list.
    if (template.snapshots > 0 || rates.some(({ templateId }) => templateId === template.id)) {
      template.active = false;
      return reply(call, { action: 'deactivated' });
    }
    templates.splice(templates.indexOf(template), 1);
    return reply(call, { action: 'deleted' });
  })
  .get('/mileage/locations', (call) => reply(call, { locations: setupOf(call).places }))
  .post('/mileage/locations', async (call) => {
    const { name } = await readFields(call, { name: text });
    const place = { id: randomUUID(), name };
    setupOf(call).places.push(place);
    return reply(call, place);
  })
  .get('/mileage/driver-rates', (call) => {
    const { employees } = call.var.side.records.hr;
    const rates = setupOf(call).rates.filter(({ templateId }) => templateId === call.req.query('template_id'));
    return reply(
      call,
      rates.map((rate) => ({
        id: rate.id,
        full_name: employees.find(({ id }) => id === rate.employeeId)?.full_name,
        driver_employee_id: rate.employeeId,
        stage_sequence_no: rate.stage,
        amount: rate.amount,
        effective_from: rate.from,
      })),
    );
  })
  .post('/mileage/driver-rates', async (call) => {
    const { templates, rates } = setupOf(call);
    const sent = await readFields(call, {
      template_id: idIn(templates),
      driver_employee_id: idIn(call.var.side.records.hr.employees),
      stage_sequence_no: count,
      amount,
      effective_from: day,
    });
    const rate = {
      id: randomUUID(),
      templateId: sent.template_id,
      employeeId: sent.driver_employee_id,
      stage: sent.stage_sequence_no,
      amount: sent.amount,
      from: sent.effective_from,
    };
    // Rates are only appended. A second rate for the same driver and stage stands beside the first
    // and doesn't replace it.
    rates.push(rate);
    return reply(call, { id: rate.id });
  })
  .post('/mileage/overstay/locations', async (call) => {
    const sent = await readFields(call, {
      location_name: text,
      rate_amount: optional(amount),
      rate_basis: oneOf('per_calendar_day', 'per_hour'),
      free_waiting_days: quantity,
      eligible_duration_hours: optional(quantity),
      effective_from: day,
    });
    const { location_name: name, rate_amount: rate, rate_basis: basis } = sent;
    setupOf(call).overstay.push({ id: randomUUID(), name, active: true, rate, basis });
    return reply(call, {});
  })
  .post('/mileage/overstay/locations/:id/deactivate', (call) => {
    // The location stays in the list with its rate; only the flag changes.
    recordAt(call, setupOf(call).overstay, 'location').active = false;
    return reply(call, {});
  })
  .get('/mileage/loading-wait/locations', (call) =>
    reply(
      call,
      setupOf(call).loadingWait.map(({ id, name, rate }) => ({
        id,
        locationName: name,
        dailyRate: rate,
        ready: rate !== null,
        missing: rate === null ? ['daily_rate'] : [],
      })),
    ),
  )
  .post('/mileage/loading-wait/locations', async (call) => {
    // The rate may be left out. A location whose rate is null is listed as not ready, with
    // `daily_rate` named as missing.
    const { location_name: name, daily_rate: rate } = await readFields(call, {
      location_name: text,
      daily_rate: optional(amount),
      effective_from: optional(day),
    });
    setupOf(call).loadingWait.push({ id: randomUUID(), name, rate });
    return reply(call, {});
  });

/**
 * Hands out the stored object itself and not a copy, so a push, splice or assignment by a caller
 * changes the setup directly.
 */
function setupOf({ var: { side } }: Call) {
  return side.records.hr.mileageSetup;
}

function templateAt(call: Call): MileageTemplate {
  return recordAt(call, setupOf(call).templates, 'template');
}

/**
 * Built anew for each call, because the places that the ids are checked against belong to the
 * caller's side. The preview and the template form share these fields, so both accept the same
 * input.
 */
const pairFields = (call: Call) => ({
  origin_ids: orElse(listOf(idIn(setupOf(call).places)), []),
  destination_ids: orElse(listOf(idIn(setupOf(call).places)), []),
  excluded_pair_keys: orElse(listOf(text), []),
});

/**
 * Creating and changing a template both go through here, so the rules on routes and stage sums
 * hold for either. Nothing is stored before both have passed.
 */
async function readTemplate(call: Call) {
  const sent = await readFields(call, {
    name: text,
    ...pairFields(call),
    total_amount: amount,
    supplier_id: idIn(call.var.side.records.suppliers),
    effective_from: day,
    stages: listOf(
      record({
        sequence: count,
        name: text,
        mode: oneOf('fixed', 'percent'),
        value: quantity,
        requires_approval: flag,
        geofence_label: optional(text),
      }),
    ),
  });
  // `every` is also true for an empty list, so this refuses a template whose only origin is its
  // only destination as well as one with all routes excluded.
  if (pairsOf(call, sent).every(({ excluded }) => excluded))
    throw wrongField('origin_ids', "Leave at least one route that isn't excluded.");
  const isPercent = sent.stages.some(({ mode }) => mode === 'percent');
  const sum = sent.stages.reduce((all, { value }) => all + value, 0);
  // One percent stage is enough to measure the whole sum against 100; otherwise it is measured
  // against the total amount. A difference of up to 1 is let through for rounding: three stages of
  // 33.3 percent give 99.9 and pass, while 60 and 38 give 98 and are refused.
  if (Math.abs(sum - (isPercent ? 100 : sent.total_amount)) > 1) {
    throw wrongField('stages', "The stages don't add up to the total.");
  }
  return sent;
}

/**
 * Limited to the three fields that make up routes, so that freshly sent input and a stored
 * template can both be passed to `pairsOf`.
 */
type Pairs = Pick<Values<ReturnType<typeof pairFields>>, keyof ReturnType<typeof pairFields>>;

/**
 * Combines every origin with every destination except itself, in the order of the origins. Origins
 * A and B with destinations B and C give A to B, A to C and B to C. Excluded pairs stay in the
 * result with a mark, so callers that want usable routes must filter them out.
 */
function pairsOf(call: Call, { origin_ids, destination_ids, excluded_pair_keys }: Pairs) {
  const { places } = setupOf(call);
  return origin_ids.flatMap((origin) =>
    destination_ids
      .filter((destination) => destination !== origin)
      .map((destination) => {
        // The key has a direction: excluding `A>B` leaves `B>A` in use. Stored exclusions are
        // compared with this exact text, so changing its form would bring excluded routes back.
        const key = `${origin}>${destination}`;
        const excluded = excluded_pair_keys.includes(key);
        return { key, originName: nameOf(places, [origin]), destinationName: nameOf(places, [destination]), excluded };
      }),
  );
}

/**
 * An id without a place adds an empty piece and no error, since `join` writes undefined as empty
 * text.
 */
function nameOf(places: readonly MileagePlace[], ids: readonly string[]): string {
  return ids.map((id) => places.find((place) => place.id === id)?.name).join(', ');
}

function templateRow(call: Call, template: MileageTemplate) {
  const { places, rates } = setupOf(call);
  const supplier = call.var.side.records.suppliers.find(({ id }) => id === template.supplier_id);
  return {
    id: template.id,
    name: template.name,
    active: template.active,
    origin: nameOf(places, template.origin_ids),
    destination: nameOf(places, template.destination_ids),
    totalAmount: template.total_amount,
    supplierId: template.supplier_id,
    supplierName: supplier?.supplier_name,
    effectiveFrom: template.effective_from,
    effectiveTo: null,
    stages: template.stages,
    stageCount: template.stages.length,
    tripSnapshots: template.snapshots,
    driverRateCount: rates.filter(({ templateId }) => templateId === template.id).length,
  };
}

/**
 * `stages` must come after the spread to replace the row's version with the renamed fields. The
 * sequence number is dropped here, so the order of the array carries it.
 */
function templateRecord(call: Call, template: MileageTemplate) {
  return {
    ...templateRow(call, template),
    origin_ids: template.origin_ids,
    destination_ids: template.destination_ids,
    pairs: pairsOf(call, template),
    stages: template.stages.map(({ name, mode, value, requires_approval, geofence_label }) => ({
      name,
      mode,
      value,
      requiresApproval: requires_approval,
      geofence: geofence_label,
    })),
  };
}

/**
 * If a driver has no stages yet, they are copied from the newest template that fits one of his routes. Later changes to
 * the template don't affect them.
 */
export function takeSnapshot(call: Call): void {
  const { hr, trucks, routes } = call.var.side.records;
  const own = hr.employees.find(({ user_id }) => user_id === call.var.account.id);
  const truck = trucks.find(({ driver_id }) => driver_id === call.var.account.id);
  // Any existing stage of the driver ends the call, so repeated calls don't copy twice. An account
  // without an employee or a truck is passed over silently.
  if (!own || !truck || hr.mileage.some(({ employeeId }) => employeeId === own.id)) return;
  const ways = routes.filter(({ truck_id }) => truck_id === truck.id);
  // New templates are pushed to the end, so reversing puts the newest first. `filter` has already
  // made a new array, so the stored order isn't touched.
  for (const template of setupOf(call)
    .templates.filter(({ active }) => active)
    .reverse()) {
    const pairs = pairsOf(call, template).filter(({ excluded }) => !excluded);
    // Routes are matched by place name and not by id, so both names must equal the route's
    // locations exactly, in the same direction.
    const route = ways.find(({ initial_location: from, final_location: to }) =>
      pairs.some(({ originName, destinationName }) => originName === from && destinationName === to),
    );
    if (!route) continue;
    // From here on, editing this template needs a confirmation and deleting it only deactivates
    // it.
    template.snapshots += 1;
    // Percentages become fixed amounts now: 25 percent of 20000 is stored as 5000, while a fixed
    // stage keeps its value. Only the first stage starts as eligible; the others wait.
    hr.mileage.push(
      ...template.stages.map(({ name, mode, value }, at) => ({
        id: randomUUID(),
        employeeId: own.id,
        truck,
        tripNumber: route.trip_number,
        routeName: route.route_name,
        name,
        location: name,
        amount: mode === 'percent' ? (template.total_amount * value) / 100 : value,
        status: at === 0 ? ('eligible' as const) : ('waiting' as const),
        supplierId: template.supplier_id,
        payments: [],
        refusals: [],
      })),
    );
    // Stops at the first fitting template, so a driver never gets stages from two of them in one
    // call.
    return;
  }
}
