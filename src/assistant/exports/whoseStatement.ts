import { namesFileFormat } from '@/assistant/language/report-requests/reportFormats';
import { askWhich } from '@/assistant/requests/name-lookup/whichOne';
import type { CompanyName, NameKind } from '@/records/matching/mentions';
import { readMessage } from '../requests/readMessage';
import type { AskedBefore } from '../turn/conversationMemory';
import { isAnythingOpen } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';

const STATEMENT = /(?<!\p{L})statements?(?!\p{L})/iu;
/** "Statement yao", "ya huyo mteja", "send them the statement" */
const OF_THEM =
  /(?<!\p{L})(?:[yz]a(?:o|ke)|huy[ou]|hao|hawa|them|him|her|his|their|that (?:customer|client|supplier)(?:['’]?s)?)(?!\p{L})/iu;
/** "Ya huyo wa kwanza", "the top one's" and "za wote" say it. */
const SAYS_WHOSE =
  /(?<!\p{L})(?:[wz]ote|kila|all|each|every|wa (?:kwanza|pili|tatu|nne|tano|mwisho)|first|second|third|last|top)(?!\p{L})/iu;
const HAVE_ONE: readonly NameKind[] = ['customer', 'supplier'];

/** "Nani anadaiwa zaidi?" asked for one, and heard who it is. */
const askedForOne = ({ says, told }: AskedBefore) => says.includes('who') && told?.names.length === 1;

/** Everybody in the list above, in its order: "wa kwanza" is the one on top. */
function partiesShown({ shown }: AskedBefore): readonly CompanyName[] {
  const placeOf = ({ name }: CompanyName) => {
    const at = shown?.lines.indexOf(name) ?? -1;
    return at < 0 ? Number.POSITIVE_INFINITY : at;
  };
  const parties = shown?.names?.filter(({ kind }) => HAVE_ONE.includes(kind)) ?? [];
  return parties.toSorted((a, b) => placeOf(a) - placeOf(b) || 0);
}

/** Below a list of several, its first line is no "they": a statement that goes to the wrong one tells him what others owe. */
export async function askWhoseStatement(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const before = session.conversationMemory.lastAsked;
  const isOfSomebody =
    STATEMENT.test(words) && !SAYS_WHOSE.test(words) && (OF_THEM.test(words) || namesFileFormat(words));
  if (!before || !options.token || !isOfSomebody || isAnythingOpen(session)) return null;
  const parties = partiesShown(before);
  const isNamed = before.names.some(({ kind }) => HAVE_ONE.includes(kind)) || before.numbers.length > 0;
  if (isNamed || parties.length < 2 || askedForOne(before)) return null;
  const read = await readMessage(turn);
  if (read.names.length + read.plates.length + read.numbers.length > 0) return null;
  const mention = { from: 0, to: 0, meant: parties };
  const asked = await askWhich(mention, { ...read, names: [mention] }, turn);
  return { ...asked, message: asked.message.replace(/^.*/, 'Statement ya nani? Hapo juu wako kadhaa:') };
}
