import { noop } from "es-toolkit";
import { afterEach, expect, test, vi } from "vitest";
import { CustomerSpecificIds } from "@/data/access";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { draftOf } from "./draft/draft";
import { withFields } from "./draft/changes";
import { askFirst } from "@/kit/feedback/ask-first";
import { asksAboutSerialNo, ThingSaver } from "./ThingSaver";

vi.mock("@/kit/feedback/ask-first", () => ({ askFirst: vi.fn() }));

afterEach(() => vi.unstubAllGlobals());

const edited = { name: "Set", category: 18, configurations: [{ source_id: 9 }] };
const thingOf = (partner: number, user = partner, assigner = partner) =>
  ({
    page: { client_id: user },
    draft: withFields(draftOf(), { vendorName: partner }),
    parties: { holder: 5, application: 16, assigner },
    choices: { forms: {}, unassigned: [{ id: 9, qr_code: "KQ9" }, { id: 10 }] },
    basics: { customers: [{ id: 5, name: "Mill" }] },
    edited,
  }) as never;

const plain = CustomerSpecificIds.plainDevicesClient;

test.each([
  ["a partner", 500, 500, 500, false],
  ["the one whose devices become things by themselves", plain, plain, plain, true],
  ["a partner, for whose customer the platform's staff add the thing,", 500, 1, 5, false],
])(
  "a device from the stock of %s goes to the thing's customer before the thing does",
  async (_, partner, user, assigner, convert_device_to_things) => {
    const platform = fakeAnswers({});
    vi.stubGlobal("fetch", platform.fetch);
    await new ThingSaver().send(thingOf(partner, user, assigner), noop);
    expect(platform.taken()).toEqual([
      [
        `/vendors/${assigner}/assign`,
        {
          device_ids: [{ id: 9, serial_no: "KQ9" }],
          customer_id: 5,
          application_id: 16,
          device_vendor_id: partner,
          convert_device_to_things,
        },
      ],
      ["/clients/5/applications/16/things/add", { things: [edited] }],
    ]);
  },
);

test.each([
  [
    "is refused",
    async () => Response.json({ status: "failure", message: "Taken." }),
    /^Taken\. The device KQ9 belongs to Mill now\.$/,
  ],
  [
    "may have been added, as no answer came,",
    () => Promise.reject(new TypeError("Lost")),
    / The device KQ9 belongs to Mill now\. The device was not synced\.$/,
  ],
])("who adds a thing that %s reads what has become of its device", async (_, answer, message) => {
  const { fetch } = fakeAnswers({});
  vi.stubGlobal("fetch", (address: string, request: RequestInit) =>
    address.includes("things/add") ? answer() : fetch(address, request),
  );
  const outcome = await new ThingSaver().send(thingOf(500), noop);
  expect(outcome).toMatchObject({ message: expect.stringMatching(message) });
});

test.each<[string, object, stored: object | undefined, isAsked: boolean]>([
  ["engine", { engine_sl_no: "E1" }, undefined, true],
  ["genset", { genset_sl_no: "G1" }, undefined, true],
  ["engine, which nobody else has,", { engine_sl_no: "E2" }, undefined, false],
  ["stored engine", { engine_sl_no: "E1" }, { id: 7 }, false],
])(
  "whoever adds a thing with the number of a known %s is asked first: %o",
  async (_, numbers, stored, isAsked) => {
    const linked = "/clients/5/applications/16/things/serial-numbers/linked";
    const { fetch } = fakeAnswers({
      [`${linked}?engine_serial_no=E1`]: { is_linked: true },
      [`${linked}?genset_serial_no=G1`]: { is_linked: true },
    });
    vi.stubGlobal("fetch", fetch);
    vi.mocked(askFirst).mockClear();
    const thing = {
      draft: { ...draftOf(), stored },
      parties: { holder: 5, application: 16 },
      edited: { thing_details: numbers },
    };
    const question = { title: "Add thing", content: "Once more?", onOk: noop };
    expect(await asksAboutSerialNo(thing as never, question, noop)).toBe(isAsked);
    expect(askFirst).toHaveBeenCalledTimes(Number(isAsked));
  },
);
