import { atStart } from '@/assistant/language/phrases';

const CONFIRM = atStart('ndio, ndiyo, yes, ok, okay, sawa, thibitisha, confirm, confirmed, proceed, endelea, do it');
const BARE_DO = /^fanya[!.?\s]*$/i;
const CANCEL = atStart('ghairi, cancel, stop, acha, sitisha, no, hapana, usifanye');

export function isConfirmText(text: string | null | undefined): boolean {
  const reply = (text ?? '').trim();
  return CONFIRM.test(reply) || BARE_DO.test(reply);
}

/** "No 4 ni T 103 DQC" is about number 4; "no, 4" and "no 400k" refuse. */
const NAMES_NUMBER = /^no\.?\s+\d{1,3}(?!\w|[.,]\d)/i;

export function isCancelText(text: string | null | undefined): boolean {
  const reply = (text ?? '').trim();
  return CANCEL.test(reply) && !NAMES_NUMBER.test(reply);
}

/** The reply without the word for yes at its start. */
export function afterConfirmWord(text: string): string {
  return text
    .trim()
    .replace(CONFIRM, '')
    .replace(/^[\s,.;:!–—-]+/, '');
}

/** "Hapana, kiasi 400000" says no to what was shown, and then what it shall be. Empty without such a beginning. */
export function afterNo(text: string): string {
  return /^(?:(?:hapana|no(?!\s+need\s*(?:[,.;!]|$)))\b[\s,.;:!–—-]*)+([\s\S]*)$/i.exec(text.trim())?.[1] ?? '';
}

/** "Ndio, ni ileile" */
export const IS_SAME_ONE =
  /^\W*(?:(?:ndiy?o|sawa|yes|ok)\W+)?(?:(?:hii|hiyo)\s+)?(?:ni|it['’]?s|it is)\s+(?:ile ?ile|hiyo ?hiyo|yale ?yale|the same(?: one)?)\W*$/i;
