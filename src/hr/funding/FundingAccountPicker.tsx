/*
 * Lets the user search for one funding account and hands the choice to the parent, which owns the
 * selection. The kind chip and the typed text drive useFundingSearch, its rows become the options,
 * and a picked option is turned back into a full source before onSelect gets it. Typing or
 * changing the kind first reports null, so the parent holds no account while the user is still
 * choosing. The component also follows selections that the parent makes itself, and shows the
 * facts and the remaining balance of the selected account.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import type { FundingAccountPickerProps } from '@/hr/shell/hrPanelProps';
import { fundingPickerOptions, isSalaryAccount } from '@/records/funding/fundingPicker';
import { type FundingSource, fundingSourceCurrency } from '@/records/funding/fundingSources';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { type FactLine, FactLines } from '@/ui/figures/FactLines';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { type FundingKind, fundingMoney } from './fundingLists';
import { useFundingSearch } from './useFundingSearch';

const KINDS = {
  bank: { chip: 'Bank', field: 'Bank account', word: 'account' },
  supplier: { chip: 'Supplier', field: 'Supplier name', word: 'supplier' },
  cash: { chip: 'Cash', field: 'Cash account', word: 'account' },
} as const;
/**
 * Sets the order of the chips. Cash is left out unless the parent asks for it.
 */
const KIND_ORDER = ['bank', 'supplier', 'cash'] as const;

/** Chooses an existing account, or a supplier's funds, to pay from. Choosing one moves no money. */
export function FundingAccountPicker({
  token,
  amount,
  includeCash = false,
  forbidSalaryAccount = false,
  selected,
  onSelect,
  onMessage,
}: FundingAccountPickerProps) {
  const styles = useStyles(buildCardPageStyles);
  const kinds = KIND_ORDER.filter((kind) => kind !== 'cash' || includeCash);
  // A selected account of a kind that isn't offered, such as cash without includeCash, counts as
  // no selection here. The parent's own value stays as it is.
  const offered = selected && kinds.includes(selected.kind) ? selected : null;
  const [kind, setKind] = useState<FundingKind>(offered?.kind ?? 'bank');
  /** The typed search text. Null while the field shows the selected account. */
  const [typed, setTyped] = useState<string | null>(null);
  // The selection that this component last reacted to. Comparing it with the current one during
  // rendering shows when the selection has changed.
  const [followed, setFollowed] = useState(offered);
  /** The account selected before the user typed. Leaving the field without a choice selects this account again. */
  const [last, setLast] = useState(offered);

  // The parent component can also select an account, such as the salary account.
  if (offered?.id !== followed?.id || offered?.kind !== followed?.kind) {
    // Must be updated whenever the two differ. Otherwise the comparison would be true again on the
    // next render, and setting state while rendering would never end.
    setFollowed(offered);
    // A selection that became null leaves the kind, the text and the last account alone. Typing
    // itself causes this, so a reset here would wipe what the user has just typed.
    if (offered) {
      setKind(offered.kind);
      setTyped(null);
      setLast(offered);
    }
  }

  // While the field shows the selected account, typed is null and the search runs with an empty
  // text, not with the account's label.
  const search = useFundingSearch({ token, kind, query: typed ?? '', forbidSalaryAccount, onMessage });
  const options = fundingPickerOptions(search.rows);
  // Prefers the row from the latest search, because its balance may be newer than the one in the
  // parent's object. If the search didn't return the account, the parent's object is shown.
  const shown = offered?.kind === kind ? (search.rows.find(({ id }) => id === offered.id) ?? offered) : null;
  const [chosen = null] = shown ? fundingPickerOptions([shown]) : [];
  // The card below shows the balance, so the field shows only the salary account's name.
  const ownLabel = options.find(({ id }) => id === shown?.id)?.label ?? chosen?.label ?? '';
  const label = shown && isSalaryAccount(shown) ? shown.name : ownLabel;
  const names = KINDS[kind];

  function change(text: string): void {
    setTyped(text);
    // Also if nothing is selected: the parent then knows that the user is choosing, and doesn't select an account
    // itself.
    onSelect(null);
  }

  return (
    <View role="group" aria-label="Funding account search" style={styles.section}>
      <View>
        <Text role="heading" style={styles.strong}>
          Funding account
        </Text>
        <Text style={styles.hint}>
          Choose Bank or Supplier, then type an existing account. No account is created here. Selecting an account does
          not move money.
        </Text>
      </View>
      <View style={styles.row}>
        {kinds.map((each) => (
          <ChoiceChip
            key={each}
            label={KINDS[each].chip}
            selected={each === kind}
            onPress={() => {
              // Pressing the active chip must not clear the text and the selection.
              if (each === kind) return;
              setKind(each);
              setTyped('');
              // The last account belongs to the kind being left. The lookup in the field's
              // onSelect compares only ids for it, so keeping it could bring back an account of
              // the wrong kind.
              setLast(null);
              onSelect(null);
            }}
          />
        ))}
      </View>
      <TypeaheadSelect
        key={kind}
        label={names.field}
        placeholder={kind === 'supplier' ? 'Type a supplier name' : 'Type bank name, account name, or account number'}
        value={typed ?? label}
        chosen={shown && { id: shown.id, label }}
        options={options}
        filtered
        takesNamed={search.isAnswered}
        showInitialOnFocus
        maxVisible={25}
        nativePresentation="inline"
        showLoadingWhenEmpty={search.isLoading}
        emptyOptionsHint={
          search.isLoading ? 'Searching existing accounts…' : 'No existing account matches. Nothing was created.'
        }
        onChangeText={change}
        onClear={() => setLast(null)}
        onSelect={(option) => {
          // Looks first among the accounts that searches of this kind have returned. The last
          // account covers one that the parent selected and no search has found.
          const source = search.sourceOf(option.id) ?? (last?.id === option.id ? last : null);
          // Null makes the field show the account's label again. If the option can't be matched to
          // an account, the field is emptied and the parent gets null.
          setTyped(source ? null : '');
          if (source) setLast(source);
          onSelect(source);
        }}
      />
      {shown ? (
        <View role="group" aria-label="Selected account" style={[styles.card, styles.form]}>
          <FactLines heading="Selected account" lines={accountFacts(shown, amount)} />
          {amount !== undefined && <Shortage source={shown} amount={amount} />}
          <View style={styles.links}>
            <ActionButton
              label="Change account"
              tone="quiet"
              onPress={() => {
                // Forgets the last account first, so that it can't be selected again after the
                // user asked to change it. The empty text then opens a new search of the same
                // kind.
                setLast(null);
                change('');
              }}
            />
          </View>
        </View>
      ) : (
        <Text style={styles.hint}>{`Type a name and choose one matching ${names.word}.`}</Text>
      )}
    </View>
  );
}

function accountFacts(source: FundingSource, amount: number | undefined): readonly FactLine[] {
  // A missing bank name or account label becomes an empty text, which the filter at the end
  // removes. An empty currency is shown as TZS instead.
  const { name, bankName = '', accountLabel = '', currency, available } = source;
  const facts = [
    { label: 'Name', text: name },
    { label: 'Bank', text: bankName },
    { label: 'Account', text: accountLabel },
    { label: 'Currency', text: currency.toUpperCase() || 'TZS' },
    ...(amount === undefined
      ? []
      : [
          { label: 'Available', text: fundingMoney(available, currency) },
          { label: 'Amount to pay', text: fundingMoney(amount) },
        ]),
  ];
  // Leaves out facts without text, so a source without a bank name gets no blank Bank line.
  return facts.filter(({ text }) => text !== '');
}

/** What is left on the account after the payment, or how much is missing. Not shown for dollar accounts. */
function Shortage({ source, amount }: { readonly source: FundingSource; readonly amount: number }) {
  const styles = useStyles(buildCardPageStyles);
  const left = source.available - amount;
  // An unreadable balance arrives as NaN, and NaN < 0 is false, so without the finite check it
  // would pass as money remaining. With 500,000 available and 650,000 to pay, left is -150,000 and
  // the text names a shortage of 150,000. An exact match counts as 0 remaining.
  if (amount <= 0 || fundingSourceCurrency(source.currency) === 'USD' || !Number.isFinite(left)) return null;
  if (left < 0) return <Text style={styles.error}>{`Shortage ${fundingMoney(-left)}. Review stays blocked.`}</Text>;
  return <Text style={styles.text}>{`Remaining after ${fundingMoney(left)}.`}</Text>;
}
