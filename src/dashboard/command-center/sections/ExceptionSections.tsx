import type { DocumentExpiryRow } from '@/records/command-center/payload';
import { Section } from '../Section';
import { SectionCards, type ServerSectionsProps } from './ServerSections';
import {
  buildDocumentExpiryCards,
  buildGpsAttentionCards,
  buildLateTripCards,
  buildLongStopCards,
} from './serverCards';

interface ExceptionSectionsProps extends ServerSectionsProps {
  readonly documents: readonly DocumentExpiryRow[];
}

/** Problems with trucks, trips and documents. Sections without any are hidden. */
export function ExceptionSections({ data, documents, now, state, onOpen, bind }: ExceptionSectionsProps) {
  const { longStops = [], offlineAttention = [] } = data;
  const sections = [
    { title: 'Stopped too long', cards: buildLongStopCards(longStops, now, onOpen) },
    { title: 'GPS needs attention', cards: buildGpsAttentionCards(offlineAttention, now, onOpen) },
    { title: 'Late trips', cards: buildLateTripCards(data, onOpen) },
    { title: 'Document expiry', cards: buildDocumentExpiryCards(documents, onOpen) },
  ] as const;
  return sections.map(({ title, cards }) => (
    <Section key={title} {...bind(title)} count={cards.length}>
      <SectionCards cards={cards} state={state} />
    </Section>
  ));
}
