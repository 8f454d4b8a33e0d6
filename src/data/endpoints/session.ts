import { pick } from "es-toolkit";
import type { UserPreferences } from "../access";
import type { Id } from "../requests/endpoint";
import * as paths from "../paths/session";
import type {
  Contact,
  LoginRequest,
  LogoutRequest,
  OtpRequest,
  ProfileFields,
  SignInHead,
  SignUpRequest,
} from "../records";
import { changingSignIn } from "../requests/expiry";
import { send } from "../requests/send";

export const loginUser = (head: SignInHead, body: LoginRequest) => send(paths.loginUser, {}, { head, body });

export const loginWithRefreshToken = (head: SignInHead) =>
  changingSignIn(send(paths.loginWithRefreshToken, {}, { head, ifExpired: { Status: "Failure" } }));

/** An empty head lets the stored token go along. Nothing is left to end where the sign-in is void already. */
export const logoutUser = (head: SignInHead, body: LogoutRequest) =>
  changingSignIn(send(paths.logoutUser, {}, { head, body, ifExpired: { Status: "Success" } }));

export const sendLoginOtp = (request: OtpRequest) =>
  send(paths.sendLoginOtp, {}, { query: request.query_text, body: pick(request, ["mobile_no", "email_id"]) });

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
    { user_id, application_id: 16 },
    { head: { "auth-token": token, source: "app" }, body },
  );

/** Sends a one-time code to a new address or number of the signed-in user. */
export const sendVerificationOtp = (request: OtpRequest) =>
  send(
    paths.sendVerificationOtp,
    {},
    { query: request.query_text, body: pick(request, ["mobile_no", "email_id"]) },
  );

export const verifyContactOtp = (check: Contact & { otp: number | null }) =>
  send(paths.verifyContactOtp, {}, { body: check });

export const getUserProfile = () => send(paths.userProfile, {});

export const updateUserProfile = (changes: ProfileFields) =>
  send(paths.updateUserProfile, {}, { body: changes });

export const getApplicationDetails = (client_slug: string) => send(paths.applicationDetails, { client_slug });

export const getCustomerApplicationDetails = (client_id: Id, application_slug: string) =>
  send(paths.customerApplicationDetails, { client_id, application_slug });

export const updateUserPreferences = (
  user_id: Id,
  client_id: Id,
  application_id: Id,
  preferences: Partial<UserPreferences>,
) => send(paths.updateUserPreferences, { user_id, client_id, application_id }, { body: { preferences } });
