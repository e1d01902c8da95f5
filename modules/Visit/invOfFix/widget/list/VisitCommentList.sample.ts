/*
 * Shows the observation list on a small invented home, built in memory without a store. One room
 * has only an observation of its own, while the other leads through a building trade to a
 * component with two, so that every level of block is drawn. Clicks on either side of a pair are
 * written to the sample's log.
 */
import type { Sample } from 'orvane/sample';
import List from 'observer/List';
import BuildingTrade from 'estate/model/entity/BuildingTrade';
import Component from 'estate/model/entity/Component';
import Room from 'estate/model/entity/Room';
import observation from 'visit/comment/sampleObservation';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import VisitCommentList from './VisitCommentList';

function home(): VisitEstate {
  const tap = new VisitRoomComponent().fromArray({
    id: 1,
    component: new Component().fromArray({ label: 'Mitigeur', code: 'MIT' }),
    visitComments: new List([observation('O', 'Léger jeu'), observation('N', 'Fuit à la base', true)]),
  });
  // It carries no observation itself, so its block depends on those of the component below.
  const plumbing = new VisitRoomBuildingTrade().fromArray({
    id: 1,
    buildingTrade: new BuildingTrade().fromArray({ label: 'Plomberie' }),
    visitRoomComponents: new List([tap]),
  });
  // Ids repeat across levels, as with tap and plumbing, because the list's keys combine the
  // level's link with the id.
  const room = (id: number, label: string, text: string) =>
    new VisitRoom().fromArray({
      id,
      room: new Room().fromArray({ label }),
      visitComments: new List([observation('O', text)]),
    });
  const kitchen = room(2, 'Cuisine', 'Repeinte à l’entrée').set(
    'visitRoomBuildingTrades',
    new List([plumbing]),
  );
  return new VisitEstate().set('visitRooms', new List([room(1, 'Entrée', 'Sol rayé'), kitchen]));
}

export default {
  title: 'Observations d’une visite',
  states: {
    'Deux pièces': (stage) => {
      // Rooms start folded and the wrap setter reaches only blocks that exist, so it has to take
      // effect after visitEstate.
      const list = stage.add(VisitCommentList.create({ visitEstate: home(), wrap: false }));
      list.on('onOldVisitCommentClick', () => stage.log('onOldVisitCommentClick'));
      list.on('onNewVisitCommentClick', () => stage.log('onNewVisitCommentClick'));
    },
  },
} satisfies Sample;
