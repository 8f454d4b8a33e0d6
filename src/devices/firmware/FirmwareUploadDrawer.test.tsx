import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, onTestFinished, test, vi } from "vitest";
import { addFirmwareRelease, getFirmwaresList } from "@/data/endpoints/devices";
import type { FirmwareDeviceType } from "@/data/records";
import type { Outcome } from "@/data/requests/outcome";
import { fileUploadToS3 } from "@/data/upload";
import { choose, chosenIn, press, textsOf, type } from "@/kit/fake-user";
import { FirmwareUploadDrawer } from "./FirmwareUploadDrawer";

vi.mock("@/data/endpoints/devices");
vi.mock("@/data/upload");
// What jsdom leaves out.
Element.prototype.scrollIntoView = noop;

const attach = (name = "main.bin") =>
  act(async () => {
    const files = [new File(["x"], name)];
    fireEvent.change(document.querySelector("input[type=file]")!, { target: { files } });
  });

test("a release is recorded as it stands when its file is stored", async () => {
  let endUpload!: (outcome: Outcome<string>) => void;
  vi.mocked(fileUploadToS3).mockImplementation(() => new Promise((resolve) => (endUpload = resolve)));
  vi.mocked(addFirmwareRelease).mockResolvedValue({ status: "success" });
  const types = [
    { id: 6, name: "Tracker" },
    { id: 5, name: "Meter" },
  ];
  const page = { client_id: 1, applications: [], application: 16, types, type_id: 6 };
  render(<FirmwareUploadDrawer {...page} kind="release" onAdded={noop} onClose={noop} />);
  const enter = (label: string, value: string) =>
    fireEvent.change(screen.getByLabelText(label), { target: { value } });
  const submit = () => act(async () => void fireEvent.click(screen.getByRole("button", { name: "Submit" })));
  const store = (reply: string) => act(async () => endUpload({ kind: "done", reply }));

  await choose("Product *", "Meter");
  await press("Dev");
  enter("Version *", "1.0.0");
  enter("Features *", "Faster");
  await attach("old.bin");
  await submit();
  enter("Version *", "1.0");
  await store("old");
  await screen.findByText("Version is invalid");
  expect(addFirmwareRelease).not.toHaveBeenCalled();

  enter("Version *", "1.0.1");
  await submit();
  enter("Version *", "1.0.2");
  await attach("new.bin");
  await store("old");
  await store("new");
  expect(vi.mocked(addFirmwareRelease).mock.calls).toMatchObject([
    [1, { device_type_id: 5, build: 0, version: "1.0.2", firmware_link: "new" }],
  ]);
});

test("no release is recorded for a file that is removed during its upload, nor after a form is closed whose upload hangs", async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  let endUpload!: (outcome: Outcome<string>) => void;
  vi.mocked(fileUploadToS3)
    .mockReset()
    .mockImplementation(() => new Promise((resolve) => (endUpload = resolve)));
  vi.mocked(addFirmwareRelease).mockClear();
  const types = [{ id: 5, name: "Meter" }];
  const page = { client_id: 1, applications: [], application: 16, types, type_id: 5 };
  const { unmount } = render(<FirmwareUploadDrawer {...page} kind="dev" onAdded={noop} onClose={noop} />);
  type("Version *", "1.0.0");
  type("Features *", "Faster");
  const store = () => act(async () => endUpload({ kind: "done", reply: "late" }));
  await attach();
  await press("Submit");
  await press("Remove file");
  await store();
  expect(textsOf("[role=alert]")).toContain("Please select a file for upload!");
  expect(addFirmwareRelease).not.toHaveBeenCalled();

  await attach();
  await press("Submit");
  expect(fileUploadToS3).toHaveBeenCalledTimes(2);
  // By then it may be closed.
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  unmount();
  await store();
  expect(addFirmwareRelease).not.toHaveBeenCalled();
});

test("an upload begins with what the page shows, and goes out whole, also after a lost file and a refusal", async () => {
  const applications = [
    { value: 16, label: "Generators" },
    { value: 18, label: "Energy" },
  ];
  const types = [
    { id: 11, name: "Meter", circuit_versions: [{ id: 2, name: "1.0" }] },
    { id: 1, name: "Gateway", product_models: [3], circuit_versions: [{ id: 2, name: "2.0.1" }] },
  ] as FirmwareDeviceType[];
  vi.mocked(fileUploadToS3)
    .mockReset()
    .mockResolvedValueOnce({ kind: "failed", message: "The file could not be stored" })
    .mockImplementation(async (key) => ({ kind: "done", reply: key }));
  vi.mocked(addFirmwareRelease)
    .mockResolvedValue({ status: "success" })
    .mockResolvedValueOnce({ status: "failure", message: "There is a 1.2.0" });
  vi.mocked(getFirmwaresList)
    .mockResolvedValueOnce({ status: "failure", message: "No products" } as never)
    .mockResolvedValue({
      status: "success",
      device_types: [
        { ...types[1]!, name: "Gateway E" },
        { ...types[0]!, name: "Meter E" },
      ],
    });
  const onAdded = vi.fn<() => void>();
  const page = { client_id: 1, applications, application: 16, types, type_id: 11, kind: "release" as const };
  render(<FirmwareUploadDrawer {...page} onAdded={onAdded} onClose={noop} />);
  const chosen = () => ["Application *", "Product *"].map(chosenIn);

  // Another application's product has circuits of its own.
  await choose("Circuit Versions *", "1.0");
  await choose("Application *", "Energy");
  await screen.findByText("No products");
  expect(chosen()).toEqual(["Generators", "Meter"]);
  await choose("Application *", "Energy");
  // It has the same product, too.
  await waitFor(() => expect(chosen()).toEqual(["Energy", "Meter E"]));
  await choose("Product *", "Gateway E");
  await choose("Product Models *", "3");
  await choose("Circuit Versions *", "2.0.1");
  await choose("Release Type *", "Minor");
  type("Version *", "1.2.0");
  type("Features *", "Faster");
  await attach();
  await press("Remove file");
  await attach("notes.txt");
  await screen.findByText("Select a valid file!");
  await press("Submit");
  expect(textsOf(".form-problem")).toEqual(["Please select a file for upload!"]);
  expect(fileUploadToS3).not.toHaveBeenCalled();
  await attach();
  for (const reason of ["The file could not be stored", "There is a 1.2.0"]) {
    await press("Submit");
    await screen.findByText(reason);
    expect(onAdded).not.toHaveBeenCalled();
    await waitFor(() => expect(document.querySelector(".ant-btn-loading")).toBeNull());
  }
  await press("Submit");
  await waitFor(() => expect(onAdded).toHaveBeenCalled());
  // No file takes the place of another one in the store.
  const keys = vi.mocked(fileUploadToS3).mock.calls.map(([key]) => key);
  expect(new Set(keys).size).toBe(3);
  for (const key of keys) expect(key).toMatch(/^kelvra\/device-management\/firmwares\/11\/main_\d+\.bin$/);
  const release = {
    device_type_id: 1,
    release_type: 2,
    features: ["Faster"],
    bugfixes: [],
    application: 18,
    build: 1,
    version: "1.2.0",
    product_models: [3],
    circuit_versions: [2],
  };
  expect(vi.mocked(addFirmwareRelease).mock.calls).toEqual(
    keys.slice(1).map((key) => [1, { ...release, firmware_link: key }]),
  );
});
