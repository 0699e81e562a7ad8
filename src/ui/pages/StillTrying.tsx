import { useLasting } from '@/core/actions/useLasting';
import { useDriverLanguage } from '@/core/language/DriverLanguage';

import { Notice } from './Notice';

const LONG_MS = 10_000;

/** Below a button: what it does takes long, and goes on. */
export function StillTrying({ busy }: { readonly busy: boolean }) {
  const { t } = useDriverLanguage();
  if (!useLasting(busy, LONG_MS)) return null;
  const text = t(
    'Bado tunajaribu, mtandao ni wa polepole. Ukitoka, ukirudi utasoma kilichotokea. Haitatumwa mara mbili.',
    'Still trying: the line is slow. If you leave, you will read here what became of it. It is not sent twice.',
  );
  return <Notice told={{ text, isError: false, isWarning: true }} />;
}
