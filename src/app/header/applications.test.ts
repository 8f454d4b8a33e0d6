import { expect, test } from "vitest";
import { otherApplications } from "./applications";

test("offers the user's other applications of the customer, by name", () => {
  const application = (application_id: number, application_name: string) => ({
    application_id,
    application_name,
  });
  const reply = {
    application_details: [
      application(16, "DG Monitoring"),
      application(20, "Temperature  Monitoring"),
      application(4, "energy monitoring"),
      application(18, "Cold Storage Monitoring"),
    ],
    contact_details: [
      { contact_id: 1, application_subscribed: [18] },
      { contact_id: 2, application_subscribed: [16, 20, 4] },
    ],
  };
  expect(otherApplications(reply, { user_id: "2", client_id: 3001, application_id: 16 })).toEqual([
    { id: 4, name: "energy monitoring", address: "/enterprise/3001/energy-monitoring/" },
    { id: 20, name: "Temperature  Monitoring", address: "/enterprise/3001/temperature-monitoring/" },
  ]);
});
