import { Text } from 'react-native';
import { useLasting } from '@/core/actions/useLasting';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';
import { buildDriverStyles } from './driverStyles';

const LONG_MS = 10_000;

/** Below a button: what it does takes long, and goes on. */
export function StillTrying({ busy }: { readonly busy: boolean }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  if (!useLasting(busy, LONG_MS)) return null;
  return (
    <Text role="status" style={styles.warning}>
      {t(
        'Bado tunajaribu, mtandao ni wa polepole. Ukitoka, ukirudi utasoma kilichotokea. Haitatumwa mara mbili.',
        'Still trying: the line is slow. If you leave, you will read here what became of it. It is not sent twice.',
      )}
    </Text>
  );
}
