import { SafeAreaProvider } from 'react-native-safe-area-context';

import { ChildSchoolApp } from '@/builds/child-school/ChildSchoolApp';
import { DialogHost } from '@/ui/dialogs/DialogHost';

/** The whole app of the school build, which would need an export of its own. */
export default function SchoolDiaryPage() {
  return (
    <SafeAreaProvider>
      <ChildSchoolApp />
      <DialogHost />
    </SafeAreaProvider>
  );
}
