import { loadSavedRecord, savedAtOf, saveRecord } from '@/core/caches/savedRecord';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readTruckList } from '@/records/trucks/truckList';

/** What people here speak about: a recogniser doesn't know it. */
export interface VoiceVocabulary {
  readonly plates: readonly string[];
  /** Of customers. */
  readonly names: readonly string[];
}

export const NO_VOCABULARY: VoiceVocabulary = { plates: [], names: [] };

/** Removed with the session: it holds the company's customers. */
const VOCABULARY = '@qim_assistant_voice_vocab_v1';
const KEPT_MS = 6 * 60 * 60_000;

/** Never fails: a list that can't be read now is asked for at the next opening. */
export async function loadAssistantVoiceVocabulary(token: string, userId: string): Promise<VoiceVocabulary> {
  const saved = await loadSavedRecord(VOCABULARY);
  const known =
    saved?.userId === userId ? { plates: textsIn(saved.plates), names: textsIn(saved.names) } : NO_VOCABULARY;
  if (saved && known !== NO_VOCABULARY && Date.now() - savedAtOf(saved) < KEPT_MS) return known;

  const failed = () => null;
  const [trucks, customers] = await Promise.all([
    readTruckList(token).catch(failed),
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

/** Each text once, in any letter case, as the first row writes it. */
function textsOf(rows: readonly JsonRecord[], field: string): readonly string[] {
  const texts = new Map<string, string>();
  for (const row of rows) {
    const text = fieldText(row[field]);
    const key = text.toLowerCase();
    if (text && !texts.has(key)) texts.set(key, text);
  }
  return [...texts.values()];
}
