import { ApplicationCode, CustomerSpecificIds, type PageProps } from "@/data/access";

/** Orders are kept under this application, whichever one the vendor has signed in to. */
export const ORDER_APPLICATION = ApplicationCode.generatorMonitoring;

export type RentalPageType = "others" | "bike_rental" | "test_drive" | "test_drive_v2";

export type OrderCount =
  | "total_order"
  | "new_order"
  | "new_order_pending"
  | "new_order_approved"
  | "upcoming"
  | "ongoing"
  | "completed"
  | "cancelled"
  | "this_month";

export interface RentalConfig {
  kpi: { order_count: Partial<Record<OrderCount, true>>; bill: boolean };
  /** Asked for when a test drive is closed. */
  feedback: boolean;
  form: "by_day" | "by_hour" | "test_drive";
  /** Orders have a time of day, and come with the users of their customer. */
  isTimed: boolean;
  removal: "delete" | "cancel";
}

const everywhere = { total_order: true, upcoming: true, ongoing: true, completed: true } as const;
const timed = { isTimed: true, removal: "cancel" } as const;

export const rentalConfigs: Record<RentalPageType, RentalConfig> = {
  others: {
    kpi: { order_count: { ...everywhere, this_month: true }, bill: true },
    feedback: false,
    form: "by_day",
    isTimed: false,
    removal: "delete",
  },
  bike_rental: {
    kpi: { order_count: { ...everywhere, cancelled: true }, bill: true },
    feedback: false,
    form: "by_hour",
    ...timed,
  },
  test_drive: {
    kpi: { order_count: { ...everywhere, new_order: true, cancelled: true }, bill: false },
    feedback: false,
    form: "test_drive",
    ...timed,
  },
  test_drive_v2: {
    kpi: {
      order_count: { ...everywhere, new_order_pending: true, new_order_approved: true, cancelled: true },
      bill: false,
    },
    feedback: true,
    form: "test_drive",
    ...timed,
  },
};

/** Whose orders a page shows, and to whom. */
export interface Vendor {
  vendor_id: number;
  rentalPageType: RentalPageType;
  rentalConfig: RentalConfig;
  isRentalStore: boolean;
  /** Of both generations. */
  isTestDrive: boolean;
  testDriveV2: boolean;
  role_type?: number;
  user_id?: number;
}

export function vendorOfType(
  rentalPageType: RentalPageType,
  who: Pick<Vendor, "vendor_id" | "role_type" | "user_id">,
): Vendor {
  return {
    ...who,
    rentalPageType,
    rentalConfig: rentalConfigs[rentalPageType],
    isRentalStore: rentalPageType === "bike_rental",
    isTestDrive: rentalPageType.startsWith("test_drive"),
    testDriveV2: rentalPageType === "test_drive_v2",
  };
}

type VendorProps = Pick<PageProps, "t" | "client_id" | "logged_in_user_role_type" | "user_id">;

function rentalPageTypeOf(t: PageProps["t"], vendor_id: number): RentalPageType {
  if (vendor_id === t("zipparo_vendor_id")) return "bike_rental";
  if (CustomerSpecificIds.testDriveV2Vendors.some((id) => id === vendor_id)) return "test_drive_v2";
  return t("testdrive_vendor_id").includes(vendor_id) ? "test_drive" : "others";
}

export function vendorOf({ t, client_id, logged_in_user_role_type, user_id }: VendorProps): Vendor {
  const vendor_id = Number(client_id);
  return vendorOfType(rentalPageTypeOf(t, vendor_id), {
    vendor_id,
    role_type: Number(logged_in_user_role_type),
    user_id: Number(user_id),
  });
}

/** What every request about orders names. */
export const orderIdsOf = ({ vendor_id }: Pick<Vendor, "vendor_id">) => ({
  vendor_id,
  application_id: ORDER_APPLICATION,
});

let partnerCurrency: string | undefined;
export const setCurrency = (currency?: string) => void (partnerCurrency = currency);

/** "₹", "$" …: on the list and the dashboard. Prices are the partner's, whoever of its people looks at them. */
export const currencyOf = ({ t }: Pick<PageProps, "t">) => t((partnerCurrency || "inr").toLowerCase());

/** In an order's details and in files. */
export const plainCurrency = (currency: string) => (currency === "₹" ? "Rs" : currency);
