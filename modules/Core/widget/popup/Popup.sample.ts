/*
 * Shows three uses of popups on the sample stage: a message whose answer is awaited, a long
 * content with a field, and two popups in a row under one manager. Buttons emit their signal and
 * leave the popup open, so each handler hides it itself.
 */
import type { Sample } from 'orvane/sample';
import { markup } from 'platform/toolkit/markup';
import Button from '../Button';
import { unlessClosed } from './closed';
import Popup from './Popup';
import PopupManager from './PopupManager';
import opener from './sampleOpener';

export default {
  title: 'Fenêtres',
  states: {
    'Message et boutons': (stage) => {
      const popup = stage.add(Popup.create() as Popup<'all' | 'popup-ok' | 'popup-cancel'>);
      popup.title = 'Initialiser les états';
      popup.message = markup`Tous les composants du corps d’état <b>Revêtement de sol</b> prendront l’état « Bon ».`;
      popup.addActionButtonRight(Popup.COMMON_BUTTON.OK);
      popup.addActionButtonRight(Popup.COMMON_BUTTON.CANCEL);
      popup.on('popup-cancel', () => popup.hide());
      opener(stage, async () => {
        const answers = popup.show();
        stage.log('');
        // Cancel, the cross and Escape close the popup, which fails the promise of OK with a
        // `ClosedError`. `unlessClosed` turns that into undefined, and "Fermée" is logged.
        const answered = await unlessClosed(answers['popup-ok'].then(() => 'Ok'));
        stage.log(answered ?? 'Fermée');
        // After OK the popup is still open; after a cancellation it is already hidden.
        if (popup.shown) popup.hide();
      });
    },
    'Long contenu et champ à remplir': (stage) => {
      const popup = stage.add(Popup.create() as Popup<'popup-ok' | 'all'>);
      popup.title = 'Observations de la pièce et de ses composants';
      const lines = Array.from(
        { length: 24 },
        (_, index) => markup`<p class="ov-row">Lame de parquet n° ${index + 1}</p>`,
      );
      popup.message = markup`${lines}<label>Commentaire <input class="ov-field"></label>`;
      popup.addActionButtonRight(Popup.COMMON_BUTTON.OK);
      popup.addActionButtonLeft({ label: 'Tous', signal: 'all', color: Button.COLOR.GREY });
      popup.on('popup-ok', () => popup.hide());
      opener(stage, () => popup.show());
    },
    'Deux fenêtres qui se suivent': (stage) => {
      const manager = stage.add(PopupManager.create());
      // The manager's signature aside, both popups differ only in title and last label: "Suivant"
      // for 1, "Terminer" for 2.
      const [first, second] = [1, 2].map((number) => {
        const popup = stage.add(Popup.create() as Popup<'popup-ok'>);
        popup.apply({
          title: `Étape ${number} sur 2`,
          message: 'Le fond reste assombri entre les deux.',
          width: '28rem',
        });
        popup.addActionButtonRight({
          ...Popup.COMMON_BUTTON.OK,
          label: number === 1 ? 'Suivant' : 'Terminer',
        });
        return popup;
      });
      // Narrows the types: destructuring a mapped array may give undefined as far as the compiler
      // knows.
      if (!first || !second) return;
      first.on('popup-ok', () => {
        // Hiding a popup by code leaves the veil in place, so the screen stays dimmed until the
        // second is shown. The last step therefore has to hide the manager too.
        first.hide();
        manager.show(second);
      });
      second.on('popup-ok', () => {
        second.hide();
        manager.hide();
      });
      opener(stage, () => manager.show(first));
    },
  },
} satisfies Sample;
