import { noop } from "es-toolkit";
import { afterEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { draftOf } from "./draft/draft";
import { withFields } from "./draft/changes";
import { ThingSaver } from "./ThingSaver";

afterEach(() => vi.unstubAllGlobals());

test("a device from stock goes to the thing's customer before the thing does", async () => {
  const platform = fakeAnswers({});
  vi.stubGlobal("fetch", platform.fetch);
  const edited = { name: "Set", category: 18, configurations: [{ source_id: 9 }] };
  const thing = {
    page: { client_id: 500 },
    draft: withFields(draftOf(), { vendorName: 500 }),
    parties: { holder: 5, application: 16, assigner: 500 },
    choices: { forms: {}, unassigned: [{ id: 9, qr_code: "KQ9" }, { id: 10 }] },
    basics: { customers: [{ id: 5, name: "Mill" }] },
    edited,
  };
  await new ThingSaver().send(thing as never, noop);
  expect(platform.taken()).toEqual([
    [
      "/vendors/500/assign",
      {
        device_ids: [{ id: 9, serial_no: "KQ9" }],
        customer_id: 5,
        application_id: 16,
        device_vendor_id: 500,
        convert_device_to_things: false,
      },
    ],
    ["/clients/5/applications/16/things/add", { things: [edited] }],
  ]);
});
