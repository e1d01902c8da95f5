/*
 * Stages the works list under its header and logs requests to change or delete instead of carrying
 * them out. `show` builds the filled state and hands back the list and its works, on which the
 * read-only state builds.
 */
import type { Sample, Stage } from 'orvane/sample';
import { sampleWorks } from '../sampleWorks';
import VisitWorkHeader from './VisitWorkHeader';
import VisitWorkList from './VisitWorkList';

function show(stage: Stage) {
  const { lines, visitRoom, works, work } = sampleWorks();
  const header = stage.add(VisitWorkHeader.create());
  const list = stage.add(VisitWorkList.create({ priceScheduleIF: lines.reports.get('priceSchedule') }));
  const common = { quantity: 31, comments: 'Traces de nicotine sur tous les murs.' };
  works.push(
    work('T', { ...common, id: 1, priceScheduleLine: lines.reports, tenantPart: 60 }),
    work('W', { ...common, id: 2, priceScheduleLine: lines.roux, withdrawalOrder: 1 }),
  );
  header.domNode.style.marginBottom = '0.75rem';
  // Header and list don't know each other: whoever places them must pass the chosen type on.
  header.on('tenant-sort', () => (list.typeDisplay = 'T'));
  header.on('work-sort', () => (list.typeDisplay = 'W'));
  list.on('onModifyVisitWork', ({ length }) => stage.log(`Modifier ${length} travaux`));
  list.on('onDeleteVisitWork', (_, code) => stage.log(`Supprimer ${code}`));
  list.addVisitChildElement(visitRoom);
  return { list, works };
}

export default {
  title: 'Liste des travaux',
  states: {
    'Réparation et commande': show,
    'Tarifs à revoir, en lecture seule': (stage) => {
      const { list, works } = show(stage);
      // Each work is marked as wrong, which redraws the lines that `show` has already added.
      list.setWrongVisitWorks([...works]);
      list.setReadOnly(true);
    },
    // Without any element, the list shows only its empty text.
    Vide: (stage) => stage.add(VisitWorkList.create()),
  },
} satisfies Sample;
