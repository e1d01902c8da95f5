/*
 * Labels a head bar with the visit it belongs to, reducing the entities to three texts and leaving
 * their display to identify.
 */
import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';
import type Identity from 'core/entity/Identity';
import type HeadBar from 'core/widget/HeadBar';
import type Estate from 'estate/model/entity/Estate';
import { tenantOf } from 'rental/tenancy';
import type Visit from 'visit/base/entity/Visit';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import { inFull, reportNumber } from 'visit/screen/identification';
import identify from 'visit/screen/identify';

/**
 * Merges the helper's name into the shared interface, so that 'visit-if-header' is known to the
 * type checker with the signature of process.
 */
declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    'visit-if-header': HelperFunction<VisitIfHeaderHelper>;
  }
}

type Maybe<T> = T | null | undefined;

/** Appends the report's number, the home and the tenant to the centre of a head bar. */
export default class VisitIfHeaderHelper extends AbstractHelper {
  override process(
    bar: HeadBar,
    estate: Maybe<Estate>,
    visit: Visit,
    record: Maybe<VisitIF>,
    tenant: Maybe<Identity>,
  ): void {
    // A missing home or label becomes an empty text.
    const housing = estate?.get('libelle') ?? '';
    identify(bar, { visit: reportNumber(visit), housing, tenant: inFull(tenantOf(record, tenant)) });
  }
}
