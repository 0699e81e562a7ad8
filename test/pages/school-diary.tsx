import { SafeAreaProvider } from 'react-native-safe-area-context';

import { ChildSchoolApp } from '@/builds/child-school/ChildSchoolApp';
import { DialogHost } from '@/ui/dialogs/DialogHost';

/** The complete app of the school build, so that tests don't need a separate export. */
export default function SchoolDiaryPage() {
  return (
    <SafeAreaProvider>
      <ChildSchoolApp />
      <DialogHost />
    </SafeAreaProvider>
  );
}
