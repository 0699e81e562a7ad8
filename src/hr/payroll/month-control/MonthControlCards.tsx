/*
 * Draws one card per installment with its scheduled, paid and outstanding figures, and below the
 * cards the people of the one installment that is opened. Which card is opened is not kept here:
 * the parent passes it in and changes it through onToggle. Paying is also left to the parent,
 * which receives the installment kind and the ids of the people still outstanding.
 */
import { StyleSheet, Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { OctoberControlPanelProps } from '@/hr/shell/hrPanelProps';
import type { PayKind } from '@/records/payroll/installmentNames';
import { type ControlInstallmentCard, idsOf, personLine } from '@/records/payroll/monthControl';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { MONTH_CARDS_SCOPE_HINT } from './monthControlTexts';

interface MonthControlCardsProps {
  readonly cards: readonly ControlInstallmentCard[];
  /** The installment whose employees are listed. */
  readonly opened: PayKind | null;
  /**
   * Called for opening and for closing alike. The parent compares the card with the opened one to
   * tell which is meant.
   */
  onToggle(card: ControlInstallmentCard): void;
  /** Undefined for users who may not pay salaries. */
  readonly onPay: OctoberControlPanelProps['onPay'];
}

/**
 * The Pay button needs both onPay and an outstanding amount above 0, so a fully paid installment
 * offers only its details. The list of people is keyed by installment: switching from one card to
 * another mounts a new list, with fresh hook state for scrolling, instead of reusing the old one.
 */
export function MonthControlCards({ cards, opened, onToggle, onPay }: MonthControlCardsProps) {
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildStyles);
  // Undefined when nothing is opened, and also when the opened kind is not among the cards. No
  // list is drawn in either case.
  const openedCard = cards.find(({ kind }) => kind === opened);
  return (
    <>
      <View style={styles.cards}>
        {cards.map((card) => (
          <View key={card.kind} role="group" aria-label={card.title} style={[page.card, styles.card]}>
            <View>
              <Text style={page.strong}>{card.title}</Text>
              <Text style={page.hint}>{`Due ${card.dueOn}`}</Text>
            </View>
            <Text style={styles.amount}>{formatMoneyWhole(card.scheduledAmount)}</Text>
            <View>
              <Text style={page.text}>{`Scheduled ${card.scheduledCount} employees`}</Text>
              <Text style={page.text}>{`Paid ${card.paidCount} / ${formatMoneyWhole(card.paidAmount)}`}</Text>
              <Text style={page.strong}>
                {`Outstanding ${card.outstandingCount} / ${formatMoneyWhole(card.outstandingAmount)}`}
              </Text>
            </View>
            {hasZeroPlans(card) && (
              <Text style={page.hint}>
                {`${card.zeroPlanCount} original zero plan rows are listed in details. They are not paid and they are not outstanding.`}
              </Text>
            )}
            <View style={page.row}>
              {onPay && card.outstandingAmount > 0 && (
                <ActionButton
                  tone="plain"
                  label="Pay"
                  accessibilityLabel={`Pay ${card.title}`}
                  onPress={() => onPay(card.kind, idsOf(card.outstandingPeople))}
                />
              )}
              <ActionButton
                tone="quiet"
                label={card.kind === opened ? 'Hide details' : 'View'}
                accessibilityLabel={`${card.kind === opened ? 'Hide details of' : 'View'} ${card.title}`}
                onPress={() => onToggle(card)}
              />
            </View>
          </View>
        ))}
      </View>
      <Text style={page.hint}>{MONTH_CARDS_SCOPE_HINT}</Text>
      {openedCard && <CardPeople key={openedCard.kind} card={openedCard} />}
    </>
  );
}

/** Only the installment of the 15th has rows with a planned amount of 0. */
function hasZeroPlans({ kind, zeroPlanCount }: ControlInstallmentCard): boolean {
  // Both the note on the card and the rows in the details depend on this check, so they appear
  // together. A monthly card with a zeroPlanCount of 3 still gives false.
  return kind === '15th' && zeroPlanCount > 0;
}

/**
 * Lists the people of one installment as ready-made text lines and brings the list into view,
 * since it stands below all the cards.
 */
function CardPeople({ card }: { readonly card: ControlInstallmentCard }) {
  const styles = useStyles(buildCardPageStyles);
  // The order is outstanding, then paid, then zero plan rows, so unpaid people come first. With 2
  // outstanding, 3 paid and 1 zero plan row on the 15th, there are 6 lines. For other installments
  // the zero plan rows are left out.
  const lines = [
    ...card.outstandingPeople.map((who) => `${personLine(who)} · outstanding ${formatMoneyWhole(who.amount)}`),
    ...card.paidPeople.map((who) => `${personLine(who)} · paid ${formatMoneyWhole(who.amount)}`),
    ...(hasZeroPlans(card) ? card.zeroPeople.map((who) => `${personLine(who)} · original zero plan row`) : []),
  ];
  // The hook is called inside the JSX, which is allowed because this return is reached on every
  // render. The lines are keyed by index, because two people could produce the same text.
  return (
    <View ref={useScrollIntoView(true, () => {})} style={styles.card}>
      <Text role="heading" style={styles.heading}>
        {card.title}
      </Text>
      {lines.length === 0 && <Text style={styles.hint}>Nobody is listed for this installment.</Text>}
      <ShownInParts
        items={lines}
        frame={(rows) => <View>{rows}</View>}
        renderItem={(line, index) => (
          <Text key={index} style={styles.text}>
            {line}
          </Text>
        )}
      />
    </View>
  );
}

/**
 * Cards start at a width of 280 and grow to fill their row. Tabular figures give all digits the
 * same width, so amounts do not shift as they change.
 */
const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    cards: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.md },
    card: { flexGrow: 1, flexBasis: 280, maxWidth: '100%' },
    amount: { fontSize: PREMIUM_TYPE.title, fontWeight: '800', color: palette.ink, fontVariant: ['tabular-nums'] },
  });
