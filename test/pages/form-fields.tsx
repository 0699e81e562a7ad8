/*
 * Shows every .tsx file of the form-fields folder as a section of one page.
 */
import { SectionsPage } from './kit/SectionsPage';

const sections = require.context('./form-fields', false, /\.tsx$/);

export default function FormFieldsPage() {
  return <SectionsPage sections={sections} />;
}
