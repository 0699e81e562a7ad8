import { StyleSheet, View } from 'react-native';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { FormTextField } from '@/ui/inputs/FormTextField';

interface CoordinateFieldsProps {
  readonly latitude: string;
  readonly longitude: string;
  onType(part: { readonly latitude: string } | { readonly longitude: string }): void;
}

/** For typing a position when neither GPS nor the map works. */
export function CoordinateFields({ latitude, longitude, onType }: CoordinateFieldsProps) {
  return (
    <View style={styles.row}>
      <FormTextField
        label="Latitude"
        value={latitude}
        onChangeText={(text) => onType({ latitude: text })}
        containerStyle={styles.field}
      />
      <FormTextField
        label="Longitude"
        value={longitude}
        onChangeText={(text) => onType({ longitude: text })}
        containerStyle={styles.field}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: PREMIUM_SPACE.sm },
  field: { flex: 1 },
});
