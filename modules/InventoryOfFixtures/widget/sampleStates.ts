import GeneralState from 'core/entity/GeneralState';

const state = (order: number, label: string, active = 1) =>
  new GeneralState().fromArray({ id: order * 10, order, label, active });

/** For samples and tests: the states of an agency, of which the last is no longer offered. */
export const STATES = {
  unused: state(1, 'Neuf'),
  good: state(2, 'Bon état'),
  normal: state(3, 'État d’usage'),
  wear: state(4, 'Vétuste'),
  bad: state(5, 'Dégradé'),
  unchecked: state(6, 'Non vérifié', 0),
};

export const sampleStates = Object.values(STATES);

export const PREVIOUS_STATE = state(-1, 'Ancien état');
