import { isSameData } from '@/core/json/isSameData';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import { collapseWhitespace, escapeRegExp } from '../language/phrases';
import type { UnexplainedText } from '../reading/findUnexplainedWords';
import type { Turn } from '../turn/turn';
import { type Correction, readCorrection } from './corrections';
import type { MoneyConversationConfig } from './moneyConversationConfig';
import type { DraftReading, MoneyTextReader } from './moneyTextReader';

/** Verbs that begin a change to the open draft, or a new request. */
export const EDIT_VERBS = /^(?:badili\w*|edit|rekebisha|change|add|ongeza|weka|fanya|update|set|put|andika)\b/i;

const ONLY_SHILLINGS = /^(?:tzs|tsh|shilingi)$/i;
const DENIES = /^(?:sio|siyo|si|not)\s+(\S+\s.*)$/i;

/** How a reply to the open draft was understood. */
export interface UnderstoodReply<Draft> {
  /** The draft with the changes that were understood. */
  readonly merged: Draft;
  /** The wording that was read. It may not be the user's own. */
  readonly turn: Turn;
  readonly left: readonly UnexplainedText[];
  /** True if the reply changes the draft and no word is left over. */
  readonly isTaken: boolean;
  /** True if nothing in the reply is new, or nothing was understood. */
  readonly isMissed: boolean;
  /** If the reply has several meanings, a clear wording for each of them. */
  readonly ways: readonly string[];
  /** True if a clause says what the money is for. */
  readonly saysNote?: boolean;
}

/** "Sio Athumani, Swai" (not Athumani, Swai) turns Abdallah Athumani into Abdallah Swai. */
function withinName(draft: JsonRecord, { denied, meant }: Correction): string {
  const labels = Object.keys(draft).filter((field) => field.endsWith('Label'));
  const name = labels
    .map((field) => fieldText(draft[field]))
    .find((label) => collapseWhitespace(label.toLowerCase()).split(' ').includes(denied.toLowerCase()));
  return name ? name.replace(new RegExp(`(?<!\\S)${escapeRegExp(denied)}(?!\\S)`, 'i'), meant) : meant;
}

/** Reads a reply without its yes or no. It may change any field: "sio PUMA ni Kibaha" (not PUMA but Kibaha), "crdb". */
export function createReplyReader<Draft extends JsonRecord>(
  kind: MoneyConversationConfig<Draft>,
  readings: MoneyTextReader<Draft>,
) {
  /** "Sio PUMA Kibaha" (not PUMA Kibaha): PUMA is in the draft, so Kibaha is the new value. */
  const correctionOf = (draft: Draft, words: string): Correction => {
    const corrected = readCorrection(words);
    // "Ondoa tarehe weka leo" (remove the date, put today) names the field, not a wrong value.
    const correction = readings.says(corrected.denied) ? corrected : { ...corrected, denied: '' };
    const [, said = ''] = correction.denied ? [] : (DENIES.exec(words) ?? []);
    const each = said.split(' ');
    const end = each.findIndex((word) => readings.leaves(word, draft).length > 0);
    return end > 0 ? { denied: each.slice(0, end).join(' '), meant: each.slice(end).join(' ') } : correction;
  };

  return async (draft: Draft, turn: Turn): Promise<UnderstoodReply<Draft>> => {
    const correction = correctionOf(draft, turn.typedText);
    const { denied } = correction;
    const holds = (each: Draft) => readings.leaves(denied, each).length === 0;
    const isChanged = ({ found }: DraftReading<Draft>) =>
      !isSameData(found.draft, draft) && (!denied || !holds(draft) || !holds(found.draft));
    const read = (words: string) =>
      readings.readWell(draft, { ...turn, typedText: words, normalizedText: words }, isChanged, denied !== '');
    // "Badilisha customer QIM" (change the customer to QIM) is tried with its verb first.
    const asSaid = !denied && EDIT_VERBS.test(turn.typedText) ? await read(turn.typedText) : null;
    const corrected = denied ? await read(withinName(draft, correction)) : null;
    const { first, good } =
      [asSaid, corrected].find((each) => each?.good.length === 1) ?? (await read(correction.meant));
    const [reading, another] = good;
    const taken = another ? undefined : reading;
    // "500 elfu tu" (just 500 thousand) repeats the draft's amount, so the summary is shown again.
    const isOfDraft =
      readings.says(turn.typedText) || (ONLY_SHILLINGS.test(turn.typedText) && draft.currency !== 'USD');
    const isKnown = first !== null && first.left.length === 0 && isOfDraft && !denied && correction.meant !== '';
    return {
      merged: taken?.merged ?? kind.merge(draft, turn),
      turn: taken?.turn ?? turn,
      left: (taken ?? first)?.left ?? [],
      isTaken: good.length > 0,
      isMissed: good.length === 0 && !isKnown && (!first || isSameData(first.found.draft, draft)),
      ways: another && first?.found.errors.length === 0 ? good.map((each) => each.turn.typedText) : [],
    };
  };
}
