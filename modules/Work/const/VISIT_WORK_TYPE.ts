/** A repair that the tenant pays for, wholly or in part, or an order that the landlord gives. */
const VISIT_WORK_TYPE = { TENANT: 'T', WORK: 'W' } as const;

export type VisitWorkType = (typeof VISIT_WORK_TYPE)[keyof typeof VISIT_WORK_TYPE];

export default VISIT_WORK_TYPE;
