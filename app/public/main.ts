import 'assets/style/application.css';
import Application from 'orvane/Application';
import configuration from '../config/application.cfg';
import { registerOffline } from './offline';

const page = document.querySelector<HTMLElement>('[data-ov-type="orvane/Application"]') ?? document.body;

try {
  await new Application(page).run(configuration);
} catch (error) {
  console.error('The application could not start', error);
  const message = document.createElement('p');
  message.className = 'ov-start-failure';
  message.setAttribute('role', 'alert');
  message.textContent =
    'L’application n’a pas pu démarrer. Vos saisies enregistrées sont conservées : fermez cette page puis rouvrez-la, ' +
    'et prévenez votre responsable si cela se répète.';
  page.replaceChildren(message);
}
await registerOffline();
