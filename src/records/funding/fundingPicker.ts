/*
 * Converts funding sources to picker options in display order. A label depends on the whole list,
 * because a source shows more detail once another shares its name or bank. Labels and subtitles
 * share one helper that leaves out repeated texts.
 */
import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { formatWhole } from '@/core/money/moneyText';

import { type FundingSource, fundingSourceCurrency } from './fundingSources';

/** An option that any picker can show. */
export interface FundingOption {
  readonly id: string;
  readonly label: string;
  readonly subtitle: string;
}

/** Picker options with the salary account first. Accounts with the same name or bank also show their numbers. */
export function fundingPickerOptions(sources: readonly FundingSource[]): readonly FundingOption[] {
  // Filtered before the labels are built, so a source that isn't listed can't lengthen another's
  // label.
  const listed = sources.filter(({ id }) => id);
  // Both filters keep the given order within their group.
  return [...listed.filter(isSalaryAccount), ...listed.filter((source) => !isSalaryAccount(source))].map((source) => ({
    id: source.id,
    label: labelOf(source, listed),
    subtitle: distinctParts(
      source.bankName,
      source.accountLabel,
      fundingSourceCurrency(source.currency),
      formatAvailableBalance(source),
    ),
  }));
}

export function isSalaryAccount({ name }: FundingSource): boolean {
  return name.toLowerCase().includes('salary account');
}

/** In TZS, because salaries are always paid in shillings. */
function salaryAccountChoiceLabel(source: FundingSource): string {
  return `${source.name} · ${formatAvailableBalance(source, 'TZS ')}`;
}

/**
 * 0 is shown as a figure; only a balance that isn't finite becomes a dash. `currency` must bring
 * its own trailing space.
 */
export function formatAvailableBalance({ available }: FundingSource, currency = ''): string {
  return `available ${Number.isFinite(available) ? currency + formatWhole(available) : '—'}`;
}

function labelOf(source: FundingSource, sources: readonly FundingSource[]): string {
  if (isSalaryAccount(source)) return salaryAccountChoiceLabel(source);
  const { id, name, accountLabel, bankName } = source;
  // Compares ids to skip the source itself.
  const clashes = sources.some(
    (other) => other.id !== id && (isSameName(other.name, name) || isSameName(other.bankName, bankName)),
  );
  return (
    (clashes && distinctParts(name, accountLabel, bankName)) || name.trim() || fieldText(accountLabel) || 'Account'
  );
}

function isSameName(one = '', other = ''): boolean {
  // Two empty texts don't match, or all accounts without a bank would clash.
  return one.trim() !== '' && one.trim().toLowerCase() === other.trim().toLowerCase();
}

/** The texts without empty ones and duplicates. */
function distinctParts(...texts: readonly (string | undefined)[]): string {
  // Keyed in lower case, so the first spelling and its position win.
  const parts = new Map<string, string>();
  for (const text of texts.map(fieldText)) if (!parts.has(text.toLowerCase())) parts.set(text.toLowerCase(), text);
  return joinFilled([...parts.values()], ' · ');
}
