import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import type { PayoutDestination } from '@/records/payouts/payoutDestination';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import type { OwnerPayoutViewModel } from './ownerPayoutViewModel';

interface SavedFavouritesProps {
  readonly viewModel: OwnerPayoutViewModel;
  /** In the form of a new request, favourites can also be edited and removed. */
  readonly inForm?: boolean;
}

const HINT = 'Private to this Truck Owner login. Selecting one fills a new request. It does not pay.';

export function SavedFavourites({ viewModel, inForm = false }: SavedFavouritesProps) {
  const styles = useStyles(buildCardPageStyles);
  const { favourites } = useStore(viewModel.store);
  const none = inForm
    ? 'No private favourites yet. Look up a destination, confirm the name, then save.'
    : 'No private favourites yet. Open New request, look up a destination, confirm the name, then save.';
  return (
    <View role="group" aria-label="Saved favourites" style={inForm ? layout.list : styles.card}>
      <Text role="heading" style={inForm ? styles.strong : styles.heading}>
        Saved favourites
      </Text>
      {!inForm && <Text style={styles.hint}>{HINT}</Text>}
      <ReadFailure message={favourites.message} onRetry={viewModel.load} />
      {favourites.status === 'ready' && favourites.value.length === 0 && <Text style={styles.hint}>{none}</Text>}
      {favourites.value?.map((favourite) => (
        <Favourite key={favourite.id} viewModel={viewModel} inForm={inForm} favourite={favourite} />
      ))}
    </View>
  );
}

function Favourite({ viewModel, inForm, favourite }: SavedFavouritesProps & { readonly favourite: PayoutDestination }) {
  const styles = useStyles(buildCardPageStyles);
  const running = useStore(viewModel.store, ({ busy }) => busy.get('panel'));
  const isReading = useStore(viewModel.store, ({ account }) => account.loadingFavouriteId === favourite.id);
  const isEdited = useStore(viewModel.store, ({ editing }) => editing?.id === favourite.id);
  const name = favourite.nickname || 'Favourite';
  const { id, institutionName, accountMasked } = favourite;
  return (
    <View role="group" aria-label={name} style={layout.favourite}>
      <View style={layout.words}>
        <Text style={styles.strong}>{isEdited ? `${name} · being edited` : name}</Text>
        <Text style={styles.hint}>{joinFilled([institutionName, accountMasked], ' · ')}</Text>
      </View>
      <View style={styles.links}>
        <ActionButton
          tone="quiet"
          label={inForm ? 'Use' : 'Use in new request'}
          accessibilityLabel={`Use ${name}`}
          busy={isReading}
          onPress={() => void viewModel.chooseFavourite(favourite)}
        />
        {inForm && (
          <>
            <ActionButton
              tone="quiet"
              label="Edit"
              accessibilityLabel={`Edit ${name}`}
              onPress={() => void viewModel.editFavourite(favourite)}
            />
            <ActionButton
              tone="quiet"
              label="Remove"
              accessibilityLabel={`Remove ${name}`}
              busy={running === `remove ${id}`}
              disabled={running !== undefined}
              onPress={() => void viewModel.removeFavourite(favourite)}
            />
          </>
        )}
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  list: { gap: PREMIUM_SPACE.xs },
  favourite: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
  words: { flexShrink: 1 },
});
