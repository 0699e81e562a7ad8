import { wrapped } from '@/core/text/wrapped';

const FILE = '(?:faili|files?|pdf|excel|csv|attachments?|documents?|e-?mail|mail|barua pepe)';
/** "Sio file", "not as an attachment", "usitume pdf" */
const NO_FILE = new RegExp(
  wrapped`
    [\s,]*(?:lakini\s+|but\s+)?(?<!\p{L})(?:
      (?:si|sio|siyo|not|no|bila|without)\s+(?:(?:kwa|kwenye|as|by|in|an?|the|any|ku(?:tuma|nitumia)|sending)\s+)*|
      usi(?:ni)?tum(?:e|ie)\s+|(?:do not|don['’]?t) send (?:me )?(?:an?\s+|the\s+)?
    )${FILE}(?!\p{L})
  `,
  'giu',
);
const HERE =
  /[\s,]*(?<!\p{L})(?:hapa\s?hapa|(?:hapa\s+)?kwenye\s+(?:hii\s+)?chat(?:\s+hii)?|(?:right\s+)?(?:here\s+)?in\s+(?:the|this)\s+chat)(?!\p{L})/giu;
const SENDS = /(?<!\p{L})(?:u?ni(?:tumie|letee)|tuma|send(?:\s+me)?)(?!\p{L})/giu;

/** "Nitumie namba zake hapa hapa, sio file": whoever wants to read it in the chat wants nothing sent. */
export function withToldHere(words: string): string {
  const without = words.replace(NO_FILE, '').replace(HERE, '');
  const isSentElse = new RegExp(`${FILE}|whats\\s?app`, 'i').test(without);
  return without === words || isSentElse || without.trim() === '' ? words : without.replace(SENDS, 'nipe');
}
