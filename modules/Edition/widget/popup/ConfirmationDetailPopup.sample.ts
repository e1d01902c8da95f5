/*
 * Shows the confirmation popup on the sample stage, opened by a button, with a few documents
 * already edited so that tiles with and without a status stand side by side.
 */
import type { Sample } from 'orvane/sample';
import Button from 'core/widget/Button';
import { PDF_STATUS, PDF_TYPE } from 'visit/base/const/files';
import VisitFichier from 'visit/base/entity/VisitFichier';
import ConfirmationDetailPopup from './ConfirmationDetailPopup';

export default {
  title: 'Validation d’une visite',
  states: {
    'Avec trois documents édités': (stage) => {
      const popup = stage.add(ConfirmationDetailPopup.create());
      // Each pair becomes one row, such as type "CS" with status "S". The popup reads both codes
      // through the two tables passed along with them.
      const question = {
        title: 'Validation de la visite',
        message: 'Voulez-vous terminer la visite?',
        visitFichiers: Object.entries({ CS: 'S', CC: 'P', RL: 'R' }).map(([type, status]) =>
          new VisitFichier().fromArray({ type, status }),
        ),
        pdfTypes: PDF_TYPE,
        pdfStatus: PDF_STATUS,
      };
      stage.add(Button.create({ label: 'Ouvrir', color: Button.COLOR.WHITE })).on('clickButton', () => {
        // Closing the popup rejects the promise, so the second function is needed to keep that
        // from becoming an unhandled rejection.
        popup.show(question).then(
          () => stage.log('Confirmé'),
          () => stage.log('Fermé'),
        );
      });
    },
  },
} satisfies Sample;
