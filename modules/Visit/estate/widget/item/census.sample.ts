/*
 * Sets the census widgets on a stage in typical states, fed by sample censuses. Each state is a
 * function that builds its data, adds widgets and writes what they announce to the log of the
 * stage. It also does the work that a screen would do around them, such as refreshing a visit
 * after a change of status or moving the map to the card that was clicked.
 */
import type { Sample } from 'orvane/sample';
import SampleMapService from 'core/widget/map/sampleMaps';
import Estate from 'estate/model/entity/Estate';
import List from 'observer/List';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import { nodesOf, sampleCensus } from '../sampleCensus';
import CalendarVisitItem from './CalendarVisitItem';
import GoogleMaps from './GoogleMaps';
import InventoryVisit from './InventoryVisit';
import InventoryVisitEstateAddressMap from './InventoryVisitEstateAddressMap';
import VisitAddressPanel from './VisitAddressPanel';

/**
 * Answers any address with the same coordinates, so the map needs no real search service.
 */
const MAP = new SampleMapService(() => Promise.resolve({ latitude: 47.1153, longitude: -2.1031 }));

export default {
  title: 'Recensement : programmes et adresses',
  states: {
    'En cours': (stage) => {
      const visit = sampleCensus();
      const card = stage.add(InventoryVisit.create());
      card.setVisit(visit);
      // Stands in for saving: the refresh makes the card draw the marks for the status that was
      // just set.
      card.on('visit-status-changed', () => visit.refresh());
      // These two events carry a number of houses and the three below don't, hence the two loops.
      // The const assertion keeps the literal names, from which the arguments get their types.
      for (const event of ['visit-program-start', 'visit-address-start'] as const)
        card.on(event, (place, nbHouses) =>
          stage.log(`${place.get('estate.libelle')} : ${nbHouses} logements`),
        );
      for (const event of ['geolocation', 'mapView', 'photo-change'] as const)
        card.on(event, (place) => stage.log(`${event} : ${place.get('estate.libelle')}`));
    },
    'Parties communes seules, validé': (stage) => {
      stage.add(InventoryVisit.create()).setVisit(sampleCensus('V', 'PC'));
    },
    'Adresses et carte': async (stage) => {
      stage.node.classList.add('ov-column');
      const visit = sampleCensus();
      // The service is given on creation, so setInitializeMap doesn't ask the service manager for
      // one.
      const map = GoogleMaps.create({ service: MAP });
      const cards = nodesOf(visit, 'A').map((address) => {
        const card = stage.add(InventoryVisitEstateAddressMap.create());
        card.setAddressItem(address);
        card.domNode.addEventListener('click', () => {
          // The list is complete by the time of a click, so going through it leaves just the
          // clicked card selected.
          for (const each of cards) each.setSelected(each === card);
          void map.setMarker(address);
        });
        return card;
      });
      // The map gets its place and height before it is drawn, as it needs an area to fill.
      stage.add(map).domNode.style.height = '18rem';
      // Until this is done, setMarker returns without doing anything.
      await map.setInitializeMap();
    },
    Calendrier: (stage) => {
      stage.node.classList.add('ov-column');
      const visit = sampleCensus();
      for (const day of ['2026-03-12', '2026-03-13']) {
        const item = stage.add(CalendarVisitItem.create());
        item.setDate(day);
        item.setSelected(day === '2026-03-12');
        // The second day keeps its date alone, which shows an item without counts.
        if (day !== '2026-03-12') continue;
        item.setNbLocations(2);
        item.setNbCommonArea([visit]);
        item.setNbHouses(6);
      }
    },
    Immeuble: (stage) => {
      const panel = stage.add(VisitAddressPanel.create());
      // Listening starts before the addresses are set, because setAddressItem already selects a
      // floor and announces it.
      panel.on('floor-selected', (floor) => stage.log(`Étage ${floor.get('estate.libelle')}`));
      panel.setAddressItem(nodesOf(sampleCensus(), 'A'));
    },
    'Tour de onze étages': (stage) => {
      const addresses = nodesOf(sampleCensus(), 'A');
      // Floors 0 to 11. The remainder leaves out none, one, two or three houses in turn, so that
      // the rows differ. Each floor takes its houses from a census of its own and shares none with
      // another.
      const floors = Array.from({ length: 12 }, (_, number) =>
        new VisitEstate().fromArray({
          estate: new Estate().fromArray({ type: 'E', libelle: String(number) }),
          visitEstates: new List(nodesOf(sampleCensus(), 'L').slice(number % 4)),
        }),
      );
      addresses[0]?.set('visitEstates', new List(floors));
      const panel = stage.add(VisitAddressPanel.create());
      panel.on('floor-selected', (floor) =>
        stage.log(`${floor.get('estate.libelle')}, ${panel.getVisitEstateFloorY()}`),
      );
      // With twelve rows the column is to stand at -26 - (12 - 7) * 52 = -286, which brings the
      // lowest floor into sight.
      panel.setAddressItem(addresses);
    },
    'Immeuble, plus petit': (stage) => {
      const panel = stage.add(VisitAddressPanel.create());
      // The narrow layout starts from -20 instead of -26.
      panel.setCondensedDesign(true).setAddressItem(nodesOf(sampleCensus('V'), 'A'), { responsive: true });
    },
  },
} satisfies Sample;
