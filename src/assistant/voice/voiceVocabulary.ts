import { loadSavedRecord, readSavedAt, saveRecord } from '@/core/caches/savedRecord';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { loadTruckList } from '@/records/trucks/truckList';

/** The company's plates and customers, which help to correct spoken messages. */
export interface VoiceVocabulary {
  readonly plates: readonly string[];
  readonly names: readonly string[];
}

export const NO_VOCABULARY: VoiceVocabulary = { plates: [], names: [] };

/** Deleted on sign-out, because it contains customer data. */
const VOCABULARY = '@qim_assistant_voice_vocab_v1';
const KEPT_MS = 6 * 60 * 60_000;

/**
 * Loads plates and names. Never rejects: a list that fails to load stays as it was, and the next start of the chat
 * tries again.
 */
export async function loadAssistantVoiceVocabulary(token: string, userId: string): Promise<VoiceVocabulary> {
  const saved = await loadSavedRecord(VOCABULARY);
  const known =
    saved?.userId === userId ? { plates: textsIn(saved.plates), names: textsIn(saved.names) } : NO_VOCABULARY;
  if (saved && known !== NO_VOCABULARY && Date.now() - readSavedAt(saved) < KEPT_MS) return known;

  const failed = () => null;
  const [trucks, customers] = await Promise.all([
    loadTruckList(token).catch(failed),
    fetchAuthedResource('/customers', token, { timeoutMs: 60_000 }).then(normalizeApiListResponse).catch(failed),
  ]);
  const read = {
    plates: trucks ? textsOf(trucks, 'registration_number') : known.plates,
    names: customers ? textsOf(customers, 'customer_name').filter((name) => name.length >= 3) : known.names,
  };
  if (trucks && customers) void saveRecord(VOCABULARY, Date.now(), { userId, ...read });
  return read;
}

function textsIn(stored: unknown): readonly string[] {
  return Array.isArray(stored) ? stored.map(fieldText).filter(Boolean) : [];
}

/** The texts of a field without duplicates, ignoring upper and lower case. */
function textsOf(rows: readonly JsonRecord[], field: string): readonly string[] {
  const texts = new Map<string, string>();
  for (const row of rows) {
    const text = fieldText(row[field]);
    const key = text.toLowerCase();
    if (text && !texts.has(key)) texts.set(key, text);
  }
  return [...texts.values()];
}
