import type { DevicePageProps } from "@/devices";
import { expect, test, vi } from "vitest";
import { getVendorThingsList } from "@/data/endpoints/things";
import { loadRentalThings } from "./load";

vi.mock("@/data/endpoints/things", { spy: true });

test("only what a partner rents out is listed, not all its things", async () => {
  vi.mocked(getVendorThingsList).mockResolvedValue({ status: "success", things: [] });
  await loadRentalThings({ client_id: 9, application_id: 17 } as DevicePageProps);
  expect(getVendorThingsList).toHaveBeenCalledWith({ vendor_id: 9, application_id: 17 }, { rental: true });
});
