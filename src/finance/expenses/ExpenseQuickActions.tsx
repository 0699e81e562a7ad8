import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { ModuleId } from '@/core/navigation/moduleIds';

import type { RoleNames } from '@/core/roles/roles';
import { accentTextColour } from '@/core/theme/accentTextColour';
import { usePremiumTheme } from '@/core/theme/PremiumTheme';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { Icon } from '@/ui/icons/Icon';

import { type ExpenseQuickAction, expenseQuickActionsForRole } from './quickPosting';

interface ExpenseQuickActionsProps {
  readonly roles: RoleNames;
  onOpen(moduleId: ModuleId, workflow: string): void;
  /** Shows only small buttons, for users who are already posting an expense. */
  readonly compactChooser?: boolean;
}

const HELP = 'Post here. Search and reports stay below. Requesting Selcom or approving a request does not send money.';

/** The explanations are folded, to leave room for the list. */
export function ExpenseQuickActions({ roles, onOpen, compactChooser = false }: ExpenseQuickActionsProps) {
  const styles = useStyles(buildStyles);
  const { isWide } = useLayoutBreakpoint();
  const actions = expenseQuickActionsForRole(roles);
  if (actions.length === 0) {
    return (
      <View style={styles.none}>
        <Text style={styles.title}>Quick posting</Text>
        <Text style={styles.explanation}>
          This account cannot create expenses. Open an assigned record or ask Admin for access.
        </Text>
      </View>
    );
  }
  const open = ({ moduleId, workflow }: ExpenseQuickAction) => onOpen(moduleId, workflow);
  if (compactChooser) {
    return (
      <View role="group" aria-label="Change workflow" style={styles.block}>
        <Text style={styles.title}>Change workflow</Text>
        <View style={styles.chips}>
          {actions.map((action) => (
            <ChoiceChip key={action.id} label={action.shortLabel} onPress={() => open(action)} />
          ))}
        </View>
      </View>
    );
  }
  const explanations = actions.map(({ shortLabel, explanation }) => `${shortLabel}: ${explanation}`);
  return (
    <View role="group" aria-label="Quick posting" style={styles.block}>
      <FoldedHelp text={[HELP, ...explanations].join('\n')}>
        <View style={[styles.posting, isWide && styles.inOneLine]}>
          <Text style={styles.title}>Quick posting</Text>
          <View style={styles.cards}>
            {actions.map((action) => (
              <QuickPostCard key={action.id} action={action} fills={!isWide} onPress={() => open(action)} />
            ))}
          </View>
        </View>
      </FoldedHelp>
    </View>
  );
}

interface QuickPostCardProps {
  readonly action: ExpenseQuickAction;
  /** True if the buttons share the width of one line, as on phones. */
  readonly fills: boolean;
  onPress(): void;
}

function QuickPostCard({ action, fills, onPress }: QuickPostCardProps) {
  const styles = useStyles(buildStyles);
  const { palette } = usePremiumTheme();
  const { isCompact } = useLayoutBreakpoint();
  const { label, shortLabel, explanation, icon } = action;
  return (
    <Pressable
      role="button"
      aria-label={`${label}. ${explanation}`}
      onPress={onPress}
      style={({ pressed }) => [styles.card, fills && styles.share, pressed && styles.pressed]}
    >
      {/* Without icons, all buttons fit on one line of a phone. */}
      {!isCompact && <Icon name={icon} size={18} color={accentTextColour(palette)} />}
      <Text style={styles.name}>{shortLabel}</Text>
    </Pressable>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    block: { gap: PREMIUM_SPACE.sm },
    posting: { flexGrow: 1, gap: PREMIUM_SPACE.xs },
    inOneLine: { flexDirection: 'row', alignItems: 'center', gap: PREMIUM_SPACE.md },
    none: {
      gap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    title: { fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.ink },
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    cards: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
    card: {
      minHeight: 44,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 6,
      paddingHorizontal: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.card,
      backgroundColor: palette.card,
    },
    share: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: PREMIUM_SPACE.sm },
    pressed: { opacity: 0.7 },
    name: { fontSize: 14, fontWeight: '700', color: palette.ink },
    explanation: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
  });
