/*
 * Reads the office's reference tables and links their rows to each other, so that a visit's
 * records can be completed by plain lookups. A reader first loads the tables that it refers to,
 * then attaches their rows: rooms wait for room models, those for components, and components for
 * trades and units. This chain must stay free of circles, or two tables would wait for each other.
 * Tenants and caretakers are read by id and not as a whole table.
 */
import type AbstractEntity from 'orvane/db/AbstractEntity';
import { among } from 'orvane/db/condition';
import Index, { type Id } from 'orvane/db/Index';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Component from 'estate/model/entity/Component';
import type Estate from 'estate/model/entity/Estate';
import type Room from 'estate/model/entity/Room';
import type RoomModel from 'estate/model/entity/RoomModel';
import { withdrawnComponent, withdrawnRoom, withdrawnTrade } from 'estate/model/withdrawn';
import { withdrawnKey } from 'invOfFix/model/withdrawn';
import type Identity from 'core/entity/Identity';
import KnownRows from './KnownRows';
import type { Needs } from './needs';
import { byLabel, roomOrder } from './orders';
import WholeTable from './WholeTable';

/**
 * What trades and rooms have in common, so that one method can give both their pictograms.
 */
type Pictured = AbstractEntity<Pick<Room['schema'], 'idPictogram' | 'pictogram'>>;

/** What the office sends and visits refer to. Each table is read when it is first needed. */
export default class Catalogue {
  /**
   * The services are read inside the function, when a table loads: while the fields are being set
   * up, the constructor has not yet stored them.
   */
  readonly generalStates = new WholeTable(() => this.#services['generalState-store'].orderedList());
  readonly localizations = new WholeTable(() => this.#services['localization-store'].listAll());
  readonly units = new WholeTable(() => this.#services['measurementUnit-store'].listAll());
  readonly vatRates = new WholeTable(() => this.#services['vat-store'].listAll());
  readonly leavingReasons = new WholeTable(() => this.#services['leavingReason-store'].listAll());
  readonly houseTypes = new WholeTable(() => this.#services['houseType-store'].listAll());
  readonly keys = new WholeTable(async () => (await this.#services['key-store'].listAll()).sort(byLabel));
  readonly trades = new WholeTable(() => this.#readTrades());
  readonly components = new WholeTable(() => this.#readComponents());
  readonly rooms = new WholeTable(() => this.#readRooms());
  /** Visits also name what has been withdrawn since. */
  readonly roomsOfVisits = { get: (id: Id) => this.rooms.get(id) ?? withdrawnRoom(id) };
  /**
   * The lookup doesn't start a reading, so the table must have been loaded before; loading
   * `components` loads the trades as well.
   */
  readonly tradesOfVisits = { get: (id: Id) => this.trades.get(id) ?? withdrawnTrade(id) };
  readonly componentsOfVisits = { get: (id: Id) => this.components.get(id) ?? withdrawnComponent(id) };
  readonly keysOfVisits = { get: (id: Id) => this.keys.get(id) ?? withdrawnKey(id) };
  readonly roomModels = new WholeTable(() => this.#readRoomModels());
  /** Tenants and caretakers. */
  readonly identities = new KnownRows<Identity>(
    (ids) => this.#services['identity-store'].list({ id: among(ids) }),
    async (people) => {
      await this.#civilities.load();
      for (const person of people) person.attach('civility', this.#civilities.get(person.get('idCivilite')));
    },
  );
  readonly #civilities = new WholeTable(() => this.#services['core/civility-store'].listAll());
  readonly #services: Needs;

  constructor(services: Needs) {
    this.#services = services;
  }

  /** Those that a company's condition reports use today. */
  async componentsOf(company: Estate | null | undefined): Promise<Component[]> {
    // Ids are compared as numbers, so "2" equals 2. Without a company this is NaN, which equals
    // nothing, and the list is empty.
    const idCompany = Number(company?.get('id'));
    return (await this.components.load()).filter(
      (component) =>
        Number(component.get('idSociete')) === idCompany &&
        Number(component.get('active')) === 1 &&
        Number(component.get('ifType')) === 1,
    );
  }

  async #readTrades(): Promise<BuildingTrade[]> {
    const trades = await this.#withPictograms(this.#services['buildingTrade-store'].listAll());
    // Parents are looked up among the same rows, so the whole table must be there first.
    const parents = new Index(trades);
    for (const trade of trades)
      trade.attach('buildingTradeParent', parents.get(trade.get('idBuildingTradeParent')));
    return trades.sort(byLabel);
  }

  async #readComponents(): Promise<Component[]> {
    // Only the components are taken from the result. Units and trades are awaited so that the
    // lookups below find them.
    const [components] = await Promise.all([
      this.#services['component-store'].listAll(),
      this.units.load(),
      this.trades.load(),
    ]);
    for (const component of components) {
      const trade = this.trades.get(component.get('idBuildingTrade'));
      // The pictogram is that of the main trade, so a component on a sub-trade of plumbing shows
      // the one of plumbing.
      component.attach('buildingTrade', trade).attach('pictogram', trade?.main.get('pictogram'));
      component.attach('measurementUnit', this.units.get(component.get('idMeasurementUnit')));
    }
    return components.sort(byLabel);
  }

  async #readRooms(): Promise<Room[]> {
    const [rooms, models] = await Promise.all([
      this.#withPictograms(this.#services['room-store'].listAll()),
      this.roomModels.load(),
    ]);
    // A room that has no model gets an empty list. The models in the lists are the objects of
    // `roomModels`, not copies.
    const modelsByRoom = new Index(models, 'idRoom');
    for (const room of rooms) room.set('roomModels', [...modelsByRoom.all(room.get('id'))]);
    return rooms.sort(roomOrder);
  }

  async #readRoomModels(): Promise<RoomModel[]> {
    const [models, lines] = await Promise.all([
      this.#services['roomModel-store'].listAll(),
      this.#services['roomModelComponent-store'].listAll(),
      this.components.load(),
      this.localizations.load(),
    ]);
    for (const line of lines) {
      line.attach('component', this.components.get(line.get('idComponent')));
      line.attach('localization', this.localizations.get(line.get('idLocalization')));
    }
    const linesByModel = new Index(lines, 'idRoomModel');
    return models.map((model) => model.set('roomModelComponents', [...linesByModel.all(model.get('id'))]));
  }

  async #withPictograms<E extends Pictured>(reading: Promise<E[]>): Promise<E[]> {
    const rows = await reading;
    const refid = among(rows.map((row: Pictured) => row.get('idPictogram')));
    // The file table also holds the photos of visits, so an id counts only together with its table
    // name: a trade with `idPictogram` 7 gets the file of `QN_PICTOGRAMS` whose `refid` is 7.
    const files = new Index(
      await this.#services['fichier-store'].list({ reftable: 'QN_PICTOGRAMS', refid }),
      'refid',
    );
    for (const row of rows as Pictured[]) row.attach('pictogram', files.get(row.get('idPictogram')));
    return rows;
  }
}
