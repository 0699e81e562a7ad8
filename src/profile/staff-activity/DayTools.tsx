import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { getBuildSetting } from '@/platform/buildConfig';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';
import type { TypeaheadOption } from '@/ui/typeahead/types';
import { type ActiveStaff, formatEventCount, personLine } from './staffActivity';
import { isCompleteDate, type StaffActivityViewModel } from './staffActivityViewModel';

interface DayToolsProps {
  readonly viewModel: StaffActivityViewModel;
  readonly staff: readonly ActiveStaff[];
}

export function DayTools({ viewModel, staff }: DayToolsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { typedDay, day, selectedId, activity, busy } = useStore(viewModel.store);
  const isWhole = isCompleteDate(typedDay);
  // Turns "Africa/Dar_es_Salaam" into "Dar es Salaam".
  const timeZone = (activity.value?.timezone ?? 'Africa/Dar_es_Salaam').replace(/.*\//, '').replaceAll('_', ' ');
  const recipient = getBuildSetting('activityDigestRecipientEmail') || 'the office';
  const options = staff.map((person) => ({
    id: person.id,
    label: person.name,
    subtitle: joinFilled([personLine(person), formatEventCount(person.eventCount)], ' · '),
  }));

  const send = async () => {
    const question = `Send the daily activity digest (Excel + PDF) for ${day}?`;
    if (await confirmAction('Send activity email', question, { confirmText: 'Send' })) await viewModel.sendDigest(day);
  };

  return (
    <View style={layout.tools}>
      <DatePickField
        label="Day (calendar)"
        value={typedDay}
        onChange={viewModel.setDay}
        error={isWhole ? null : 'Enter a complete date, such as 2026-03-21.'}
      />
      <StaffPicker key={selectedId} viewModel={viewModel} options={options} selectedId={selectedId} />
      <View style={styles.row}>
        <ActionButton
          tone="plain"
          icon="mail-outline"
          label="Send activity email for this day"
          busy={busy.has('digest')}
          disabled={!isWhole}
          onPress={() => void send()}
        />
      </View>
      <ExpandableDetails label="How this page works">
        <Text style={styles.hint}>
          {`Only staff with recorded activity on this day are listed. Tap a name to see when somebody signed in, and what was added, changed or deleted. All times are ${timeZone} time.\nAutomatic email: previous day's activity is sent daily at 05:00 Tanzania time to ${recipient} (Excel + PDF per user). Use the button above to resend manually.`}
        </Text>
      </ExpandableDetails>
      {activity.value && (
        <Text style={styles.strong}>
          {joinFilled(
            [
              `Date: ${activity.value.date}`,
              `Events: ${activity.value.totalEvents}`,
              staff.length > 0 && `Users: ${staff.length}`,
            ],
            ' · ',
          )}
        </Text>
      )}
      <RecentDates viewModel={viewModel} />
    </View>
  );
}

interface StaffPickerProps {
  readonly viewModel: StaffActivityViewModel;
  readonly options: readonly TypeaheadOption[];
  readonly selectedId: string;
}

/** Typing only searches. Pressing a name selects the employee. */
function StaffPicker({ viewModel, options, selectedId }: StaffPickerProps) {
  const chosen = options.find(({ id }) => id === selectedId) ?? null;
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <TypeaheadSelect
      label="Staff member"
      placeholder="Search staff with activity…"
      emptyOptionsHint="Only users who had activity on this day appear in the list."
      options={options}
      value={typed ?? chosen?.label ?? ''}
      chosen={chosen}
      onChangeText={setTyped}
      onSelect={({ id }) => viewModel.select(String(id))}
      onClear={() => viewModel.select('')}
      showInitialOnFocus
      showLoadingWhenEmpty={false}
      nativePresentation="inline"
    />
  );
}

/** If nobody was active on this day, offers recent days with activity. */
function RecentDates({ viewModel }: Pick<DayToolsProps, 'viewModel'>) {
  const styles = useStyles(buildCardPageStyles);
  const { activity } = useStore(viewModel.store);
  const dates = activity.value?.totalEvents === 0 ? activity.value.availableDates : [];
  if (dates.length === 0) return null;
  return (
    <View style={layout.dates}>
      <Text style={styles.hint}>Recent dates with activity</Text>
      <View style={styles.row}>
        {dates.map(({ date, total }) => (
          <ChoiceChip key={date} label={`${date} · ${total}`} onPress={() => viewModel.setDay(date)} />
        ))}
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  tools: { gap: PREMIUM_SPACE.md, padding: PREMIUM_SPACE.md },
  dates: { gap: PREMIUM_SPACE.sm },
});
