import { lazy, useMemo, useState } from "react";
import { IotRuleManagement, RuleManagement } from "@/alerts";
import { ApplicationCode, type PageProps } from "@/data/access";
import {
  AssignedDevice,
  DeviceCalibration,
  DeviceCommunication,
  DeviceConfiguration,
  DeviceCustomCommand,
  DeviceHealth,
} from "@/devices";
import { AccessDenied } from "@/kit/feedback/Asked";
import { LazyDrawer } from "@/kit/feedback/LazyDrawer";
import { AssetList } from "@/rental";
import {
  AssetAdd,
  AssetConfiguration,
  CustomerThingAddForm,
  ThingAdd,
  ThingConfigure,
  ThingList,
} from "@/things";
import { UsersManagement } from "@/users";
import type { Listing } from "../list/load";
import type { CustomerListRow } from "../list/rows";
import { type Body, tabPath } from "../place";
import type { Viewer } from "../viewer";
import type { Details } from "./load";

const ChangeLogView = lazy(async () => ({
  default: (await import("../change-log/ChangeLogView")).ChangeLogView,
}));
const BillingManagement = lazy(async () => ({
  default: (await import("../invoices/BillingManagement")).BillingManagement,
}));

const ownBodies = ["overview", "detailsEdit", "applications", "settings"] as const;
type Embedded = Exclude<Body, (typeof ownBodies)[number]>;

export const isEmbeddedPage = (body: Body): body is Embedded => !ownBodies.some((own) => own === body);

/** The pages of users and alerts leave their margins to the drawer. */
export const bringsMargins = (body: Body) => isEmbeddedPage(body) && body !== "users" && body !== "alerts";

interface Props {
  page: PageProps;
  body: Embedded;
  viewer: Viewer;
  row: CustomerListRow;
  details: Details;
  listing?: Listing;
  applications: { value: number; name: string }[];
  /** The customer's details are out of date. */
  onChanged(): void;
}

/** These take the same props: the customer, its applications, and the word that they stand in its drawer. */
const ofOneCustomer = {
  thingAdd: ThingAdd,
  thingConfigure: ThingConfigure,
  assets: AssetList,
  assetAdd: AssetAdd,
  assetConfigure: AssetConfiguration,
  devices: AssignedDevice,
  deviceConfiguration: DeviceConfiguration,
  deviceCalibration: DeviceCalibration,
  deviceCommand: DeviceCustomCommand,
  deviceCommunication: DeviceCommunication,
  deviceHealth: DeviceHealth,
};

const embeddedProps = ({ page, row, applications }: Props) => ({
  ...page,
  is_application_filter: true,
  customer_id: row.id,
  application_select_list: applications,
});

function Things(props: Props) {
  const { page, body, viewer, row, listing, applications } = props;
  const [added, setAdded] = useState(0);
  const customer_list = useMemo(
    () => listing?.rows.map(({ id, customer }) => ({ ...customer, key: id })),
    [listing],
  );
  const application = applications.find(({ value }) => value === Number(page.match.params["application_id"]));
  const isAdding = body === "thingQuickAdd";
  if (isAdding && !(application && page.getViewAccess(["ThingManagement:Add"]))) {
    return (
      <div className="list-page">
        <AccessDenied />
      </div>
    );
  }
  const onClose = () => page.history.returnTo(tabPath(viewer.root, row.id, "things", application!.value));
  return (
    <>
      <ThingList key={added} {...embeddedProps(props)} customer_list={customer_list} />
      {isAdding && application && (
        <LazyDrawer name="The form" onClose={onClose}>
          <CustomerThingAddForm
            client_id={page.client_id}
            application_id={page.application_id}
            customer_id={row.id}
            customer_name={row.name}
            selected_application_id={application.value}
            successModalClose={() => setAdded(added + 1)}
            onClose={onClose}
          />
        </LazyDrawer>
      )}
    </>
  );
}

/** The page of another area, narrowed to one customer. */
export function EmbeddedPage(props: Props) {
  const { page, body, row, details, listing, onChanged } = props;
  const { id: customer_id, is_vendor } = row;
  const { vendor_id } = row.customer;
  switch (body) {
    case "users":
      return (
        <UsersManagement
          {...page}
          customer_id={customer_id}
          isTerVendor={is_vendor ? 1 : 0}
          onChanged={onChanged}
        />
      );
    case "alerts":
      return is_vendor ? (
        <IotRuleManagement
          {...page}
          vendor_id={vendor_id}
          customer_id={customer_id}
          client_id={customer_id}
          application_id={ApplicationCode.iotPlatform}
          details_customer_data={details.info}
        />
      ) : (
        <RuleManagement {...page} vendor_id={vendor_id} customer_id={customer_id} />
      );
    case "things":
    case "thingQuickAdd":
      return <Things {...props} />;
    case "changeLog":
      return (
        <ChangeLogView
          {...page}
          is_customer_details
          customer_id={customer_id}
          all_app_list={listing?.applications}
        />
      );
    case "invoices":
      return <BillingManagement application_id={page.application_id} customer_id={customer_id} />;
    default: {
      const Page = ofOneCustomer[body];
      return <Page {...embeddedProps(props)} />;
    }
  }
}
