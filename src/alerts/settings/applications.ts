import { sortBy } from "es-toolkit";
import { ApplicationCode, viewerOf } from "@/data/access";
import { listOf } from "@/data/lenient";
import type { CustomerInfo } from "@/data/records";
import { namedOrFirst } from "../address";

export interface ApplicationOption {
  id: number;
  name: string;
  alertMediums: string[];
}

/** The platform's own people choose among a customer's applications; its users have the one they are in. */
export function applicationsOf({ application_details }: CustomerInfo, signedIn: number): ApplicationOption[] {
  const all = listOf(application_details).map((entry) => ({
    id: Number(entry.application_id),
    name: entry.application_name ?? String(entry.application_id),
    alertMediums: listOf(entry.alert_delivery_media),
  }));
  return viewerOf({ application_id: signedIn }).side !== "customer"
    ? sortBy(all, ["name"])
    : all.filter(({ id }) => id === Number(signedIn));
}

/** The one that the address names; at first a partner sees its generators, others their first. */
export function applicationIdOf(applications: ApplicationOption[], isOfPartner: boolean, named?: string) {
  const chosen = namedOrFirst(applications, named)?.id;
  return isOfPartner && String(chosen) !== named ? ApplicationCode.generatorMonitoring : chosen;
}

/** A partner's people are reached by the partner's own media. */
export const mediaOf = (applications: ApplicationOption[], isOfPartner: boolean, selected: number) =>
  applications.find(({ id }) => id === (isOfPartner ? ApplicationCode.iotPlatform : selected))
    ?.alertMediums ?? [];
