import VisitType from './VisitType';

/** Offices write a bailiff's visit with either letter. */
const BAILIFF_IN_FRENCH = 'H';

const LABELS: Readonly<Record<string, string>> = {
  [VisitType.INGOING]: 'Entrée',
  [VisitType.OUTGOING]: 'Sortie',
  [VisitType.PRE_INGOING]: 'Pré-entrée',
  [VisitType.PRE_OUTGOING]: 'Pré-sortie',
  [VisitType.VISIT]: 'Visite',
  [VisitType.GARAGE_OUTGOING]: 'Sortie garage',
  [VisitType.HOUSING_RECOVERY]: 'Récupération logement',
  [VisitType.BAILIFF]: 'Huissier',
  [BAILIFF_IN_FRENCH]: 'Huissier',
  [VisitType.MUTATION_INQUIRY]: 'Enquête mutation',
  [VisitType.SECOND_INQUIRY]: 'Contre-enquête',
};

/** What cards call a type of report; empty for a code that is none. */
export default function visitTypeLabel(code: string | null | undefined): string {
  return code && Object.hasOwn(LABELS, code) ? (LABELS[code] ?? '') : '';
}
