import type { FirmwareDeviceType, NewFirmwareRelease } from "@/data/records";
import type { Problems } from "@/kit/forms/problems";
import { needsCircuitVersion, needsProductModel } from "../shared/firmware";
import type { BuildKind } from "./builds";

export interface ReleaseDraft {
  application: number;
  type_id?: number;
  product_models: number[];
  circuit_versions: number[];
  kind: BuildKind;
  release_type?: number;
  version: string;
  features: string;
  file?: File;
}

const VERSION = /^(?:0|[1-9]\d*)(?:\.(?:0|[1-9]\d*)){2}$/;
const PATCH = 3;

export const isFirmwareFile = (name: string) => name.split(".")[1] === "bin";

/** Another product keeps only those of the chosen circuits that it has, too. */
export const withProduct = (draft: ReleaseDraft, type: FirmwareDeviceType | undefined): ReleaseDraft => ({
  ...draft,
  type_id: type?.id,
  circuit_versions: draft.circuit_versions.filter((chosen) =>
    type?.circuit_versions?.some(({ id }) => id === chosen),
  ),
});

export function problemsOf(draft: ReleaseDraft): Problems {
  const { type_id, product_models, circuit_versions, version } = draft;
  const lacksModels = needsProductModel(type_id) && product_models.length === 0;
  const lacksCircuits = needsCircuitVersion(type_id) && circuit_versions.length === 0;
  return {
    type_id: type_id === undefined && "Please select a product",
    product_models: lacksModels && "Please select product models",
    circuit_versions: lacksCircuits && "Please select circuit versions",
    release_type: draft.kind === "release" && !draft.release_type && "Please select release type",
    version: version ? !VERSION.test(version) && "Version is invalid" : "Please enter the version",
    features: !draft.features.trim() && "Please enter feature details",
    file: !draft.file && "Please select a file for upload!",
  };
}

/** Every attempt has a key of its own. `type_id` is the page's device type, whichever product is chosen. */
export const objectKeyOf = (type_id: number, file_name: string, milliseconds: number) =>
  `kelvra/device-management/firmwares/${type_id}/${file_name.replace(/\..*/, "").replaceAll(" ", "_")}_${milliseconds}.bin`;

/** Of a draft without a problem. */
export const releaseOf = (draft: ReleaseDraft, firmware_link: string): NewFirmwareRelease => ({
  device_type_id: draft.type_id!,
  release_type: draft.kind === "release" ? draft.release_type! : PATCH,
  features: [draft.features],
  bugfixes: [],
  firmware_link,
  application: draft.application,
  build: draft.kind === "release" ? 1 : 0,
  version: draft.version,
  product_models: draft.product_models,
  ...(needsCircuitVersion(draft.type_id) && { circuit_versions: draft.circuit_versions }),
});
