import type { PropsWithChildren } from 'react';

import { FirstMomentsContext, useFirstMoments } from '@/ui/dialogs/firstMoments';

/** Around buttons that pay or book, and appear with an answer: whoever has just pressed there again didn't mean them. */
export function RestsAtFirst({ children }: PropsWithChildren) {
  return <FirstMomentsContext value={useFirstMoments()}>{children}</FirstMomentsContext>;
}
