import { AppScreen } from '@/navigation/screens/AppScreen';

/** The Trucks tab. */
export function TrucksScreen() {
  return (
    <AppScreen
      name="ResourceListScreen"
      props={{
        title: 'Trucks',
        endpoint: '/trucks',
        primaryKey: 'registration_number',
        secondaryKey: 'registration_name',
      }}
    />
  );
}
