import type { MoneyKind } from '@/assistant/money/moneyKind';
import { readOrderInPieces } from '@/assistant/money/order-frame/readOrder';
import { replyInPieces } from '@/assistant/money/order-frame/replyInPieces';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import type { Turn } from '@/assistant/turn/turn';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';

/** "Nusu yake iende Morogoro", "a quarter of it to Kibaha", "split it half half with Chalinze" */
const PART_TO = [
  new RegExp(
    wrapped`
      ^(?:(?:na|and|ila|lakini|but|tuseme)\s+)*(nusu|half|robo|a quarter)
      (?:\s+(?:yake|ya hiyo|ya hizo|of (?:it|that)))?\s+(?:
        (?:i|zi)?(?:peleke|end[ae]|tumwe)|u?(?:wape|pele[kl]\p{L}*)|kwa|kwenda|ni [yz]a|is for|
        (?:should\s+)?goe?s?\s+to|to
      )\s+(?=\p{L})
    `,
    'iu',
  ),
  new RegExp(
    wrapped`
      ^(?:(?:tu|u|i)?gaw(?:a|e|ana|ane)|(?:split|share)(?: (?:it|this))?)\s+
      (half half|half and half|nusu kwa nusu|nusu nusu|equally|sawa(?: kwa sawa)?)\s+(?:na|with)\s+(?=\p{L})
    `,
    'iu',
  ),
];
const BEGINS_TO_SHARE =
  /^(?:(?:actually|hapana|no|basi|tuseme|please|tafadhali)[\s,]+)*(?:(?:(?:tu|u|i|zi)?gaw(?:a|e|anye|anywe)|(?:split|share|divide)(?: it)?)\s*[:,–-]?\s+)?(?=\S*\d)/i;
const JOINT = /\s*[,;]\s*(?:(?:na|and)\s+)?|\s+(?:na|and)\s+/i;
const GOES_TO = /^\s*(?:(?:kwa|kwenda|to|for|(?:i|zi)?end[ae](?: kwa)?)\s+)?/i;

/** Whoever gets a part, and how much that is; nobody where he has it already. */
interface Share {
  readonly amount: number;
  readonly name: string;
}

/** The parts into which a reply divides an amount. */
function partsOf(reply: string, amount: number): readonly Share[] {
  const [said = '', part = ''] = PART_TO.map((each) => each.exec(reply)).find(Boolean) ?? [];
  if (said) {
    const share = amount / (/robo|quarter/i.test(part) ? 4 : 2);
    return [
      { amount: amount - share, name: '' },
      { amount: share, name: reply.slice(said.length) },
    ];
  }
  return reply
    .replace(BEGINS_TO_SHARE, '')
    .split(JOINT)
    .map((part) => {
      const [sum, another] = readNamedAmounts(part).filter(({ isDoubtful }) => !isDoubtful);
      const name = sum ? `${part.slice(0, sum.from)} ${part.slice(sum.to)}`.trim().replace(GOES_TO, '') : '';
      return { amount: another ? 0 : (sum?.value ?? 0), name };
    });
}

export interface Part<Draft> {
  readonly draft: Draft;
  /** As it could have been ordered. */
  readonly order: string;
}

/** "3m Isaka na 2m Tunduma" below a summary of 5m makes two drafts of it; null where a reply says nothing of the kind. */
export async function sharedOut<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  draft: Draft,
  turn: Turn,
): Promise<readonly Part<Draft>[] | null> {
  const parts = kind.asOrder ? partsOf(turn.words.trim().replace(/[\s.!]+$/, ''), Number(draft.amount)) : [];
  const isNamed = parts.slice(1).every(({ name }) => name !== '');
  if (parts.length < 2 || !isNamed || parts.some(({ amount }) => amount <= 0)) return null;
  const drafts: Draft[] = [];
  for (const { amount, name } of parts) {
    const isSame = name === '' || (await isOfDraft(name, draft, turn));
    const words = `${kind.isFor} ${name}`;
    const read = isSame ? null : await replyInPieces(kind, draft, { ...turn, words, text: words });
    // Whoever gives it gets no part.
    const isGiver = read && read.merged.fromSupplierLabel !== draft.fromSupplierLabel;
    if ((!read && !isSame) || isGiver) return null;
    drafts.push({ ...(read?.merged ?? draft), amount });
  }
  return drafts.map((each) => ({ draft: each, order: (kind.asOrder?.(each) ?? '') + factsOf(each) }));
}

/** Does a name mean somebody whom the draft has? */
async function isOfDraft(name: string, draft: JsonRecord, turn: Turn): Promise<boolean> {
  const { pieces } = await readOrderInPieces({ ...turn, words: name }, name).catch(() => ({ pieces: [] }));
  const ids = Object.entries(draft).flatMap(([field, value]) => (field.startsWith('from') ? [] : value));
  return pieces.some(
    (piece) =>
      piece.is === 'name' &&
      Object.values(piece.named).some(({ records }) => records.some(({ row }) => ids.includes(row.id))),
  );
}

/** The day and the note are those of all parts. */
function factsOf({ date, description }: JsonRecord): string {
  const day = fieldText(date);
  const note = fieldText(description);
  return (day && day !== businessDay() ? ` tarehe ${day}` : '') + (note ? ` maelezo ${note}` : '');
}

/** "Benki ya Pwani · SALARY ACCOUNT" goes by its last part. */
export const calledIn = (draft: JsonRecord, field: string) => fieldText(draft[field]).split(' · ').at(-1) ?? '';
