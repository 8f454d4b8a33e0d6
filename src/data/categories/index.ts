export { baseThingCategories } from "./base";
export { buildThingCategories, isPellmoraThing, isPellmoraVendor } from "./pellmora";
