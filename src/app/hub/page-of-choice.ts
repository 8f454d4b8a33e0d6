import { type PageProps, type UserAccess, viewerOf } from "@/data/access";
import { propsOnBehalf } from "@/data/on-behalf";
import type { HubProps } from "@/data/page-paths";
import { pageOfView } from "../routes";
import { customerAskedFor, type HubChoice, type HubSetting } from "./choice";

/** The customer's set of pages may lack a view that things of this kind have elsewhere. */
const viewsOf =
  ({ supportedViewsPage, template_id, thing_type }: PageProps & HubProps): PageProps["supportedViewsPage"] =>
  (view, categories = [Number(thing_type)]) => {
    const served = categories.filter((category) => pageOfView(view, Number(category), template_id));
    return served.length > 0 && (supportedViewsPage?.(view, served) ?? served[0]!);
  };

/** The props of the page that shows a choice, with the rights that the platform gives for it. */
export function createDGProps(
  choice: HubChoice,
  setting: HubSetting,
  access: UserAccess,
): PageProps & HubProps {
  const { props } = setting;
  const { page_name, thing_type, is_rental, functional_status, rental_status, client_id } = choice;
  const filters: HubProps = {
    page_name,
    is_rental,
    thing_type: Number(thing_type),
    is_rental_selected: viewerOf(props).side === "owner" ? "all" : is_rental === "true",
    fetch_vendor_list: client_id === undefined,
    functional_status,
    rental_status,
  };
  if (client_id !== undefined) {
    const page = { ...propsOnBehalf(props, customerAskedFor(choice, setting), access), ...filters };
    return { ...page, supportedViewsPage: viewsOf(page) };
  }
  // The things of all customers stand under the partner's own name, and in its user's time zone.
  const { client_name, user_preferences } = props;
  return {
    ...propsOnBehalf(props, { id: props.client_id }, access),
    ...filters,
    client_name,
    user_preferences,
  };
}
