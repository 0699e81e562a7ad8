import { StyleSheet, Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import type { UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { premiumPaint } from '@/core/theme/paint';
import { PREMIUM_CHROME, PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';

import { ActionButton } from '../buttons/ActionButton';
import { resolveUnconfirmedSubmission } from './resolveUnconfirmedSubmission';

interface OpenSubmissionsProps {
  readonly token: string | null | undefined;
  /** The unconfirmed submissions, from `useUnconfirmedSubmissions`. */
  readonly open: readonly UnconfirmedSubmission[];
  /** Called when a submission is settled. Reload the records then. */
  onSettled(): unknown;
}

/**
 * Payments and the like that were sent and got no clear answer. Their records can't be paid again until the user has
 * settled them here.
 */
export function OpenSubmissions({ token, open, onSettled }: OpenSubmissionsProps) {
  const styles = useStyles(buildStyles);
  const [guard, busy] = useActionGuard();
  if (!token || open.length === 0) return null;
  const settle = (submission: UnconfirmedSubmission) =>
    guard(async () => {
      if (await resolveUnconfirmedSubmission(token, submission)) await onSettled();
    });
  return (
    <View role="group" aria-label="Not confirmed yet" style={styles.box}>
      {open.map((submission) => (
        <View key={submission.key} style={styles.line}>
          <Text style={styles.text}>
            <Text style={styles.strong}>{submission.title}</Text>
            {" isn't confirmed yet. It may already be recorded."}
          </Text>
          <ActionButton label="Settle it" tone="plain" busy={busy} onPress={() => settle(submission)} />
        </View>
      ))}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    box: {
      gap: PREMIUM_SPACE.sm,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: premiumPaint(palette, 'borderColor', PREMIUM_CHROME.warning),
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    line: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: PREMIUM_SPACE.sm,
    },
    strong: { fontWeight: '700' },
    text: {
      flexShrink: 1,
      fontSize: PREMIUM_TYPE.meta,
      lineHeight: 19,
      color: palette.ink,
    },
  });
