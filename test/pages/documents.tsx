import { SectionsPage } from './kit/SectionsPage';

const sections = require.context('./documents', false, /\.tsx$/);

/** A button for each of the company's printed documents, created from the review service's records. */
export default function DocumentsPage() {
  return <SectionsPage sections={sections} />;
}
