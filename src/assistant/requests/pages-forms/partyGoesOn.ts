import { isTown } from '@/assistant/answers/logistics/places';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { anywhere } from '@/assistant/language/phrases';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { verbForms } from '@/assistant/reading/verbStems';
import type { AssistantAction } from '@/assistant/requests/assistantAction';
import { isCommonWord, isVerb } from '@/assistant/requests/said-with/askedWords';
import type { HandOut } from '@/assistant/turn/handOut';
import { textWords } from '@/records/matching/mentions';
import {
  EMAIL,
  fieldsIn,
  IS,
  kindOf,
  type NewParty,
  PHONE,
  parseCrudCreateRequest,
  withoutKindClause,
} from './newPartyRequest';

/** Whose form a module has. */
export const FORMS_OF: Readonly<Record<string, string>> = { customers: 'mteja', suppliers: 'supplier' };

/** "Basi muongeze", "add them please" */
const ADDS = new RegExp(
  `^\\W*(?:(?:basi|sawa|haya|ok|okay|then|please|naomba|tafadhali|hebu)\\W+)*(?:${verbForms('ongez-, sajil-, sajili, andikish-, ingiz-, wek-')}|` +
    '(?:add|create|register)\\b)(?:\\s+(?:him|her|it|them|huyo|hao))?(?:\\s+(?:basi|tu|please|tafadhali|then|mpya|kwenye mfumo))*[\\s,.]*',
  'i',
);

/** "Ruvuma Coffee Exporters, Songea": all else that people say there begins with a word that everybody uses. */
function beginsWithName(words: string): boolean {
  const [called = ''] = words.trim().split(/\s*[,;.\n]/, 1);
  const all = textWords(called).map(({ word }) => word);
  const [first, another] = all;
  const isOwn = first !== undefined && !/\d/.test(called) && !isCommonWord(first) && !isTown(called);
  const isWritten = another !== undefined || /^\p{Lu}/u.test(called);
  return isOwn && isWritten && !all.some(isVerb) && !beginsWithCommand(words);
}

const IS_NAMED = anywhere('jina, name, anaitwa, wanaitwa');

/**
 * What is told of somebody new where nobody has said "ongeza mteja …": once the form was opened, "Chalinze Auto Electric,
 * ni garage, simu 0713 440 951"; once somebody was looked for in vain, "basi muongeze, wapo Iringa".
 */
export function partyForForm(opened: HandOut | null, words: string): NewParty | null {
  const isForm = opened?.kind === 'navigate_module' && opened.hint === 'create_row';
  const party = isForm ? FORMS_OF[opened.moduleId] : undefined;
  if (!party || hasQuestionWord(words)) return null;
  if (opened?.kind === 'navigate_module' && opened.searchQuery && ADDS.test(words)) {
    const rest = words.replace(ADDS, '').replace(opened.searchQuery, '');
    return parseCrudCreateRequest(`ongeza ${party} ${opened.searchQuery}, ${rest}`);
  }
  const isTold = [PHONE, EMAIL, IS_NAMED].some((data) => data.test(words)) || beginsWithName(words);
  return isTold ? parseCrudCreateRequest(`ongeza ${party} ${words}`) : null;
}

const CHANGES = anywhere(
  'aina, type, jina, name, contact, mhusika, simu, phone, namba, nambari, number, email, barua pepe, mahali, location, mkoa, tin, ' +
    'anaitwa, wanaitwa, anauza, wanauza, yupo, wapo, yuko, wako',
);
/** "Jina sio Mbeya Spares ni Mbeya Tyres", "jina ni Mbeya Tyres, sio Spares" */
const NOT_BUT = /\b(?:sio|siyo|si|not)\s+[^,;]+?[\s,]+(?:ni|bali|but|it['’]s)\s+/i;
const AND_NOT = /[\s,]+(?:sio|siyo|not)\s+[^,;]+$/i;

/** Nothing but "0712 345 678". */
export const isPhoneNumber = (said: string) => /^\+?\d(?:[\s-]?\d){8,14}$/.test(said.trim());
const ONLY_ADDRESS = /^[^\s,;@]+@[^\s,;@]+\.[a-z]+$/i;

const IS_OF_KIND = new RegExp(`^(?:aina|type)\\b[\\s:.-]*${IS}(.+)$`, 'i');

/** "Jina Twiga Tiles Mbeya" and "simu 0712345678" correct what waits; null for any other reply. */
export function correctedParty(
  action: AssistantAction<'crud_create'>,
  reply: string,
): AssistantAction<'crud_create'> | null {
  const said = reply.replace(
    /^(?:(?:hapana|no|ndio|sawa|samahani|sorry|actually|badilisha|weka|ongeza|add|change|sahihisha|rekebisha|correct|fix|na|and|the|its|their)\b[\s,.:-]*)+/i,
    '',
  );
  // "Spare parts" says what a new supplier sells.
  const sole = action.entity === 'supplier' && !action.sells ? kindOf(said) : undefined;
  if (sole) return { ...action, sells: sole };
  const isCorrection = said.search(CHANGES) === 0 || isPhoneNumber(said) || ONLY_ADDRESS.test(said.trim());
  if (!isCorrection || hasQuestionWord(said)) return null;
  const [, kind] = IS_OF_KIND.exec(said) ?? [];
  if (kind) return action.entity === 'supplier' ? { ...action, sells: kindOf(kind) ?? kind } : null;
  // What they sell may be all that it says, or stand behind the rest.
  const { sells, rest } = action.entity === 'supplier' ? withoutKindClause(`, ${said}`) : { rest: said };
  const { name = '', ...fields } = fieldsIn(rest.replace(NOT_BUT, '').replace(AND_NOT, ''));
  // "Simu ya pili 0755 …" calls nobody so.
  const told = name && (IS_NAMED.test(said) ? { name } : { unused: name });
  const changed = { ...fields, ...told, ...(sells && { sells }) };
  return Object.keys(changed).length > 0 ? { ...action, ...changed } : null;
}
