import { pick } from "es-toolkit";
import { ApplicationCode, type UserPreferences } from "../access";
import type { ClientApplication, Id, Ids } from "../requests/endpoint";
import * as paths from "../paths/session";
import type {
  Contact,
  LoginRequest,
  LogoutRequest,
  ProfileFields,
  SignInHead,
  SignUpRequest,
} from "../records";
import { wholeAccess } from "../records/whole-lists";
import { signingOut } from "../requests/expiry";
import { send, unread } from "../requests/send";

const contactFields = ["mobile_no", "email_id"] as const;

export const loginUser = (head: SignInHead, body: LoginRequest) => send(paths.loginUser, {}, { head, body });

/** Only the platform's own word ends a sign-in. */
export const loginWithRefreshToken = (head: SignInHead) =>
  send(paths.loginWithRefreshToken, {}, { head, ifExpired: { Status: "Failure" }, needsSoundServer: true });

/** An empty head lets the stored token go along. */
export const logoutUser = (head: SignInHead, body: LogoutRequest) =>
  signingOut(send(paths.logoutUser, {}, { head, body, ifExpired: { Status: "Success", isExpired: true } }));

/** Sends a one-time code; the query says what it is for. */
export const sendLoginOtp = (contact: Contact, { purpose }: { purpose: string }) =>
  send(paths.sendLoginOtp, {}, { query: { purpose }, body: pick(contact, contactFields) });

export const checkUserAccount = (contact: Contact) => send(paths.checkUserAccount, {}, { body: contact });

export const verifySignupOtp = (body: { purpose: string; mobile_no: string; otp: number }) =>
  send(paths.verifySignupOtp, {}, { body });

export const signUpUser = (head: SignInHead, body: SignUpRequest) =>
  send(paths.signUpUser, {}, { head, body });

/** The phone's shell sends this by itself, so the token comes with it and not from the request layer. */
export const updatePushToken = (
  user_id: Id,
  token: string,
  body: { MobileDeviceId: string; MobileDeviceOS: number },
) =>
  send(
    paths.pushToken,
    { user_id, application_id: ApplicationCode.generatorMonitoring },
    { head: { "auth-token": token, source: "app" }, body },
  );

/** The same to a new address or number of the signed-in user. */
export const sendVerificationOtp = (contact: Contact, { purpose }: { purpose: string }) =>
  send(paths.sendVerificationOtp, {}, { query: { purpose }, body: pick(contact, contactFields) });

export const verifyContactOtp = (check: Contact & { otp: number | null }) =>
  send(paths.verifyContactOtp, {}, { body: check });

export const getUserProfile = () => send(paths.userProfile, {});

export const updateUserProfile = (changes: ProfileFields) =>
  send(paths.updateUserProfile, {}, { body: changes });

export const getApplicationDetails = (client_slug: string) =>
  send(paths.applicationDetails, { client_slug }).then(unread(wholeAccess));

export const getCustomerApplicationDetails = (ids: Ids<"client_id"> & { application_slug: string }) =>
  send(paths.customerApplicationDetails, ids).then(unread(wholeAccess));

export const updateUserPreferences = (
  ids: ClientApplication & Ids<"user_id">,
  preferences: Partial<UserPreferences>,
) => send(paths.updateUserPreferences, ids, { body: { preferences } });
