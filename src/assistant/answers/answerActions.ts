import { parseApiError } from '@/core/http/errorSentences';
import { fetchRoutesGoingReturnWithoutInvoice } from '@/records/invoices/route-invoices/routesWithoutInvoice';

import type { ActionOptions, AssistantActionResult } from '../actions/actionResult';
import { fetchServerAnswer } from '../actions/askActions';
import type { AssistantDataSnapshot } from '../actions/dataSnapshot';
import { friendlyAskUnavailable } from '../actions/friendlyReplies';
import { canAccessModule } from '../actions/moduleAccess';
import { withSuggestions } from '../actions/withSuggestions';
import type { AssistantAction } from '../requests/assistantAction';
import { answerFleetOps } from './fleet/fleetOps';
import { answerTruckLocation } from './location/truckLocation';
import { formatRoutesWithoutInvoiceListMessage } from './location/unbilledRoutes';
import { answerOpsBrief } from './orders/operationsBrief';
import { answerActivityLog } from './overview/activityLog';
import { buildProactiveAlertsMessage } from './overview/healthAdvice';
import { answerCeoIntel, ceoIntelSuggestions } from './questions/ceoAnswers';
import { enrichResearchQuestion } from './questions/researchQuestion';
import { findOwnQuestionHandlers } from './records/own/findOwnQuestionHandlers';
import { findRecordQuestionHandler, recordPermissionMessage } from './records/recordPermissions';
import type { AnswerRows } from './records/recordsAnswer';

const SIGN_IN = 'Tafadhali ingia tena.';
const UNBILLED = 'routes-needing-invoice';

/** Replies with the answer, or with an error message if it fails. */
async function tell(answer: Promise<string>, failure: string, options: ActionOptions): Promise<AssistantActionResult> {
  return withSuggestions(await answer.catch((error) => parseApiError(error, failure)), options);
}

export async function runOpsBriefAction({ topic, query }: AssistantAction<'ops_brief'>, options: ActionOptions) {
  if (!options.token) return withSuggestions(SIGN_IN, options);
  return tell(answerOpsBrief(options.token, topic, query), 'Imeshindikana kupata taarifa hizo.', options);
}

export async function runProactiveAlertsAction(_: AssistantAction<'proactive_alerts'>, options: ActionOptions) {
  if (!options.token) return withSuggestions(SIGN_IN, options);
  const advice = buildProactiveAlertsMessage(options.token);
  return tell(
    advice.then((text) => text || 'Huna ruhusa ya kuona taarifa hizi.'),
    'Imeshindikana kupata tahadhari.',
    options,
  );
}

export async function runFleetOpsAction({ operation, query }: AssistantAction<'fleet_ops'>, options: ActionOptions) {
  if (!options.token) return withSuggestions(SIGN_IN, options);
  return tell(answerFleetOps(options.token, operation, query), 'Imeshindikana kupata taarifa za fleet.', options);
}

export async function runActivityLogAction(action: AssistantAction<'audit_query'>, options: ActionOptions) {
  if (!options.token) return withSuggestions(SIGN_IN, options);
  return tell(answerActivityLog(options.token, action), 'Imeshindikana kupata log za shughuli.', options);
}

export async function runResearchAction(action: AssistantAction<'research_query'>, options: ActionOptions) {
  if (!options.token) return withSuggestions(SIGN_IN, options);
  const answer = fetchServerAnswer(options.token, enrichResearchQuestion(action), options);
  return tell(
    answer.then((text) => text || friendlyAskUnavailable()),
    friendlyAskUnavailable(),
    options,
  );
}

export async function runCompanyFiguresAction(
  { topic, query }: AssistantAction<'ceo_intel'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  if (!options.token) return withSuggestions(SIGN_IN, options);
  const request = { topic, query };
  return { message: await answerCeoIntel(options.token, request), suggestions: ceoIntelSuggestions(request) };
}

const MOST_KEPT = 500;

function snapshotOf({ rows, ...behind }: AnswerRows): AssistantDataSnapshot {
  return { ...behind, rows: rows.slice(0, MOST_KEPT), found: rows.length, fetchedAt: new Date().toISOString() };
}

export async function runRecordsAction(
  { about, ...asked }: AssistantAction<'tell_records'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  const { token } = options;
  if (!token) return withSuggestions(SIGN_IN, options);
  const refused = recordPermissionMessage(about, options);
  if (refused) return { message: refused };
  try {
    const { message, behind, told } = await findRecordQuestionHandler(about, options)(token, {
      ...asked,
      asker: options.userId,
    });
    return { ...withSuggestions(message, options), dataSnapshot: behind && snapshotOf(behind), told };
  } catch (error) {
    return withSuggestions(parseApiError(error, 'Sikuweza kusoma data ya mfumo sasa hivi. Jaribu tena.'), options);
  }
}

export async function runTruckLocationAction(
  { plateQuery }: AssistantAction<'truck_location'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  if (!options.token) return { message: 'Tafadhali ingia tena ili niweze kuangalia mahali pa lori.' };
  // Users who may see only their own trucks get the position from their own list.
  if (findOwnQuestionHandlers(options.role).trucks)
    return runRecordsAction(
      { kind: 'tell_records', about: 'trucks', says: ['where'], names: [], plate: plateQuery },
      options,
    );
  try {
    const { message, proposed, choices } = await answerTruckLocation(options.token, plateQuery);
    if (choices) return { message, suggestions: choices.slice(0, 4).map((plate) => `Lori ${plate} iko wapi?`) };
    const proposal = proposed && ({ kind: 'truck_location', plateQuery: proposed } as const);
    return { ...withSuggestions(message, options), ...(proposal && { proposal }) };
  } catch (error) {
    return withSuggestions(parseApiError(error, 'Imeshindikana kupata mahali pa lori.'), options);
  }
}

export async function runUnbilledRoutesAction(
  _: AssistantAction<'list_routes_without_invoice'>,
  options: ActionOptions,
): Promise<AssistantActionResult> {
  const { token, role, showAllModules } = options;
  if (!token) return { message: 'Please sign in again.' };
  if (!canAccessModule(UNBILLED, role, showAllModules)) {
    return { message: 'Your role cannot access Going/return bila invoice.' };
  }
  const routes = fetchRoutesGoingReturnWithoutInvoice(token, { includeAllStatuses: true });
  return tell(
    routes.then(formatRoutesWithoutInvoiceListMessage),
    'Imeshindikana kupakia routes bila invoice.',
    options,
  );
}
