/*
 * Keeps one fixed table of ready-made requests and cuts it by role for the chat's buttons.
 * quickPromptsForRole gives the head of the list and morePromptsForRole what follows it; both go
 * through visiblePrompts first, so they cut the same filtered list in the same order. No state is
 * kept between calls. The raw table has other readers in this folder, which recognise a typed text
 * as one of the app's own requests without asking for a role, so a changed example also changes
 * what they recognise.
 */
import { isAdminRole, isOpsRole, type RoleNames } from '@/core/roles/roles';

/** A button that sends a ready-made request. */
export interface AssistantQuickPrompt {
  readonly label: string;
  /**
   * Compared as a whole by isAppSuggestion, apart from case and outer spaces, so it must be a
   * complete request. One that began with "Na " would be left out there, as it goes on with an
   * earlier question. Names such as QIM stand here without braces, so shownExamples.ts puts no
   * wildcard in their place.
   */
  readonly example: string;
}

interface PromptRow extends AssistantQuickPrompt {
  /**
   * 'ops' rows are for ops and admin roles, 'all' rows for whoever asks.
   */
  readonly roles: 'ops' | 'all';
}

/**
 * The order decides which buttons come first, separately for each audience. Ops and admins start
 * with the top six rows, "Summary ya leo" to "Nani tunamdai?". Other roles skip the 'ops' rows, so
 * their six are "Nipe ushauri", "Muhtasari", "Nisaidie leo", "Installment mwezi", "Personal
 * expense" and "Personal revenue". A new 'all' row above these pushes the last one behind "More".
 */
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
  { label: 'Salio linatosha', example: 'Naweza kulipa KORVEL TYRE', roles: 'ops' },
  { label: 'Invoice hazijalipwa', example: 'Kuna invoice ngapi hazijalipwa?', roles: 'ops' },
  { label: 'Ankara zisizolipwa', example: 'Fungua ankara zisizolipwa', roles: 'ops' },
  { label: 'Routes bila invoice', example: 'Routes bila invoice', roles: 'ops' },
  { label: 'Ripoti mmiliki', example: 'TRUCK OWNER REPORT TUVI', roles: 'ops' },
  { label: 'Hamisha pesa', example: 'Tuma pesa kutoka QIM kwenda SELCOM kiasi 500000', roles: 'ops' },
  { label: 'Malipo leo', example: 'Payment advice — malipo nifanye nini', roles: 'ops' },
  { label: 'Balance transfer', example: 'Fanya transfer kutoka SELCOM kwenda PUMA kiasi 500000', roles: 'ops' },
  { label: 'Ongeza salio', example: 'Add balance to QIM 20000000', roles: 'ops' },
  { label: 'Personal expense', example: 'Personal expense kutoka supplier QIM 500000', roles: 'all' },
  { label: 'Personal revenue', example: 'Personal revenue kutoka benk NMB TZS 1 milioni', roles: 'all' },
  { label: 'Cash withdraw', example: 'Cash withdraw NMB TZS 500000', roles: 'ops' },
  { label: 'Supplier topup', example: 'Supplier topup kutoka NMB TZS kwenda QIM 500000', roles: 'ops' },
  { label: 'Pakia slip', example: 'Pakia slip — picha nyingi, jumla, kisha chagua aina', roles: 'all' },
  { label: 'Pakia invoice', example: 'Pakia invoice', roles: 'ops' },
  { label: 'Unda invoice', example: 'Unda invoice', roles: 'ops' },
  { label: 'Rekodi malipo', example: 'Lipa invoice INV-123 kiasi 500000 kutoka SELCOM', roles: 'ops' },
  { label: 'Expense file', example: 'Upload Excel/PDF — check & post expenses', roles: 'ops' },
  { label: 'Supplier statement', example: 'Supplier statement QIM', roles: 'ops' },
  { label: 'Statement mteja', example: 'Statement ya invoice KOPEL', roles: 'ops' },
  { label: 'Bank reconciliation', example: 'Bank reconciliation NMB', roles: 'ops' },
  { label: 'Kagua invoice', example: 'Kagua invoice INV-3017 INV-3018 0INV-3019', roles: 'ops' },
  { label: 'Ruhusa yangu', example: 'Ruhusa yangu — post kwa ruhusa yangu', roles: 'ops' },
  { label: 'Edit truck', example: 'Edit truck T 125 DEF registration QIM transfer date 2024-06-30', roles: 'ops' },
  { label: 'Monthly expense truck', example: 'Monthly expense truck T 125 DEF Insurance 500000 month 5', roles: 'all' },
  {
    label: 'Monthly expense registration',
    example: 'Monthly expense registration QIM Permit 2 milioni mwezi 6',
    roles: 'all',
  },
  { label: 'Edit monthly expense', example: 'Edit monthly expense Insurance T 125 DEF kiasi 600000', roles: 'all' },
  { label: 'Lipa registration split', example: 'Lipa registration QIM Insurance 2 milioni', roles: 'all' },
  { label: 'Data + export', example: 'Nipe data ya wasambazaji — kisha Toa CSV', roles: 'all' },
  { label: 'Export CSV', example: 'Export customers CSV', roles: 'all' },
  { label: 'Truck owner email', example: 'Nitumie ripoti ya truck owner Tuvi', roles: 'ops' },
  { label: 'Truck owner PDF', example: 'Export truck owner report ya Tuvi PDF', roles: 'ops' },
  { label: 'Salio benk', example: 'Export bank balance report NMB TZS PDF', roles: 'ops' },
  { label: 'Salio supplier', example: 'Export supplier balance report QIM PDF', roles: 'ops' },
  { label: 'Uliza salio supplier', example: 'Salio QIM', roles: 'ops' },
  { label: 'Picha ripoti', example: 'Export supplier balance report QIM picha', roles: 'ops' },
  { label: 'Fungua dashboard', example: 'Fungua dashboard', roles: 'all' },
  { label: 'Fungua trips', example: 'Fungua trips', roles: 'all' },
  { label: 'Fungua trucks', example: 'Fungua trucks', roles: 'all' },
  { label: 'Benk PDF', example: 'Export bank details PDF ya NMB TZS', roles: 'ops' },
  { label: 'Fungua menu', example: 'Fungua menu', roles: 'all' },
  { label: 'Wasambazaji', example: 'Wasambazaji', roles: 'all' },
  { label: 'Wateja', example: 'Wateja', roles: 'all' },
  { label: 'Unaweza nini?', example: 'Unaweza nini?', roles: 'all' },
];

/** Number of buttons that are shown at first. The others appear after "More". */
const FIRST = 6;

function visiblePrompts(role: RoleNames): readonly AssistantQuickPrompt[] {
  // Either role is enough: an admin needn't pass the ops test as well.
  const seesAll = isOpsRole(role) || isAdminRole(role);
  // Filtered before it is mapped, since the copies no longer have `roles`. This decides which
  // buttons are shown, not what a user may type or do.
  return ASSISTANT_QUICK_PROMPTS.filter(({ roles }) => seesAll || roles === 'all').map(({ label, example }) => ({
    label,
    example,
  }));
}

/**
 * `count` is taken from the filtered list, so hidden rows don't use up places. Only the default
 * joins up with morePromptsForRole, which starts behind FIRST whatever was asked for here: with a
 * count of 4 the fifth and sixth prompts are in neither list, with 8 the seventh and eighth are in
 * both.
 */
export function quickPromptsForRole(role: RoleNames, count = FIRST): readonly AssistantQuickPrompt[] {
  return visiblePrompts(role).slice(0, count);
}

/**
 * Empty for a role that sees no more than FIRST prompts.
 */
export function morePromptsForRole(role: RoleNames): readonly AssistantQuickPrompt[] {
  return visiblePrompts(role).slice(FIRST);
}
