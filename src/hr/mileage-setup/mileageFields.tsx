import type { PropsWithChildren } from 'react';
import { Text, View, type ViewInstance } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { revealInCentre } from '@/ui/keyboard/reveal';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { MileageFieldKey } from './templateChecks';

const fields = new Map<MileageFieldKey, ViewInstance>();

export function goToMileageField(key: MileageFieldKey): void {
  void revealInCentre(fields.get(key));
}

/** Registers a field, so that `goToMileageField` can scroll to it. */
export function MileageAnchor({ field, children }: PropsWithChildren<{ readonly field: MileageFieldKey }>) {
  return (
    <View
      id={`mileage-${field}`}
      collapsable={false}
      ref={(view) => {
        if (view) fields.set(field, view);
        return () => void fields.delete(field);
      }}
    >
      {children}
    </View>
  );
}

interface MileageFieldProps extends PropsWithChildren {
  /** What the field is for. Shown below the field. */
  readonly hint?: string;
  readonly example?: string;
  readonly error?: string;
}

export function MileageField({ hint, example, error, children }: MileageFieldProps) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View style={GAP}>
      {children}
      {error && <Text style={styles.message}>{error}</Text>}
      {hint && <Text style={styles.hint}>{hint}</Text>}
      {example && (
        <Text style={styles.hint}>
          {`Example (do not copy into the field unless it is the real value): ${example}`}
        </Text>
      )}
    </View>
  );
}

/** Shows why the template can't be saved, with a button that scrolls to the field. */
export function MileageIssue({ field, message }: { readonly field: MileageFieldKey; readonly message: string }) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View style={styles.row}>
      <Text style={[styles.message, SHRINKS]}>{message}</Text>
      <ActionButton
        label="Go to field"
        accessibilityLabel={`Go to ${field}`}
        tone="quiet"
        onPress={() => goToMileageField(field)}
      />
    </View>
  );
}

const GAP = { gap: 4 };
const SHRINKS = { flexShrink: 1 };
