/*
 * Exercises the rental store through its endpoints, as two riders and the hub. The riders are
 * signed up once for the whole file, and bookings, payments and documents live in memory, so what
 * one step leaves behind is there for the next.
 */
import { expect, test } from "vitest";
import { updateUserDocuments } from "@/data/paths/customers";
import * as paths from "@/data/paths/rental";
import type { Endpoint } from "@/data/requests/endpoint";
import { type Account, accounts } from "../accounts";
import { answerTo } from "../call-as";
import { documentsOf, savePictures, signUpRider } from "../rental/riders";
import { DAY, HOUR } from "../world/calendar";
import { now } from "../world/clock";
import { decide, payments, signedReply } from "./payments";

const call = <Answer>(user: Account, operation: Endpoint<string, Answer>, body = {}, ids = {}) =>
  answerTo(user, operation, ids, body);

/**
 * The name doubles as the mobile number, which gives the two riders different ones.
 */
const [rider, other] = ["One", "Two"].map((name) => signUpRider({ name, email: "", mobile_no: name }));

test("a booking holds its bike, and is paid once, by its rider, with the gateway's own reply", () => {
  // Both riders ask for this very same hour, so the second request must collide with the first.
  const ride = { id: 3, start_time: now() + 20 * DAY, end_time: now() + 20 * DAY + HOUR };
  const entity_id = call(rider, paths.addStoreBooking, ride).order_id;
  expect(call(other, paths.addStoreBooking, ride).message).toContain("is free");
  expect(call(other, paths.initiatePayment, { entity_id }).status).toBe(403);

  const payment = payments.get(call(rider, paths.initiatePayment, { entity_id }).data!.orderId!)!;
  const verify = (payment_data: object) =>
    call(rider, paths.verifyPayment, { order_id: payment.id, payment_data }).payment_status;
  // The signature covers the id and the result together. This one was made while the result was
  // still undefined, so it doesn't fit a reply altered to "paid".
  expect(verify({ ...signedReply(payment), result: "paid" })).toBeUndefined();
  decide(payment, true);
  // Verifying twice gives the same success, so a repeated report does no harm. The booking itself
  // can't be paid again, as deciding has cleared its pay_by.
  expect([verify(signedReply(payment)), verify(signedReply(payment))]).toEqual(["success", "success"]);
  expect(call(rider, paths.initiatePayment, { entity_id }).status).toBe("failure");
});

test("only the hub approves a document, and a new picture has to be approved again", () => {
  const ids = { vendor_id: 2067, client_id: rider.client_id, user_id: rider.id };
  const approve = (user: Account) => call(user, updateUserDocuments, { aadhar_verified: 1 }, ids).status;
  const hub = accounts.find(({ client_id }) => client_id === 2067)!;
  // The riders come first in the list, so their refusals are tested while the document is not yet
  // approved.
  expect([rider, other, hub].map(approve)).toEqual([403, 403, "Success"]);
  // Saving pictures must set the flag that the hub has just raised back to 0.
  savePictures(rider.id, { aadhar: { front: "new", back: "" } });
  expect(documentsOf(rider.id).aadhar_verified).toBe(0);
});
