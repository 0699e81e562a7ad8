import type { DocumentExpiryRow } from '@/records/command-center/payload';
import { Section } from '../Section';
import { SectionCards, type SectionsProps } from './ServerSections';
import { expiryCards, lateCards, silentCards, stopCards } from './serverCards';

interface ExceptionSectionsProps extends SectionsProps {
  readonly documents: readonly DocumentExpiryRow[];
}

/** Problems with trucks, trips and documents. Sections without any are hidden. */
export function ExceptionSections({ data, documents, now, state, onOpen, bind }: ExceptionSectionsProps) {
  const { longStops = [], offlineAttention = [] } = data;
  const sections = [
    { title: 'Stopped too long', cards: stopCards(longStops, now, onOpen) },
    { title: 'GPS needs attention', cards: silentCards(offlineAttention, now, onOpen) },
    { title: 'Late trips', cards: lateCards(data, onOpen) },
    { title: 'Document expiry', cards: expiryCards(documents, onOpen) },
  ] as const;
  return sections.map(({ title, cards }) => (
    <Section key={title} {...bind(title)} count={cards.length}>
      <SectionCards cards={cards} state={state} />
    </Section>
  ));
}
