/*
 * Presents the administrator's sign-in untouched and after a refusal, with its events written to
 * the stage's log in place of a controller.
 */
import type { Sample, Stage } from 'orvane/sample';
import AuthAdminView from './AuthAdminView';

function show(stage: Stage): AuthAdminView {
  stage.node.style.height = '100vh';
  const view = stage.add(AuthAdminView.create());
  view.init();
  // The password is left out of the log.
  view.on('onAuthentication', (username) => stage.log(`onAuthentication : ${username}`));
  view.on('goToHomePage', () => stage.log('goToHomePage'));
  return view;
}

export default {
  title: 'Espace administrateur',
  states: {
    Ouverture: (stage) => void show(stage),
    'Accès refusé': (stage) => {
      show(stage).apply({
        username: 'claire',
        password: 'visite',
        error: { code: 'AUTHENTICATION_ERROR', message: 'Nom d’utilisateur ou mot de passe incorrect' },
      });
    },
  },
} satisfies Sample;
