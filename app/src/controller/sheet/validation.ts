import { elementOf, elementsFrom, kindOf, pathTo, type Inspected } from 'visit/estate/elements';
import type Visit from 'visit/base/entity/Visit';
import VisitType from 'invOfFix/const/VisitType';
import type VisitWork from 'visit/work/entity/VisitWork';
import type { Company } from './company';

type Demands = Company['demands'];

const SECTIONS = [
  ['keysFinished', 'Remise des clés'],
  ['metersFinished', 'Relevé des compteurs'],
  ['worksFinished', 'Réparations locatives & travaux'],
] as const;

/** Only who moves out has a new address. */
export function needsAddress(visit: Visit, demands: Demands): boolean {
  return demands.address && visit.get('visitIF.type') === VisitType.OUTGOING;
}

/** Whether the visit, or its statement, waits for the works to be validated. */
export function needsWorks(visit: Visit, { demands, drawsUpStatement }: Company): boolean {
  return demands.everything || (drawsUpStatement && visit.get('visitIF.type') === VisitType.OUTGOING);
}

/**
 * All that keeps a visit from being finished, in the inspector's words: nothing means that it may be. Its content is
 * loaded. No e-mail address needs no validating.
 */
export function findLacks(visit: Visit, demands: Demands, wrongWorks: readonly VisitWork[]): string[] {
  const record = visit.get('visitIF');
  const lacks = [
    ...(demands.everything ? [...findOpenRooms(visit), ...findOpenSections(visit)] : []),
    needsAddress(visit, demands) &&
      !record?.get('newTenantAddressFinished') &&
      'Nouvelle adresse du locataire : à vérifier',
    demands.email &&
      record?.get('newTenantEmail') &&
      !record.get('emailValidated') &&
      'E-mail du locataire : à vérifier',
    ...wrongWorks.map((work) => `${nameOf(work)} : tarif obsolète`),
  ];
  return lacks.filter((lack) => typeof lack === 'string');
}

/** A technical visit has no record, and none of the sections. */
function findOpenSections(visit: Visit): string[] {
  const record = visit.get('visitIF');
  return SECTIONS.filter(([step]) => record && !record.get(step)).map(
    ([, section]) => `${section} : à valider`,
  );
}

/** As the room screen shows them: a sub-trade that is folded under its main trade has no tick to be given. */
function findOpenRooms(visit: Visit): string[] {
  return [...(visit.get('visitEstate.visitRooms') ?? [])].flatMap((room) => {
    const count = elementsFrom(room).filter((element) => element !== room && !isFinished(element)).length;
    if (count === 0 && isFinished(room)) return [];
    const elements = count > 0 && `${count} élément${count > 1 ? 's' : ''} à valider`;
    return `${kindOf(room).label} : ${elements || 'pièce à valider'}`;
  });
}

function isFinished(element: Inspected): boolean {
  return Boolean(element.get('finished'));
}

/** "Cuisine, Plomberie, Changer le robinet". */
function nameOf(work: VisitWork): string {
  const element = elementOf(work);
  const place = element ? pathTo(element).map((each) => kindOf(each).label) : [];
  return [...place, work.get('priceScheduleLine.article.label')].filter(Boolean).join(', ') || 'Réparation';
}
