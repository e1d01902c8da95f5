import type { IconName } from 'assets/icons/names';

/** The drawing that stands for each icon value of the buttons and the head bar. */
const drawings: Readonly<Record<string, IconName>> = {
  iconCheck: 'check',
  iconCross: 'close',
  iconLook: 'search',
  iconPlus: 'plus',
  iconMinus: 'minus',
  iconTrash: 'trash',
  'orvane-icon-trashWhite': 'trash',
  iconModify: 'pencil',
  'orvane-icon-modifyWhite': 'pencil',
  iconRightArrow: 'chevron-right',
  iconDownArrow: 'chevron-down',
  'orvane-icon-homeWhite': 'home',
  iconWrench: 'wrench',
  iconWork: 'wrench',
  iconBubble: 'comment',
  iconComment: 'comment-text',
  iconSort: 'sort',
  iconNotebook: 'notebook',
  iconHistory: 'history',
  iconWrap: 'chevron-up',
  iconUnwrap: 'chevron-down',
  iconPhoto: 'camera',
  iconZoom: 'zoom',
  iconCopy: 'copy',
  iconMenu: 'menu',
  iconResume: 'resume',
  iconCalculator: 'calculator',
  iconReturn: 'back',
  iconKey: 'key',
  iconMeter: 'meter',
  'orvane-icon-loopWhite': 'refresh',
  'orvane-icon-listWhite': 'calendar',
  'ov-icon-contact-location': 'map-pin',
};

/** What a drawing says to the ear, on a control that shows nothing else. */
const meanings: Readonly<Partial<Record<IconName, string>>> = {
  back: 'Retour',
  calculator: 'Décompte',
  calendar: 'Calendrier',
  camera: 'Photo',
  check: 'Valider',
  'chevron-down': 'Déplier',
  'chevron-left': 'Précédent',
  'chevron-right': 'Suivant',
  'chevron-up': 'Replier',
  close: 'Annuler',
  comment: 'Observations',
  'comment-text': 'Observations',
  copy: 'Copier',
  history: 'Historique',
  home: 'Logement',
  key: 'Clés',
  'map-pin': 'Plan',
  menu: 'Menu',
  meter: 'Compteurs',
  minus: 'Retirer',
  notebook: 'Carnet',
  pencil: 'Modifier',
  plus: 'Ajouter',
  printer: 'Imprimer',
  refresh: 'Actualiser',
  resume: 'Reprendre',
  search: 'Rechercher',
  settings: 'Paramètres',
  sort: 'Trier',
  sync: 'Synchroniser',
  trash: 'Supprimer',
  wrench: 'Travaux',
};

/** Shows an icon value on a node of the class `ov-icon`; an unknown value shows nothing. */
export function draw(node: HTMLElement, icon: string | undefined): void {
  const drawing = find(icon);
  if (drawing) node.dataset['icon'] = drawing;
  else delete node.dataset['icon'];
}

/** The name of a control that shows this icon value alone. */
export function nameOf(icon: string | undefined): string {
  return meaningOf(find(icon));
}

/** A drawing without a meaning of its own gives its name, which says more than silence. */
export function meaningOf(drawing: IconName | '' | undefined): string {
  return drawing ? (meanings[drawing] ?? drawing) : '';
}

function find(icon = ''): IconName | undefined {
  return Object.hasOwn(drawings, icon) ? drawings[icon] : undefined;
}
