import { CustomerType } from "@/data/access";
import { getAlertCategories } from "@/data/endpoints/alerts";
import { listOf } from "@/data/lenient";
import { replyOf } from "@/data/requests/outcome";
import type { AlertPageProps } from "./page-props";

/** The one category whose templates are not about things: they tell of orders. */
export const rentalCategory = { id: 3, name: "Rental", alert_delivery_media: ["email", "mobile_app"] };
const THINGS_CATEGORY = 4;

export const isRentalPartner = ({ customer_type, details_customer_data }: AlertPageProps) =>
  [...listOf(customer_type), ...listOf(details_customer_data?.customer_type)].includes(
    CustomerType.rentalPartner,
  );

export async function loadCategories(client_id: number) {
  const { categories } = await replyOf(getAlertCategories(client_id));
  return listOf(categories).map(({ id, name }) => ({
    id: Number(id),
    name: Number(id) === THINGS_CATEGORY ? "Rental Things" : name,
  }));
}

export const chosenCategory = (categories: readonly { id: number }[], named?: string) =>
  named ? Number(named) : (categories[0]?.id ?? rentalCategory.id);
