/*
 * Lays out the panels of a dwelling's elements as named states, each a function that creates
 * widgets from made-up values and adds them to the stage it is given. The room state holds two
 * panels that differ in what they are given; the trade and the component have one each. Values go
 * in through create, and what is a method rather than a property is called afterwards.
 */
import { samplePictures } from 'core/widget/samplePictures';
import samplePhoto from 'core/widget/samplePhoto';
import type { Sample } from 'orvane/sample';
import observation from 'visit/comment/sampleObservation';
import Photo from 'visit/invOfFix/entity/Photo';
import BuildingTradeDetail from './BuildingTradeDetail';
import ComponentDetail from './ComponentDetail';
import RoomDetailLite from './RoomDetailLite';

export default {
  title: 'Éléments d’un logement',
  states: {
    'Une pièce': (stage) => {
      stage.node.classList.add('ov-column');
      const room = RoomDetailLite.create({
        title: 'Séjour',
        color: '#a35430',
        floorArea: 21.4,
        livingArea: 20.8,
        height: 2.5,
        commissioningDate: '2012-09-01',
        visitComments: [
          observation('O', 'Légère auréole sous la fenêtre.'),
          observation('N', 'Auréole étendue sous la fenêtre.', true),
        ],
      });
      // Without this call the height of 2.5 given above would stay hidden.
      room.displayHeight(true);
      room.setToggleMode(true, true);
      stage.add(room).on('changePhoto', () => stage.log('changePhoto'));
      // A pale colour where the first room has a dark one, a missing date and no height: cases
      // that the first room leaves out. Its photo is given directly, as it has no observation to
      // take one from.
      const cellar = { title: 'Cave', color: '#f3d98b', floorArea: 6, commissioningDate: null };
      stage.add(
        RoomDetailLite.create({ ...cellar, photo: new Photo().fromArray({ id: 1, ...samplePhoto }) }),
      );
    },
    'Un corps d’état': (stage) => {
      // An index may give undefined, hence the optional calls below. The image is then a pair of
      // undefined values, for which the panel shows its drawing for a missing picture.
      const picture = samplePictures[3];
      const trade = BuildingTradeDetail.create({
        title: 'Plomberie',
        color: '#2b6f9e',
        image: [picture?.get('donnees'), picture?.get('type')],
        visitComments: [observation('N', 'Traces de calcaire sur tous les robinets.')],
      });
      stage.add(trade).setToggleMode(true, true);
    },
    'Un composant': (stage) => {
      // The number and the unit meet in the addon as "2 U". The null date shows a component that
      // is still in service.
      const component = ComponentDetail.create({
        label: 'Robinet mélangeur',
        componentNb: 2,
        quantityUnit: 'U',
        color: '#2b6f9e',
        photo: samplePictures[3] ?? null,
        localization: 'Évier',
        commissioningDate: '2018-05-14',
        decommissioningDate: null,
        visitComments: [observation('O', 'Fuite au joint du bec.'), observation('N', 'Joint remplacé.')],
      });
      stage.add(component).setToggleMode(true, true);
    },
  },
} satisfies Sample;
