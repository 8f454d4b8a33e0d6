/*
 * Handles signing in, renewing a session, signing out and keeping one's own profile. Password,
 * code and refresh token are different proofs that all end in `welcome`, which opens a session and
 * answers with its tokens. Handlers under `serveToAnyone` find the account from the call, while
 * those under `serve` receive a `user`. A code is sent for a contact and a purpose and is later
 * taken with the same pair, so sending comes before the login or verification that needs it.
 */
import type { LoginResult, ProfileFields } from "@/data/records";
import * as paths from "@/data/paths/session";
import { accessRecordOf, customerFor, savePreferences } from "../access";
import { DEMO_PASSWORD, type Account } from "../accounts";
import { customerOf } from "../customers";
import { documentsOf, saveAddress, savePictures } from "../rental/riders";
import { failure } from "../replies";
import { serve, serveToAnyone, type Call } from "../serve";
import { demoSettings } from "../settings";
import { accountOf, accountOfToken, endSession, newSession, sendCode, takeCode, tokenFor } from "../sessions";
import { barOf, userOf } from "../users";
import { now } from "../world/clock";

const signInKeys = [demoSettings.APP_SIGN_IN_API_KEY, demoSettings.APP_QUENBY_SIGN_IN_API_KEY];

/**
 * Both login handlers ask this first, so with a wrong key no code is taken and no token is looked
 * up.
 */
const knowsTheKey = ({ headers }: Call) => signInKeys.includes(headers["api-key"] ?? "");
const wrongKey = { Status: "Failure", message: "This application may not sign in here." };

/**
 * The caller has to have established whose account it is, since only a bar is checked here.
 * Sign-up ends here too.
 */
export function welcome(account: Account, { setCookie }: Call): LoginResult {
  const bar = barOf(account);
  // A barred account is turned away before `last_login` changes or a session begins, whichever
  // proof it gave.
  if (bar) return { Status: "Failure", message: bar };
  userOf(account.id)!.last_login = now();
  // Both tokens are made for this one session, and the cookie holds the same auth token as the
  // reply.
  const session = newSession();
  const token = tokenFor(account, "auth", session);
  setCookie("PHPSESSID", token);
  return {
    Status: "Success",
    AuthToken: token,
    RefreshToken: tokenFor(account, "refresh", session),
    UserId: account.id,
    UserName: account.name,
    ClientId: account.client_id,
    ApplicationId: customerOf(account.client_id)?.application_id,
  };
}

/**
 * The address wins when both are given. Codes are sent and taken under this text, so both calls
 * have to carry the same contact.
 */
const contactOf = (body: Record<string, unknown>) => String(body.email_id ?? body.mobile_no ?? "");

serveToAnyone(paths.checkUserAccount, ({ body }) => {
  const account = accountOf(body);
  return account
    ? { status: "success", user_exist: true, is_password: account.hasPassword ?? false }
    : { status: "failure", user_exist: false, message: "No account found. Please check what you entered." };
});

serveToAnyone(paths.sendLoginOtp, ({ body, query }) => {
  const purpose = query.get("purpose") ?? "LOGIN";
  // Only a login needs an existing account. A purpose such as SIGNUP is for a number that has none
  // yet.
  if (purpose === "LOGIN" && !accountOf(body)) {
    return failure("No account found. Please check what you entered.");
  }
  sendCode(contactOf(body), purpose);
  return { status: "success", message: "OTP sent successfully!" };
});

serveToAnyone(paths.loginUser, (call) => {
  if (!knowsTheKey(call)) return wrongKey;
  const { body } = call;
  const account = accountOf(body);
  // The presence of `otp` decides the way: with it, the password isn't looked at, even if the code
  // is wrong. Without it, the account must have a password and the given one must match.
  const proven =
    body.otp === undefined
      ? account?.hasPassword && body.password === DEMO_PASSWORD
      : takeCode(contactOf(body), "LOGIN", body.otp);
  if (!account || !proven) {
    const what = body.otp === undefined ? "password" : "OTP";
    return { Status: "Failure", message: `The ${what} is not right. Please try again.` };
  }
  return welcome(account, call);
});

serveToAnyone(paths.loginWithRefreshToken, (call) => {
  if (!knowsTheKey(call)) return wrongKey;
  // Only a token of the refresh kind is asked for here. Success starts a new session with a new
  // pair of tokens.
  const account = accountOfToken(call.headers["refresh-token"], "refresh");
  return account ? welcome(account, call) : { Status: "Failure", message: "Please sign in again." };
});

serve(paths.logoutUser, ({ headers, setCookie }) => {
  if (headers["auth_token"]) endSession(headers["auth_token"]);
  // The cookie is emptied even when no token header came, and the reply is a success either way.
  setCookie("PHPSESSID", "");
  return { Status: "Success" };
});

/** Its token comes under a name of its own. */
serveToAnyone(paths.pushToken, ({ headers }) => ({
  Status: accountOfToken(headers["auth-token"]) ? "Success" : "Failure",
}));

serve(paths.userProfile, ({ user }) => {
  // Splits off the first word: "Ann Mary Lee" gives "Ann" and "Mary Lee", and a single word leaves
  // the last name empty.
  const [first = "", ...rest] = user.name.split(" ");
  return {
    Status: "Success",
    FirstName: first,
    LastName: rest.join(" "),
    EmailId: user.email,
    ContactNo: user.mobile_no,
    email_verified: Number(userOf(user.id)?.email_verified),
    mobile_verified: Number(userOf(user.id)?.mobile_verified),
    ...documentsOf(user.id),
  };
});

/** A new address or number comes by its verification only. */
serve(paths.updateUserProfile, ({ user, body }) => {
  const { FirstName, address, aadhar, driving_licence } = body as ProfileFields;
  // The address is kept for the customer, the pictures for the user. Both are saved before the
  // name is checked, so they stay saved when the name is then refused.
  if (address) saveAddress(user.client_id, address);
  savePictures(user.id, { aadhar, driving_licence });
  // Without `FirstName` the name stays as it is, so an address or pictures can be sent alone. A
  // `LastName` by itself changes nothing.
  if (FirstName === undefined) return { Status: "Success" };
  const name = `${String(body.FirstName ?? "")} ${String(body.LastName ?? "")}`.trim();
  if (!name) return { Status: "Failure", message: "Please enter a name." };
  user.name = name;
  return { Status: "Success" };
});

serve(paths.sendVerificationOtp, ({ user, body }) => {
  const holder = accountOf(body);
  // The user's own contact may be verified again; only one that belongs to another account is
  // refused.
  if (holder && holder !== user) return failure("Another account uses this already.");
  sendCode(contactOf(body), "VERIFY_CONTACT");
  return { status: "success" };
});

serve(paths.verifyContactOtp, ({ user, body }) => {
  // The code is taken under the contact in the body, which proves that contact before it is stored
  // below.
  if (!takeCode(contactOf(body), "VERIFY_CONTACT", body.otp)) {
    return failure("The OTP is not right. Please try again.");
  }
  // The address comes first here as in `contactOf`, so with both given, the one stored is the one
  // whose code was taken.
  if (body.email_id) user.email = String(body.email_id).toLowerCase();
  else user.mobile_no = String(body.mobile_no);
  userOf(user.id)![body.email_id ? "email_verified" : "mobile_verified"] = true;
  return { status: "success" };
});

serve(paths.applicationDetails, ({ user, params }) => accessRecordOf(user, params.client_slug));
serve(paths.customerApplicationDetails, ({ user, params }) => accessRecordOf(user, params.client_id));

serve(paths.updateUserPreferences, ({ user, params, body }) => {
  // Both ids of the path are checked: the user must be the caller, and the customer must be one
  // that the caller can reach.
  if (Number(params.user_id) !== user.id || !customerFor(user, params.client_id)) {
    return { status: 403, message: "These preferences are not yours." };
  }
  savePreferences(user.id, params.client_id, body.preferences as object);
  return { status: "success" };
});
