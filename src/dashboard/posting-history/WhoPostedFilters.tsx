import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { localTodayYmd } from '@/core/time/deviceDay';
import { REVERSED_RANGE_MESSAGE } from '@/resource-list/engine/dateFilter';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChip } from '@/ui/buttons/FilterChips';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { choicePickerProps } from '@/ui/typeahead/choicePickerProps';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import type { PostedRecordKind } from './postedRecordKinds';
import { hasReversedDates, type PosterSort } from './posters';
import { changeWhoPostedState, type PostingHistoryStore, type WhoPostedState } from './postingHistoryState';
import type { DirectoryUser } from './userDirectory';

const KINDS: readonly (readonly [PostedRecordKind, string])[] = [
  ['Expense', 'Expenses'],
  ['Personal Expense', 'Personal Expenses'],
  ['Indirect Expense', 'Indirect Expenses'],
  ['Personal Revenue', 'Personal Revenue'],
  ['Invoice', 'Invoices'],
  ['Transfer', 'Transfers'],
];
const SORTS: readonly (readonly [PosterSort, string])[] = [
  ['amount', 'Sort Amount'],
  ['posts', 'Sort Posts'],
  ['name', 'Sort Name'],
];

interface WhoPostedFiltersProps {
  readonly history: PostingHistoryStore;
  readonly posters: readonly DirectoryUser[];
}

export function WhoPostedFilters({ history, posters }: WhoPostedFiltersProps) {
  const styles = useStyles(buildCardPageStyles);
  const { from, to, kinds, onlyPosted, sort, user, search } = useStore(history, ({ whoPosted }) => whoPosted);
  const change = (next: Partial<WhoPostedState>) => changeWhoPostedState(history, next);
  const toggleKind = (kind: PostedRecordKind) => {
    const next = new Set(kinds);
    if (!next.delete(kind)) next.add(kind);
    change({ kinds: next });
  };
  return (
    <>
      <Text style={styles.hint}>
        Chagua siku (au kipindi) kwa date picker. Acha tupu ikiwa hutaki kuchuja kwa tarehe. Onyesha nani alipost nini
        (expenses, invoices, transfers, nk.).
      </Text>
      <View style={[styles.fields, { alignItems: 'flex-end' }]}>
        <View style={styles.small}>
          <DatePickField
            label="Kutoka (from)"
            value={from}
            onChange={(day) => change({ from: day })}
            allowEmpty
            emptyLabel="Optional — tap to set"
          />
        </View>
        <View style={styles.small}>
          <DatePickField
            label="Hadi (to)"
            value={to}
            onChange={(day) => change({ to: day })}
            allowEmpty
            emptyLabel="Optional — tap to set"
          />
        </View>
        <View style={styles.row}>
          <ActionButton
            label="Today"
            tone="plain"
            onPress={() => change({ from: localTodayYmd(), to: localTodayYmd() })}
          />
          <ActionButton
            label="This Month"
            tone="plain"
            onPress={() => change({ from: `${localTodayYmd().slice(0, 7)}-01`, to: '' })}
          />
          <ActionButton label="Clear Date" tone="quiet" onPress={() => change({ from: '', to: '' })} />
        </View>
      </View>
      {hasReversedDates({ from, to }) && <Text style={styles.error}>{REVERSED_RANGE_MESSAGE}</Text>}
      <View role="group" aria-label="Records" style={styles.row}>
        {KINDS.map(([kind, label]) => (
          <FilterChip key={kind} label={label} selected={kinds.has(kind)} onPress={() => toggleKind(kind)} />
        ))}
        <FilterChip label="Only Posted" selected={onlyPosted} onPress={() => change({ onlyPosted: !onlyPosted })} />
      </View>
      <View role="group" aria-label="Sort users by" style={styles.row}>
        {SORTS.map(([value, label]) => (
          <FilterChip key={value} label={label} selected={sort === value} onPress={() => change({ sort: value })} />
        ))}
      </View>
      <View style={styles.fields}>
        <View style={styles.field}>
          <TypeaheadSelect
            {...choicePickerProps(user, (next) => change({ user: next }))}
            takesNamed={false}
            label={null}
            options={pickerOptions(posters)}
            placeholder="Chagua mtumiaji mmoja (mf. Neema Joseph)…"
            hint="Acha tupu kuona wote; au chagua mtu kuona alichopost siku hizo."
            maxVisible={30}
            showInitialOnFocus
            nativePresentation="inline"
          />
          {user.id !== '' && (
            <ActionButton
              label="Ondoa chaguo la mtumiaji"
              tone="quiet"
              onPress={() => change({ user: { id: '', label: '' } })}
            />
          )}
        </View>
        <View style={styles.field}>
          <SearchTextField
            placeholder="Search user by name or role (orodha ya juu)"
            value={search}
            onChangeText={(text) => change({ search: text })}
            autoCapitalize="none"
          />
        </View>
      </View>
    </>
  );
}

function pickerOptions(posters: readonly DirectoryUser[]) {
  return posters.map(({ id, fullName, roleName }) => ({ id, label: fullName, subtitle: roleName || undefined }));
}
