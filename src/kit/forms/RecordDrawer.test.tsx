import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { Input } from "antd";
import { expect, it, vi } from "vitest";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { FormDrawer } from "./FormDrawer";
import { RecordDrawer } from "./RecordDrawer";

it("opens the form on what is stored now, or says why it can't", async () => {
  const ask = vi
    .fn<() => Promise<{ name: string }>>()
    .mockRejectedValueOnce(new RequestFailure("failed", "Not there"));
  ask.mockResolvedValue({ name: "as stored now" });
  const onClose = vi.fn();
  render(
    <ThemeProvider>
      <RecordDrawer title="Edit" ask={ask} draftOf={(stored) => ({ ...stored })} onClose={onClose}>
        {({ draft }) => (
          <FormDrawer title="Edit" submit={async () => undefined} onClose={onClose}>
            <Input aria-label="Name" defaultValue={draft.name} />
          </FormDrawer>
        )}
      </RecordDrawer>
    </ThemeProvider>,
  );
  await screen.findByText("Not there");
  fireEvent.click(screen.getByText("Cancel"));
  expect(onClose).toHaveBeenCalledOnce();
  expect(screen.queryByLabelText("Name")).toBeNull();

  fireEvent.click(screen.getByText("Try again"));
  await waitFor(() => expect(screen.getByLabelText<HTMLInputElement>("Name").value).toBe("as stored now"));
  expect(screen.getAllByText("Edit")).toHaveLength(1);
});

it("stores what is added without the blanks around it, as in an edit", async () => {
  const send = vi.fn(async (_draft: object) => ({ status: "success" }));
  const draftOf = () => ({ name: "", role: { id: "" }, ids: [1] });
  render(
    <RecordDrawer title="Add" draftOf={draftOf} onClose={() => {}}>
      {({ change, save }) => (
        <>
          <button onClick={() => change({ name: " TRK 12 ", role: { id: "7 " } })}>Paste</button>
          <button onClick={() => void save(send, () => {})}>Save</button>
        </>
      )}
    </RecordDrawer>,
  );
  fireEvent.click(screen.getByText("Paste"));
  fireEvent.click(screen.getByText("Save"));
  await waitFor(() => expect(send).toHaveBeenCalledWith({ name: "TRK 12", role: { id: "7" }, ids: [1] }));
});
