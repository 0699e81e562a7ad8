import { parseApiError } from '@/core/http/errorSentences';
import { fetchRoutesGoingReturnWithoutInvoice } from '@/records/invoices/route-invoices/routesWithoutInvoice';

import type { ActionOptions, AssistantActionResult } from '../actions/actionResult';
import { askQuestion } from '../actions/askActions';
import type { AssistantDataSnapshot } from '../actions/dataSnapshot';
import { canAccessModule } from '../actions/moduleAccess';
import { platesMeant } from '../lists/chosenTruck';
import type { AskedRecords, AssistantAction } from '../requests/assistantAction';
import { answerFleetOps } from './fleet/fleetOps';
import { answerTruckLocation } from './location/truckLocation';
import { formatRoutesWithoutInvoiceListMessage } from './location/unbilledRoutes';
import { answerOpsBrief } from './orders/operationsBrief';
import { answerActivityLog } from './overview/activityLog';
import { buildProactiveAlertsMessage } from './overview/healthAdvice';
import { answerCeoIntel, ceoIntelSuggestions } from './questions/ceoAnswers';
import { enrichResearchQuestion } from './questions/researchQuestion';
import { ownRecords } from './records/own/ownRecords';
import type { RowsBehind } from './records/recordsAnswer';
import { isOfMoney } from './records/tellRecords';
import { refusalFor, tellerFor } from './records/whoMayHear';

const SIGN_IN = 'Tafadhali ingia tena.';
const UNBILLED = 'routes-needing-invoice';

/** Answers with a text, or with the reason why there is none. */
async function tell(answer: Promise<string>, failure: string): Promise<AssistantActionResult> {
  return { message: await answer.catch((error) => parseApiError(error, failure)) };
}

export async function tellOpsBrief({ topic, query }: AssistantAction<'ops_brief'>, options: ActionOptions) {
  if (!options.token) return { message: SIGN_IN };
  return tell(answerOpsBrief(options.token, topic, query), 'Imeshindikana kupata taarifa hizo.');
}

export async function tellAdvice(_: AssistantAction<'proactive_alerts'>, options: ActionOptions) {
  if (!options.token) return { message: SIGN_IN };
  const advice = buildProactiveAlertsMessage(options.token);
  return tell(
    advice.then((text) => text || 'Jukumu lako haliruhusu kusoma taarifa za kukagua.'),
    'Imeshindikana kupata tahadhari.',
  );
}

export async function tellFleetOps({ operation, query }: AssistantAction<'fleet_ops'>, options: ActionOptions) {
  if (!options.token) return { message: SIGN_IN };
  return tell(answerFleetOps(options.token, operation, query), 'Imeshindikana kupata taarifa za fleet.');
}

export async function tellActivityLog(action: AssistantAction<'audit_query'>, options: ActionOptions) {
  if (!options.token) return { message: SIGN_IN };
  return tell(answerActivityLog(options.token, action), 'Imeshindikana kupata log za shughuli.');
}

export async function tellResearch(action: AssistantAction<'research_query'>, options: ActionOptions) {
  return askQuestion({ question: enrichResearchQuestion(action) }, options);
}

export async function tellCompanyFigures(
  { topic, query }: AssistantAction<'ceo_intel'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  if (!options.token) return { message: SIGN_IN };
  const request = { topic, query };
  const suggestions = ceoIntelSuggestions(request);
  return topic === 'we_owe'
    ? {
        ...(await tellRecords({ kind: 'tell_records', about: 'creditors', says: [], names: [] }, options)),
        suggestions,
      }
    : { message: await answerCeoIntel(options.token, request), suggestions };
}

const MOST_KEPT = 500;

function snapshotOf({ rows, ...behind }: RowsBehind): AssistantDataSnapshot {
  return { ...behind, rows: rows.slice(0, MOST_KEPT), found: rows.length, fetchedAt: new Date().toISOString() };
}

/** "Gharama za 103": what several trucks have cost is told of each, and is never one sum. */
async function ofEachTruck(asked: AskedRecords, token: string): Promise<AskedRecords> {
  const named = asked.plates ?? (asked.plate ? [asked.plate] : []);
  const plates = (await Promise.all(named.map((plate) => platesMeant(plate, token)))).flat();
  return plates.length > named.length ? { ...asked, plates } : asked;
}

export async function tellRecords(
  { about, ...asked }: AssistantAction<'tell_records'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  const { token } = options;
  if (!token) return { message: SIGN_IN };
  const refused = refusalFor(about, options);
  if (refused) return { message: refused, suggestions: [] };
  try {
    const { message, behind, beside, told, shown } = await tellerFor(about, options)(token, {
      ...(isOfMoney(about) ? await ofEachTruck(asked, token) : asked),
      asker: options.userId,
    });
    const dataSnapshot = behind && { ...snapshotOf(behind), beside: beside?.map(snapshotOf) };
    return { message, dataSnapshot, told, shown };
  } catch (error) {
    return { message: parseApiError(error, 'Sikuweza kusoma data ya mfumo sasa hivi. Jaribu tena.') };
  }
}

export async function tellTruckLocation(
  { plateQuery }: AssistantAction<'truck_location'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  if (!options.token) return { message: 'Tafadhali ingia tena ili niweze kuangalia mahali pa lori.' };
  // Who may only see his own trucks reads them elsewhere.
  if (ownRecords(options.role).trucks)
    return tellRecords(
      { kind: 'tell_records', about: 'trucks', says: ['where'], names: [], plate: plateQuery },
      options,
    );
  try {
    const { message, plate, customer, proposed, choices } = await answerTruckLocation(options.token, plateQuery);
    if (choices) return { message, suggestions: choices.slice(0, 4).map((plate) => `Lori ${plate} iko wapi?`) };
    const proposal = proposed && ({ kind: 'truck_location', plateQuery: proposed } as const);
    const loadOf = customer ? ({ kind: 'customer', name: customer, id: '' } as const) : undefined;
    const told = plate ? { names: [], plates: [plate], numbers: [], loadOf } : undefined;
    return { message, told, ...(proposal && { proposal }) };
  } catch (error) {
    return { message: parseApiError(error, 'Imeshindikana kupata mahali pa lori.') };
  }
}

export async function tellUnbilledRoutes(
  _: AssistantAction<'list_routes_without_invoice'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  const { token, role, showAllModules } = options;
  if (!token) return { message: 'Please sign in again.' };
  if (!canAccessModule(UNBILLED, role, showAllModules)) {
    return { message: 'Your role cannot access Going/return bila invoice.' };
  }
  const routes = fetchRoutesGoingReturnWithoutInvoice(token, { includeAllStatuses: true });
  return tell(routes.then(formatRoutesWithoutInvoiceListMessage), 'Imeshindikana kupakia routes bila invoice.');
}
