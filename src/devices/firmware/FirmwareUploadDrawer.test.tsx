import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { addFirmwareRelease } from "@/data/endpoints/devices";
import type { Outcome } from "@/data/requests/outcome";
import { fileUploadToS3 } from "@/data/upload";
import { FirmwareUploadDrawer } from "./FirmwareUploadDrawer";

vi.mock("@/data/endpoints/devices");
vi.mock("@/data/upload");

test("a release is recorded as it stands when its file is stored", async () => {
  let endUpload!: (outcome: Outcome<string>) => void;
  vi.mocked(fileUploadToS3).mockImplementation(() => new Promise((resolve) => (endUpload = resolve)));
  vi.mocked(addFirmwareRelease).mockResolvedValue({ status: "success" });
  const types = [{ id: 5, name: "Meter" }];
  const page = { client_id: 1, applications: [], application: 16, types, type_id: 5 };
  const { baseElement } = render(<FirmwareUploadDrawer {...page} kind="dev" onAdded={noop} onClose={noop} />);
  const enter = (label: string, value: string) =>
    fireEvent.change(screen.getByLabelText(label), { target: { value } });
  const attach = (name: string) =>
    act(async () => {
      const files = [new File(["x"], name)];
      fireEvent.change(baseElement.querySelector("input[type=file]")!, { target: { files } });
    });
  const submit = () => act(async () => void fireEvent.click(screen.getByRole("button", { name: "Submit" })));
  const store = (reply: string) => act(async () => endUpload({ kind: "done", reply }));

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
    [1, { version: "1.0.2", firmware_link: "new" }],
  ]);
});
