import { delay } from "es-toolkit";
import { getStorageItem } from "../storage";

/** How the attempt to renew a sign-in has ended. A failure of the network says nothing about the sign-in. */
export type Renewal = "done" | "refused" | "failed";

/** Who looks after the sign-in: the application, while it is shown. */
interface SignInKeeper {
  /** Stores a new sign-in of the same user. Whoever asks meanwhile gets the same answer. */
  renew(): Promise<Renewal>;
  /** Asks the user to sign in: over the pages, where there are some. */
  signInAnew(): void;
  showsPages: boolean;
}

let keeper: SignInKeeper | undefined;

/** Returns the way out. */
export function keepSignInBy(application: SignInKeeper): () => void {
  keeper = application;
  return () => {
    if (keeper === application) keeper = undefined;
  };
}

export const signInAnew = () => keeper?.signInAnew();
export const showsPages = () => Boolean(keeper?.showsPages);

const returned = new Set<() => void>();

/** Tells when the user has signed in again over pages that stayed: what was refused meanwhile works now. */
export function onSignedInAgain(listener: () => void): () => void {
  returned.add(listener);
  return () => void returned.delete(listener);
}

export const tellSignedInAgain = () => returned.forEach((listener) => listener());

/** What a request or a socket goes out with. */
interface SignIn {
  token?: string;
  user?: string;
}

export const signInNow = (): SignIn => ({
  token: getStorageItem("Auth-Token"),
  user: getStorageItem("User-Id"),
});

let signOuts = 0;

/** While the user signs out, the platform may refuse what else is under way first. */
export async function signingOut<Answer>(request: Promise<Answer>): Promise<Answer> {
  signOuts += 1;
  try {
    return await request;
  } finally {
    signOuts -= 1;
  }
}

/** What is refused with a sign-in as fresh as this isn't refused for its age: nothing goes in circles. */
const FRESH = 60_000;
let renewed: { token?: string; at: number } | undefined;

/** A window hears late what another one does that signs out, or that has used up what renews the sign-in. */
const HEARD_LATE = 1000;

/**
 * Whoever finds the sign-in refused waits here for a new one, and may then try once more. Where
 * only the user can help, `askUser` runs, unless the refusal is no news any more.
 */
export async function renewalOf({ token, user }: SignIn, askUser?: () => void): Promise<Renewal> {
  const isInUse = () => token === getStorageItem("Auth-Token");
  let renewal: Renewal = "refused";
  const isFresh = renewed?.token === token && Date.now() - (renewed?.at ?? 0) < FRESH;
  if (isInUse() && signOuts === 0 && !isFresh) {
    renewal = (await keeper?.renew()) ?? "refused";
    if (renewal === "refused") await delay(HEARD_LATE);
    else if (renewal === "done") renewed = { token: getStorageItem("Auth-Token"), at: Date.now() };
    if (renewal === "refused" && isInUse() && signOuts === 0) askUser?.();
  }
  // Nothing is sent again in the name of somebody else.
  const isSameUser = user !== undefined && user === getStorageItem("User-Id");
  if (isSameUser && (renewal === "done" || !isInUse())) return "done";
  return renewal === "failed" ? "failed" : "refused";
}
