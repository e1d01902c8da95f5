import SharedLoad from 'orvane/base/SharedLoad';
import { required } from 'orvane/db/MissingRowError';
import type CommentModel from 'invOfFix/model/entity/CommentModel';
import type CommentModelStore from 'invOfFix/model/store/CommentModelStore';
import type { VisitElement } from 'visit/estate/elements';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitRoomStore from 'visit/estate/store/VisitRoomStore';

type Scope = Partial<Record<'idRoom' | 'idBuildingTrade' | 'idComponent', number | null>>;

/** Gives the ready-made observations that suit an element, in the order of their texts. */
export default class CommentModelService {
  readonly #models: SharedLoad<Map<string, CommentModel[]>>;
  readonly #rooms: VisitRoomStore;

  constructor(models: CommentModelStore, rooms: VisitRoomStore) {
    this.#models = new SharedLoad(async () => byScope(await models.orderedList()));
    this.#rooms = rooms;
  }

  async getCommentModelList(element: VisitElement): Promise<CommentModel[]> {
    const [models, scopes] = await Promise.all([this.#models.get(), this.#scopesOf(element)]);
    return scopes.flatMap((scope) => models.get(keyOf(scope)) ?? []);
  }

  clearCache(): void {
    this.#models.clear();
  }

  /** A trade gets the models of its main trade: those for its kind of room first, then those for any room. */
  async #scopesOf(element: VisitElement): Promise<Scope[]> {
    if (element instanceof VisitEstate) return [{}];
    if (element instanceof VisitRoom) return named({ idRoom: element.get('idRoom') });
    if (element instanceof VisitRoomComponent) return named({ idComponent: element.get('idComponent') });
    const room = element.get('visitRoom') ?? (await this.#rooms.get({ id: element.get('idVisitRoom') }));
    const idBuildingTrade =
      element.get('buildingTrade.idBuildingTradeParent') || element.get('idBuildingTrade');
    return named({ idRoom: required(room, 'Pièce').get('idRoom'), idBuildingTrade }, { idBuildingTrade });
  }
}

/** A scope that lacks one of its ids would stand for a wider one. */
function named(...scopes: Scope[]): Scope[] {
  return scopes.filter((scope) => Object.values(scope).every(Boolean));
}

/** A model for a component is for that component anywhere. */
function keyOf({ idRoom, idBuildingTrade, idComponent }: Scope): string {
  return idComponent ? String(idComponent) : `${idRoom || ''}/${idBuildingTrade || ''}`;
}

function byScope(models: readonly CommentModel[]): Map<string, CommentModel[]> {
  const scopes = new Map<string, CommentModel[]>();
  for (const model of models) {
    const key = keyOf(model.toArray());
    scopes.set(key, [...(scopes.get(key) ?? []), model]);
  }
  return scopes;
}
