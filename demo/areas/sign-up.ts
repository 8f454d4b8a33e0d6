/*
 * Creates an account in two calls: the first exchanges a code for a random token, the second
 * exchanges that token and the form for an account, which `welcome` signs in at once. In between,
 * `proven` remembers in memory which number the token stands for.
 */
import { randomUUID } from "node:crypto";
import * as paths from "@/data/paths/session";
import { saveAddress, signUpRider } from "../rental/riders";
import { failure } from "../replies";
import { serveToAnyone } from "../serve";
import { accountOf, takeCode } from "../sessions";
import { welcome } from "./session";

/** Numbers that a code has proven, by the token that creates their account. */
const proven = new Map<string, string>();

serveToAnyone(paths.verifySignupOtp, ({ body }) => {
  const mobile = String(body.mobile_no);
  if (!takeCode(mobile, "SIGNUP", body.otp)) {
    return failure("The OTP is not right. Please try again.");
  }
  const token = randomUUID();
  proven.set(token, mobile);
  return { status: "success", token };
});

/** New accounts are riders of the rental store, until the platform stops. */
serveToAnyone(paths.signUpUser, (call) => {
  const { token, mobile_no, name, email, address } = call.body;
  // The comparison is strict and the proven number is kept as text, so it has to arrive as a
  // string.
  if (proven.get(String(token)) !== mobile_no) return { Status: "Failure", message: "Please begin again." };
  // This comes before the token is spent, so the form can be sent again with another address.
  if (accountOf({ email_id: email })) {
    return { Status: "Failure", message: "Another account uses this e-mail address already." };
  }
  const account = signUpRider({
    name: String(name),
    email: String(email ?? "")
      .trim()
      .toLowerCase(),
    mobile_no: String(mobile_no),
  });
  if (address) saveAddress(account.client_id, address);
  // The token is spent only once the account exists.
  proven.delete(String(token));
  return welcome(account, call);
});
