import { booksSame, isSameButNotes, notesIn } from '@/assistant/money/draft-changes/moneyReadings';
import { IS_OUT } from '@/assistant/money/order-frame/asideClauses';
import { isOrdinaryWord, SHOPS } from '@/assistant/reading/ordinaryWords';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { doesLater, putsOff, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';

interface Field {
  /** As a chip calls it. */
  readonly name: string;
  readonly said: string;
  /** What a draft keeps of it. */
  readonly kept: RegExp;
}

const FIELDS: readonly Field[] = [
  { name: 'anayetoa', said: 'anayetoa|aliyetoa|giver|sender', kept: /^fromSupplier(?:Id|Label)$/ },
  { name: 'anayepokea', said: 'anayepokea|anayepewa|mpokeaji|receiver', kept: /^toSupplier(?:Id|Label)$/ },
  { name: 'supplier', said: `suppliers?|msambazaji|${SHOPS}`, kept: /^supplier(?:Id|Label)$/ },
  { name: 'akaunti', said: 'akaunti|accounts?|benki?|bank', kept: /^(?:fromA|a)ccount(?:Id|Label)$/ },
  { name: 'mmiliki', said: 'mmiliki|owner', kept: /^owner(?:Id|Label)$/ },
  { name: 'lori', said: 'lori|gari|truck|plate', kept: /^truck(?:Id|Label|Query)$/ },
  { name: 'invoice', said: 'invoice|ankara', kept: /^invoice(?:Id|Label|Number|Query)$/ },
  { name: 'kiasi', said: 'kiasi|amount|figure', kept: /^(?:typedA|a)mount(?:Usd)?$/ },
];
/** "Supplier" may be either side of a transfer. */
const SIDES: readonly string[] = ['anayetoa', 'anayepokea'];

const IS_NOT = String.raw`(?:sio|siyo|si|isn['’]?t|is not|not)\s+(?:sahihi|sawa|hiyo|huyo|yenyewe|right|correct)`;
/** "Wrong account", "umekosea supplier", "kiasi sio sahihi" */
const SAYS_WRONG = new RegExp(
  String.raw`(?<!\p{L})(?:wrong|incorrect|mistake|(?:ni|u|tu|m|i|zi|ya|ki)(?:me|li)kosew?a|(?:ma)?kosa|${IS_NOT})(?!\p{L})`,
  'iu',
);

export const saysWrong = (words: string) => SAYS_WRONG.test(words);

/**
 * "Haikutoka operations", "sio ya leo", "it didn't go through the bank": what isn't so has to change something, but not "ile
 * iliyokuwa haijalipwa", which was so before.
 */
const DENIES_MONEY = new RegExp(
  [
    String.raw`(?<!\p{L})(?:sio|siyo)(?!\p{L})`,
    String.raw`(?<!\p{L}|(?:kuwa|amba\p{L}{1,3})\s)ha(?:i|zi|ku|li|ya|wa|tu|ja)?(?:ku|ja)?(?:i|zi|wa|tu)?(?:tok|tole|pit|ingi|lip|husi|chuk|pok|tum)\p{L}+`,
    wrapped`
      (?<!\p{L})(?:(?:did|was|is|has|does|were)(?:n['’]?t| not)|never)\s+(?:\p{L}+\s+)?
      (?:come|came|go|gone|leave|left|paid|pay|sent|taken|take|from|out|through|for)(?!\p{L})
    `,
  ].join('|'),
  'iu',
);
export const deniesMoney = (words: string) =>
  readOpening(words).says !== 'wait' && !doesLater(words) && DENIES_MONEY.test(words);

const BEGINS_WITH_NOT = /^(?:(?:hapana|no)[\s,.]+)?(?:sio|siyo|si|not)(?!\p{L})/iu;
const BEGINS_WITH_NO = /^(?:\p{L}{1,5}[\s,.]+)?(?:hapana|no|nope|nah)(?!\p{L}|\.?\s*\d)/iu;
/** A no that goes on puts a field right, or refuses: "hapana, hiyo pesa ni ya mteja mwingine" is no note, and no yes may pass it by. */
export function refuses(words: string, before: JsonRecord, now: JsonRecord): boolean {
  if (readOpening(words).says || readNote(words).note !== null) return false;
  // "Hapana, Saidi alete risiti kwanza"
  const clauses = words.replace(BEGINS_WITH_NO, '').split(/[,.;]\s+/);
  if (clauses.every((clause) => !clause || putsOff(clause))) return false;
  // "Sio msiba"
  if (BEGINS_WITH_NOT.test(words)) return booksSame(before, now);
  if (!BEGINS_WITH_NO.test(words) || !isSameButNotes(before, now)) return false;
  const [was, is] = [before, now].map((draft) => Object.values(notesIn(draft)).map(fieldText).join(' '));
  // "Hapana, ni ya chakula", where it said "mafuta"
  return !was || was === is || !is?.split(/\s+/).some(isOrdinaryWord);
}

const heldBy = (draft: JsonRecord) =>
  FIELDS.filter(({ kept }) => Object.keys(draft).some((key) => kept.test(key) && fieldText(draft[key]) !== ''));

/** "Gurudumu wamefunga": whoever is out of it has to be somebody else. */
function fieldsOut(words: string, draft: JsonRecord): readonly Field[] {
  const out = words.split(/[,.;]\s/).filter((clause) => IS_OUT.test(clause));
  const isOut = (label: unknown) => {
    const [first = ''] = (fieldText(label).split(' · ').at(-1) ?? '').toLowerCase().split(' ');
    return first.length > 2 && out.some((clause) => clause.toLowerCase().startsWith(`${first} `));
  };
  return heldBy(draft).filter(({ kept }) =>
    Object.entries(draft).some(([key, value]) => /Label$/.test(key) && kept.test(key) && isOut(value)),
  );
}

/** What a reply calls wrong of a draft. */
export function wrongFieldsIn(words: string, draft: JsonRecord): readonly Field[] {
  if (!saysWrong(words)) return fieldsOut(words, draft);
  const says = ({ said }: Field) => new RegExp(String.raw`(?<!\p{L})(?:${said})(?!\p{L})`, 'iu').test(words);
  const held = heldBy(draft);
  const sides = held.filter(({ name }) => SIDES.includes(name));
  const named = held.filter(says);
  return named.length === 0 && FIELDS.some((field) => field.name === 'supplier' && says(field)) ? sides : named;
}

/** Does a draft still hold what a reply has called wrong? */
export function keepsWrong(words: string, before: JsonRecord, now: JsonRecord): boolean {
  const wrong = wrongFieldsIn(words, before);
  const isKept = ({ kept }: Field) =>
    Object.keys(before).every((key) => !kept.test(key) || fieldText(before[key]) === fieldText(now[key]));
  return wrong.length > 0 && wrong.every(isKept);
}

/** The draft without that field: it is asked for again. */
export function withoutField<Draft extends JsonRecord>(draft: Draft, { kept }: Field): Draft {
  return {
    ...draft,
    ...Object.fromEntries(Object.keys(draft).flatMap((key) => (kept.test(key) ? [[key, undefined]] : []))),
  };
}

/** What may be tapped to say which field is wrong. */
export function wrongFieldChips(draft: JsonRecord): readonly string[] {
  return heldBy(draft).map(({ name }) => `${name} sio sahihi`);
}
