/** The kinds of visit. Which condition report a visit is, says its record: see `invOfFix/const/VisitType`. */
const VISIT_TYPE = { INVENTORY_OF_ESTATE: 'IE', INVENTORY_OF_FIXTURES: 'IF', TECHNICAL: 'T' } as const;

export default VISIT_TYPE;
