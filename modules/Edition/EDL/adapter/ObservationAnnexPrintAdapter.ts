import ObservationsPrintAdapter from './ObservationsPrintAdapter';

/** The same observations under another name: photos are printed by the report of all documents alone. */
export default class ObservationAnnexPrintAdapter extends ObservationsPrintAdapter {
  protected override readonly key = 'observation_annex';
}
