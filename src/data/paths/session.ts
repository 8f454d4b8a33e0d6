import type { UserAccess } from "../access";
import { platform, preferences, profile, signIn, type Reply, type ReplyState } from "../requests/endpoint";
import type { AccountCheckReply, LoginResult, SignInReplyState, UserProfile } from "../records";

export const loginUser = signIn.question("/login").replies<LoginResult>();
export const loginWithRefreshToken = signIn.question("/login/refresh").replies<LoginResult>();
/** The request layer itself says `isExpired`, of a sign-in that was void already. */
export const logoutUser = signIn.question("/logout").replies<SignInReplyState & { isExpired?: true }>();
export const sendLoginOtp = signIn.message("/otp/send").replies<ReplyState>();
export const checkUserAccount = signIn.question("/accounts/check").replies<AccountCheckReply>();
export const verifySignupOtp = signIn.question("/sign-up/verify").replies<Reply<{ token: string }>>();
export const signUpUser = signIn.question("/sign-up").replies<LoginResult>();

export const pushToken = signIn
  .put("/session/users/{user_id}/applications/{application_id}")
  .replies<SignInReplyState>();

export const userProfile = profile.get("/profile").replies<UserProfile>();
export const updateUserProfile = profile.post("/profile/edit").replies<SignInReplyState>();
export const sendVerificationOtp = profile.message("/profile/contact/otp").replies<ReplyState>();
export const verifyContactOtp = profile.post("/profile/contact/verify").replies<ReplyState>();

/** What the signed-in user may see and do at a customer, in the application the customer opens with. */
export const applicationDetails = platform.get("/clients/{client_slug}/access").replies<UserAccess>();
/** The same in an application named by its path word, such as "dg-monitoring". */
export const customerApplicationDetails = platform
  .get("/clients/{client_id}/applications/{application_slug}/access")
  .replies<UserAccess>();

export const updateUserPreferences = preferences
  .put("/users/{user_id}/clients/{client_id}/applications/{application_id}/preferences")
  .replies<ReplyState>();
