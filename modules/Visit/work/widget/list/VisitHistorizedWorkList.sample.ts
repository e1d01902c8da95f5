/*
 * Stages the list of past works in two states, filled and empty. Of the two works, one has an end
 * date and no room, the other a room and no end date, so each gap can be seen.
 */
import type { Sample, Stage } from 'orvane/sample';
import Room from 'estate/model/entity/Room';
import VisitHistorizedWork from 'visit/work/entity/VisitHistorizedWork';
import Article from 'work/model/entity/Article';
import VisitHistorizedWorkList from './VisitHistorizedWorkList';

/**
 * The year is cut from the date, which must therefore begin with it: '2023-10-09' gives '2023'.
 */
const work = (number: string, label: string, issueDate: string) =>
  new VisitHistorizedWork().fromArray({
    year: issueDate.slice(0, 4),
    number,
    issueDate,
    startDate: issueDate,
    article: new Article().set('label', label),
  });

function show(stage: Stage): void {
  const visitHistorizedWorks = [
    work('412', 'Remplacement de la chaudière murale', '2023-10-09').set('endDate', '2023-10-11'),
    work('87', 'Remplacement du mitigeur', '2022-03-07').set('room', new Room().set('label', 'Cuisine')),
  ];
  stage.add(VisitHistorizedWorkList.create({ visitHistorizedWorks }));
}

export default {
  title: 'Historique des travaux',
  states: {
    'Deux travaux': show,
    Aucun: (stage) => stage.add(VisitHistorizedWorkList.create({ visitHistorizedWorks: [] })),
  },
} satisfies Sample;
