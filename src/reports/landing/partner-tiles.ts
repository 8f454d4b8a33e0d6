import { compact } from "es-toolkit";
import { CustomerType, type PageProps, viewerOf } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { type Failure, failureIn, settled } from "@/data/requests/outcome";
import { hasGenerators, sendsMessages } from "./requests";
import type { Tile } from "./tiles";

/** The reports section offers more than the page in the views hub. */
type Place = "section" | "hub";

export interface PartnerOffer {
  /** Each with its whole path. */
  tiles: Tile[];
  /** Set when some may be missing. */
  failure?: Failure;
}

/** The reports about all of a partner's customers that it may open. It never rejects. */
export async function loadPartnerOffer(partner: PageProps, place: Place): Promise<PartnerOffer> {
  const { customer_type, enabled_features } = partner;
  const isSection = place === "section";
  const isOwner = viewerOf(partner).side === "owner";
  const hasStatus = isSection ? Array.isArray(customer_type) : customer_type?.includes(CustomerType.oem);
  const outcomes = await Promise.all([
    isSection || !isOwner ? settled(sendsMessages(partner)) : undefined,
    hasStatus ? settled(hasGenerators(partner)) : undefined,
  ]);
  const [hasAlertUsage, isDG] = outcomes.map((outcome) => outcome?.kind === "done" && outcome.reply);

  const pathOf = (key: string) =>
    getPagePath({ ...partner, dg_in_iot_mode: false }, `${isSection ? "partner-reports" : "reports"}/${key}`);
  const alertUsage = partner.dg_in_iot_mode
    ? getPagePath(partner, "oem-reports/alert-delivery-report")
    : pathOf("alert-delivery-report");
  const hasAvailability = isSection && (isOwner || enabled_features.includes("Reports:DataAvailability"));
  return {
    tiles: compact<Tile | false | undefined>([
      customer_type?.includes(CustomerType.rentalPartner) && {
        label: "MachineInfo Report",
        icon: "info",
        page: pathOf("machine-info-report"),
      },
      hasAlertUsage && { label: "Alert Usage Report", icon: "alerts", page: alertUsage },
      isOwner && { label: "Fuel Delivery Report", icon: "fuel", page: pathOf("fuel-delivery-report") },
      hasAvailability && {
        label: "Data Availability Report",
        icon: "trend",
        page: pathOf("data-availability-report"),
      },
      isDG && { label: "DG Status Report", icon: "summary", page: pathOf("dg-status-report") },
    ]),
    failure: failureIn(...outcomes),
  };
}
