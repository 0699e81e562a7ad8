import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { FieldError } from '@/ui/inputs/FieldError';
import { FormTextField } from '@/ui/inputs/FormTextField';

import { buildPaymentStyles } from '../paymentStyles';
import { LookupResult } from './LookupResult';
import { LookupTarget } from './LookupTarget';
import { payoutAccountLines, payoutEnvironmentLines } from './payoutLookup';
import { useSelcomPayoutPanel } from './useSelcomPayoutPanel';

const TABS = [
  { id: 'bank', label: 'Bank account' },
  { id: 'mobile_money', label: 'Mobile Money' },
  { id: 'favourite', label: 'Saved / Favourite' },
] as const;

/** Administrators look up accounts with Selcom here, and save them as favourites. No money is sent. */
export function SelcomPayoutPanel({ token }: { readonly token: string | null }) {
  const styles = useStyles(buildPaymentStyles);
  const facts = useAccountFacts(token);
  const panel = useSelcomPayoutPanel(token);
  const { entry, answer, change } = panel;
  const { institution } = entry;
  return (
    <View role="group" aria-label="External payout destination" style={[styles.box, styles.compact]}>
      <Text role="heading" style={styles.title}>
        External payout destination
      </Text>
      <Text style={styles.hint}>
        Salary payroll send lives on Salary → Pay selected together. Here you can look up accounts and save favourites.
        Live unrestricted send stays off.
      </Text>
      <Text style={styles.hint}>
        HARBO login phone is not a payout destination. Expense-only posting stays unpaid. Internal supplier transfers
        stay bookkeeping. Live Selcom send stays off.
      </Text>
      <Lines lines={facts.status} />
      <View style={styles.row}>
        {TABS.map(({ id, label }) => (
          <ChoiceChip key={id} label={label} selected={entry.tab === id} onPress={() => panel.openTab(id)} />
        ))}
      </View>
      <LookupTarget panel={panel} />
      {institution && (
        <>
          <FormTextField
            label={`${institution.accountLabel} for ${institution.name}`}
            placeholder={institution.accountExample}
            keyboardType="phone-pad"
            value={entry.account}
            onChangeText={(account) => change({ account })}
          />
          <AmountFieldWithCalculator
            label="Amount TZS"
            value={entry.amount}
            onChangeText={(amount) => change({ amount: formatWholeAmountTyping(amount) })}
          />
          <Text style={styles.hint}>The HARBO login phone is not filled here.</Text>
        </>
      )}
      <ActionButton label="Look up / preview only" busy={panel.isLookingUp} onPress={() => void panel.lookUp()} />
      {answer && <LookupResult lookup={answer} isConfirmed={answer.isConfirmed} onConfirm={panel.confirm} />}
      <FormTextField
        label="Nickname to save"
        placeholder="Yard, Office, Driver"
        value={entry.nickname}
        onChangeText={(nickname) => change({ nickname })}
      />
      <ActionButton tone="plain" label="Save favourite" busy={panel.saved.busy} onPress={() => void panel.save()} />
      <FieldError message={panel.error || facts.error} />
      <Lines lines={facts.fundingMap} />
    </View>
  );
}

function Lines({ lines }: { readonly lines: readonly string[] }) {
  const styles = useStyles(buildPaymentStyles);
  return lines.map((line) => (
    <Text key={line} style={styles.hint}>
      {line}
    </Text>
  ));
}

interface AccountFacts {
  readonly status: readonly string[];
  readonly fundingMap: readonly string[];
  readonly error: string;
}

function useAccountFacts(token: string | null): AccountFacts {
  const [facts, setFacts] = useState<AccountFacts>({ status: [], fundingMap: [], error: '' });
  useEffect(() => {
    if (!token) return;
    const gate = createLatestRequestGuard();
    const pass = gate.enter();
    const tell = (part: Partial<AccountFacts>) => pass.current && setFacts((before) => ({ ...before, ...part }));
    fetchAuthedResource('/payments/selcom/status', token)
      .then((reply) => tell({ status: payoutEnvironmentLines(reply) }))
      .catch((failure: unknown) => tell({ error: parseApiError(failure) }));
    fetchAuthedResource('/payments/selcom/funding-map', token)
      .then((reply) => tell({ fundingMap: payoutAccountLines(reply) }))
      .catch(() => {});
    return gate.close;
  }, [token]);
  return facts;
}
