import { render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { customerZone, setUserZone } from "@/data/time";
import { AppSwitcher } from "./AppSwitcher";

vi.mock("@/data/endpoints/customers");

test("the customer's zone, on which the days of all pages hang, outlives a lost answer", async () => {
  setUserZone("America/Los_Angeles");
  vi.mocked(getCustomerInfo)
    .mockRejectedValueOnce(new RequestFailure("failed", "No answer"))
    .mockResolvedValue({ status: "success", client_time_zone: "Asia/Dubai" } as never);
  render(<AppSwitcher client_id={3012} application_id={16} />);
  await vi.waitFor(() => expect(customerZone()).toBe("Asia/Dubai"));
});
