import { DialogHost } from '@/ui/dialogs/DialogHost';

import { SectionsPage } from './kit/SectionsPage';

const sections = require.context('./payments', false, /\.tsx$/);

/** What forms and screens share to say how something is paid, with the records of the review service. */
export default function PaymentsPage() {
  return (
    <>
      <SectionsPage sections={sections} />
      <DialogHost />
    </>
  );
}
