/*
 * Lists firmware by device type, gives a build's release log, takes in new builds and hands out
 * the fields for an upload. A new build must name a file that holdsFile knows, so the upload has
 * to come before the release. Builds are pushed onto the same array that buildsOf filters on each
 * call, so the next list shows them.
 */
import { omit } from "es-toolkit";
import * as paths from "@/data/paths/devices";
import type { FirmwareRelease, NewFirmwareRelease } from "@/data/records";
import { customerFor, may } from "../access";
import { BUCKET, holdsFile, signedFields } from "../bucket";
import { circuitVersions, deviceTypeOf, deviceTypes, productModels } from "../devices/catalogue";
import { firmwareOf, firmwares, type StoredFirmware } from "../devices/firmware";
import { failure } from "../replies";
import { refused, serve } from "../serve";
import { now } from "../world/clock";

/**
 * The file's path is left out here; the list offers a download link in its place.
 */
export const listedFirmware = (firmware: StoredFirmware): FirmwareRelease =>
  omit(firmware, ["application_id", "file_path", "features"]);

/**
 * Versions and build numbers are compared within one application and device type, never across
 * them.
 */
const buildsOf = (application_id: number, type_id: number) =>
  firmwares.filter((build) => build.application_id === application_id && build.device_type_id === type_id);

serve(paths.firmwaresList, ({ user, params, query, headers }) => {
  if (!customerFor(user, params.customer_id)) return refused;
  const application_id = Number(query.get("application"));
  return {
    status: "success",
    device_types: deviceTypes
      .filter(({ apps }) => apps.includes(application_id))
      .map(({ id, name }) => ({
        id,
        name,
        product_models: id === 1 ? productModels : [],
        circuit_versions: id === 60 ? circuitVersions.slice(0, 2) : circuitVersions,
        firmwares: buildsOf(application_id, id).map((build) => ({
          ...listedFirmware(build),
          download_link: `http://${headers.host}${BUCKET}${encodeURI(build.file_path)}`,
        })),
      })),
  };
});

serve(paths.firmwareReleaseLog, ({ user, params }) => {
  if (!customerFor(user, params.customer_id)) return refused;
  const firmware = firmwareOf(params.firmware_id);
  if (!firmware) return failure("There is no such firmware.");
  const { features, file_path } = firmware;
  return { status: "success", release_log: { features, bugfixes: [] }, bugs: [], file_path };
});

serve(paths.addFirmwareRelease, ({ user, params, body }) => {
  if (!customerFor(user, params.customer_id) || !may(user, "FirmwareManagement:FirmwareManagement")) {
    return { status: 403, message: "You are not authorised to add firmware." };
  }
  // application, build and firmware_link are stored under other names, so they must not stay in
  // release, which is spread into the record.
  const { application, build, firmware_link, version, ...release } = body as unknown as NewFirmwareRelease;
  const application_id = Number(application);
  // An unknown device type ends here too, since it has no apps to look in.
  if (!deviceTypeOf(release.device_type_id)?.apps.includes(application_id)) {
    return failure("This product doesn't run that application.");
  }
  if (!holdsFile(firmware_link)) return failure("The firmware's file was not uploaded.");
  const others = buildsOf(application_id, release.device_type_id);
  // Only a release needs a version of its own. Other builds may share one, as build_no tells them
  // apart.
  if (build === 1 && others.some((other) => other.is_release && other.version === version)) {
    return failure(`Version ${version} is released already.`);
  }
  // Fields after the spread win over those of the same name in the body. A release gets build_no
  // 0, any other build one more than the highest so far: after 0, 1 and 2 comes 3, and the first
  // gets 1.
  firmwares.push({
    ...omit(release, ["bugfixes"]),
    id: firmwares.length + 1,
    application_id,
    version,
    file_path: firmware_link,
    is_release: build,
    build_no: build ? 0 : 1 + Math.max(0, ...others.map(({ build_no = 0 }) => build_no)),
    released_by: user.name,
    released_at: now(),
  });
  return { status: "success" };
});

serve(paths.fileUploadPolicy, () => ({ status: "success", data: { fields: signedFields } }));
