import { buildThingCategories, isPellmoraVendor } from "@/data/categories";
import { listOf } from "@/data/lenient";
import { type Thing } from "@/data/records";

/** Another page of a category's asset dashboard. */
export interface PageButton {
  key: string;
  name: string;
}

/** A kind of assets that has a dashboard, and of which the customer has some. */
export interface AssetCategory {
  id: number;
  name: string;
  icon?: string;
  buttons: PageButton[];
}

/** What a customer knows of its own assets needs no page. */
const NOT_OF_OWN = "asset_info";

export function assetCategoriesOf(
  things: readonly Thing[],
  vendor_id: number | undefined,
  isOwnClient: boolean,
): AssetCategory[] {
  return buildThingCategories(isPellmoraVendor(vendor_id ?? "")).flatMap(({ id, name, pages }) => {
    const first = things.find(({ category }) => Number(category) === id);
    if (!first || !pages?.assetDashboard) return [];
    const buttons = listOf(pages.assetDashboard.pgBtn as PageButton[] | undefined);
    return {
      id,
      name,
      icon: first.thing_category_icon,
      buttons: buttons.filter(({ key }) => !isOwnClient || key !== NOT_OF_OWN),
    };
  });
}
