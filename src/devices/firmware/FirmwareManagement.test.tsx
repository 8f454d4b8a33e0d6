import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { addFirmwareRelease, getFirmwareReleaseLog, getFirmwaresList } from "@/data/endpoints/devices";
import type { FirmwareDeviceType } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { fileUploadToS3 } from "@/data/upload";
import { choose, chosenIn, press, textsOf, type } from "@/kit/fake-user";
import { PageAt } from "@/kit/PageAt";
import { FirmwareManagement } from "./FirmwareManagement";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/devices");
vi.mock("@/data/upload");
afterEach(() => {
  vi.resetAllMocks();
  vi.useRealTimers();
});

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
        // No address of a file, and never a link.
        { ...build, id: 11, version: "1.2.0", release_type: 2, download_link: "javascript:alert(1)" },
        { ...build, id: 12, version: "2.0.0", release_type: 1, download_link: "https://files.example/g.bin" },
        {
          ...build,
          id: 13,
          version: "2.0.1",
          is_release: 0,
          build_no: 7,
          download_link: "https://files.example/dev.bin",
        },
        { ...build, id: 14, version: "2.0.1", is_release: 0, build_no: 6 },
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
        release_log:
          firmware_id === 13
            ? { features: [], bugfixes: ["It crashed"] }
            : { features: [`News of ${firmware_id}. `, "Faster"], bugfixes: [] },
        file_path: `a/b/${firmware_id}.bin`,
      }) as never,
  );
  const location = { pathname: "/firmware-management", search: "", hash: "" };
  const replace = vi.fn<(path: string) => void>();
  const page = {
    client_id: 1,
    application_id: 12,
    location,
    history: { location, name() {}, replace },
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
  const marked = () => textsOf(".firmware-build[aria-current=true] strong");
  const download = () => document.querySelector(".firmware-log a")?.getAttribute("href");
  expect(builds()).toEqual([
    "Gateway V2.0.0MajorUploaded by Asha on 10/03/2026",
    "Gateway V1.2.0MinorUploaded by Asha on 10/03/2026",
  ]);
  const hardware = "Supported circuit versions:2.0.1Supported product models:3";
  expect(log()).toBe(`Release Log DownloadFile name:12.bin${hardware}Features:News of 12. Faster`);
  expect(download()).toBe("https://files.example/g.bin");
  expect(marked()).toEqual(["Gateway V2.0.0"]);
  await press("Gateway V1.2.0");
  expect(marked()).toEqual(["Gateway V1.2.0"]);
  expect(log()).toBe(`Release LogFile name:11.bin${hardware}Features:News of 11. Faster`);
  await press("Dev");
  const trials = [7, 6].map(
    (number) => `Gateway V2.0.1Uploaded by Asha on 10/03/2026Build number: ${number}`,
  );
  expect(builds()).toEqual(trials);
  expect(log()).toBe(`Release Log DownloadFile name:13.bin${hardware}Features:No data found.`);
  expect(download()).toBe("https://files.example/dev.bin");
  await press("Gateway V2.0.1");
  expect(builds()).toEqual(trials);
  expect(log()).toBe(`Release LogFile name:14.bin${hardware}Features:News of 14. Faster`);
  // Whoever reloads the page has the same log again.
  const root = "/kelvra-x/firmware-management/1";
  expect(replace.mock.calls).toEqual([
    [`${root}/1.2.0/release-log`],
    [`${root}/2.0.1/dev-log`],
    [`${root}/2.0.1/dev-log`],
  ]);

  await choose("Application", "Energy");
  expect(textsOf(".firmware-application")).toEqual(["Energy"]);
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
const pageAt = (pathname: string, push = (_: string) => {}, replace = push) => {
  const location = { pathname, search: "", hash: "" };
  return {
    client_id: 5,
    application_id: 17,
    location,
    history: { location, name() {}, replace, push, returnTo: push },
    getViewAccess: () => true,
    enabled_features: ["FirmwareManagement:FirmwareManagement"],
  } as unknown as PageProps;
};
function haveProducts() {
  const applications = [
    { id: 18, name: "Energy" },
    { id: 16, name: "Generators" },
  ];
  const refusal = { status: "403", message: "Not yours" } as never;
  vi.mocked(getClientCustomersList).mockImplementation(async (client_id) =>
    client_id === 5 ? { status: "success", applications } : refusal,
  );
  vi.mocked(getFirmwaresList).mockImplementation(async (client_id) =>
    client_id === 5 ? { status: "success", device_types: products } : refusal,
  );
  vi.mocked(getFirmwareReleaseLog).mockImplementation(async ({ customer_id }) =>
    customer_id === 5 ? ({ status: "success", release_log: { features: ["Faster"] } } as never) : refusal,
  );
}

test.each([
  ["applications", getClientCustomersList, []],
  ["builds", getFirmwaresList, []],
  ["log of a build", getFirmwareReleaseLog, ["Gateway V1.2.0Uploaded by NA"]],
])("a page that lacks the %s says so, has the rest, and asks again", async (_, endpoint, builds) => {
  haveProducts();
  vi.mocked(endpoint).mockRejectedValueOnce(new RequestFailure("failed", "No network"));
  render(<FirmwareManagement {...pageAt("/firmware-management")} />, { wrapper: MemoryRouter });
  await screen.findByText("No network");
  expect(textsOf(".firmware-build")).toEqual(builds);
  await press("Try again");
  await screen.findByText("Faster");
  expect(screen.queryByText("No network")).toBeNull();
});

test("an application without products says so, and leads to the others", async () => {
  haveProducts();
  vi.mocked(getFirmwaresList).mockImplementation(async (_, { application }) => ({
    status: "success",
    device_types: application === 18 ? [] : products,
  }));
  render(<FirmwareManagement {...pageAt("/firmware-management")} />, { wrapper: MemoryRouter });
  // What is on its way isn't missing.
  expect(screen.queryByText("No device types found.")).toBeNull();
  await screen.findByText("Faster");
  await choose("Application", "Energy");
  await screen.findByText("No device types found.");
  expect(textsOf(".firmware-build")).toEqual([]);
  await choose("Application", "Generators");
  await screen.findByText("Faster");
});

test("an upload is for the application and the product that are looked at", async () => {
  haveProducts();
  const push = vi.fn<(path: string) => void>();
  const replace = vi.fn<(path: string) => void>();
  const { rerender } = render(<FirmwareManagement {...pageAt("/firmware-management", push, replace)} />, {
    wrapper: MemoryRouter,
  });
  await screen.findByText(/V1\.2\.0/);
  await choose("Application", "Energy");
  await screen.findByText(/V1\.2\.0/);
  type("Search Version", "9");
  await press("Dev");
  screen.getByText("No firmwares found.");
  // Another product begins with all its releases.
  await press("Meter");
  expect(textsOf(".firmware-build")).toEqual(["Meter V1.2.0Uploaded by NA"]);
  const root = "/iot-platform/firmware-management";
  expect(replace.mock.calls.flat()).toEqual([`${root}/1/`, `${root}/2/1.2.0/release-log`]);
  await press("Dev");
  await press("Upload");
  const [[path]] = push.mock.calls as [[string]];
  rerender(<FirmwareManagement {...pageAt(path, push)} />);
  await screen.findByText("Upload Firmware");
  expect(["Application *", "Product *"].map(chosenIn)).toEqual(["Energy", "Meter"]);
  expect(textsOf("[role=dialog] .ant-radio-wrapper-checked")).toEqual(["Dev"]);
  // Back to that product.
  await press("Cancel");
  expect(push).toHaveBeenLastCalledWith(`${root}/2/`);
});

test("after an upload the page shows the new build of that product, whatever was chosen and searched before", async () => {
  const build = (id: number, version: string) => ({ id, version, is_release: 1, release_type: 1 });
  const meter = { id: 5, name: "Meter", firmwares: [build(12, "1.1.0"), build(11, "1.0.0")] };
  const types = [products[0]!, meter] as FirmwareDeviceType[];
  haveProducts();
  vi.mocked(getFirmwaresList).mockImplementation(async () => ({
    status: "success",
    device_types: [...types],
  }));
  vi.mocked(getFirmwareReleaseLog).mockImplementation(
    async ({ customer_id, firmware_id }) =>
      ({
        status: "success",
        release_log: { features: [`News of ${firmware_id} for ${customer_id}`] },
      }) as never,
  );
  vi.mocked(fileUploadToS3).mockResolvedValue({ kind: "done", reply: "key" });
  vi.mocked(addFirmwareRelease).mockImplementation(async () => {
    types[1] = { ...meter, firmwares: [...meter.firmwares, build(13, "1.2.0")] } as FirmwareDeviceType;
    return { status: "success" };
  });
  render(
    <PageAt
      Page={FirmwareManagement}
      start="/kelvra-x/firmware-management"
      client_id={5}
      application_id={17}
      enabled_features={["FirmwareManagement:FirmwareManagement"]}
      getViewAccess={() => true}
    />,
    { wrapper: MemoryRouter },
  );
  await screen.findByText(/V1\.2\.0/);
  await press("Meter");
  type("Search Version", "1.0.0");
  expect(textsOf(".firmware-build strong")).toEqual(["Meter V1.0.0"]);
  await press("Meter V1.0.0");
  await screen.findByText("News of 11 for 5");
  // It has no models.
  expect(textsOf(".firmware-log")).toEqual([
    "Release LogFile name:No file foundSupported circuit versions:NAFeatures:News of 11 for 5",
  ]);
  await press("Upload");
  await choose("Release Type *", "Minor");
  type("Version *", "1.2.0");
  type("Features *", "Faster");
  await act(async () => {
    const files = [new File(["x"], "main.bin")];
    fireEvent.change(document.querySelector("input[type=file]")!, { target: { files } });
  });
  await press("Submit");
  await screen.findByText("News of 13 for 5");
  const shown = ["1.2.0", "1.1.0", "1.0.0"].map((version) => `Meter V${version}MajorUploaded by NA`);
  expect(textsOf(".firmware-build")).toEqual(shown);
  // They stand open, and can be folded away.
  await press("Older builds of version 1");
  expect(textsOf(".firmware-build")).toEqual(shown.slice(0, 1));
  expect(document.querySelector("input[type=file]")).toBeNull();
  expect(vi.mocked(addFirmwareRelease).mock.lastCall).toMatchObject([
    5,
    { device_type_id: 5, version: "1.2.0" },
  ]);
  // Another application begins with its first product, and all its builds.
  type("Search Version", "1.1");
  await choose("Application", "Energy");
  await screen.findByText("Gateway V1.2.0");
  expect(textsOf("[role=tab][aria-selected=true], .firmware-build strong")).toEqual([
    "Gateway",
    "Gateway V1.2.0",
  ]);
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

test("an address with a log of development builds opens those, and a form that is loaded anew is closed", async () => {
  haveProducts();
  render(<FirmwareManagement {...pageAt("/firmware-management/1/1.2.0/dev-log")} />, {
    wrapper: MemoryRouter,
  });
  await screen.findByText("No firmwares found.");
  expect(textsOf(".ant-segmented-item-selected")).toEqual(["Dev"]);
  cleanup();
  const replace = vi.fn<(path: string) => void>();
  render(<FirmwareManagement {...pageAt("/firmware-management/1/upload", noop, replace)} />, {
    wrapper: MemoryRouter,
  });
  expect(replace.mock.calls).toEqual([["/iot-platform/firmware-management"]]);
});
