import { type ReactNode, useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import type { OpenTargetHandler } from '@/navigation/opening/openTargets';
import type { CommandCenterReviews, ReviewIssueRow } from '@/records/command-center/payload';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { CardGrid } from '../CardGrid';
import { createPremiumStyles } from '../commandCenterStyles';
import { LinkButton } from '../LinkButton';
import {
  buildMapPointRow,
  formatFleetUtilization,
  openReviewIssue,
  openReviewSearchResult,
  REVIEW_TABS,
  searchReviewRows,
} from './reviewTabs';

const ReviewMap = createLazyComponent(async () => (await import('./ReviewMap')).ReviewMap);

const CHOICES = REVIEW_TABS.map(({ label }) => ({ value: label, label }));

interface ReviewsProps {
  readonly reviews: CommandCenterReviews;
  readonly onOpen: OpenTargetHandler;
}

/** The server's review of trucks, trips, customers, drivers, documents and money. */
export function CommandCenterReviewsView({ reviews, onOpen }: ReviewsProps) {
  const styles = useStyles(createPremiumStyles);
  const [chosen, setChosen] = useState('Briefing');
  const tab = REVIEW_TABS.find(({ label }) => label === chosen);
  const { note, list, emptyText = '' } = tab ?? {};
  return (
    <View style={styles.block}>
      <Text role="heading" style={styles.heading}>
        Operations review
      </Text>
      <Text style={styles.hint}>Read-only. Times are Tanzania. A missing record stays missing.</Text>
      <FilterChips withoutMargin label="Reviews" wraps choices={CHOICES} chosen={chosen} onChoose={setChosen} />
      {note && <Text style={styles.text}>{reviews[note]}</Text>}
      {special()}
      {list && <IssueList rows={reviews[list]} emptyText={emptyText} onOpen={onOpen} />}
    </View>
  );

  function special(): ReactNode {
    switch (tab?.special) {
      case 'briefing':
      case 'handover':
        return reviews[tab.special]?.map((line) => (
          <Text key={line} style={styles.text}>
            {line}
          </Text>
        ));
      case 'map':
        return (
          <>
            <ReviewMap points={reviews.mapPoints ?? []} />
            <IssueList rows={reviews.mapPoints?.map(buildMapPointRow)} emptyText={emptyText} onOpen={onOpen} />
          </>
        );
      case 'utilization':
        return <Text style={styles.text}>{formatFleetUtilization(reviews)}</Text>;
      case 'invoices':
        return (
          reviews.invoicesStatus === 'ok' && (
            <LinkButton
              label="Open unpaid invoices"
              onPress={() => onOpen({ openModuleId: 'invoices', openSearchQuery: '', openInvoiceFilter: 'unpaid' })}
            />
          )
        );
      case 'search':
        return <ReviewSearch reviews={reviews} onOpen={onOpen} />;
      default:
        return null;
    }
  }
}

interface IssueListProps {
  readonly rows: readonly ReviewIssueRow[] | undefined;
  readonly emptyText: string;
  readonly onOpen: OpenTargetHandler;
}

function IssueList({ rows = [], emptyText, onOpen }: IssueListProps) {
  const styles = useStyles(createPremiumStyles);
  if (rows.length === 0) return <Text style={styles.hint}>{emptyText}</Text>;
  return (
    <ShownInParts
      items={rows}
      frame={(shown) => <CardGrid>{shown}</CardGrid>}
      renderItem={(row, place) => (
        <Pressable
          key={place}
          role="button"
          onPress={() => openReviewIssue(row, onOpen)}
          style={({ pressed }) => [styles.cell, pressed && styles.pressed]}
        >
          <Text style={styles.strong}>{row.title || row.plate || 'Record'}</Text>
          <Text style={styles.hint}>{row.detail}</Text>
        </Pressable>
      )}
    />
  );
}

function ReviewSearch({ reviews, onOpen }: ReviewsProps) {
  const styles = useStyles(createPremiumStyles);
  const [search, setSearch] = useState('');
  const found = searchReviewRows(reviews.search, search);
  return (
    <>
      <SearchTextField
        value={search}
        onChangeText={setSearch}
        placeholder="Truck, trip, customer, driver, document"
        autoCorrect={false}
      />
      {found.length === 0 && <Text style={styles.hint}>No match in the returned records.</Text>}
      <ShownInParts
        items={found}
        frame={(shown) => <View style={styles.links}>{shown}</View>}
        renderItem={(row, place) => (
          <LinkButton
            key={place}
            label={`${row.kind || 'item'} · ${row.label || 'Untitled'}`}
            onPress={() => openReviewSearchResult(row, onOpen)}
          />
        )}
      />
    </>
  );
}
