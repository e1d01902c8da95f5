/*
 * Follows one record from having only a name to having an agreement, and checks that the agreement
 * changes the name and the entry date but not the contact details.
 */
import { expect, onTestFinished, test } from 'vitest';
import Identity from 'core/entity/Identity';
import DateHelper from 'core/view/helper/DateHelper';
import { subscribe } from 'platform/toolkit/hub';
import Agreement from 'rental/model/entity/Agreement';
import Composition from 'rental/model/entity/Composition';
import VisitIF from 'visit/invOfFix/entity/VisitIF';
import TenantDetail from './TenantDetail';

test('the leaving tenant is told by the record, and by the agreement only who it is', () => {
  const date = new DateHelper();
  // The card asks for its date formatter over the hub, so the test has to answer that request, and
  // must subscribe before the card is created.
  const helpers = subscribe('view-manager/request-helper', ({ callback }) =>
    callback((...values: [string, string]) => date.process(...values)),
  );
  onTestFinished(() => helpers.remove());
  const record = new VisitIF().fromArray({
    firstName: 'Marc',
    lastName: 'Nguyen',
    newTenantPhoneMobile: '06',
  });
  const card = TenantDetail.create({ visitIF: record });
  onTestFinished(() => card.destroy());
  const { i_mail, i_mobilePhone } = card.m_tenantContactDetail;
  const shown = () =>
    [card.i_title, card.i_ingoingDate, i_mail, i_mobilePhone].map((node) =>
      node.textContent?.replace(/\s+/g, ' ').trim(),
    );
  expect(shown()).toEqual(['Marc Nguyen', 'NC', '', '']);
  const tenant = new Identity().fromArray({ prenom: 'Inès', nom: 'Lenoir', email: 'ines@courriel.example' });
  const mainSignatory = new Composition().fromArray({ ingoingDate: '2020-03-02', tenant });
  // `refresh` makes the record announce its update, on which the card redraws. The tenant's own
  // e-mail address must stay out, as the record names no new one.
  record.set('agreement', new Agreement().set('mainSignatory', mainSignatory)).refresh();
  expect(shown()).toEqual(['Inès Lenoir', '02/03/2020', '', '']);
});
