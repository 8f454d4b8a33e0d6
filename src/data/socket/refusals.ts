import { renewalOf, signInAnew, signInNow } from "../requests/expiry";

let isTold = false;

/**
 * The platform turns a socket away when its sign-in is void: trying again can't help, a new sign-in
 * does. It is asked for once until a socket is let in again, so that a refusal for another reason
 * can't keep the user going in circles.
 */
export async function noteRefusal(isRefused: boolean) {
  const isNews = isRefused && !isTold;
  isTold = isRefused;
  // Out of reach: the next refusal is news again.
  if (isNews && (await renewalOf(signInNow(), signInAnew)) === "failed") isTold = false;
}
