import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { isReady, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { useActionGuard } from '@/core/actions/useActionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Spinner } from '@/ui/icons/Spinner';
import { FieldError } from '@/ui/inputs/FieldError';

/** What an administrator assigns to a user, such as suppliers. */
export interface ScopePanelConfig<Scope> {
  readonly title: string;
  readonly help: string;
  readonly saveLabel: string;
  readonly loadFailed: string;
  readonly saveFailed: string;
  load(token: string, userId: string): Promise<Scope>;
  /** Puts the user's changes into the latest assignments, and saves these. */
  save(token: string, userId: string, scope: OpenScope<Scope>): Promise<SavedScope<Scope>>;
}

interface OpenScope<Scope> {
  /** The assignments as they were when they were loaded or last saved. */
  readonly opened: Scope;
  readonly typed: Scope;
}

interface SavedScope<Scope> {
  readonly scope: Scope;
  readonly message: string;
}

function openScope<Scope>(scope: Scope): Loaded<OpenScope<Scope>> {
  return ready({ opened: scope, typed: scope });
}

interface ScopePanelProps<Scope> {
  readonly kind: ScopePanelConfig<Scope>;
  readonly token: string | null;
  readonly userId: string;
  /** Draws the fields once the user's assignments are loaded. */
  children(scope: Scope, change: (scope: Scope) => void): ReactNode;
}

/** Part of the form for a user, with its own loading and its own save button. */
export function ScopePanel<Scope>(props: ScopePanelProps<Scope>) {
  // The key starts afresh for each user, so that one user's assignments can't be saved for another.
  return <UserScope key={`${props.token} ${props.userId}`} {...props} />;
}

function UserScope<Scope>({ kind, token, userId, children }: ScopePanelProps<Scope>) {
  const styles = useStyles(buildStyles);
  const [scope, setScope] = useState<Loaded<OpenScope<Scope>>>(LOADING);
  const [attempt, setAttempt] = useState(0);
  const [error, setError] = useState('');
  const [success, setSuccess] = useState('');
  const [guardSaving, saving] = useActionGuard();

  // biome-ignore lint/correctness/useExhaustiveDependencies: each new attempt loads again
  useEffect(() => {
    if (!token || !userId) return;
    let wanted = true;
    kind.load(token, userId).then(
      (loaded) => wanted && setScope(openScope(loaded)),
      (failure: unknown) => wanted && setScope({ status: 'failed', message: parseApiError(failure, kind.loadFailed) }),
    );
    return () => {
      wanted = false;
    };
  }, [kind, token, userId, attempt]);

  const save = () => {
    if (!token || !isReady(scope)) return;
    setError('');
    setSuccess('');
    guardSaving(() =>
      kind.save(token, userId, scope.value).then(
        (saved) => {
          setScope(openScope(saved.scope));
          setSuccess(saved.message);
        },
        (failure) => setError(parseApiError(failure, kind.saveFailed)),
      ),
    );
  };

  /** While a save runs, changes are ignored, because it ends with the saved assignments on screen. */
  const change = (typed: Scope) => {
    if (!saving && isReady(scope)) setScope(ready({ ...scope.value, typed }));
  };

  const loadAgain = () => {
    setScope(LOADING);
    setAttempt(attempt + 1);
  };

  return (
    <View style={styles.panel}>
      <Text style={styles.title}>{kind.title}</Text>
      <Text style={styles.help}>{kind.help}</Text>
      {scope.status === 'loading' && <Spinner />}
      {isReady(scope) && children(scope.value.typed, change)}
      <FieldError message={scope.message ?? error} />
      {success !== '' && (
        <Text accessibilityLiveRegion="polite" style={styles.success}>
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
    success: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, fontWeight: '600', color: accentTextColour(palette) },
  });
