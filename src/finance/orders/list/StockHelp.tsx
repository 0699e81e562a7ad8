import { StyleSheet, Text } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { buildFieldStyles } from '@/ui/inputs/fieldStyles';

const HELP = [
  'Kila mstari ni bidhaa moja kwenye hifadhi. “On hand now” = idadi iliyopo sasa; “Lifetime issued” = jumla ya kiasi kilichotolewa tangu mwanzo (si kilichobaki).',
  'Each row is one product in the warehouse. On hand now = units available; Lifetime issued = cumulative quantity issued on orders (not remaining).',
].join(' ');

export function StockHelp() {
  return <Text style={[useStyles(buildFieldStyles).hint, styles.help]}>{HELP}</Text>;
}

const styles = StyleSheet.create({
  help: { paddingHorizontal: PREMIUM_SPACE.md, paddingBottom: PREMIUM_SPACE.sm },
});
