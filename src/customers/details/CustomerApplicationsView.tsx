import { useEffect } from "react";
import { getAllApplications } from "@/data/endpoints";
import { listOf } from "@/data/lenient";
import type { Application } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { Asked } from "@/kit/feedback/Asked";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { showTitle } from "@/kit/text/page-title";
import { loadAssetTypes } from "../editor/load";
import type { CustomerListRow } from "../list/rows";
import type { Viewer } from "../viewer";
import { ApplicationCard } from "./ApplicationCard";
import { assetTypesText, subscribedOf } from "./applications";
import type { Details } from "./load";

interface Props {
  viewer: Viewer;
  row: CustomerListRow;
  details: Details;
  names?: readonly Application[];
  onEdit(application_id: number): void;
}

export function CustomerApplicationsView({ viewer, row, details: { info }, names, onEdit }: Props) {
  useEffect(() => showTitle("Applications - Kelvra IoT Platform"), []);
  const subscribed = subscribedOf(row.application_ids, info);
  if (subscribed.length === 0) return <NoDataComponent text="No Applications Subscribed" height="50vh" />;
  // The names of the asset types fill one line of a card.
  const load = () =>
    Promise.all([
      replyOf(getAllApplications()),
      viewer.inOwnerApplication ? loadAssetTypes().catch(() => "failed" as const) : undefined,
    ]);
  return (
    <Asked ask={load}>
      {([catalogue, types]) => (
        <div className="customer-applications">
          {subscribed.map((appDetails) => (
            <ApplicationCard
              key={appDetails.id}
              appDetails={appDetails}
              customer={row.customer}
              catalogue={listOf(catalogue.applications)}
              names={names}
              assetTypes={
                types === "failed"
                  ? "Could not be loaded"
                  : types && assetTypesText(info.allowed_thing_categories, types)
              }
              fuel_delivery_enabled={viewer.isStaff && listOf(info.fuel_delivery).length > 0}
              onEdit={viewer.may.edit ? onEdit : undefined}
            />
          ))}
        </div>
      )}
    </Asked>
  );
}
