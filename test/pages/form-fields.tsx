import { SectionsPage } from './kit/SectionsPage';

const sections = require.context('./form-fields', false, /\.tsx$/);

/** Every field in all its states. */
export default function FormFieldsPage() {
  return <SectionsPage sections={sections} />;
}
