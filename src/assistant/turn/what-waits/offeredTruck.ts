import type { AssistantSession } from '@/assistant/turn/session';
import { wrapped } from '@/core/text/wrapped';

const IN_PASSING =
  "o+h*|a+h*|eh+|sorry|samahani|pole|kumbe|yaani|ni|it['’]?s|i|meant?|(?:nili|na)?maanisha|nimekosea|hapana|no|gari|lori|truck|t";
/** "Ooh 315 sorry", "ah samahani ni DXS" */
const PART_OF_PLATE = new RegExp(
  wrapped`
    ^\W*(?:(?:${IN_PASSING})(?!\p{L})\W*)*
    (?:(?<digits>\d{3})(?:\s?(?<letters>[a-z]{3}))?|(?<last>[a-z]{3}))
    (?:\W+(?:${IN_PASSING}))*\W*$
  `,
  'iu',
);

/** "Did you mean T 315 DXS?": whoever says only a part of just that plate means that one. */
export function asOfferedTruck(words: string, { pendingAction }: AssistantSession): string {
  if (pendingAction?.kind !== 'truck_location') return words;
  const [, digits, letters] = /(\d{3})\s*([a-z]{3})/i.exec(pendingAction.plateQuery) ?? [];
  const said = PART_OF_PLATE.exec(words)?.groups;
  const isSo = (part: string | undefined, own: string | undefined) =>
    part === undefined || part.toLowerCase() === own?.toLowerCase();
  return said && isSo(said.digits, digits) && isSo(said.letters ?? said.last, letters)
    ? `lori ${pendingAction.plateQuery} iko wapi?`
    : words;
}
