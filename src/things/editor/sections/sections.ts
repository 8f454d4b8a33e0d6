import { validateLocation } from "@/kit/maps/LocationPicker";
import { listCheckedParams } from "../../shared/catalogue";
import { checkPollutionApplication } from "../../shared/systems";
import type { ThingDraft } from "../draft/draft";
import { isGeneratorOnly, lacksRatings } from "../draft/record";
import { hasCalibration, hasDataPush, measuredKeys } from "../draft/station";
import { fieldNamesOf, type MachineForms } from "../machine-forms";

export const sectionNames = {
  basic: "Basic Details",
  device_config: "Device Config",
  asset_info: "Asset Info",
  location: "Location & Address",
  mobile_advanced: "Mobile Advanced",
  parameters: "Parameters",
  "3rd_party": "3rd Party Data Transmission",
  remote_control: "Remote Control",
  calibration: "Calibration Settings",
  advanced: "Advanced Options",
};

export type SectionKey = keyof typeof sectionNames;

export const isMandatory = (key: SectionKey) => key === "basic" || key === "asset_info";

const quickSections: SectionKey[] = ["basic", "device_config", "asset_info", "location"];

/** On a phone, what only stations have waits behind a switch. */
export function getModifiedSections(
  draft: ThingDraft,
  forms: MachineForms,
  onPhone: boolean,
  showsAdvanced: boolean,
) {
  const category = draft.fields.thingType;
  if (draft.mode === "quick") {
    return quickSections.filter((key) => key !== "asset_info" || !checkPollutionApplication(category));
  }
  const isOpen = !onPhone || showsAdvanced;
  const shown: Partial<Record<SectionKey, boolean>> = {
    device_config: !isGeneratorOnly(draft),
    parameters: !isGeneratorOnly(draft),
    mobile_advanced: onPhone && hasDataPush(category),
    "3rd_party": isOpen && hasDataPush(category),
    calibration: isOpen && hasCalibration(category),
    remote_control: Boolean(forms.remote_control),
    advanced: Boolean(forms.advanced),
  };
  return (Object.keys(sectionNames) as SectionKey[]).filter((key) => shown[key] ?? true);
}

const points = (...reached: unknown[]) => reached.filter(Boolean).length;

/** 0 not started, 1 partly filled, 2 complete; nothing for sections that are never incomplete. */
export function sectionScore(key: SectionKey, draft: ThingDraft, forms: MachineForms): number | undefined {
  const { fields, station, machine } = draft;
  if (key === "basic") return 2 * points(fields.customerName && fields.thingType && fields.thingName);
  if (key === "location") return 2 * points(validateLocation(fields));
  if (key === "parameters") return 2 * points(listCheckedParams(draft.selection).length);
  if (key === "device_config") return draft.device ? 1 + points(Object.keys(draft.systems).length) : 0;
  if (key !== "asset_info") return undefined;
  if (checkPollutionApplication(fields.thingType)) {
    return points(
      measuredKeys(station).length,
      station.analysers.some(({ serial_no }) => serial_no),
    );
  }
  const isBegun = fieldNamesOf(forms).some((name) => machine[name]);
  return points(isBegun, isBegun && !lacksRatings(draft));
}
