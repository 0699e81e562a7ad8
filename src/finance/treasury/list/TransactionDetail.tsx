import { StyleSheet, Text, View } from 'react-native';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { buildTransactionDetailSections } from '@/records/treasury/transactionDetail';
import { useOpenList } from '@/resource-list/engine/useOpenList';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';

/** Shows everything that the server sends about a transaction. */
export function TransactionDetail({ record }: { readonly record: JsonRecord }) {
  const list = useOpenList();
  return (
    <SheetWindow title="Transaction — full detail" onClose={list.closeDialog}>
      {buildTransactionDetailSections(record).map((section) => (
        <Section key={section.title} {...section} />
      ))}
    </SheetWindow>
  );
}

function Section({ title, lines }: { readonly title: string; readonly lines: readonly string[] }) {
  const styles = useStyles(buildStyles);
  return (
    <View>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {lines.map((line) => (
        <Text key={line} selectable style={styles.line}>
          {line}
        </Text>
      ))}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    title: { fontSize: PREMIUM_TYPE.body, lineHeight: 24, fontWeight: '700', color: palette.ink },
    line: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.ink },
  });
