import type { Sample } from 'orvane/sample';
import { nodesFrom } from 'visit/estate/census/walk';
import { sampleCensus } from '../sampleCensus';
import VisitCommonAreaList from './VisitCommonAreaList';

const commonAreas = () =>
  nodesFrom(sampleCensus())
    .filter((node) => node.get('estate.type') !== 'L')
    .flatMap((node) => [...(node.get('visitRooms') ?? [])]);

export default {
  title: 'Recensement : listes',
  states: {
    'Parties communes': (stage) => {
      const list = stage.add(VisitCommonAreaList.create());
      list.setVisitCommonArea(commonAreas());
      list.on('visit-common-area-start', (area) => stage.log(`Commencer : ${area.get('room.label')}`));
    },
  },
} satisfies Sample;
