import { Pressable, Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { readTruckTrailerId } from '@/records/trucks/truckNumber';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { selectedAriaProps } from '@/ui/buttons/selectedAriaProps';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { registrationNameOptions, trailerOptions, truckOwnerOptions } from '../forms/vehicleOptions';
import { TransferDay } from './TransferDay';
import type { TruckForm, TruckFormTarget } from './truckForm';
import {
  closeTruckForm,
  SAVING_TRUCK,
  saveTruckAssignmentChanges,
  selectTruckFormTrailer,
  updateTruckForm,
  updateTruckFormNames,
} from './truckFormActions';
import type { TruckReferences } from './truckReferences';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { getBusyButton } from './truckWorkspaceViewModel';
import { useTruckReference, useTruckWorkspace, useTruckWorkspaceState } from './useTruckWorkspace';

const TARGETS = [
  { value: 'owner', label: 'Owner' },
  { value: 'registration', label: 'Registration name' },
  { value: 'trailer', label: 'Trailer' },
] as const;
const LISTS = {
  owner: { title: 'Mwenye', none: 'Hakuna mwenye kwenye orodha.', from: 'truckOwners', options: truckOwnerOptions },
  registration: {
    title: 'Jina la usajili',
    none: 'Hakuna majina ya usajili.',
    from: 'registrationNames',
    options: registrationNameOptions,
  },
  trailer: { title: 'Trailer', none: 'Hakuna trailer zinazopatikana.', from: 'trailers', options: trailerOptions },
} as const;
const TRAILER_HINT =
  'Unaweza kubadilisha trailer wakati safari inaendelea. Trailer iliyo kwenye lori nyingine — ona jina la lori hiyo, gusa kuondoa na kuhamisha hapa.';
/** The most options that are listed at once. Users find the others by searching. */
const MOST_OPTIONS = 40;
const NONE: readonly never[] = [];

/** Changes the owner, the registration name or the trailer of a truck, one at a time. */
export function TruckEditWindow() {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { view, viewModel, references } = useTruckWorkspace();
  const form = useTruckWorkspaceState((state) => state.truckForm);
  const busy = useTruckWorkspaceState(getBusyButton);
  if (form?.place !== 'window' || form.truckId !== view.truckId) return null;
  const { names, trailer, target } = form;
  return (
    <SheetWindow title="Edit truck" onClose={() => closeTruckForm(viewModel)}>
      <View style={styles.innerCard}>
        <Text style={styles.section}>Current truck details</Text>
        <Text style={styles.text}>{`Truck: ${view.plate || view.truckId}`}</Text>
        <Text style={styles.text}>{`Owner: ${names.owner_query || '—'}`}</Text>
        <Text style={styles.text}>{`Registration name: ${names.registration_name_query || '—'}`}</Text>
        <Text style={styles.text}>{`Trailer: ${trailer.trailer_query}`}</Text>
      </View>
      <Text style={styles.section}>Choose what to edit</Text>
      <FilterChips<TruckFormTarget | ''>
        withoutMargin
        label="Choose what to edit"
        wraps
        choices={TARGETS}
        chosen={target ?? ''}
        onChoose={(next) => {
          updateTruckForm(viewModel, { target: next || null, search: '' });
          if (next === 'trailer') void references.load(['trailers'], { forced: true });
        }}
      />
      {target ? (
        <Choices form={form} target={target} />
      ) : (
        <Text style={styles.muted}>Select Owner, Registration name, or Trailer above to change only that detail.</Text>
      )}
      <TransferDay />
      <SheetFooter>
        <ActionButton
          isPressedByEnter
          label="Hifadhi"
          busy={busy === SAVING_TRUCK}
          disabled={busy !== ''}
          onPress={() => void saveTruckAssignmentChanges(viewModel, references, view)}
        />
        <ActionButton label="Ghairi" tone="plain" disabled={busy !== ''} onPress={() => closeTruckForm(viewModel)} />
      </SheetFooter>
    </SheetWindow>
  );
}

function Choices({ form, target }: { readonly form: TruckForm; readonly target: TruckFormTarget }) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { view, viewModel, references } = useTruckWorkspace();
  const { title, none, from, options } = LISTS[target];
  const list: TruckReferences[typeof from] = useTruckReference((state) => state[from]);
  const wanted = form.search.trim().toLowerCase();
  const found = options(list.value ?? NONE).filter(({ label, subtitle = '' }) =>
    `${label} ${target === 'trailer' ? subtitle : ''}`.toLowerCase().includes(wanted),
  );
  const chosenId = {
    owner: form.names.owner_id,
    registration: form.names.registration_name,
    trailer: form.trailer.trailer_id,
  }[target];
  const pick = (option: TypeaheadOption) => {
    const { label } = option;
    const id = String(option.id);
    if (id === chosenId) return;
    if (target === 'owner') updateTruckFormNames(viewModel, { owner_id: id, owner_query: label });
    else if (target === 'registration') {
      updateTruckFormNames(viewModel, { registration_name: id, registration_name_query: label });
    } else void selectTruckFormTrailer(viewModel, references, view, option);
  };
  const isOwn = ({ id }: TypeaheadOption) => target === 'trailer' && id === readTruckTrailerId(view.truck);
  const isLoading = list.status === 'loading';
  return (
    <>
      <Text style={styles.section}>{title}</Text>
      {target === 'trailer' && <Text style={styles.muted}>{TRAILER_HINT}</Text>}
      <SearchTextField
        placeholder="Tafuta kwenye orodha…"
        accessibilityLabel="Search selected list"
        value={form.search}
        onChangeText={(search) => updateTruckForm(viewModel, { search })}
      />
      {isLoading && <Text style={styles.muted}>Inapakia orodha za edit...</Text>}
      {target === 'trailer' && (
        <Choice
          label="Hakuna trailer"
          isChosen={chosenId === ''}
          onPress={() => void selectTruckFormTrailer(viewModel, references, view, null)}
        />
      )}
      {found.slice(0, MOST_OPTIONS).map((option) => (
        <Choice
          key={option.id}
          label={option.label}
          subtitle={isOwn(option) ? 'On this truck' : option.subtitle}
          isTaken={option.selectable === false && !isOwn(option)}
          isChosen={String(option.id) === chosenId}
          onPress={() => pick(option)}
        />
      ))}
      {!isLoading && found.length === 0 && <Text style={styles.muted}>{list.message || none}</Text>}
      {found.length > MOST_OPTIONS && (
        <Text style={styles.muted}>{`${found.length - MOST_OPTIONS} more. Search to find them.`}</Text>
      )}
    </>
  );
}

interface ChoiceProps {
  readonly label: string;
  readonly subtitle?: string;
  readonly isChosen: boolean;
  readonly isTaken?: boolean;
  onPress(): void;
}

function Choice({ label, subtitle, isChosen, isTaken = false, onPress }: ChoiceProps) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  return (
    <Pressable
      role="button"
      aria-label={label}
      {...selectedAriaProps(isChosen)}
      onPress={onPress}
      style={[styles.innerCard, isChosen && styles.chosen, isTaken && styles.dimmed]}
    >
      <Text style={styles.title}>{label}</Text>
      {subtitle ? <Text style={styles.muted}>{subtitle}</Text> : null}
    </Pressable>
  );
}
