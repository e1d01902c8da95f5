/*
 * Shows the two breadcrumbs side by side, filled from the same labels; a touch on a crumb writes
 * to the stage's log.
 */
import type { Sample } from 'orvane/sample';
import Trail from '../Breadcrumb';
import Breadcrumb from './Breadcrumb';
import BreadcrumbStep from './BreadcrumbStep';

const steps = ['Cuisine', 'Revêtement de sol', 'Carrelage et plinthes'];

export default {
  title: 'Fil d’Ariane',
  states: {
    'Étapes d’un choix': (stage) => {
      const trail = stage.add(Breadcrumb.create());
      for (const label of steps) trail.push(new BreadcrumbStep(label, () => stage.log(label)));
      trail.setLastSelected();
    },
    'Lieu des travaux': (stage) => {
      const trail = stage.add(Trail.create());
      // The callback receives the place counted from 1, with "Accueil" first, so "Cuisine" logs
      // "Place 2".
      for (const label of ['Accueil', ...steps]) trail.forward(label, (place) => stage.log(`Place ${place}`));
    },
  },
} satisfies Sample;
