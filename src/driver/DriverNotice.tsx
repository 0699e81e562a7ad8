import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { Notice, NoticeInSight, type Told } from '@/ui/pages/Notice';

import { inSwahili } from './inSwahili';

interface DriverNoticeProps {
  readonly told: Told;
  /** For buttons that stand a long way above: it is scrolled to. */
  readonly isFar?: boolean;
}

/** What became of a press, also in the driver's language. */
export function DriverNotice({ told, isFar = false }: DriverNoticeProps) {
  const { t } = useDriverLanguage();
  const inWords = { ...told, text: t(inSwahili(told.text), told.text) };
  return isFar ? <NoticeInSight told={inWords} /> : <Notice told={inWords} />;
}
