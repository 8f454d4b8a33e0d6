import { isPellmoraVendor } from "../categories";
import { ThingCategoryId, type Thing } from "../records";

/** The picture of a thing's category; the air-quality brand has its own for its stations. */
export const getThingIcon = (thing: Thing, vendor_id: number | undefined): string | undefined =>
  thing.category === ThingCategoryId.aaqmsStation && isPellmoraVendor(vendor_id)
    ? "images/icons/thing-category/pellmora-station.svg"
    : thing.thing_category_icon;
