/*
 * Fills a list with three rows for display: a repair with its order, an order alone and a repair
 * alone. Sorting and the buttons write to the stage's log. The second state builds the same list,
 * then takes away the sort and the locations, which shows that both can be switched off after the
 * rows are in.
 */
import type { Sample, Stage } from 'orvane/sample';
import { sampleWorks } from 'visit/work/widget/sampleWorks';
import WorkDetailList from './WorkDetailList';

function show(stage: Stage): WorkDetailList {
  const { lines, work } = sampleWorks();
  const list = stage.add(WorkDetailList.create());
  const [walls, ceiling] = [31, 12.5].map((quantity) => ({ quantity, comments: 'Traces de nicotine.' }));
  // The order in the second row has a line of this same schedule, so it is shown as "DEMANDE
  // TRAVAUX", while the first row names its own.
  const priceScheduleIF = lines.reports.get('priceSchedule');
  const repair = work('T', { ...walls, priceScheduleLine: lines.reports, tenantPart: 60 });
  const order = work('W', { ...walls, priceScheduleLine: lines.roux, withdrawalOrder: 1 });
  const rows = [
    { tenantVisitWork: repair, workVisitWork: order, works: 'OUI', photo: 2 },
    {
      workVisitWork: work('W', { ...ceiling, comments: null, priceScheduleLine: lines.reports }),
      works: 'OUI',
    },
    {
      tenantVisitWork: work('T', { ...ceiling, priceScheduleLine: lines.reports, tenantPart: 100 }),
      works: 'NON',
    },
  ];
  const locations = [
    { room: 'Cuisine', buildingTrade: 'Revêtements muraux' },
    { room: 'Cuisine', buildingTrade: 'Plafonds', component: 'Plafond tendu' },
    { room: 'Chambre côté cour' },
  ];
  // The schedule stands before the spread row, because an order is drawn as soon as it is set.
  rows.forEach((row, rank) => list.addWorks({ priceScheduleIF, location: locations[rank] ?? null, ...row }));
  list.on('workDetailList-sort', (sort) => stage.log(sort));
  list.on('workDetailList-modify', ({ visitWorks }) => stage.log(`Modifier ${visitWorks.length} travaux`));
  list.on('workDetailList-delete', ({ visitWorks }) => stage.log(`Supprimer ${visitWorks.length} travaux`));
  return list;
}

export default {
  title: 'Travaux d’une visite, ligne à ligne',
  states: {
    'Avec leur emplacement': show,
    'Sans tri ni emplacement': (stage) => show(stage).apply({ sortEnabled: false, displayLocation: false }),
  },
} satisfies Sample;
