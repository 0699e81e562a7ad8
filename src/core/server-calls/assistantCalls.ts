import { fetchAuthedResource, fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { buildListQuery } from './listCalls';

export interface AssistantAskOptions {
  readonly displayName?: string | null;
  readonly roleLabel?: string | null;
  readonly isAdmin?: boolean | null;
  readonly voiceVerified?: boolean | null;
  readonly speechStyleHint?: string | null;
}

/** The day of the brief, and the part of it. "all" means the whole brief. */
export interface PersonalBriefFilters {
  readonly date?: string;
  readonly focus?: string;
}

export interface TruckOwnerReportRequest {
  readonly owner_name: string;
  readonly format: 'xlsx' | 'pdf';
}

export interface AssistantAskAnswer {
  /** Empty if the server has no answer. */
  readonly answer: string;
  readonly source?: string;
}

/** Sends a question in the user's own words, with the last messages of the chat as context. */
export async function fetchAssistantAsk(
  token: string,
  question: string,
  context: readonly unknown[],
  { displayName, roleLabel, isAdmin, voiceVerified, speechStyleHint }: AssistantAskOptions = {},
): Promise<AssistantAskAnswer> {
  const body = {
    question: question.trim(),
    context: context.length ? context : undefined,
    user_name: displayName || undefined,
    user_role: roleLabel || undefined,
    is_admin: isAdmin ?? undefined,
    voice_verified: voiceVerified ?? undefined,
    speech_style_hint: speechStyleHint || undefined,
  };
  const reply = await fetchAuthedResourcePost('/assistant/ask', token, body, {
    onlyReads: true,
    priority: true,
    // The user is waiting, and the chat can also answer from current data.
    max429Retries: 0,
  });
  if (!isJsonRecord(reply)) return { answer: '' };
  const answer = fieldText(reply.answer);
  return (reply.source ?? null) === null ? { answer } : { answer, source: String(reply.source) };
}

export async function fetchAssistantPersonalBrief(
  token: string,
  { date, focus }: PersonalBriefFilters = {},
): Promise<JsonRecord> {
  const query = buildListQuery({ date, focus: focus === 'all' ? '' : focus });
  const brief = await fetchAuthedResource(`/assistant/personal-brief${query && `?${query}`}`, token, {
    priority: true,
  });
  return isJsonRecord(brief) ? brief : {};
}

/** The report as a file that the server has created: `content_base64`, `filename` and `content_type`. */
export async function assistantExportTruckOwnerReport(
  token: string,
  request: TruckOwnerReportRequest,
): Promise<JsonRecord> {
  const file = await fetchAuthedResourcePost('/assistant/export-truck-owner-report', token, request, {
    onlyReads: true,
  });
  return isJsonRecord(file) ? file : {};
}
