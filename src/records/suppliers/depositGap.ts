/** How much must still be deposited to cover unpaid expenses. Null if one of the amounts isn't known. */
export function supplierDepositGap(unpaid: number | null, available: number | null): number | null {
  return unpaid === null || available === null ? null : unpaid - available;
}

export function supplierDepositGapLead(gap: number): string {
  if (gap > 0) return 'Remaining transfer needed:';
  return gap < 0 ? 'Over-covered (negative = zaidi kwake):' : 'Deposit gap:';
}

export function supplierDepositGapHint(gap: number): string {
  if (gap > 0) return '(add transfer/topup to fully cover unpaid expenses)';
  return gap < 0
    ? '(hasi = zaidi kwake — gharama zimeshalipwa zaidi ya salio linalohitajika; hakuna deposit inayohitajika)'
    : '(fully covered — no additional transfer needed)';
}
