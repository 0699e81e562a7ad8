import { normalizeSupplierSearchQuery, type SupplierCatalogHit } from '@/records/suppliers/supplierCatalog';
import { isAuthorisedSupplierDisplayName } from '@/records/suppliers/supplierNames';
import type { TypeaheadOption } from '@/ui/typeahead/types';

/**
 * The options of a supplier picker: first matching suppliers from the form, then those that the server has found. If
 * both have a supplier, the server's version is shown.
 */
export function supplierOptions(
  text: string,
  formOptions: readonly TypeaheadOption[],
  hits: readonly SupplierCatalogHit[],
): readonly TypeaheadOption[] {
  const query = normalizeSupplierSearchQuery(text).toLowerCase();
  const options = new Map<string, TypeaheadOption>();
  for (const option of formOptions) {
    const words = `${option.label} ${option.subtitle ?? ''}`.toLowerCase();
    if (isAuthorisedSupplierDisplayName(option.label) && words.includes(query)) options.set(String(option.id), option);
  }
  for (const { id, name, subtitle } of hits) {
    options.set(id, { id, label: name, subtitle: subtitle || undefined });
  }
  options.delete('');
  return [...options.values()];
}
