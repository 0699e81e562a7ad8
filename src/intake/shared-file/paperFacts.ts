import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import type { DocumentIntake } from '@/records/documents/documentIntake';

/** Who has paid, and who got the money */
export function partiesOn({ fromLabel, toLabel }: DocumentIntake): string {
  return joinFilled([fromLabel ? `from ${fromLabel}` : '', toLabel ? `to ${toLabel}` : ''], ', ');
}

/** What a paper is about, also when nobody knows yet what it is. */
export function factsOn(paper: DocumentIntake): string {
  const { amount, currency, date, description } = paper;
  const money = amount && formatMoneyWithCents(Number(amount), currency);
  return joinFilled([money, date, partiesOn(paper) || description], ' · ');
}
