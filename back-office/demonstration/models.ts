/*
 * Writes the ready-made rooms of one company, then its ready-made homes, each with the components
 * that belong in them. Control goes from owner to part: a model is registered first, and the id it
 * gets is handed to addLines, which hangs the components on it. The rooms of a home are built
 * afresh from the usual contents and do not point to the room models.
 */
import type { CompanyCode } from './companies.ts';
import { amount, contents, fitted, layouts } from './fittings.ts';
import { named } from './lookup.ts';
import type Office from './Office.ts';

/**
 * A list of components replaces the usual contents of the room and adds nothing to them; without
 * one, the usual contents serve.
 */
type RoomModel = [room: string, code: string, label: string, components?: string];

const roomModels: Record<CompanyCode, RoomModel[]> = {
  RH: [
    ['ENT', 'ENT-STD', 'Entrée standard'],
    ['SEJ', 'SEJ-STD', 'Séjour standard'],
    ['PDV', 'PDV-STD', 'Pièce de vie de studio'],
    ['CUI', 'CUI-STD', 'Cuisine standard'],
    ['CUI', 'CUI-EQU', 'Cuisine équipée', 'CAR PEM FAI PEP EVI MIT MEU PLQ HOT PRI*6 INT LUM FEN VMC'],
    ['CH1', 'CH1-STD', 'Chambre standard'],
    ['CH1', 'CH1-PLC', 'Chambre avec placard', 'PAR PEM PEP POI INT PRI*3 LUM FEN VOL RAD PLC'],
    ['CH2', 'CH2-STD', 'Chambre standard'],
    ['CH3', 'CH3-STD', 'Chambre standard'],
    ['SDB', 'SDB-STD', 'Salle de bains standard'],
    ['SDE', 'SDE-STD', "Salle d'eau standard"],
    ['SDE', 'SDE-PMR', "Salle d'eau accessible", 'CAR FAI PEP POI DOU LAV MIT*2 MIR SSE VMC LUM*2'],
    ['WC', 'WC-STD', 'Toilettes standard'],
    ['CEL', 'CEL-STD', 'Cellier standard'],
    ['BAL', 'BAL-STD', 'Balcon standard'],
  ],
  LE: [
    ['ENT', 'E-ENT', 'Entrée Estuaire'],
    ['SEJ', 'E-SEJ', 'Séjour Estuaire'],
    ['CUI', 'E-CUI', 'Cuisine Estuaire'],
    ['CH1', 'E-CH', 'Chambre Estuaire'],
    ['CH2', 'E-CH2', 'Chambre tapissée', 'PVC PAP PEP POI INT PRI*3 LUM FEN STO RAD'],
    ['SDE', 'E-SDE', "Salle d'eau senior", 'PVC FAI PEP POI DOU LAV MIT*2 MIR SSE VMC LUM*2'],
    ['WC', 'E-WC', 'Toilettes Estuaire'],
  ],
};

/**
 * Each type needs both a layout and an entry among the home types, or addModels throws halfway
 * through its writing.
 */
const homeModels: Record<CompanyCode, [type: string, code: string, label: string][]> = {
  RH: [
    ['T2', 'T2-STD', 'T2 standard'],
    ['T3', 'T3-STD', 'T3 standard'],
  ],
  LE: [
    ['T1', 'E-T1', 'Studio Estuaire'],
    ['T2', 'E-T2', 'T2 Estuaire'],
  ],
};

/** Ready-made rooms and homes, with which an inspector fills a room in one step. */
export function addModels({ register, references, catalogue, company }: Office): void {
  // The owner holds one id, under the column of either a room model or a room of a home. It is
  // spread last so that it overrides its null, while the other column stays null.
  const addLines = (owner: Record<string, number>, room: string, components?: string) => {
    const { area, components: usual } = named(contents, room);
    for (const { code, count, id, trade } of fitted(catalogue, components ?? usual)) {
      register.addReferenced('QN_ROOM_MODEL_COMPONENTS', {
        ID_COMPONENT: id,
        ID_LOCALIZATION: named(references.places, 'ENS'),
        ID_ROOM_MODEL: null,
        ID_HOUSING_MODEL_ROOM: null,
        QUANTITY: amount(trade, code, area, count),
        ...owner,
      });
    }
  };
  // The size comes from the room's code alone, so a kitchen measures the same in each model.
  const sizes = (room: string) => {
    const { area } = named(contents, room);
    return { ID_ROOM: named(catalogue.rooms, room), FLOOR_AREA: area, LIVING_AREA: area, HEIGHT: 2.5 };
  };

  for (const [room, code, label, components] of roomModels[company.code]) {
    const model = { ...sizes(room), CODE: code, LABEL: label, ID_SOCIETE: company.id };
    addLines({ ID_ROOM_MODEL: register.addReferenced('QN_ROOM_MODELS', model) }, room, components);
  }

  for (const [type, code, label] of homeModels[company.code]) {
    const home = register.addReferenced('QN_HOUSING_MODELS', {
      ID_SOCIETE: company.id,
      CODE: code,
      LABEL: label,
      ID_TYPE_LOGEMENT: named(references.homeTypes, type),
    });
    // Each code in the layout makes a row of its own, so a code given twice would make two rooms.
    for (const room of named(layouts, type).split(' ')) {
      const line = { ID_HOUSING_MODEL: home, ...sizes(room) };
      addLines({ ID_HOUSING_MODEL_ROOM: register.addReferenced('QN_HOUSING_MODEL_ROOMS', line) }, room);
    }
    for (const equipment of [1, 2, 5]) {
      const line = { ID_HOUSING_MODEL: home, ID_EQUIPMENT: equipment, QUANTITY: 1 };
      register.addReferenced('QN_HOUSING_MODEL_EQUIPMENTS', line);
    }
  }
}
