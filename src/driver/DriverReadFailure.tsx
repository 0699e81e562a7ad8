import type { ComponentProps } from 'react';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { ReadFailure } from '@/ui/pages/ReadFailure';

/** The same in the driver's language. */
export function DriverReadFailure(props: Omit<ComponentProps<typeof ReadFailure>, 'retryLabel'>) {
  const { t } = useDriverLanguage();
  return <ReadFailure {...props} retryLabel={t('Jaribu tena', 'Retry')} />;
}
