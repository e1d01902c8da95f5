import samplePhoto from 'core/widget/samplePhoto';
import Photo from 'visit/invOfFix/entity/Photo';
import VisitComment from 'visit/invOfFix/entity/VisitComment';

let lastId = 0;

/** An observation that lives in memory only, for the page of samples. */
export default function sampleObservation(type: 'N' | 'O', comment: string, withPhoto = false): VisitComment {
  const id = ++lastId;
  const photo = withPhoto ? new Photo().fromArray({ id, ...samplePhoto }) : null;
  return new VisitComment().fromArray({ id, type, comment, photo });
}
