import { StyleSheet, Text, View } from 'react-native';

import { formatMoney } from '@/core/money/moneyText';
import { PREMIUM_SPACE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExportButton } from '@/ui/buttons/ExportButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { exportPostedRecordsOfUser } from './exportWhoPostedReport';
import type { PostedRecordKind, WhoPostedRecord } from './postedRecordKinds';
import { findPostedRecordsOfUser, type WhoPostedUser as User } from './posters';
import { RecordBlock, RecordGrid } from './RecordGrid';
import { formatRecordAmount } from './recordTexts';

const SHORT_KINDS: readonly (readonly [PostedRecordKind, string])[] = [
  ['Expense', 'E'],
  ['Personal Expense', 'PE'],
  ['Indirect Expense', 'IE'],
  ['Personal Revenue', 'PR'],
  ['Invoice', 'INV'],
  ['Transfer', 'TRF'],
];

interface WhoPostedUserProps {
  readonly user: User;
  /** The records of all users that match the filters. */
  readonly records: readonly WhoPostedRecord[];
  readonly isOpen: boolean;
  onToggle(): void;
}

export function WhoPostedUser({ user, records, isOpen, onToggle }: WhoPostedUserProps) {
  const shared = useStyles(buildCardPageStyles);
  const styles = useStyles(buildStyles);
  const { fullName, roleName, count, total, kinds } = user;
  const breakdown = SHORT_KINDS.map(([kind, short]) => `${short} ${kinds[kind] ?? 0}`).join(' | ');
  return (
    <View style={styles.user}>
      <View style={styles.head}>
        <View style={styles.facts}>
          <Text style={shared.strong}>{fullName}</Text>
          <Text style={shared.hint}>{`Role: ${roleName || '-'}`}</Text>
        </View>
        <View style={styles.facts}>
          <Text style={shared.text}>{`Posts: ${count}`}</Text>
          <Text style={shared.text}>{keepFactsTogether(`Total Amount: ${formatMoney(total)}`)}</Text>
        </View>
        <Text style={[shared.hint, styles.breakdown]}>{`Breakdown: ${breakdown}`}</Text>
        <ActionButton
          label={isOpen ? 'Hide records' : 'Show records'}
          accessibilityLabel={`${isOpen ? 'Hide' : 'Show'} records of ${fullName}`}
          tone="quiet"
          onPress={onToggle}
          style={styles.toggle}
        />
      </View>
      {isOpen && <OpenRecords user={user} records={records} />}
    </View>
  );
}

function OpenRecords({ user, records }: Pick<WhoPostedUserProps, 'user' | 'records'>) {
  const shared = useStyles(buildCardPageStyles);
  const own = findPostedRecordsOfUser(records, user);
  return (
    <>
      <View style={shared.row}>
        <ExportButton label="CSV" onPress={() => exportPostedRecordsOfUser('csv', user, records)} />
        <ExportButton label="PDF" onPress={() => exportPostedRecordsOfUser('pdf', user, records)} />
        <ExportButton label="Excel" onPress={() => exportPostedRecordsOfUser('xlsx', user, records)} />
      </View>
      {own.length === 0 && <Text style={shared.hint}>No posts for this user in selected date.</Text>}
      <RecordGrid
        items={own}
        renderItem={(record, place) => (
          <RecordBlock
            key={`${record.kind} ${record.rawId || place}`}
            title={record.title}
            lines={recordLines(record)}
          />
        )}
      />
    </>
  );
}

function recordLines(record: WhoPostedRecord): readonly (string | false)[] {
  const { kind, caption, truck, expenseCategory, narration } = record;
  return [
    `Rekodi: ${kind}`,
    Boolean(expenseCategory) && `Expense type: ${expenseCategory}`,
    narration !== '' && `Naration: ${narration}`,
    `Date: ${record.date}`,
    `Lori (namba): ${truck}`,
    Boolean(caption) && `${kind === 'Transfer' ? 'Wakala / mpaka' : 'Route'}: ${caption}`,
    kind === 'Invoice' && !caption && truck === '-' && 'Route: haijapatikana',
    `Kiasi: ${formatRecordAmount(record)}`,
    `User: ${record.userName}`,
  ];
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    user: {
      gap: PREMIUM_SPACE.sm,
      paddingVertical: PREMIUM_SPACE.sm,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.line,
    },
    head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: PREMIUM_SPACE.lg, rowGap: 2 },
    toggle: { minHeight: 44, paddingHorizontal: 0, paddingVertical: 0 },
    facts: { flexGrow: 1, flexShrink: 1, flexBasis: 160 },
    breakdown: { flexGrow: 1, flexShrink: 1, flexBasis: 280 },
  });
