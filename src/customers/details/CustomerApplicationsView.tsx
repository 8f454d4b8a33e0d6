import { useEffect } from "react";
import type { PageProps } from "@/data/access";
import { getAllApplications } from "@/data/endpoints/customers";
import { listOf } from "@/data/lenient";
import type { Application } from "@/data/records";
import { replyOf, settled } from "@/data/requests/outcome";
import { Asked } from "@/kit/feedback/Asked";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { showTitle } from "@/kit/text/page-title";
import { loadAssetTypes } from "../editor/load";
import { GENERATORS, isPlanEnterprise } from "../editor/offer";
import type { CustomerListRow } from "../list/rows";
import type { Viewer } from "../viewer";
import { ApplicationCard } from "./ApplicationCard";
import { assetTypesText, subscribedOf } from "./applications";
import type { Details } from "./load";
import { goToView } from "./overview";

interface Props {
  page: PageProps;
  viewer: Viewer;
  row: CustomerListRow;
  details: Details;
  names?: readonly Application[];
  onEdit(application_id: number): void;
}

/** The details of a customer that had only this application. */
const narrowedTo = (id: number, { info, ...details }: Details): Details => ({
  ...details,
  info: {
    ...info,
    application_details: info.application_details?.filter((entry) => Number(entry.application_id) === id),
  },
});

export function CustomerApplicationsView({ page, viewer, row, details, names, onEdit }: Props) {
  const { info } = details;
  useEffect(() => showTitle("Applications - Kelvra IoT Platform"), []);
  const subscribed = subscribedOf(row.application_ids, info);
  const isTailored = isPlanEnterprise({ viewer, stored: info.application_details });
  if (subscribed.length === 0) return <NoDataComponent text="No Applications Subscribed" height="50vh" />;
  // The names of the asset types fill one line of a card.
  const load = () =>
    Promise.all([
      replyOf(getAllApplications()),
      viewer.side === "owner" ? settled(loadAssetTypes()) : undefined,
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
              isTailored={isTailored && appDetails.id === GENERATORS}
              views={goToView(page, row.id, narrowedTo(appDetails.id, details))}
              assetTypes={
                types?.kind === "done"
                  ? assetTypesText(info.allowed_thing_categories, types.reply)
                  : types && "Could not be loaded"
              }
              fuel_delivery_enabled={viewer.side === "owner" && listOf(info.fuel_delivery).length > 0}
              onEdit={viewer.may.edit ? onEdit : undefined}
            />
          ))}
        </div>
      )}
    </Asked>
  );
}
