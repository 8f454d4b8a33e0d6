import { ApplicationCode, STORE_PACKAGE, type RouteProps } from "@/data/access";
import type { Id } from "@/data/requests/endpoint";
import { ThingCategoryId, type LoginResult } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { getStorageItem, removeStorageItem, setStorageItem } from "@/data/storage";
import { tellSignedIn } from "@/phone";
import { askForAccess, type AccessRequests } from "../access/requests";
import { clientSlugOf } from "../base-name";

/** What the sign-in pages need of the root and the layout. */
export interface SignInProps {
  history: Pick<RouteProps["history"], "push">;
  /** Takes the sign-in page away. */
  setLoginFinish(): void;
  /** Loads what the user may see at this customer, where it isn't asked for yet. */
  execute(client_id?: Id, asked?: AccessRequests): unknown;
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

/** The page around the application reads it there. */
export function tellUserName() {
  const field = document.querySelector<HTMLInputElement>("#user_name");
  if (field) field.value = getStorageItem("User-Name") ?? "User";
}

export function forgetSignIn() {
  for (const key of Object.keys(storedFields)) removeStorageItem(key);
  tellUserName();
}

/** A refresh may answer less than a sign-in: what it leaves out stays as it was for the same user. */
export function keepSignIn(result: LoginResult) {
  const token = getStorageItem("Auth-Token");
  const isSameUser = !result.UserId || String(result.UserId) === getStorageItem("User-Id");
  for (const [key, field] of Object.entries(storedFields)) {
    if (result[field]) setStorageItem(key, String(result[field]));
    else if (!isSameUser) removeStorageItem(key);
  }
  tellUserName();
  if (token !== getStorageItem("Auth-Token")) tellSignedIn();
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
async function findLandingPath({
  application_id,
  things,
}: AccessRequests): Promise<{ path?: string } | { refusal: string }> {
  const applicationPath = applicationPaths[application_id];
  if (applicationPath) return { path: applicationPath };

  const list = await outcomeOf(things);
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
  // A browser whose storage is full or forbidden keeps neither.
  const client_id =
    result.ClientId || getStorageItem("Client-Id") || clientSlugOf(globalThis.location.pathname);
  const application = Number(result.ApplicationId || getStorageItem("Application-Id"));
  // Without a path of its own the things of the phone's application decide.
  const asked = askForAccess(client_id, applicationPaths[application] ? application : undefined);
  const user = getStorageItem("User-Id");
  const landing = packageName === STORE_PACKAGE ? { path: "/store/home" } : await findLandingPath(asked);
  // The user has signed out meanwhile, and somebody else may be in: the answer is not for them.
  if (getStorageItem("User-Id") !== user) return;
  if ("refusal" in landing) return props.setUnauthorisedAccess(landing.refusal);
  if (landing.path) props.history.push(landing.path);
  props.execute(client_id, asked);
}
