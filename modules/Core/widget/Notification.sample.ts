/*
 * Puts one white button per notification level on the stage. A touch publishes that level on the
 * hub, together with its French text.
 */
import NotificationDefinition from 'orvane/manager/notification/NotificationDefinition';
import type { Sample } from 'orvane/sample';
import { publish } from 'platform/toolkit/hub';
import Button from './Button';

/**
 * The keys have to equal the values in NotificationDefinition.LEVEL, because the loop below looks
 * each text up by its level.
 */
const messages = {
  NORMAL: 'Les visites de la semaine sont sur la tablette',
  SUCCESS: 'Visite enregistrée',
  WARNING: 'La dernière synchronisation date de trois jours',
  ERROR: 'La photo n’a pas pu être enregistrée. Libérez de la place, puis recommencez.',
} as const;

export default {
  title: 'Notifications',
  states: {
    'Quatre secondes en bas de la page': (stage) => {
      for (const level of Object.values(NotificationDefinition.LEVEL))
        stage
          .add(Button.create({ label: level, color: Button.COLOR.WHITE }))
          .on('clickButton', () => publish('system/notification/push', messages[level], level));
    },
  },
} satisfies Sample;
