import { act, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getFirmwareReleaseLog, getFirmwaresList } from "@/data/endpoints/devices";
import type { FirmwareDeviceType } from "@/data/records";
import { choose, press, textsOf } from "@/kit/fake-user";
import { FirmwareManagement } from "./FirmwareManagement";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/devices");
afterEach(() => vi.useRealTimers());

const settle = () => act(() => vi.advanceTimersByTimeAsync(100));

test("who lacks the feature gets no firmware by the address", () => {
  const location = { pathname: "/firmware-management", search: "" };
  const page = {
    client_id: 5,
    application_id: 17,
    location,
    getViewAccess: () => true,
    enabled_features: [],
  };
  render(<FirmwareManagement {...(page as unknown as PageProps)} />, { wrapper: MemoryRouter });
  screen.getByText("Access Denied");
  expect(getClientCustomersList).not.toHaveBeenCalled();
});

test("each build is listed with who uploaded it, and opens its own log", async () => {
  vi.useFakeTimers();
  const released_at = Date.parse("2026-03-10T10:00Z") / 1000;
  const build = {
    is_release: 1,
    released_by: "Asha",
    released_at,
    circuit_versions: [2],
    product_models: [3],
  };
  const types = [
    {
      id: 1,
      name: "Gateway",
      circuit_versions: [
        { id: 1, name: "1.0" },
        { id: 2, name: "2.0.1" },
      ],
      firmwares: [
        { ...build, id: 11, version: "1.2.0", release_type: 2 },
        { ...build, id: 12, version: "2.0.0", release_type: 1, download_link: "https://files.example/g.bin" },
        { ...build, id: 13, version: "2.0.1", is_release: 0, build_no: 7 },
      ],
    },
  ] as FirmwareDeviceType[];
  const applications = [
    { id: 18, name: "Energy" },
    { id: 16, name: "Generators" },
  ];
  vi.mocked(getClientCustomersList).mockResolvedValue({ status: "success", applications } as never);
  vi.mocked(getFirmwaresList).mockResolvedValue({ status: "success", device_types: types });
  vi.mocked(getFirmwareReleaseLog).mockImplementation(
    async ({ firmware_id }) =>
      ({
        status: "success",
        release_log: { features: [`News of ${firmware_id}`], bugfixes: [] },
        file_path: `a/b/${firmware_id}.bin`,
      }) as never,
  );
  const location = { pathname: "/firmware-management", search: "", hash: "" };
  const page = {
    client_id: 1,
    application_id: 12,
    location,
    history: { location, name() {}, replace() {} },
    getViewAccess: () => true,
    enabled_features: [],
  } as unknown as PageProps;
  render(
    <MemoryRouter>
      <FirmwareManagement {...page} />
    </MemoryRouter>,
  );
  await settle();
  await settle();
  const builds = () => textsOf(".firmware-build");
  const log = () => document.querySelector(".firmware-log")!.textContent;
  expect(builds()).toEqual([
    "Gateway V2.0.0MajorUploaded by Asha on 10/03/2026",
    "Gateway V1.2.0MinorUploaded by Asha on 10/03/2026",
  ]);
  const hardware = "Supported circuit versions:2.0.1Supported product models:3";
  expect(log()).toBe(`Release Log DownloadFile name:12.bin${hardware}Features:News of 12`);
  await press("Gateway V1.2.0");
  expect(log()).toBe(`Release LogFile name:11.bin${hardware}Features:News of 11`);
  await press("Dev");
  expect(builds()).toEqual(["Gateway V2.0.1Uploaded by Asha on 10/03/2026Build number: 7"]);
  expect(log()).toContain("News of 13");

  await choose("Application", "Energy");
  expect(vi.mocked(getFirmwaresList).mock.calls).toEqual([
    [1, { application: 16 }],
    [1, { application: 18 }],
  ]);
  vi.mocked(getFirmwaresList).mockResolvedValue({ status: "failure", message: "Not now" } as never);
  await choose("Application", "Generators");
  screen.getByText("Not now");
  // Those of the former application would be taken for this one's.
  expect(builds()).toEqual([]);
});

const firmwares = [{ id: 11, version: "1.2.0", is_release: 1 }];
const products = [
  { id: 1, name: "Gateway", firmwares },
  { id: 2, name: "Meter", firmwares },
] as FirmwareDeviceType[];
const pageAt = (pathname: string, push = (_: string) => {}) => {
  const location = { pathname, search: "", hash: "" };
  return {
    client_id: 5,
    application_id: 17,
    location,
    history: { location, name() {}, replace() {}, push },
    getViewAccess: () => true,
    enabled_features: ["FirmwareManagement:FirmwareManagement"],
  } as unknown as PageProps;
};
function haveProducts() {
  const applications = [{ id: 16, name: "Generators" }];
  vi.mocked(getClientCustomersList).mockResolvedValue({ status: "success", applications });
  vi.mocked(getFirmwaresList).mockResolvedValue({ status: "success", device_types: products });
  vi.mocked(getFirmwareReleaseLog).mockResolvedValue({ status: "success" } as never);
}

test("an upload is for the product that is looked at", async () => {
  haveProducts();
  const push = vi.fn<(path: string) => void>();
  const { rerender } = render(<FirmwareManagement {...pageAt("/firmware-management", push)} />, {
    wrapper: MemoryRouter,
  });
  await screen.findByText(/V1\.2\.0/);
  await press("Meter");
  await press("Upload");
  const [[path]] = push.mock.calls as [[string]];
  rerender(<FirmwareManagement {...pageAt(path)} />);
  await screen.findByText("Upload Firmware");
  expect(textsOf("[role=dialog] .ant-select-content").slice(0, 2)).toEqual(["Generators", "Meter"]);
});

test("who may only view reads the builds, and uploads none, also not by the address", async () => {
  haveProducts();
  const getViewAccess: PageProps["getViewAccess"] = (keys = []) => keys.includes("DeviceManagement:View");
  render(<FirmwareManagement {...pageAt("/firmware-management/1/upload")} getViewAccess={getViewAccess} />, {
    wrapper: MemoryRouter,
  });
  await screen.findByText(/V1\.2\.0/);
  expect(screen.queryByText("Upload")).toBeNull();
  expect(screen.queryByText("Upload Firmware")).toBeNull();
});
