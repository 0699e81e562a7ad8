import { useEffect, useState } from 'react';

import { errorText } from '@/core/text/errorText';
import { AppScreen } from '@/navigation/screens/AppScreen';
import type { HrScreenProps } from '@/navigation/screens/appScreens';
import { ScreenNote } from '@/navigation/screens/ScreenNote';

import { STILL_SIGNED_IN_HINT } from './stillSignedInHint';

const PATIENCE_MS = 12_000;
const TOO_SLOW = 'Company HR did not finish loading.';

/** The last error. The next time that HR opens, users see it until the screen has loaded. */
let lastFailure = '';

export function LazyHrScreen(props: HrScreenProps) {
  return (
    <AppScreen
      name="HrScreen"
      props={props}
      whileLoading={<OpeningHr />}
      whenFailed={(error, retry) => <FailedHr text={errorText(error, 'Company HR failed to load.')} onRetry={retry} />}
    />
  );
}

/** Shows an error after 12 seconds. Loading continues, and the HR screen still appears when it's ready. */
function OpeningHr() {
  const [failure, setFailure] = useState(lastFailure);
  useEffect(() => {
    const timer = setTimeout(() => {
      lastFailure = TOO_SLOW;
      setFailure(TOO_SLOW);
    }, PATIENCE_MS);
    return () => clearTimeout(timer);
  }, []);
  return failure ? (
    <ScreenNote text={failure} hint={STILL_SIGNED_IN_HINT} />
  ) : (
    <ScreenNote text="Opening company HR…" />
  );
}

interface FailedHrProps {
  readonly text: string;
  onRetry(): void;
}

function FailedHr({ text, onRetry }: FailedHrProps) {
  useEffect(() => {
    lastFailure = text;
  }, [text]);
  return <ScreenNote text={text} hint={STILL_SIGNED_IN_HINT} onRetry={onRetry} />;
}
