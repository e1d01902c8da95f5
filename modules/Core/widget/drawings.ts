import type { IconName } from 'assets/icons/names';

/** The drawing that stands for each icon value of the buttons and the head bar, and what it says to the ear. */
const drawings: Readonly<Record<string, readonly [IconName, string]>> = {
  iconCheck: ['check', 'Valider'],
  iconCross: ['close', 'Annuler'],
  iconLook: ['eye', 'Voir'],
  iconPlus: ['plus', 'Ajouter'],
  iconMinus: ['minus', 'Retirer'],
  iconTrash: ['trash', 'Supprimer'],
  'orvane-icon-trashWhite': ['trash', 'Supprimer'],
  iconModify: ['pencil', 'Modifier'],
  'orvane-icon-modifyWhite': ['pencil', 'Modifier'],
  iconRightArrow: ['chevron-right', 'Suivant'],
  iconDownArrow: ['chevron-down', 'Déplier'],
  'orvane-icon-homeWhite': ['home', 'Logement'],
  iconWrench: ['wrench', 'Travaux'],
  iconWork: ['wrench', 'Travaux'],
  iconBubble: ['comment', 'Observations'],
  iconComment: ['comment', 'Observations'],
  iconSort: ['sort', 'Trier'],
  iconNotebook: ['notebook', 'Carnet'],
  iconHistory: ['history', 'Historique'],
  iconWrap: ['chevron-up', 'Replier'],
  iconUnwrap: ['chevron-down', 'Déplier'],
  iconPhoto: ['camera', 'Photo'],
  iconCopy: ['copy', 'Copier'],
  iconMenu: ['menu', 'Menu'],
  iconReturn: ['back', 'Retour'],
  iconKey: ['key', 'Clés'],
  iconMeter: ['meter', 'Compteurs'],
  'orvane-icon-loopWhite': ['refresh', 'Actualiser'],
  'orvane-icon-listWhite': ['calendar', 'Calendrier'],
  'ov-icon-contact-location': ['map-pin', 'Plan'],
};

/** Shows an icon value on a node of the class `ov-icon`; an unknown value shows nothing. */
export function draw(node: HTMLElement, icon: string | undefined): void {
  const [drawing] = find(icon);
  if (drawing) node.dataset['icon'] = drawing;
  else delete node.dataset['icon'];
}

/** The name of a control that shows this icon alone. */
export function nameOf(icon: string | undefined): string {
  return find(icon)[1] ?? '';
}

function find(icon = ''): readonly [IconName, string] | readonly [] {
  return (Object.hasOwn(drawings, icon) && drawings[icon]) || [];
}
