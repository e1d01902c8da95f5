/*
 * Stages keys and meters on entities built in memory. showKeys() and showMeters() create a list,
 * answer its events by changing the entities, and return it, so that a stage can still switch it
 * to read-only. key() and meter() fill in the entities with the values that the stages have in
 * common.
 */
import type { Sample, Stage } from 'orvane/sample';
import List from 'observer/List';
import ObservableList from 'observer/ObservableList';
import Key from 'invOfFix/model/entity/Key';
import MeterLocation from 'invOfFix/model/entity/MeterLocation';
import MeterType from 'invOfFix/model/entity/MeterType';
import MeterTypeNature from 'invOfFix/model/entity/MeterTypeNature';
import MeterDetail from 'invOfFix/widget/detail/MeterDetail';
import KeyDetailItem from 'invOfFix/widget/list/KeyDetailItem';
import VisitMeterDetailList from 'invOfFix/widget/list/VisitMeterDetailList';
import KeySummary from 'invOfFix/widget/summary/KeySummary';
import VisitKey from 'visit/invOfFix/entity/VisitKey';
import VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import VisitKeyList from './VisitKeyList';

export default {
  title: 'Clés et compteurs',
  states: {
    'Clés à la sortie': (stage) => showKeys(stage, false),
    'Clés à l’entrée': (stage) => showKeys(stage, true),
    'Clés en lecture seule': (stage) => showKeys(stage, false).setReadOnly(true),
    'Une clé qui calcule son prix': (stage) => {
      // This item stands alone, fed with plain values instead of a VisitKey, and the variation it
      // reports is only logged.
      const settings = { title: 'Badge', given: 3, returned: 1, returnedKeyEditMode: true, unitPrice: 15 };
      const item = stage.add(KeyDetailItem.create(settings));
      item.on('keyDetailItem-priceChanged', (variation) => stage.log(`Variation : ${variation} €`));
    },
    Compteurs: (stage) => showMeters(stage),
    'Compteurs en lecture seule': (stage) => showMeters(stage).setReadOnly(true),
    'Un compteur qui confirme son index': (stage) => {
      const card = stage.add(
        MeterDetail.create({ title: 'Gaz', reference: 'GAZ-0231', previousIndex: 5120 }),
      );
      // Confirms at once and stores nothing: the listener plays the owner that has accepted the
      // new index.
      card.on('meterDetail-currentIndexChanged', () => {
        card.animate();
        card.saved = true;
      });
    },
  },
} satisfies Sample;

function showKeys(stage: Stage, ingoingMode: boolean): VisitKeyList {
  // The summary and the list below are given this same list, so both show the same two keys.
  const visitKeys = new List([
    key('Porte palière', 18.5, 2).set('comments', 'Une clé est tordue.'),
    key('Télécommande du portail et du parking souterrain', 45, 3),
  ]);
  stage.add(KeySummary.create({ visitKeys, ingoingMode }));
  const list = stage.add(VisitKeyList.create({ visitKeys }));
  // The summary takes the mode as a setting, the list through a method after its creation; both
  // must be told the same.
  if (ingoingMode) list.switchIngoingMode();
  else list.switchStandardMode();
  list.on('onDeleteVisitKey', (visitKey) => visitKey._notifyDelete());
  list.on('onModifyVisitKey', (visitKey) => {
    // The total is worked out before the refreshes, so that whoever redraws on them finds the new
    // price. The list is refreshed too, for those that listen to it and not to the single key.
    visitKey._calculateTotalPrice();
    visitKey.refresh();
    visitKeys.refresh();
  });
  return list;
}

/**
 * Three keys are given each time, so a returned quantity of 2 leaves one missing and 3 leaves
 * none.
 */
function key(label: string, price: number, returnedQuantity: number): VisitKey {
  return new VisitKey().fromArray({
    givenQuantity: 3,
    returnedQuantity,
    key: new Key().fromArray({ label, price }),
  });
}

function showMeters(stage: Stage): VisitMeterDetailList {
  // One meter with a current value and one without, so that both looks appear side by side.
  const visitMeterDetailList = new ObservableList([
    meter('Eau froide', 'O', 412.5),
    meter('Électricité', 'P', null),
  ]);
  const list = stage.add(VisitMeterDetailList.create({ visitMeterDetailList }));
  list.on('delete-visit-meter', (visitMeter) => visitMeter._notifyDelete());
  // A missing or empty index is stored as null, where Number('') would give 0. The text '0' is
  // truthy and does become 0.
  list.on('modify-visit-meter-index', (visitMeter, index) =>
    visitMeter.set('currentValue', index ? Number(index) : null).refresh(),
  );
  return list;
}

/**
 * The former value is 380 for each meter: 412.5 lies 32.5 above it, and null stands for no current
 * value.
 */
function meter(label: string, code: string, currentValue: number | null): VisitMeter {
  return new VisitMeter().fromArray({
    currentValue,
    prevValue: 380,
    number: '21E448210',
    meterType: new MeterType().fromArray({ label, meterTypeNature: new MeterTypeNature().set('code', code) }),
    meterLocation: new MeterLocation().set('label', 'Gaine palière'),
  });
}
