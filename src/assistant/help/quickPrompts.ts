import { isAdminRole, isOpsRole, type RoleNames } from '@/core/roles/roles';

import { type OwnNames, withNames } from './ownNames';

/** A button that sends a ready-made request. */
export interface AssistantQuickPrompt {
  readonly label: string;
  readonly example: string;
}

interface PromptRow extends AssistantQuickPrompt {
  readonly roles: 'ops' | 'all';
}

export const ASSISTANT_QUICK_PROMPTS: readonly PromptRow[] = [
  { label: 'Summary ya leo', example: 'Nipe summary ya leo', roles: 'ops' },
  { label: 'Nipe ushauri', example: 'Nipe ushauri', roles: 'all' },
  { label: 'Gari liko free?', example: 'Gari gani liko free?', roles: 'ops' },
  { label: 'Smart alerts', example: 'Smart alerts', roles: 'ops' },
  { label: 'Nani anatudai?', example: 'Nani anatudai?', roles: 'ops' },
  { label: 'Nani tunamdai?', example: 'Nani tunamdai?', roles: 'ops' },
  { label: 'Tumetumia leo', example: 'Tumetumia kiasi gani leo?', roles: 'ops' },
  { label: 'Cargo delay', example: 'Cargo delay', roles: 'ops' },
  { label: 'Hati inaisha', example: 'Hati inaisha', roles: 'ops' },
  { label: 'Gawa lori', example: 'Gawa lori', roles: 'ops' },
  { label: 'Muhtasari', example: 'Muhtasari wa mfumo', roles: 'all' },
  { label: 'Nisaidie leo', example: 'Nisaidie leo — personal assistant', roles: 'all' },
  { label: 'Long due', example: 'Long due orders', roles: 'ops' },
  { label: 'Installment mwezi', example: 'Jumla ya installment mwezi huu', roles: 'all' },
  { label: 'Order hazijalipwa', example: 'Order hazijalipwa', roles: 'ops' },
  { label: 'Salio linatosha', example: 'Naweza kulipa {supplier}', roles: 'ops' },
  { label: 'Invoice hazijalipwa', example: 'Kuna invoice ngapi hazijalipwa?', roles: 'ops' },
  { label: 'Ankara zisizolipwa', example: 'Fungua ankara zisizolipwa', roles: 'ops' },
  { label: 'Routes bila invoice', example: 'Routes bila invoice', roles: 'ops' },
  { label: 'Ripoti mmiliki', example: 'TRUCK OWNER REPORT {owner}', roles: 'ops' },
  { label: 'Hamisha pesa', example: 'Tuma pesa kutoka {supplier} kwenda {supplier 2} kiasi 500000', roles: 'ops' },
  { label: 'Malipo leo', example: 'Payment advice — malipo nifanye nini', roles: 'ops' },
  {
    label: 'Balance transfer',
    example: 'Fanya transfer kutoka {supplier} kwenda {supplier 2} kiasi 500000',
    roles: 'ops',
  },
  { label: 'Ongeza salio', example: 'Add balance to {supplier} 20000000', roles: 'ops' },
  { label: 'Personal expense', example: 'Personal expense kutoka supplier {supplier} 500000', roles: 'all' },
  { label: 'Personal revenue', example: 'Personal revenue kutoka benk {account} 1 milioni', roles: 'all' },
  { label: 'Cash withdraw', example: 'Cash withdraw {account} 500000', roles: 'ops' },
  { label: 'Supplier topup', example: 'Supplier topup kutoka {account} kwenda {supplier} 500000', roles: 'ops' },
  { label: 'Pakia slip', example: 'Pakia slip — picha nyingi, jumla, kisha chagua aina', roles: 'all' },
  { label: 'Pakia invoice', example: 'Pakia invoice', roles: 'ops' },
  { label: 'Unda invoice', example: 'Unda invoice', roles: 'ops' },
  { label: 'Rekodi malipo', example: 'Rekodi malipo ya invoice', roles: 'ops' },
  { label: 'Expense file', example: 'Upload Excel/PDF — check & post expenses', roles: 'ops' },
  { label: 'Supplier statement', example: 'Supplier statement {supplier}', roles: 'ops' },
  { label: 'Statement mteja', example: 'Statement ya invoice {customer}', roles: 'ops' },
  { label: 'Bank reconciliation', example: 'Bank reconciliation {account}', roles: 'ops' },
  { label: 'Kagua invoice', example: 'Kagua invoice INV-3017 INV-3018 0INV-3019', roles: 'ops' },
  { label: 'Ruhusa yangu', example: 'Ruhusa yangu — post kwa ruhusa yangu', roles: 'ops' },
  { label: 'Edit truck', example: 'Edit truck {truck} registration {company} transfer date 2024-06-30', roles: 'ops' },
  { label: 'Monthly expense truck', example: 'Monthly expense truck {truck} Insurance 500000 month 5', roles: 'all' },
  {
    label: 'Monthly expense registration',
    example: 'Monthly expense registration {company} Permit 2 milioni mwezi 6',
    roles: 'all',
  },
  { label: 'Edit monthly expense', example: 'Edit monthly expense Insurance {truck} kiasi 600000', roles: 'all' },
  { label: 'Lipa registration split', example: 'Lipa registration {company} Insurance 2 milioni', roles: 'all' },
  { label: 'Data + export', example: 'Nipe data ya wasambazaji — kisha Toa CSV', roles: 'all' },
  { label: 'Export CSV', example: 'Export customers CSV', roles: 'all' },
  { label: 'Truck owner email', example: 'Nitumie ripoti ya truck owner {owner}', roles: 'ops' },
  { label: 'Truck owner PDF', example: 'Export truck owner report ya {owner} PDF', roles: 'ops' },
  { label: 'Salio benk', example: 'Export bank balance report {account} PDF', roles: 'ops' },
  { label: 'Salio supplier', example: 'Export supplier balance report {supplier} PDF', roles: 'ops' },
  { label: 'Uliza salio supplier', example: 'Salio la {supplier}?', roles: 'ops' },
  { label: 'Picha ripoti', example: 'Export supplier balance report {supplier} picha', roles: 'ops' },
  { label: 'Fungua dashboard', example: 'Fungua dashboard', roles: 'all' },
  { label: 'Fungua trips', example: 'Fungua trips', roles: 'all' },
  { label: 'Fungua trucks', example: 'Fungua trucks', roles: 'all' },
  { label: 'Benk PDF', example: 'Export bank details PDF ya {account}', roles: 'ops' },
  { label: 'Fungua menu', example: 'Fungua menu', roles: 'all' },
  { label: 'Wasambazaji', example: 'Wasambazaji', roles: 'all' },
  { label: 'Wateja', example: 'Wateja', roles: 'all' },
  { label: 'Unaweza nini?', example: 'Unaweza nini?', roles: 'all' },
];

/** Those that name somebody who isn't there are left out. */
export function quickPromptsForRole(role: RoleNames, names: OwnNames): readonly AssistantQuickPrompt[] {
  const seesAll = isOpsRole(role) || isAdminRole(role);
  return ASSISTANT_QUICK_PROMPTS.filter(({ roles }) => seesAll || roles === 'all').flatMap(({ label, example }) => {
    const named = withNames(example, names);
    return named === null ? [] : { label, example: named };
  });
}
