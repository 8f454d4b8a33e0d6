import { expect, test } from "vitest";
import { applicationIdOf, applicationsOf, mediaOf } from "./applications";

const application_details = [
  { application_id: 17, application_name: "Partners", alert_delivery_media: ["email"] },
  { application_id: 16, application_name: "Generators", alert_delivery_media: ["email", "sms"] },
  { application_id: 6, application_name: "Air", alert_delivery_media: ["whatsapp"] },
];

test.each([
  ["a customer", 16, false, undefined, ["Generators"], 16, ["email", "sms"]],
  ["a partner, at first", 17, true, undefined, ["Air", "Generators", "Partners"], 16, ["email"]],
  ["a partner who has chosen", 17, true, "6", ["Air", "Generators", "Partners"], 6, ["email"]],
  ["staff at a customer's", 12, false, undefined, ["Air", "Generators", "Partners"], 6, ["whatsapp"]],
])(
  "%s sets the alerts of an application, by the channels that reach its people",
  (_name, signedIn, isOfPartner, named, names, shown, media) => {
    const applications = applicationsOf({ application_details }, signedIn);
    expect(applications.map(({ name }) => name)).toEqual(names);
    expect(applicationIdOf(applications, isOfPartner, named)).toBe(shown);
    expect(mediaOf(applications, isOfPartner, shown)).toEqual(media);
  },
);
