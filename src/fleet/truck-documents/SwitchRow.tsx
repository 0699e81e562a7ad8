import { Switch, Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';

import { buildDocumentStyles } from './documentStyles';

interface SwitchRowProps {
  readonly label: string;
  readonly hint: string;
  readonly value: boolean;
  onChange(value: boolean): void;
}

export function SwitchRow({ label, hint, value, onChange }: SwitchRowProps) {
  const styles = useStyles(buildDocumentStyles);
  return (
    <View style={styles.line}>
      <View style={styles.column}>
        <Text style={styles.strong}>{label}</Text>
        <Text style={styles.muted}>{hint}</Text>
      </View>
      <Switch accessibilityLabel={label} value={value} onValueChange={onChange} />
    </View>
  );
}
