/*
 * Builds small forms to try out on a stage, which between them combine inputs, blocks, tabs, rules
 * and filters. The functions in the middle return a bare model; show gives it the shared
 * validators, has FormHelper turn it into a widget and wires the submit. Rules name their
 * validator by text, and rules and filters name the other inputs they need the same way, so these
 * names must match the keys of the generator and the inputs of the same form. The last state keeps
 * its model, to change it once the form is on the stage.
 */
import Block from 'core/form/Block';
import FilterSpecification from 'core/form/FilterSpecification';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import Tab from 'core/form/Tab';
import ValidatorSpecification from 'core/form/ValidatorSpecification';
import EmailValidator from 'core/validator/EmailValidator';
import DateCompareValidator from 'core/validator/DateCompareValidator';
import RegExpValidator from 'core/validator/RegExpValidator';
import RequiredValidator from 'core/validator/RequiredValidator';
import TextLengthValidator from 'core/validator/TextLengthValidator';
import ValidatorGenerator from 'core/validator/ValidatorGenerator';
import FormHelper from 'core/view/helper/FormHelper';
import type { Sample, Stage } from 'orvane/sample';
import Button from '../Button';
import PictogramDefinition from '../popup/PictogramDefinition';
import Step from '../popup/Step';
import { samplePictures } from '../samplePictures';

const { TYPE } = Input;
const { VERTICAL, HORIZONTAL } = Block.DIRECTION;

/**
 * The keys are what a ValidatorSpecification gives as its first argument. A rule with a new name
 * needs an entry here before a sample can use it.
 */
const generator = new ValidatorGenerator({
  DateCompareValidator: new DateCompareValidator(),
  EmailValidator: new EmailValidator(),
  RegExpValidator: new RegExpValidator(),
  RequiredValidator: new RequiredValidator(),
  TextLengthValidator: new TextLengthValidator(),
});
const required = new ValidatorSpecification('RequiredValidator', 'Cette valeur est requise.');

/** Every sample is a form in its own right: the button and the return key check it and show its values. */
function show(stage: Stage, model: Form): void {
  // The generator is set before the model is processed, so that the rules have their validators
  // when the widget is built. A refused form comes back empty, and the stage then shows neither
  // form nor button.
  const form = new FormHelper().process(model.setValidatorGenerator(generator));
  if (!form) return;
  // Asking isValid also puts the messages under the fields, so a refused submit marks the form as
  // well as logging a line. The values are read from the model, which follows the widgets.
  const submit = () =>
    stage.log(form.isValid() ? JSON.stringify(model.getValues()) : 'Le formulaire est à corriger.');
  stage.add(form).on('submit', submit);
  stage.add(Button.create({ label: 'Valider', icon: Button.ICON.CHECK })).on('clickButton', submit);
}

function signIn(): Form {
  return new Form('Connexion').add(
    new Input('username', TYPE.TEXT_BOX, 'Utilisateur', [required], {
      field: { autocomplete: 'username', autocapitalize: 'none' },
    }),
    new Input('password', TYPE.TEXT_BOX, 'Mot de passe', [required], {
      field: { type: 'password', autocomplete: 'current-password' },
    }),
  );
}

/**
 * The rule on commissioningDate names decommissioningDate, which stands in the other column and is
 * added later: the link goes by name, not by place. With '<=', 2015-03-08 against 2015-03-07 is
 * refused with the message given.
 */
function component(): Form {
  return new Form('Composant').add(
    new Block('columns', HORIZONTAL).add(
      new Block('firstColumn', VERTICAL).add(
        new Input(
          'commissioningDate',
          TYPE.DATE_PICKER,
          'Date MES : ',
          [
            required,
            new ValidatorSpecification(
              'DateCompareValidator',
              'La date MES doit être inferieure à la date MHS.',
              ['<='],
              ['decommissioningDate'],
            ),
          ],
          { size: 'medium' },
        ),
        new Input('quantity', TYPE.NUMBER_TEXT_BOX, 'Quantité : ', [required], {
          size: 'small',
          constraints: { min: 0.01, max: 999.99 },
        }),
      ),
      new Block('secondColumn', VERTICAL).add(
        new Input('decommissioningDate', TYPE.DATE_PICKER, 'Date MHS : ', [], { size: 'medium' }),
        new Input('idLocalization', TYPE.SELECT, 'Localisation : ', [required], {
          size: 'large',
          defaultLabel: "Selection d'une localisation",
          options: [
            { label: 'Mur nord', value: 1 },
            { label: 'Sous la fenêtre', value: 2 },
            { label: "À gauche de l'entrée", value: 3 },
          ],
        }),
      ),
    ),
    new Block('comments', VERTICAL, { floatingLabel: false }).add(
      new Input(
        'comment',
        TYPE.TEXT_AREA,
        'Commentaires',
        [
          new ValidatorSpecification(
            'TextLengthValidator',
            'Attention, votre commentaire est trop long.',
            [200],
          ),
        ],
        { size: 'fullWidth', rows: 3 },
      ),
    ),
  );
}

function tenant(): Form {
  // The star lets the pattern match an empty text, so a phone number may be left out. "0612"
  // matches; "06 12" does not, because of the space.
  const digits = new ValidatorSpecification('RegExpValidator', 'Ne doit comporter que des chiffres.', [
    '^[0-9]*$',
  ]);
  const address = new ValidatorSpecification('EmailValidator', "Ce n'est pas une adresse e-mail valide.");
  const phone = (name: string, label: string) =>
    new Input(name, TYPE.TEXT_BOX, label, [digits], { size: 'medium', field: { type: 'tel' } });
  // The three blocks directly under the Tab become its tabs, and their names are the titles. If
  // the first tab passes and the city is empty, the search for a mistake stops at position 1 and
  // "Adresse" is brought into sight.
  return new Form('Locataire').add(
    new Tab('Coordonnées').add(
      new Block('Locataire', HORIZONTAL).add(
        new Block('first', VERTICAL).add(
          phone('mobile', 'Téléphone mobile'),
          phone('work', 'Téléphone professionnel'),
          new Input('email', TYPE.TEXT_BOX, 'Email', [address], { size: 'large', field: { type: 'email' } }),
        ),
        new Block('second', VERTICAL).add(
          new Input('reason', TYPE.SELECT, 'Motif de départ', [], {
            size: 'large',
            defaultLabel: 'Sélection du motif de départ',
            options: [{ label: 'Mutation professionnelle', value: 1 }],
          }),
          new Input('representative', TYPE.TEXT_BOX, 'Prénom du représentant', [], { size: 'large' }),
        ),
      ),
      new Block('Adresse').add(new Input('city', TYPE.TEXT_BOX, 'Ville', [required], { size: 'large' })),
      new Block('Extranet', HORIZONTAL).add(
        new Input('sms', TYPE.CHECK_ICON_INPUT, 'Le locataire accepte de recevoir des SMS'),
        new Input('mail', TYPE.CHECK_ICON_INPUT, 'Le locataire accepte de recevoir des emails'),
      ),
    ),
  );
}

function rooms(): Form {
  const names = ['Entrée', 'Cuisine', 'Séjour', 'Chambre 1', 'Chambre 2', 'Salle de bains', 'WC', 'Balcon'];
  // The first function lists the entries for the current search, the second draws one entry.
  // Without keywords the search is an empty text, which every name includes, so all eight stay;
  // "CH" leaves "Chambre 1" and "Chambre 2". Accents count: "entree" does not find "Entrée". The
  // picture goes by the place in the full list, so a room keeps its picture while the search
  // narrows, and the remainder starts the pictures over when there are fewer of them than names.
  const step = new Step<string>(
    ({ keywords }) =>
      names.filter((name) => name.toLowerCase().includes(String(keywords ?? '').toLowerCase())),
    (name) => new PictogramDefinition(name, samplePictures[names.indexOf(name) % samplePictures.length]),
  );
  return new Form('Pièces').add(
    new Input('rooms', TYPE.SEQUENCE, 'Pièces à ajouter', [required], {
      steps: ['Pièces', [step as Step]],
      multiselection: true,
      lastOnly: true,
      pictogramSmall: true,
      searchBox: true,
    }),
  );
}

function repair(): Form {
  // A folded block still belongs to the form: its inputs keep their values and are checked with
  // the rest.
  return new Form('Réparation').add(
    new Block('tenantShareBlock', VERTICAL, {
      displayBar: { label: 'À la charge du locataire ?', initDisplay: true },
    }).add(
      new Input('tenantShare', TYPE.NUMBER_TEXT_BOX, 'Part du locataire : ', [], {
        size: 'small',
        addon: '%',
        constraints: { min: 0, max: 100 },
      }),
    ),
    new Block('commentBlock', VERTICAL, {
      displayBar: { label: 'Commande de travaux ?', initDisplay: false },
    }).add(new Input('comment', TYPE.TEXT_AREA, 'Commentaire : ')),
  );
}

function observation(): Form {
  // Adds the chosen observation to the comment. From an empty comment, "Rayures." gives "
  // Rayures.", and trim drops the leading space; choosing "Joint à refaire." next gives "Rayures.
  // Joint à refaire.". An empty text area reads as an empty text, not null, so String does not
  // write the word "null".
  const append = new FilterSpecification(
    (list, [comment]) => comment?.setValue(`${String(comment.getValue())} ${String(list.getValue())}`.trim()),
    ['comment'],
  );
  return new Form('Observation').add(
    new Input('commentModel', TYPE.LIST, 'Observations courantes', [append], {
      options: [
        'Rayures',
        'Traces d’humidité',
        'Trous de chevilles rebouchés',
        'Joint à refaire',
        'Peinture écaillée',
      ].map((label) => ({ label, value: `${label}.` })),
    }),
    new Input('comment', TYPE.TEXT_AREA, 'Observation', [required], { size: 'fullWidth', rows: 3 }),
  );
}

/**
 * The states call their builder anew, so what is typed in one showing does not carry over to the
 * next.
 */
export default {
  title: 'Formulaires',
  states: {
    'Un nom et un mot de passe': (stage) => show(stage, signIn()),
    'Un composant de la pièce': (stage) => show(stage, component()),
    'Coordonnées du locataire': (stage) => show(stage, tenant()),
    'Des pièces à ajouter': (stage) => show(stage, rooms()),
    'Une réparation': (stage) => show(stage, repair()),
    'Une observation': (stage) => show(stage, observation()),
    'Lecture seule': (stage) => {
      const model = component();
      show(stage, model);
      // Set after the form is shown, the values travel from the model to the widgets through their
      // observers. The date is given as year-month-day, while the field shows 07/03/2015.
      model.setValue('commissioningDate', '2015-03-07');
      model.setValue('quantity', 4);
      model.setValue('comment', 'Parquet chêne, 14 lames rayées près de la fenêtre.');
      // Locking comes last: a read-only model refuses setValue, and the fields would stay empty.
      model.setReadOnly(true);
    },
  },
} satisfies Sample;
