import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';

import { createPremiumStyles } from './commandCenterStyles';

interface LinkButtonProps {
  readonly label: string;
  readonly accessibilityLabel?: string;
  readonly disabled?: boolean;
  onPress(): void;
}

/** A small text button. Cards have several of them in a row. */
export function LinkButton(props: LinkButtonProps) {
  const styles = useStyles(createPremiumStyles);
  return <ActionButton {...props} tone="quiet" style={styles.link} />;
}
