import type { AssistantSession } from '@/assistant/turn/session';

/** "Itoke hapo", "take it from there"; "tumelipa huko Tunduma" is another place. */
const FROM_THERE =
  /(?<=(?<!\p{L})(?:(?:i|zi|ya|tu|ni)?(?:li|me)?(?:to[aek]a?|toke|lip(?:a|we|wa)|kat(?:a|we|wa)|tumia)|take|paid|pay|charge|from|kutoka|toka|kwenye)\s+(?:(?:it|them|all|zote|yote|from|out of|kutoka|kwenye|na)\s+)*)(?:hapo|humo|there|huko(?=\W*(?:$|[,;.]\s)))(?!\p{L})/iu;

/** Where an account was spoken of last, "there" is that one. */
export function withAccountPointedAt(words: string, { spokenOf }: AssistantSession): string {
  const last = spokenOf.find(({ sort }) => sort === 'account' || sort === 'supplier');
  return last?.sort === 'account' && last.name ? words.replace(FROM_THERE, last.name) : words;
}
