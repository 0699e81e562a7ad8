import { SectionsPage } from './kit/SectionsPage';

const sections = require.context('./documents', false, /\.tsx$/);

/** Buttons that make the company's documents from the review service's records. */
export default function DocumentsPage() {
  return <SectionsPage sections={sections} />;
}
