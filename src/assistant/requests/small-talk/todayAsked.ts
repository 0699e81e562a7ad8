/*
 * Answers a bare question about today's date or the present hour from the clock, in Swahili even
 * when asked in English; whatever matches neither pattern gets null.
 */
import { wrapped } from '@/core/text/wrapped';
import { businessDay, businessMoment, twoDigits } from '@/core/time/businessTime';

/**
 * Indexed by getUTCDay, where 0 is Sunday, so Jumapili must stay first.
 */
const DAYS = ['Jumapili', 'Jumatatu', 'Jumanne', 'Jumatano', 'Alhamisi', 'Ijumaa', 'Jumamosi'];

const ASKS_DAY = new RegExp(
  wrapped`
    ^\W*(?:(?:poa|sawa|ok|hivi|hv|je|naomba|niambie|tell me|and|na)[\s,.]+)*(?:
      (?:leo|sasa)\s+(?:ni\s+)?(?:tarehe|siku)(?:\s+(?:ngapi|gani|ipi))+(?:\s+leo)?|
      (?:ni\s+)?(?:tarehe|siku)\s+(?:ngapi|gani|ipi)\s+leo|
      what(?:['’]?s| is)?\s+(?:the\s+)?(?:date|day|today['’]?s? date)(?:\s+(?:is\s+it|today|is\s+today|is\s+it\s+today))*|
      what\s+(?:date|day)\s+(?:is\s+)?(?:it\s+|today)+
    )\W*$
  `,
  'i',
);
/**
 * Anchored at both ends, so "sasa ni saa ngapi?" matches, but "ilifika saa ngapi?" does not, as it
 * asks when something arrived.
 */
const ASKS_HOUR =
  /^\W*(?:(?:hivi|je|sasa|saa hizi)\s+)*(?:(?:sasa\s+)?(?:ni\s+)?saa ngapi(?:\s+(?:sasa|saa hizi|hivi))*|what(?:['’]?s| is)? (?:the )?time(?: is it)?(?: now)?)\W*$/i;

/** "Leo ni tarehe ngapi?", "what day is it today?": the clock tells it, and no record. */
export function tellToday(words: string): string | null {
  if (ASKS_DAY.test(words)) {
    const day = businessDay();
    return `Leo ni ${DAYS[new Date(day).getUTCDay()]}, ${day}.`;
  }
  if (!ASKS_HOUR.test(words)) return null;
  const { hour, minute } = businessMoment(Date.now());
  return `Sasa ni ${twoDigits(hour)}:${twoDigits(minute)}.`;
}
