import { type AccessKey, CustomerSpecificIds, CustomerType, viewerOf } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { isPhone } from "@/data/screen";
import type { DevicePageProps } from "@/devices";

/** Customer management adds its customers to what it gives the device pages. */
export interface ThingPageProps extends DevicePageProps {
  customer_list?: { key: number | string; name: string; slug?: string; client_time_zone?: string }[];
}

const thingFeatures: AccessKey[] = [
  "ThingManagement:ThingAdd",
  "ThingManagement:ThingList",
  "ThingManagement:ThingManagement",
];

/** A partner has the list, and the pages that it leads to, as it has the menu entry of the things. */
export const mayListThings = (page: ThingPageProps) =>
  viewerOf(page).side !== "partner" ||
  Boolean(page.is_application_filter) ||
  thingFeatures.some((feature) => page.enabled_features.includes(feature));

/** What this user sees and may do in the list: worked out once, and asked by cells, filters and links. */
export function listViewOf(page: ThingPageProps, selected_app?: number | string) {
  const { side } = viewerOf(page);
  const isOwner = side === "owner";
  const isEmbedded = Boolean(page.is_application_filter);
  const { customer_type = [], enabled_features } = page;
  const isPellmora = Number(page.client_id) === CustomerSpecificIds.pellmoraVendor;
  const mayEdit = page.getViewAccess(["ThingManagement:Edit"]);
  const mayDelete = page.getViewAccess(["ThingManagement:Delete"]);
  return {
    side,
    isEmbedded,
    /** Inside a customer only a phone has them. */
    hasFilters: side !== "customer" && (!isEmbedded || isPhone()),
    /** Ends in "/". */
    prefix: getPagePath(page),
    client_id: Number(page.client_id),
    customer_id: page.customer_id,
    /** Whose things are listed inside a customer. */
    selected_app,
    time_format: page.user_preferences.time_format,
    showRental:
      side === "partner" &&
      !isEmbedded &&
      enabled_features.includes("ThingsRental:ThingsRental") &&
      customer_type.includes(CustomerType.rentalPartner),
    onlyRentalCustomerType: customer_type.length === 1 && customer_type[0] === CustomerType.rentalPartner,
    may: {
      add: page.getViewAccess(["ThingManagement:Add"]),
      configure: mayEdit,
      delete: mayDelete,
      switchStatus: isOwner ? mayEdit || mayDelete : side === "partner" && mayDelete,
      seeAvailability: isOwner || (side === "partner" && page.getViewAccess(["Analytics:DataAvailability"])),
      /** The list of all customers' things, which a customer's own may stand beside. */
      listAll: mayListThings({ ...page, is_application_filter: false }),
      seeRawLog: isOwner || isPellmora,
      seeThingData: !isPellmora && (isOwner || enabled_features.includes("AccessThingData:AccessThingData")),
    },
  };
}

export type ListView = ReturnType<typeof listViewOf>;
