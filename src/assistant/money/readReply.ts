import { isSameData } from '@/core/json/isSameData';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import { literally, tidy } from '../language/phrases';
import type { LeftWords } from '../reading/wordAccount';
import type { Turn } from '../turn/turn';
import { type Correction, readCorrection } from './corrections';
import type { MoneyKind } from './moneyKind';
import type { Reading, Readings } from './moneyReadings';

/** A reply begins with one to change what is open, or to ask for something else. */
export const EDITS = /^(?:badili\w*|edit|rekebisha|change|add|ongeza|weka|fanya|update|set|put|andika)\b/i;

const ONLY_SHILLINGS = /^(?:tzs|tsh|shilingi)$/i;
const DENIES = /^(?:sio|siyo|si|not)\s+(\S+\s.*)$/i;

/** What a reply says to an open draft. */
export interface ReadReply<Draft> {
  /** The draft with it, as far as it is understood. */
  readonly merged: Draft;
  /** Perhaps in other words than the user's. */
  readonly turn: Turn;
  readonly left: readonly LeftWords[];
  /** It changes the draft, and no word of it is left over. */
  readonly isTaken: boolean;
  /** It says nothing that the draft doesn't hold, or nothing that is understood. */
  readonly isMissed: boolean;
  /** Replies that it may stand for, each with another result. */
  readonly ways: readonly string[];
  /** One of its clauses is what the money is for: no remark. */
  readonly saysNote?: boolean;
}

/** "Sio Athumani, Swai" where Abdallah Athumani stands: Abdallah Swai is meant. */
function withinName(draft: JsonRecord, { denied, meant }: Correction): string {
  const labels = Object.keys(draft).filter((field) => field.endsWith('Label'));
  const name = labels
    .map((field) => fieldText(draft[field]))
    .find((label) => tidy(label.toLowerCase()).split(' ').includes(denied.toLowerCase()));
  return name ? name.replace(new RegExp(`(?<!\\S)${literally(denied)}(?!\\S)`, 'i'), meant) : meant;
}

/** Reads a reply without the yes or no before it. Whatever field it fits is changed: "sio PUMA ni Kibaha", "crdb". */
export function replyReader<Draft extends JsonRecord>(kind: MoneyKind<Draft>, readings: Readings<Draft>) {
  /** "Sio PUMA Kibaha": what the draft holds is what it is not. */
  const correctionOf = (draft: Draft, words: string): Correction => {
    const corrected = readCorrection(words);
    // "Ondoa tarehe weka leo" names only the field.
    const correction = readings.says(corrected.denied) ? corrected : { ...corrected, denied: '' };
    const [, said = ''] = correction.denied ? [] : (DENIES.exec(words) ?? []);
    const each = said.split(' ');
    const end = each.findIndex((word) => readings.leaves(word, draft).length > 0);
    return end > 0 ? { denied: each.slice(0, end).join(' '), meant: each.slice(end).join(' ') } : correction;
  };

  return async (draft: Draft, turn: Turn): Promise<ReadReply<Draft>> => {
    const correction = correctionOf(draft, turn.words);
    const { denied } = correction;
    const holds = (each: Draft) => readings.leaves(denied, each).length === 0;
    const isChanged = ({ found }: Reading<Draft>) =>
      !isSameData(found.draft, draft) && (!denied || !holds(draft) || !holds(found.draft));
    const read = (words: string) => readings.readWell(draft, { ...turn, words, text: words }, isChanged, denied !== '');
    // "Badilisha customer QIM" has a meaning of its own.
    const asSaid = !denied && EDITS.test(turn.words) ? await read(turn.words) : null;
    const corrected = denied ? await read(withinName(draft, correction)) : null;
    const { first, good } =
      [asSaid, corrected].find((each) => each?.good.length === 1) ?? (await read(correction.meant));
    const [reading, another] = good;
    const taken = another ? undefined : reading;
    // "500 elfu tu", where it is that already, is summed up again.
    const isOfDraft = readings.says(turn.words) || (ONLY_SHILLINGS.test(turn.words) && draft.currency !== 'USD');
    const isKnown = first !== null && first.left.length === 0 && isOfDraft && !denied && correction.meant !== '';
    return {
      merged: taken?.merged ?? kind.merge(draft, turn),
      turn: taken?.turn ?? turn,
      left: (taken ?? first)?.left ?? [],
      isTaken: good.length > 0,
      isMissed: good.length === 0 && !isKnown && (!first || isSameData(first.found.draft, draft)),
      ways: another && first?.found.errors.length === 0 ? good.map((each) => each.turn.words) : [],
    };
  };
}
