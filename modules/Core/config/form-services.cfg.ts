import type { ServiceList } from 'orvane/manager/config/ServiceConfig';

/** The validators and what else forms ask for by name. */
export default [] satisfies ServiceList;
