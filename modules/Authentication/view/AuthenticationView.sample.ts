/*
 * Shows the sign-in screen in two states, blank and after a refusal, with no controller behind it:
 * the events that the view emits are merely logged.
 */
import APPLICATION_NAME from 'core/const/APPLICATION_NAME';
import type { Sample, Stage } from 'orvane/sample';
import AuthenticationView from './AuthenticationView';

function show(stage: Stage): AuthenticationView {
  stage.node.style.height = '100vh';
  const view = stage.add(AuthenticationView.create());
  view.apply({ applicationName: APPLICATION_NAME, applicationVersion: '3.1.19' });
  view.init();
  for (const event of ['onAuthentication', 'application-synchro', 'application-setup'] as const)
    view.on(event, () => stage.log(event));
  return view;
}

export default {
  title: 'Connexion',
  states: {
    'Première ouverture': (stage) => void show(stage),
    'Mot de passe refusé': (stage) => {
      // The code picks the advice beside the message, here the one about capital letters.
      show(stage).apply({
        username: 'claire',
        password: 'visites',
        error: { code: 'AUTHENTICATION_ERROR', message: 'Nom d’utilisateur ou mot de passe incorrect' },
      });
    },
  },
} satisfies Sample;
