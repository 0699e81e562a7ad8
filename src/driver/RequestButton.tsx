import { ActionButton } from '@/ui/buttons/ActionButton';
import { StillTrying } from '@/ui/pages/StillTrying';

import { DRIVER_BUTTON_HEIGHT } from './driverStyles';

interface RequestButtonProps {
  readonly label: string;
  /** Name for screen readers, if the visible label changes. */
  readonly name?: string;
  readonly sending?: string;
  readonly busy?: boolean;
  readonly disabled?: boolean;
  readonly testID?: string;
  onPress(): void;
}

/** Sends something to the office. On a slow connection, a line below says that it is still being sent. */
export function RequestButton({
  label,
  name = label,
  sending = 'Inatuma…',
  busy = false,
  disabled = false,
  testID,
  onPress,
}: RequestButtonProps) {
  return (
    <>
      <ActionButton
        testID={testID}
        label={busy ? sending : label}
        accessibilityLabel={name}
        // Only a button that can be pressed is filled.
        tone={disabled && !busy ? 'plain' : 'primary'}
        disabled={busy || disabled}
        style={{ minHeight: DRIVER_BUTTON_HEIGHT }}
        onPress={onPress}
      />
      <StillTrying busy={busy} />
    </>
  );
}
