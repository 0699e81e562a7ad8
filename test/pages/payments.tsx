import { DialogHost } from '@/ui/dialogs/DialogHost';

import { SectionsPage } from './kit/SectionsPage';

const sections = require.context('./payments', false, /\.tsx$/);

/** The payment parts that forms and screens share, with the review service's records. */
export default function PaymentsPage() {
  return (
    <>
      <SectionsPage sections={sections} />
      <DialogHost />
    </>
  );
}
