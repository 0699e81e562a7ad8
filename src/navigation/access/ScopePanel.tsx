import { type ReactNode, useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { isReady, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { useActionGuard } from '@/core/actions/useActionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { accentText } from '@/core/theme/accentText';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FieldError } from '@/ui/inputs/FieldError';

/** What an administrator assigns to a user, and where it is kept. */
export interface ScopeKind<Scope> {
  readonly title: string;
  readonly help: string;
  readonly saveLabel: string;
  readonly loadFailed: string;
  readonly saveFailed: string;
  load(token: string, userId: string): Promise<Scope>;
  /** Gives the sentence that tells what was saved. */
  save(token: string, userId: string, scope: Scope): Promise<string>;
}

interface ScopePanelProps<Scope> {
  readonly kind: ScopeKind<Scope>;
  readonly token: string | null;
  readonly userId: string;
  /** The fields, once the user's own scope is there. */
  children(scope: Scope, change: (scope: Scope) => void): ReactNode;
}

/** Part of a user's form that is loaded and saved by itself. */
export function ScopePanel<Scope>(props: ScopePanelProps<Scope>) {
  // Another user starts from nothing: nobody's scope can be saved for somebody else.
  return <UserScope key={`${props.token} ${props.userId}`} {...props} />;
}

function UserScope<Scope>({ kind, token, userId, children }: ScopePanelProps<Scope>) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  const [scope, setScope] = useState<Loaded<Scope>>(LOADING);
  const [attempt, setAttempt] = useState(0);
  const [error, setError] = useState('');
  const [success, setSuccess] = useState('');
  const [guardSaving, saving] = useActionGuard();

  // biome-ignore lint/correctness/useExhaustiveDependencies: each new attempt loads again
  useEffect(() => {
    if (!token || !userId) return;
    let wanted = true;
    kind.load(token, userId).then(
      (loaded) => wanted && setScope(ready(loaded)),
      (failure: unknown) => wanted && setScope({ status: 'failed', message: parseApiError(failure, kind.loadFailed) }),
    );
    return () => {
      wanted = false;
    };
  }, [kind, token, userId, attempt]);

  const save = () => {
    // Saving replaces what is stored: only what has been read may be sent.
    if (!token || !isReady(scope)) return;
    setError('');
    setSuccess('');
    guardSaving(() =>
      kind
        .save(token, userId, scope.value)
        .then(setSuccess, (failure) => setError(parseApiError(failure, kind.saveFailed))),
    );
  };

  const loadAgain = () => {
    setScope(LOADING);
    setAttempt(attempt + 1);
  };

  return (
    <View style={styles.panel}>
      <Text style={styles.title}>{kind.title}</Text>
      <Text style={styles.help}>{kind.help}</Text>
      {scope.status === 'loading' && <ActivityIndicator color={palette.muted} aria-label="Loading" />}
      {isReady(scope) && children(scope.value, (next) => setScope(ready(next)))}
      <FieldError message={scope.message ?? error} />
      {success !== '' && (
        <Text aria-live="polite" style={styles.success}>
          {success}
        </Text>
      )}
      {scope.status === 'failed' ? (
        <ActionButton tone="plain" label="Try again" onPress={loadAgain} />
      ) : (
        <ActionButton
          tone="plain"
          label={saving ? 'Saving' : kind.saveLabel}
          disabled={saving || !isReady(scope)}
          onPress={save}
        />
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    panel: { gap: PREMIUM_SPACE.md },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    help: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    success: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, fontWeight: '600', color: accentText(palette) },
  });
