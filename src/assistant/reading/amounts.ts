/*
 * Reads one amount from free text. Numbers with a unit come first, then the number behind "kiasi",
 * then the first longer number. Words for a total without a figure of four digits end the search
 * early.
 */
import { parseGroupedMoney, positiveWholeOrNull } from '@/core/money/groupedMoney';

import { createPhraseRegex } from '../language/phrases';

const SLIP_TOTAL = createPhraseRegex(
  'total amount, amount total, jumla, kiasi cha jumla, full amount, total, jumla yote',
);

export function wantsSlipTotalAmount(text: string | null | undefined): boolean {
  return SLIP_TOTAL.test(text ?? '');
}

/** A number as typed, with commas, dots and blanks. */
const RUN = String.raw`\b\d[\d,.\s]*`;
const MILLIONS = 'milioni|million|m';
/**
 * The unit must end as a word, so "3m" counts but "3 mafuta" doesn't.
 */
const MILLIONS_AFTER = new RegExp(`(${RUN})(?:${MILLIONS})\\b`, 'i');
const MILLIONS_BEFORE = new RegExp(`\\b(?:${MILLIONS})\\s*(${RUN})\\b`, 'i');
const HUNDRED_THOUSANDS = new RegExp(`(${RUN})(?:laki|lak)\\b`, 'i');
const AFTER_KIASI = new RegExp(`\\bkiasi\\s*[:-]?\\s*(${RUN}(?:${MILLIONS}|laki)?)`, 'i');
const FIRST_NUMBER = /\b\d[\d,.\s]{2,}\b/;

function scaled(run: string | undefined, unit: number): number | null {
  // Commas and blanks go but the dot stays as a decimal point, so "1.5 " times 1,000,000 is
  // 1,500,000.
  return run === undefined ? null : positiveWholeOrNull(Number(run.replace(/[,\s]/g, '')), unit);
}

/** The amount in a message, in whole shillings: "1.5 milioni", "5 laki" (500,000) or "TZS 1,250,000". */
export function parseAmountFromText(text: string | null | undefined): number | null {
  const said = text ?? '';
  // Commas are dropped first, so "total 1,250" has its four digits and is read on, while "full
  // amount" gives null.
  if (wantsSlipTotalAmount(said) && !/\b\d{4,}\b/.test(said.replaceAll(',', ''))) return null;
  const inUnits =
    scaled(MILLIONS_AFTER.exec(said)?.[1], 1_000_000) ??
    scaled(MILLIONS_BEFORE.exec(said)?.[1], 1_000_000) ??
    scaled(HUNDRED_THOUSANDS.exec(said)?.[1], 100_000);
  if (inUnits !== null) return inUnits;
  const named = AFTER_KIASI.exec(said)?.[1];
  // "Lori 4521 kiasi 80,000" gives 80,000, not 4521. The part passed on starts at the digit,
  // without "kiasi", so the call repeats only once.
  const amount = named === undefined || named === said ? null : parseAmountFromText(named);
  return amount ?? parseGroupedMoney(FIRST_NUMBER.exec(said)?.[0]);
}
