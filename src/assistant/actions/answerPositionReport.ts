import { canMutateByRole } from '@/core/roles/roles';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

import { createPhraseRegex } from '../language/phrases';
import { isQuestionMessage } from '../language/questionChecks';
import { isWhereQuestion } from '../language/truckLocationRequest';
import { completeShortPlates, replaceDriverByPlate } from '../lists/completePlates';
import { confirmOrRun } from '../requests/answerRequest';
import { clearOtherConfirmations } from '../turn/draftSlots';
import { finalizeTurnResult } from '../turn/finishTurn';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { isPositionReport, type ReportedPosition, readReportedPositions } from './positionReport';
import { POSITION_PERMISSION_MESSAGE, saveTruckPosition } from './saveTruckPosition';

/**
 * Matches "mniwekee position" (set the position for me), but neither "usisasishe" (don't update) nor "nimeweka" (I have
 * set).
 */
const ORDERS =
  /\b(?:(?:[mu]|tu|ku)?(?:ni|tu|i)?(?:wek|sasish|hamish|badilish|rekebish|sogez)(?:a|e|ea|ee|eni)|update|set|post)\s+(?:\S+\s+){0,4}?position\b/i;
const NO_PLACE = createPhraseRegex(
  'free, wazi, tayari, online, offline, salama, sawa, mbovu, njiani, safarini, barabarani',
);

/**
 * Saves a position at once if the order is clear, such as "sasisha position ya lori T 125 DEF kuwa Morogoro" (update
 * its position to Morogoro).
 */
export async function answerPositionReport(turn: Turn): Promise<AssistantTurnResult | null> {
  const { session, options } = turn;
  const { token, role } = options;
  const typed = await completeShortPlates(turn.typedText, token);
  const words = isQuestionMessage(typed) ? typed : await replaceDriverByPlate(typed, token);
  const isOrder = ORDERS.test(words);
  const told = isOrder || isPositionReport(words) ? readReportedPositions(words) : [];
  if (!token || told.length === 0 || (!isOrder && NO_PLACE.test(words))) return null;
  const isAsked = isQuestionMessage(words) || /\b(?:au|or)\b/i.test(words);
  if (isWhereQuestion(words) || (isAsked && !isOrder)) return asksOther(words) ? null : locate(told, turn);
  if (!canMutateByRole(role)) return { message: POSITION_PERMISSION_MESSAGE, session };

  const sure = told.filter(({ place, left, isLinked }) => isOrder && !isAsked && isLinked && place && !left);
  const unsure = told.filter((each) => !sure.includes(each));
  const replies: string[] = [];
  let isPosted = false;
  for (const position of sure) {
    const posted = await saveTruckPosition(token, position);
    replies.push(told.length > 1 ? `${position.plate}: ${posted.message}` : posted.message);
    isPosted ||= posted.isPosted === true;
  }
  const offer = unsure.length > 0 ? offerWholeCommands(unsure, told.length > 1) : null;
  const message = [...replies, offer?.message].filter(Boolean).join('\n\n');
  const [offered, another] = offer?.positions ?? [];
  // The user can answer "Unamaanisha hii?" (do you mean this?) with a yes.
  const pendingAction = offered && !another ? ({ kind: 'post_position', ...offered } as const) : null;
  const waiting = pendingAction ? clearOtherConfirmations({ ...session, pendingAction }, 'pendingAction') : session;
  const result = { message, session: waiting, ...(offer && { suggestions: offer.suggestions }) };
  if (!isPosted) return result;
  return finalizeTurnResult(result, words, { kind: 'fleet_ops', operation: 'stale_positions', query: words }, options);
}

/** Questions with words such as "lini" (when) or "gani" (which) don't ask where the truck is. */
function asksOther(words: string): boolean {
  return !isWhereQuestion(words) && isQuestionMessage(words.replace(/^\s*je\b|[?\s]+$/gi, ''));
}

async function locate(told: readonly ReportedPosition[], turn: Turn): Promise<AssistantTurnResult> {
  let result: AssistantTurnResult = { message: '', session: turn.session };
  const messages: string[] = [];
  for (const { plate } of told) {
    const next = { ...turn, session: result.session };
    result = await confirmOrRun({ kind: 'truck_location', plateQuery: formatSystemTruckPlate(plate) }, next);
    messages.push(result.message);
  }
  return { ...result, message: messages.join('\n\n') };
}

function offerWholeCommands(told: readonly ReportedPosition[], isOneOfSeveral: boolean) {
  const left = told.flatMap((each) => each.left || []);
  const whole = told.filter((each) => each.place && each.place !== each.left);
  const suggestions = whole.map(({ plate, place, typedDay }) =>
    `Sasisha position ya lori ${plate} kuwa ${place} ${typedDay}`.trim(),
  );
  const positions = whole.filter((each) => !each.left).map(({ plate, place, day }) => ({ plate, place, day }));
  const shown = whole.map(({ plate, place, day }) => `• ${formatSystemTruckPlate(plate)}: ${place} (${day})`);
  const lines = [
    isOneOfSeveral ? `Sijaweka position ya ${told.map(({ plate }) => plate).join(', ')}.` : 'Sijaweka position bado.',
    ...(left.length > 0 ? [`Sijaelewa: "${left.join('", "')}".`] : []),
    suggestions.length > 0
      ? 'Unamaanisha hii? Bonyeza hapa chini.'
      : `Andika namba ya lori na mahali lilipo, mfano "Sasisha position ya lori ${told[0]?.plate} kuwa Morogoro".`,
  ];
  return { message: [lines.join(' '), ...shown].join('\n'), suggestions, positions };
}
