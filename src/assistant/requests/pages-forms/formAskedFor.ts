import { oneOf } from '@/assistant/language/phrases';
import { verbForms } from '@/assistant/reading/verbStems';
import type { AssistantAction } from '@/assistant/requests/assistantAction';
import { readRequest } from '@/assistant/requests/readRequest';
import { openRequest } from './openRequest';

const ADDS_NEW =
  `(?:${verbForms('wek-, ongez-, sajili, sajil-, andikish-, ingiz-, und-')}|${oneOf('add, create, register, enter')})\\s+` +
  `(?:(?:an?\\s+)?new\\s+(\\p{L}+)|(\\p{L}+)\\s+(?:m|ji|ki)?pya\\b)`;
/** "Jinsi ya kuweka safari mpya", "wapi naandikisha dereva mpya?", "how do I add a new truck?" */
const ASKS_HOW_TO_ADD = new RegExp(
  `\\b(?:(?:jinsi|namna) ya|how (?:do|can|to)(?: (?:i|we))?|where (?:do|can) (?:i|we)|wapi|nitawezaje)\\s+${ADDS_NEW}`,
  'iu',
);
/** "Nataka kuingiza safari mpya, nipeleke sehemu yake", "take me to where I can add a new trip" */
const WANTS_TO_GET_THERE = new RegExp(
  `^(?=.*\\b(?:(?:ni|tu)(?:pelek|fungul|onyesh)\\p{L}+|take (?:me|us)|show me where)(?!\\p{L})).*\\b${ADDS_NEW}`,
  'iu',
);

/** Whoever asks how or where something is added is shown the list that has the form. */
export function formAskedFor(text: string): AssistantAction<'navigate_module'> | null {
  const [, ofEnglish, noun = ofEnglish] = ASKS_HOW_TO_ADD.exec(text) ?? WANTS_TO_GET_THERE.exec(text) ?? [];
  const opened = noun ? openRequest(readRequest(`fungua ${noun}`)) : null;
  return opened?.kind === 'navigate_module' ? { ...opened, searchQuery: undefined, hint: 'create_row' } : null;
}
