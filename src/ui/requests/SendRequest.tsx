import { useStore } from 'zustand';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import type { TypedRequest } from '@/core/requests/typedRequest';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { StillTrying } from '@/ui/pages/StillTrying';

interface SendRequestProps<Draft> {
  readonly request: Pick<TypedRequest<Draft>, 'store'>;
  readonly label: string;
  readonly disabled?: boolean;
  readonly isPressedByEnter?: boolean;
  onPress(): unknown;
}

/** The end of a request's form: the button that sends it, a note if that takes long, and the result. */
export function SendRequest<Draft>({ request, label, disabled, isPressedByEnter, onPress }: SendRequestProps<Draft>) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const { isSending, message } = useStore(request.store);
  return (
    <>
      <ActionButton
        isPressedByEnter={isPressedByEnter}
        label={isSending ? t('Inatuma…', 'Sending…') : label}
        accessibilityLabel={label}
        disabled={isSending || disabled}
        onPress={() => void onPress()}
        style={styles.send}
      />
      <StillTrying busy={isSending} />
      <Notice message={{ ...message, text: t(...message.words) }} />
    </>
  );
}
