/*
 * Puts the comment dialogs on a stage in several situations: an empty observation, one being
 * changed, the same in read-only, and the previous visit's alone. Each state goes through `offer`,
 * which builds the dialogs with their form, answers their events and adds a button. The
 * observations are displayed only when that button is touched, and 'Ok' is logged once the promise
 * of the display resolves.
 */
import type { Sample, Stage } from 'orvane/sample';
import ValidatorGenerator from 'core/validator/ValidatorGenerator';
import TextLengthValidator from 'core/validator/TextLengthValidator';
import Button from 'core/widget/Button';
import CommentModel from 'invOfFix/model/entity/CommentModel';
import observation from 'visit/comment/sampleObservation';
import VisitCommentDialogs from 'visit/comment/VisitCommentDialogs';
import VisitCommentForm from 'visit/invOfFix/form/VisitCommentForm';

const models = ['Auréoles d’humidité', 'Peinture écaillée', 'Traces de meubles', 'Trous de cheville'].map(
  (comment) => new CommentModel().fromArray({ comment }),
);
/**
 * A function, so that an observation is asked for at each use and none before a state needs it.
 */
const old = () => observation('O', 'Légère auréole sous la fenêtre.', true);

function offer(stage: Stage, open: (dialogs: VisitCommentDialogs) => Promise<unknown>): VisitCommentDialogs {
  const form = new VisitCommentForm(
    new ValidatorGenerator({ TextLengthValidator: new TextLengthValidator() }),
  );
  const dialogs = stage.add(VisitCommentDialogs.create({ form }));
  dialogs.on('photo-request', () => dialogs.presetPhotoVisitCommentPopup(old().get('photo')));
  dialogs.on('photo-delete', (photo) => photo._notifyDelete());
  dialogs.on('visitComment-delete', () => stage.log('visitComment-delete'));
  stage
    .add(Button.create({ label: 'Ouvrir' }))
    .on('clickButton', () => void open(dialogs).then(() => stage.log('Ok')));
  // Handed back before anything is displayed: 'Lecture seule' can still set the read-only state
  // ahead of the observations, which come with the touch.
  return dialogs;
}

function edit(dialogs: VisitCommentDialogs): Promise<unknown> {
  return dialogs.displayVisitCommentPopup(observation('N', 'Auréole étendue', true), old(), 'Murs', models);
}

export default {
  title: 'Observation',
  states: {
    'À écrire': (stage) =>
      offer(stage, (dialogs) => dialogs.displayVisitCommentPopup(observation('N', ''), null, 'Murs', models)),
    'À modifier': (stage) => offer(stage, edit),
    'Lecture seule': (stage) => offer(stage, edit).setReadOnly(true),
    'Visite précédente': (stage) =>
      offer(stage, (dialogs) => dialogs.displayOldVisitCommentDetailsPopup(old(), 'Murs')),
  },
} satisfies Sample;
