import { anywhere } from '@/assistant/language/phrases';
import type { AssistantAction } from '@/assistant/requests/assistantAction';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { wrapped } from '@/core/text/wrapped';
import { openRequest } from './openRequest';

const PAGE = '(?:ukurasa|kurasa|pages?|modules?|moduli|screen|skrini)';
const OURS = '(?:(?:the|all|our|ile|ule|huo)\\s+)*';
/** "Ukurasa wa magari", "the page with the invoices" */
const NAMED_BEHIND = new RegExp(`\\b${PAGE}\\s+(?:(?:[wyz]a|of|for|with)\\s+)?${OURS}([^,.;:?!]+)`, 'i');
/** "Nataka kwenda kwenye wateja" */
const GOES_THERE = new RegExp(
  `^\\W*(?:(?:nataka|naomba|please|i want to|i need to|let me)\\s+)*(?:kwenda|kuingia|niende|niingie|go|get)\\s+(?:kwenye|to|into)\\s+${OURS}([^,.;:?!]+)\\W*$`,
  'i',
);
/** "Where do I see the stock orders?", "invoices naziona wapi?" */
const SEEN_WHERE = [
  new RegExp(
    `^\\W*where (?:do|can|could|will) (?:i|we) (?:see|find|check|open|get)(?: to)?\\s+${OURS}([^,.;:?!]+)`,
    'i',
  ),
  new RegExp(
    `^\\W*(?:wapi )?(?:na|nita|naweza ku)(?:zi|i|ya|wa)?(?:ona|pata)\\s+(?:wapi\\s+)?${OURS}([^,.;:?!]+)`,
    'i',
  ),
  /^\W*([^,.;:?!]+?)\s+(?:na|nita|naweza ku)(?:zi|i|ya|wa)?(?:ona|pata)\s+wapi\W*$/i,
];

/** "The invoices page" */
const NAMED_BEFORE = new RegExp(`((?:[\\p{L}-]+\\s+){1,3})${PAGE}(?!\\p{L})`, 'iu');
/** "… kwenye app", "… for me" */
const ASIDE = new RegExp(
  wrapped`
    \s+(?:
      (?:for|to)\s+(?:me|us)|tafadhali|please|pls|now|sasa|hapa|
      (?:kwenye|katika|on|in)\s+(?:(?:the|my|this)\s+)?
      (?:app|simu|phone|kompyuta|computer|mfumo|system|skrini|screen)
    )(?!\p{L}).*$
  `,
  'iu',
);
/** "Mbona ukurasa wa invoices hauna kitu?" wants to know something else. */
const ASKS_ELSE = anywhere('why, kwa nini, kwanini, mbona, how, jinsi, vipi, nini, what, when, lini');
const SOUGHT: readonly string[] = ['customer', 'supplier', 'owner'];

type Page = AssistantAction<'navigate_module' | 'navigate_tab'>;

function pageCalled(name: string): Page | null {
  const opened = openRequest(readRequest(`fungua ${name.replace(ASIDE, '').trim()}`));
  return opened?.kind === 'navigate_module' || opened?.kind === 'navigate_tab' ? opened : null;
}

const searchIn = (page: Page | null) => (page && 'searchQuery' in page && page.searchQuery) || '';

/** The longest name right before "page". */
function pageNamedBefore(words: string): Page | null {
  const before = NAMED_BEFORE.exec(words)?.[1]?.trim().split(/\s+/) ?? [];
  const pages = before.map((_, at) => pageCalled(before.slice(at).join(' ')));
  return pages.find((page) => page && !searchIn(page)) ?? null;
}

/**
 * "Siioni kwenye menu, nipeleke kwenye ukurasa wa invoices": whoever speaks of a page wants to see it, whatever stands
 * around it. Whose invoice or truck the message names is looked for there.
 */
export function pageWanted({ words, numbers, plates, names }: ReadRequest): Page | null {
  const [, seen = ''] = SEEN_WHERE.map((form) => form.exec(words)).find(Boolean) ?? [];
  const shown = seen ? pageCalled(seen) : null;
  if (shown && !searchIn(shown)) return shown;
  if (ASKS_ELSE.test(words)) return null;
  const [, named = ''] = NAMED_BEHIND.exec(words) ?? GOES_THERE.exec(words) ?? [];
  const page = (named && pageCalled(named)) || pageNamedBefore(words);
  const sought = searchIn(page);
  // "Ukurasa wa invoices haufunguki"
  if (!page || (sought && !/[\p{Lu}\d]/u.test(sought))) return null;
  if (page.kind !== 'navigate_module' || sought) return page;
  const parties = names.flatMap(({ meant }) => meant.filter(({ kind }) => SOUGHT.includes(kind)));
  const [only, another] = [...numbers, ...plates, ...new Set(parties.map(({ name }) => name))];
  return only && !another ? { ...page, searchQuery: only } : page;
}

const PUTS_RIGHT =
  /^\W*(?:(?:hapana|samahani|sorry|no|siy?o hi(?:yo|i)|not (?:that|this)(?: one)?|(?:ile|the one) (?:ya|for)(?: ku(?:ona|angalia)| seeing)?|(?:na|nili)(?:maanisha|taka)|i (?:mean|meant|wanted))[\s,.]+)+/i;

const THEIRS = /(?<!\p{L})(?:[ywzl]a(?:ke|o)|its|his|her|their)(?!\p{L})/iu;

/** "Hapana, namaanisha trips", right behind a page that was opened: that one shall be. */
export function pageMeant({ words }: ReadRequest, before: AskedBefore | undefined): Page | null {
  const named = words.replace(PUTS_RIGHT, '');
  // "Hapana, nilitaka safari zake" asks for those of whoever was opened.
  if (!before?.says.includes('open') || named === words || THEIRS.test(named)) return null;
  const page = pageCalled(named);
  // "Ile ya kuona magari kwenye ramani": where it is to be seen is the page.
  const [, there = ''] = /\s(?:kwenye|on)\s+(?:the\s+)?(\p{L}+)\W*$/iu.exec(named) ?? [];
  return (there && pageCalled(there)) || page;
}
