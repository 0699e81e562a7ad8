import { useDelayedTrue } from '@/core/actions/useDelayedTrue';
import { useDriverLanguage } from '@/core/language/DriverLanguage';

import { Notice } from './Notice';

const LONG_MS = 10_000;

/** A note below a button, shown when the button's request takes long. */
export function StillTrying({ busy }: { readonly busy: boolean }) {
  const { t } = useDriverLanguage();
  if (!useDelayedTrue(busy, LONG_MS)) return null;
  const text = t(
    'Mtandao ni wa polepole. Bado tunajaribu. Unaweza kutoka: ukirudi utaona matokeo hapa. Haitatumwa mara mbili.',
    "Your connection is slow. We're still trying. You can leave and see the result here when you come back. It won't be sent twice.",
  );
  return <Notice message={{ text, isError: false, isWarning: true }} />;
}
