import type { DriverText } from '@/core/language/driverTexts';
import { askChoice } from '@/platform/dialogs';

/** Pages that the office doesn't have are nowhere else. */
export function confirmRemoval(count: number, t: DriverText): Promise<boolean> {
  return askChoice(
    t('Tupa picha?', 'Throw away?'),
    t(
      `Ofisi haina ${count === 1 ? 'ukurasa huu' : `kurasa hizi ${count}`}. Ukitupa, picha haitarudi.`,
      `The office does not have ${count === 1 ? 'this page' : `these ${count} pages`}. They cannot be brought back.`,
    ),
    [
      { label: t('Hapana', 'Cancel'), value: false, tone: 'cancel' },
      { label: t('Tupa', 'Throw away'), value: true, tone: 'destructive' },
    ],
  );
}
