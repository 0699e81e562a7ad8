import { useState } from 'react';
import { Text, View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { Spinner } from '@/ui/icons/Spinner';

import { CardGrid } from '../CardGrid';
import { createPremiumStyles } from '../commandCenterStyles';
import { LinkButton } from '../LinkButton';

interface BusinessReviewItem {
  readonly number: string;
  readonly title: string;
  readonly state: string;
  readonly detail: string;
}

const STATES: Readonly<Record<string, string>> = {
  already_available: 'Already in HARBO',
  review_added: 'Review added',
  needs_approval: 'Needs approval',
};

/** The server's suggestions for the business. Reloaded each time the user opens them. */
export function BusinessUpgradesView() {
  const styles = useStyles(createPremiumStyles);
  const { token } = useAuth();
  const [guard, isLoading] = useActionGuard();
  const [items, setItems] = useState<readonly BusinessReviewItem[] | null>(null);
  const [error, setError] = useState('');
  const load = async () => {
    if (!token) return;
    setError('');
    try {
      setItems(readItems(await fetchAuthedResource('/command-center/business-upgrades', token, { timeoutMs: 20_000 })));
    } catch {
      setError('The business review could not be loaded.');
    }
  };
  return (
    <View style={styles.block}>
      <View style={styles.links}>
        <LinkButton
          label={items ? 'Hide business reviews' : 'Business reviews'}
          accessibilityLabel={items ? undefined : 'Open business reviews'}
          onPress={() => (items ? setItems(null) : void guard(load))}
        />
      </View>
      {isLoading && <Spinner />}
      {error !== '' && (
        <Text role="alert" style={styles.unavailable}>
          {error}
        </Text>
      )}
      {items && (
        <CardGrid>
          {items.map(({ number, title, state, detail }) => (
            <View key={number} style={styles.cell}>
              <Text style={styles.strong}>{`${number}. ${title}`}</Text>
              <Text style={styles.hint}>{STATES[state] ?? state}</Text>
              <Text style={styles.text}>{detail}</Text>
            </View>
          ))}
        </CardGrid>
      )}
    </View>
  );
}

function readItems(answer: unknown): readonly BusinessReviewItem[] {
  return readRecords(isJsonRecord(answer) ? answer.items : null).map((item) => ({
    number: fieldText(item.number),
    title: fieldText(item.title),
    state: fieldText(item.state),
    detail: fieldText(item.detail),
  }));
}
