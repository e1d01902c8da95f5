/** Tenant repairs are priced on the company's schedule for condition reports, or at the supplier's price. */
const TENANT_WORK_MODE = { NORMAL: 'NORMAL', SUPPLIER_PRICE: 'SUPPLIER_PRICE' } as const;

export default TENANT_WORK_MODE;
