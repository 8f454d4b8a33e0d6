import { ApplicationCode } from "@/data/access";
import type { Application, FirmwareDeviceType, FirmwareRelease } from "@/data/records";
import { matches } from "@/data/searching";

export type BuildKind = "release" | "dev";

export const buildKinds: { value: BuildKind; label: string }[] = [
  { value: "release", label: "Release" },
  { value: "dev", label: "Dev" },
];

/** The partners' own application runs on no device. */
export const applicationOptions = (applications: readonly Application[]) =>
  applications
    .filter(({ id }) => Number(id) !== ApplicationCode.iotPlatform)
    .map(({ id, name = "" }) => ({ value: Number(id), label: name }))
    .sort((one, other) => Number(one.label > other.label) - Number(one.label < other.label));

export type ApplicationOption = ReturnType<typeof applicationOptions>[number];

const numbersOf = ({ version = "" }: FirmwareRelease) =>
  version.split(".").map((part) => Number.parseInt(part, 10));

function newestFirst(one: FirmwareRelease, other: FirmwareRelease): number {
  const [ones, others] = [numbersOf(one), numbersOf(other)];
  const difference = [0, 1, 2].map((place) => (others[place] || 0) - (ones[place] || 0)).find(Boolean);
  return difference ?? (one.build_no && other.build_no ? other.build_no - one.build_no : 0);
}

export const buildsOf = (type: FirmwareDeviceType | undefined, kind: BuildKind) =>
  (type?.firmwares ?? [])
    .filter(({ is_release }) => is_release === (kind === "release" ? 1 : 0))
    .sort(newestFirst);

export const majorOf = ({ version = "" }: FirmwareRelease) => version.replace(/\..*/, "");

export type BuildGroup = [newest: FirmwareRelease, ...older: FirmwareRelease[]];

/** Those of the sorted builds that the search finds, by major version. */
export function groupsOf(builds: readonly FirmwareRelease[], search: string): BuildGroup[] {
  const groups = new Map<string, BuildGroup>();
  for (const build of builds) {
    if (!matches(build.version ?? "", search)) continue;
    const group = groups.get(majorOf(build));
    if (group) group.push(build);
    else groups.set(majorOf(build), [build]);
  }
  return [...groups.values()];
}

export const getReleaseType = ({ release_type }: FirmwareRelease) =>
  ["", "Major", "Minor"][release_type ?? 0];

export const circuitNamesOf = (type: FirmwareDeviceType, build: FirmwareRelease) =>
  (type.circuit_versions ?? [])
    .filter(({ id }) => build.circuit_versions?.some((supported) => Number(supported) === Number(id)))
    .map(({ name }) => name);
