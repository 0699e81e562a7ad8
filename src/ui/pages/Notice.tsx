import type { Ref } from 'react';
import { StyleSheet, Text, type TextInstance } from 'react-native';
import type { PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { NO_MESSAGE, type ShownMessage } from '@/core/view-models/shownMessage';
import { useScrollToMessage } from '@/ui/keyboard/useScrollToMessage';

export { NO_MESSAGE as NOTHING_TOLD, type ShownMessage };

interface NoticeProps {
  readonly message: ShownMessage;
  readonly ref?: Ref<TextInstance>;
}

export function Notice({ message, ref }: NoticeProps) {
  const styles = useStyles(buildStyles);
  if (!message.text) return null;
  return (
    <Text
      ref={ref}
      role={message.isError ? 'alert' : 'status'}
      style={[styles.text, message.isWarning && styles.warning, message.isError && styles.error]}
    >
      {message.text}
    </Text>
  );
}

/** A notice that appears after a press on a long page. The page scrolls to it. */
export function NoticeInSight({ message }: Pick<NoticeProps, 'message'>) {
  return message.text ? <NewNotice key={message.text} message={message} /> : null;
}

function NewNotice({ message }: Pick<NoticeProps, 'message'>) {
  const shown = useScrollToMessage();
  return <Notice ref={shown} message={message} />;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    text: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: palette.success },
    warning: { color: palette.warning },
    error: { color: palette.danger },
  });
