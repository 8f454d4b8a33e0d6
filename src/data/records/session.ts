import type { Reply, ReplyState } from "../requests/endpoint";

/** The sign-in services write their own fields with capitals; some failures do not. */
export interface SignInReplyState {
  /** "Success" when the operation succeeded. */
  Status?: string;
  Message?: string;
  message?: string;
}

/** What signing in, refreshing a sign-in and signing up answer with. */
export interface LoginResult extends SignInReplyState {
  AuthToken?: string;
  RefreshToken?: string;
  UserId?: number | string;
  UserName?: string;
  ClientId?: number | string;
  ApplicationId?: number | string;
}

/** Headers of a sign-in call; they replace those that every other request carries. */
export type SignInHead = Record<string, string | number>;

/** A mobile number with "+" and dial code, or an e-mail address. */
export interface Contact {
  mobile_no?: string;
  email_id?: string;
}

export interface LoginRequest extends Contact {
  otp?: number;
  password?: string;
  source: string;
  source_id: number;
  /** The phone's push token. */
  MobileDeviceId?: string | null;
  MobileDeviceOS?: string | null;
}

export interface SignUpAddress {
  area?: string;
  city?: string;
  state?: string;
  pin_code?: string | number;
}

export interface SignUpRequest {
  /** From the check of the one-time code. */
  token: string;
  name: string;
  mobile_no: string;
  email: string;
  address: SignUpAddress;
  source: string;
  source_id: number;
  MobileDeviceId?: string | null;
  MobileDeviceOS?: string | null;
}

export interface LogoutRequest {
  applicationId?: string | null;
  MobileDeviceId?: string | null;
  userId?: string | null;
}

export type AccountCheckReply = Reply<{ user_exist: boolean; is_password: boolean }>;

/** Addresses of the pictures of an identity document. */
export interface DocumentPictures {
  front?: string;
  back?: string;
}

/** Review of an identity document: 1 approved, 2 rejected, anything else still open. */
export type DocumentReview = number;

export interface ProfileFields {
  FirstName?: string;
  LastName?: string;
  EmailId?: string;
  ContactNo?: string;
  address?: SignUpAddress;
  aadhar?: DocumentPictures;
  driving_licence?: DocumentPictures;
}

export interface UserProfile extends ProfileFields, SignInReplyState, Pick<ReplyState, "status"> {
  /** 1 is verified. */
  email_verified?: number;
  mobile_verified?: number;
  aadhar_verified?: DocumentReview;
  dl_verified?: DocumentReview;
  document_remarks?: string;
}
