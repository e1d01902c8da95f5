/*
 * Names a part of an estate, briefly or at length, by a prefix for its kind and then its code,
 * name or address. Rooms and components that are placed in an estate are unwrapped first, and the
 * function calls itself on what they hold. Each kind then picks its own text, and one inner
 * function joins it to the prefix.
 */
import { markup, type Content, type Markup } from 'platform/toolkit/markup';
import formatAddress from 'core/tool/formatAddress';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import ROOM_TYPE from 'estate/const/ROOM_TYPE';
import Component from 'estate/model/entity/Component';
import Estate from 'estate/model/entity/Estate';
import EstateRoom from 'estate/model/entity/EstateRoom';
import EstateRoomComponent from 'estate/model/entity/EstateRoomComponent';
import Room from 'estate/model/entity/Room';
import { floorOf } from './floor';

/**
 * The single letters are matched against a node's type; PC, PL and CMP are chosen below for rooms
 * and components.
 */
const PREFIXES: Readonly<Record<string, readonly [short: string, long: string]>> = {
  S: ['Soc.', 'Société'],
  U: ['U.G.', 'Unité de gestion'],
  P: ['Prg.', 'Programme'],
  T: ['Tr.', 'Tranche'],
  B: ['Ens.', 'Ensemble'],
  A: ['Adr.', 'Adresse'],
  E: ['Etg.', 'Etage'],
  L: ['Lot.', 'Lot'],
  PC: ['P.C.', 'Partie commune'],
  PL: ['Pie.', 'Pièce'],
  CMP: ['Cmp.', 'Composant'],
};

/** "Prg. 012", or at length "Programme: [012] Les Tilleuls". Empty for what is no part of an estate. */
export default function extractEstateElementLabel(element: unknown, long: unknown = false): Markup {
  // A kind without an entry gives empty markup. The name goes in as a value of the template, which
  // escapes plain text: "<" comes out as "&lt;".
  const label = (kind: string | null, name: Content) => {
    const [short, atLength] = PREFIXES[kind ?? ''] ?? [];
    if (!short) return markup``;
    return long ? markup`${atLength}: ${name}` : markup`${short} ${name}`;
  };
  const coded = (code: string | null, name: string | null) => (long ? `[${code ?? ''}] ${name ?? ''}` : code);

  if (element instanceof EstateRoomComponent)
    return extractEstateElementLabel(element.get('component'), long);
  // Without a room, the inner call matches no class and ends in empty markup.
  if (element instanceof EstateRoom) return extractEstateElementLabel(element.get('room'), long);
  if (element instanceof Component) return label('CMP', coded(element.get('code'), element.get('label')));
  // A room of another type than HOUSE is labelled as a common part.
  if (element instanceof Room) {
    return label(
      element.get('type') === ROOM_TYPE.HOUSE ? 'PL' : 'PC',
      coded(element.get('code'), element.get('label')),
    );
  }
  if (!(element instanceof Estate)) return markup``;
  const [level, code] = [element.get('type'), element.get('code')];
  if (level === ESTATE_TYPE.ADDRESS) return label(level, long ? formatAddress(element.get('address')) : code);
  // Both lengths show the same floor: code 01 reads as 1 with a raised "e".
  if (level === ESTATE_TYPE.FLOOR) return label(level, floorOf(code));
  // A module keeps its bare code even at length, as in "Lot: 0231".
  return label(level, level === ESTATE_TYPE.MODULE ? code : coded(code, element.get('libelle')));
}
