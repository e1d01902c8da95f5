import ActionButton from 'invOfFix/widget/button/ActionButton';
import type Visit from 'visit/base/entity/Visit';
import VisitType from 'invOfFix/const/VisitType';
import type MeetingDetailView from '../MeetingDetailView';

const { TYPE, ICON } = ActionButton;

/** The screen of a section bears the icon of its tile. */
const TILES = {
  observations: { type: TYPE.INVFIX, label: 'états des lieux' },
  keys: { type: TYPE.KEY, label: 'remise des clés' },
  meters: { type: TYPE.METER, label: 'relevé des compteurs' },
  works: { type: TYPE.WORK, label: 'réparations locatives & travaux' },
  comments: { type: TYPE.ACCOUNT, label: 'observations' },
  historizedWorks: { type: TYPE.WORK, icon: ICON.HISTORY, label: 'Historique des travaux' },
  print: { type: TYPE.EDITION, label: 'éditions' },
  finalStatement: {
    type: TYPE.EDITION,
    icon: ICON.CALCULATOR,
    label: 'Décompte de sortie',
    visible: false,
  },
} as const;

type TileName = keyof typeof TILES;

export type TileEvent = `visit-${TileName}`;

/** The ways from the sheet to the sections of the visit, each with how far its section has come. */
export default class Tiles {
  readonly #view: MeetingDetailView;
  readonly #tiles = {} as Record<TileName, ActionButton>;
  #lacksSchedule = false;

  constructor(view: MeetingDetailView) {
    this.#view = view;
    for (const name of Object.keys(TILES) as TileName[]) {
      this.#tiles[name] = view.place(ActionButton.create(TILES[name]), view.i_actionButtonList);
      view.connect(this.#tiles[name], 'click', () => view.emit(`visit-${name}`));
    }
  }

  show(visit: Visit, offersStatement: boolean): void {
    const { observations, finalStatement } = this.#tiles;
    const record = visit.get('visitIF');
    const rooms = [...(visit.get('visitEstate.visitRooms') ?? [])];
    const finished = rooms.filter((room) => room.get('finished')).length;
    void this.#view.helper(
      'validatedRoomCount',
      (count) => (observations.detail = count(finished, rooms.length)),
    );
    observations.checked = finished > 0 && finished === rooms.length;
    for (const section of ['keys', 'meters', 'works'] as const) {
      this.#tiles[section].checked = record?.get(`${section}Finished`);
    }
    finalStatement.visible = offersStatement && record?.get('type') === VisitType.OUTGOING;
  }

  /** Works that can't be priced are closed, unless there is something to be done about them. */
  warnOfSchedule(reference: string | null, isOpen: boolean): void {
    const { works } = this.#tiles;
    works.setWarning(reference ? `Bordereau ${reference} absent` : 'Bordereau forfaitaire non défini');
    works.enabled = isOpen;
    this.#lacksSchedule = true;
  }

  /** A schedule that is lacking is the reason for them, and goes on being named. */
  countObsoletePrices(count: number): void {
    if (count === 0) return;
    const { works } = this.#tiles;
    works.enabled = true;
    if (!this.#lacksSchedule)
      works.setWarning(`${count} ${count > 1 ? 'tarifs obsolètes' : 'tarif obsolète'}`);
  }
}
