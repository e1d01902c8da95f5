/*
 * Registers the two wear scale tables and the service that works on them. The service is loaded by
 * an import function, whereas entities and stores are imported at once because `table` needs the
 * classes themselves.
 */
import { table, tableServices, type Tables } from 'orvane/db/table';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import DilapidationScale from 'dilapidation/entity/DilapidationScale';
import DilapidationScaleLine from 'dilapidation/entity/DilapidationScaleLine';
import type DilapidationService from 'dilapidation/service/DilapidationService';
import DilapidationScaleLineStore from 'dilapidation/store/DilapidationScaleLineStore';
import DilapidationScaleStore from 'dilapidation/store/DilapidationScaleStore';

/**
 * The keys matter beyond this object: `dilapidationScale` is asked for as
 * `dilapidationScale-store`, so renaming one breaks the dependencies below.
 */
const tables = {
  dilapidationScale: table(DilapidationScale, DilapidationScaleStore),
  dilapidationScaleLine: table(DilapidationScaleLine, DilapidationScaleLineStore),
};

declare module 'orvane/manager/ServiceManager' {
  interface Services extends Tables<typeof tables> {
    'dilapidation/service/DilapidationService': DilapidationService;
  }
}

export default [
  ...tableServices(tables),
  service(
    'dilapidation/service/DilapidationService',
    () => import('dilapidation/service/DilapidationService'),
    {
      dependencies: ['componentCategory-store', 'dilapidationScale-store', 'dilapidationScaleLine-store'],
    },
  ),
] satisfies ServiceList;
