/*
 * Shows the observation pair in two situations, with both observations and with the old one alone,
 * and logs the touches on its boxes.
 */
import type { Sample, Stage } from 'orvane/sample';
import observation from 'visit/comment/sampleObservation';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import Comment from './Comment';

function show(stage: Stage, ...visitComments: VisitComment[]): void {
  const pair = stage.add(Comment.create({ visitComments }));
  pair.on('onClickVisitCommentOld', () => stage.log('onClickVisitCommentOld'));
  // Stays silent in the sample without a new observation, because the widget emits only for a box
  // that holds one.
  pair.on('onClickVisitCommentNew', () => stage.log('onClickVisitCommentNew'));
}

export default {
  title: 'Observations d’un élément',
  states: {
    'Ancienne et nouvelle': (stage) =>
      show(
        stage,
        observation('O', 'Légère auréole sous la fenêtre.'),
        observation('N', 'Auréole étendue sous la fenêtre.\nPeinture cloquée sur 40 cm.', true),
      ),
    'Ancienne seule': (stage) => show(stage, observation('O', 'Trois trous de cheville rebouchés.', true)),
  },
} satisfies Sample;
