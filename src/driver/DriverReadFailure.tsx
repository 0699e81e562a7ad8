import type { ComponentProps } from 'react';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { inSwahiliToo } from './inSwahili';

/** The same in the driver's language. */
export function DriverReadFailure({ message, ...props }: Omit<ComponentProps<typeof ReadFailure>, 'retryLabel'>) {
  const { t } = useDriverLanguage();
  return (
    <ReadFailure
      {...props}
      message={message && t(inSwahiliToo(message), message)}
      retryLabel={t('Jaribu tena', 'Retry')}
    />
  );
}
