import { coerceBankAccountIdForApi } from '@/core/http/identifiers';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { joinFilled } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { rememberedAuthorisedSupplierName } from '@/records/suppliers/supplierNameMemory';
import { pickAuthorisedSupplierName, readSupplierId } from '@/records/suppliers/supplierNames';
import { formatBankAccountListBalance, formatBankAccountPickerLabel } from '@/records/treasury/bankAccountLabels';
import type { TypeaheadOption } from '@/ui/typeahead/types';

/** The first id that the server accepts. Records that only refer to an account have its id in `account_id`. */
function accountIdOf({ id, account_id, uuid }: JsonRecord): string {
  return [id, account_id, uuid].map(coerceBankAccountIdForApi).find(Boolean) ?? '';
}

export function buildBankAccountTypeaheadOption(account: JsonRecord, id: string): TypeaheadOption {
  const balance = formatBankAccountListBalance(account);
  return {
    id,
    label: formatBankAccountPickerLabel(account, id),
    subtitle: joinFilled([fieldText(account.account_number), balance && `Balance ${balance}`], ' · ') || undefined,
  };
}

/** The company's accounts, without those that have no valid id. */
export const validBankAccountOptions = memoizeByObject((accounts: readonly JsonRecord[]): readonly TypeaheadOption[] =>
  accounts.flatMap((account) => {
    const id = accountIdOf(account);
    return id ? [buildBankAccountTypeaheadOption(account, id)] : [];
  }),
);

/** Suppliers whose names may be shown. If a supplier appears twice, the later record is used. */
export const supplierPickOptions = memoizeByObject((suppliers: readonly JsonRecord[]): readonly TypeaheadOption[] => {
  const options = new Map<string, TypeaheadOption>();
  for (const supplier of suppliers) {
    const id = readSupplierId(supplier);
    const label = pickAuthorisedSupplierName(supplier) || rememberedAuthorisedSupplierName(id);
    if (id && label) options.set(id, { id, label, subtitle: supplierFacts(supplier) || undefined });
  }
  return [...options.values()];
});

function supplierFacts({ phone_number, email, available_amount }: JsonRecord): string {
  const available = fieldText(available_amount) === '' ? Number.NaN : amountValue(available_amount);
  const funds = Number.isFinite(available) && `Avail ${formatMoneyWhole(available)}`;
  return joinFilled([fieldText(phone_number), fieldText(email), funds], ' · ');
}
