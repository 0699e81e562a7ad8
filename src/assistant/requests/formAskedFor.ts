import { oneOf } from '../language/phrases';
import { verbForms } from '../reading/verbStems';
import type { AssistantAction } from './assistantAction';
import { openRequest } from './openRequest';
import { readRequest } from './readRequest';

/** "Jinsi ya kuweka safari mpya", "wapi naandikisha dereva mpya?", "how do I add a new truck?" */
const ASKS_HOW_TO_ADD = new RegExp(
  `\\b(?:(?:jinsi|namna) ya|how (?:do|can|to)(?: (?:i|we))?|where (?:do|can) (?:i|we)|wapi|nitawezaje)\\s+` +
    `(?:${verbForms('wek-, ongez-, sajili, sajil-, andikish-, ingiz-, und-')}|${oneOf('add, create, register, enter')})\\s+` +
    `(?:(?:an?\\s+)?new\\s+(\\p{L}+)|(\\p{L}+)\\s+(?:m|ji|ki)?pya\\b)`,
  'iu',
);

/** Whoever asks how something is added is shown the list that has the form. */
export function formAskedFor(text: string): AssistantAction<'navigate_module'> | null {
  const [, ofEnglish, noun = ofEnglish] = ASKS_HOW_TO_ADD.exec(text) ?? [];
  const opened = noun ? openRequest(readRequest(`fungua ${noun}`)) : null;
  return opened?.kind === 'navigate_module' ? { ...opened, searchQuery: undefined, hint: 'create_row' } : null;
}
