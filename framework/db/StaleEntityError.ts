import PlainError from 'orvane/base/PlainError';

const MESSAGES = {
  DATA_REPLACED:
    'Cette modification n’a pas été enregistrée : les données de l’appareil ont été renouvelées entre-temps. ' +
    'Rouvrez la visite, puis recommencez.',
  ROW_MISSING: 'Cette modification n’a pas été enregistrée : cet élément n’existe plus sur l’appareil.',
};

/** Nothing was written, since the entity no longer stands for a row of the device. */
export default class StaleEntityError extends PlainError<keyof typeof MESSAGES> {
  override name = 'StaleEntityError';

  constructor(code: keyof typeof MESSAGES) {
    super(code, MESSAGES[code]);
  }
}
