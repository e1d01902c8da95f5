import { required } from 'orvane/db/MissingRowError';
import type { Services } from 'orvane/manager/ServiceManager';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Room from 'estate/model/entity/Room';
import INFO from 'visit/base/const/INFO';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type References from './References';

type Stores = Pick<Services, 'room-store' | 'buildingTrade-store' | 'component-store'>;

/** What the catalogue can still add to a home or a room, each with its pictogram. The objects are the caller's own. */
export default class Offers {
  readonly #stores: Stores;
  readonly #references: References;

  constructor(stores: Stores, references: References) {
    this.#stores = stores;
    this.#references = references;
  }

  async listRooms(home: VisitEstate, keywords: string): Promise<Room[]> {
    const rooms = await this.#stores['room-store'].listAvailableRooms(
      required(home.get('id'), 'Logement'),
      keywords,
    );
    await this.#references.illustrate(rooms, INFO.PICTOGRAM);
    return rooms;
  }

  async listTrades(room: VisitRoom, keywords: string): Promise<BuildingTrade[]> {
    const trades = await this.#stores['buildingTrade-store'].listAvailableMainBuildingTrade(
      required(room.get('id'), 'Pièce'),
      keywords,
    );
    await this.#references.illustrate(trades, INFO.PICTOGRAM);
    return trades;
  }

  /** A component has no pictogram of its own: it takes that of its main trade. */
  async listComponents(room: VisitRoom, idCompany: number, keywords: string): Promise<BuildingTrade[]> {
    const [id, filters] = [required(room.get('id'), 'Pièce'), { keywords }];
    const trades = await this.#stores['buildingTrade-store'].listBuildingTradeWithComponents(id, filters);
    await this.#references.illustrate(trades, INFO.PICTOGRAM);
    for (const trade of trades) {
      const components = await this.#stores['component-store'].listAvailableComponentByBuildingTrade(
        id,
        required(trade.get('id'), 'Corps d’état'),
        idCompany,
        filters,
      );
      await this.#references.linkComponents(components);
      for (const component of components) component.attach('pictogram', trade.get('pictogram'));
      trade.set('components', components);
    }
    return trades;
  }
}
