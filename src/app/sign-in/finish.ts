import { ApplicationCode, STORE_PACKAGE, type RouteProps } from "@/data/access";
import { getClientThingsList } from "@/data/endpoints/things";
import { ThingCategoryId, type LoginResult } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { getStorageItem, removeStorageItem, setStorageItem } from "@/data/storage";

/** What the sign-in pages need of the root and the layout. */
export interface SignInProps {
  history: Pick<RouteProps["history"], "push">;
  /** Takes the sign-in page away. */
  setLoginFinish(): void;
  /** Loads what the user may see. */
  execute(): unknown;
  /** Shows in place of the application why the user gets no further. */
  setUnauthorisedAccess(message: string): void;
}

const storedFields = {
  "Refresh-Token": "RefreshToken",
  "Auth-Token": "AuthToken",
  "User-Id": "UserId",
  "User-Name": "UserName",
  "Client-Id": "ClientId",
  "Application-Id": "ApplicationId",
} as const satisfies Record<string, keyof LoginResult>;

export function forgetSignIn() {
  for (const key of Object.keys(storedFields)) removeStorageItem(key);
}

/** A refresh may answer less than a sign-in: what it leaves out stays as it was for the same user. */
function keepSignIn(result: LoginResult) {
  const isSameUser = !result.UserId || String(result.UserId) === getStorageItem("User-Id");
  for (const [key, field] of Object.entries(storedFields)) {
    if (result[field]) setStorageItem(key, String(result[field]));
    else if (!isSameUser) removeStorageItem(key);
  }
  const name = document.querySelector<HTMLInputElement>("#user_name");
  if (name) name.value = getStorageItem("User-Name") ?? "User";
}

const applicationPaths: Record<number, string> = {
  [ApplicationCode.platformOwner]: "/kelvra-x",
  [ApplicationCode.iotPlatform]: "/iot-platform",
  [ApplicationCode.environmentMonitoring]: "/environment-monitoring",
};
const movingCategories: number[] = [
  ThingCategoryId.vehicle,
  ThingCategoryId.electricVehicle,
  ThingCategoryId.tankerTruck,
];

/** Where the user's day begins; without things nothing is better than where the user stands. */
async function findLandingPath(): Promise<{ path?: string } | { refusal: string }> {
  const applicationPath = applicationPaths[Number(getStorageItem("Application-Id"))];
  if (applicationPath) return { path: applicationPath };

  const client_id = getStorageItem("Client-Id") ?? "";
  const application_id = ApplicationCode.generatorMonitoring;
  // Only the kind of the first thing counts; the full list of a large fleet takes seconds.
  const list = await outcomeOf(getClientThingsList({ client_id, application_id }, "?lite=true"));
  if (list.kind !== "done") return { refusal: list.message };
  const first = list.reply.things?.[0];
  if (!first) return {};
  const isMoving = movingCategories.includes(Number(first.category));
  return { path: isMoving ? "/dg-monitoring/map-view" : "/dg-monitoring" };
}

/** The sign-in page is gone after the second line, so nothing here may depend on it. */
export async function finishSignIn(result: LoginResult, packageName: string | undefined, props: SignInProps) {
  keepSignIn(result);
  props.setLoginFinish();
  const landing = packageName === STORE_PACKAGE ? { path: "/store/home" } : await findLandingPath();
  if ("refusal" in landing) return props.setUnauthorisedAccess(landing.refusal);
  if (landing.path) props.history.push(landing.path);
  props.execute();
}
