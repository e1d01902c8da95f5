import ObservationsPreviewAdapter from './ObservationsPreviewAdapter';

/** The same lines under the annex's name: its photos are for the paper. */
export default class ObservationAnnexPreviewAdapter extends ObservationsPreviewAdapter {
  protected override readonly title = 'Annexe du constat';
}
