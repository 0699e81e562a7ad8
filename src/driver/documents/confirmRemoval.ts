import type { DriverText } from '@/core/language/driverTexts';
import { showChoiceDialog } from '@/platform/dialogs';

/** Asks before deleting pages, because photos that the office hasn't received exist only on this phone. */
export function confirmRemoval(count: number, t: DriverText): Promise<boolean> {
  return showChoiceDialog(
    t('Futa kwenye simu hii?', 'Delete from this phone?'),
    t(
      `Huenda ofisi bado haijapokea ${count === 1 ? 'ukurasa huu' : `kurasa hizi ${count}`}. Ukifuta, hutaweza kurudisha picha.`,
      `The office may not have received ${count === 1 ? 'this page' : `these ${count} pages`} yet. Once deleted, photos can't be brought back.`,
    ),
    [
      { label: t('Hapana', 'Cancel'), value: false, tone: 'cancel' },
      { label: t('Futa', 'Delete'), value: true, tone: 'destructive' },
    ],
  );
}
