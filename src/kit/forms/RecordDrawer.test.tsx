import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { Input } from "antd";
import { expect, it, vi } from "vitest";
import { onLostAnswer } from "@/data/requests/lost-answers";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { heedFirstPress } from "@/kit/controls/first-press";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { FormDrawer } from "./FormDrawer";
import { RecordDrawer } from "./RecordDrawer";

it("opens the form on what is stored now, or says why it can't", async () => {
  const ask = vi
    .fn<() => Promise<{ name: string }>>()
    .mockRejectedValueOnce(new RequestFailure("failed", "Not there"));
  ask.mockResolvedValue({ name: "as stored now" });
  const onClose = vi.fn();
  const loadList = vi.fn();
  const leave = onLostAnswer(loadList);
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
  // Somebody else may have deleted what the list still offers.
  expect(loadList).toHaveBeenCalledOnce();
  leave();
  expect(screen.queryByLabelText("Name")).toBeNull();

  fireEvent.click(screen.getByText("Try again"));
  await waitFor(() => expect(screen.getByLabelText<HTMLInputElement>("Name").value).toBe("as stored now"));
  expect(screen.getAllByText("Edit")).toHaveLength(1);
});

it("saves nothing by a press that was meant for the loader's button in the same place", async () => {
  heedFirstPress();
  const submit = vi.fn(async () => undefined);
  const whileLoading = performance.now();
  render(
    <RecordDrawer title="Edit" ask={async () => ({})} draftOf={() => ({})} onClose={() => {}}>
      {() => (
        <FormDrawer title="Edit" okText="Approve" submit={submit} onClose={() => {}}>
          A form
        </FormDrawer>
      )}
    </RecordDrawer>,
  );
  const approve = await screen.findByRole("button", { name: "Approve" });
  const pressAt = (timeStamp: number) =>
    fireEvent(
      approve,
      Object.defineProperty(new MouseEvent("click", { bubbles: true }), "timeStamp", { value: timeStamp }),
    );
  pressAt(whileLoading);
  expect(submit).not.toHaveBeenCalled();
  await waitFor(() => {
    pressAt(performance.now() + 600);
    expect(submit).toHaveBeenCalled();
  });
});

it("stores what is added without the blanks around it, as in an edit, and nothing once it was left", async () => {
  const left = vi.fn();
  const endIfLeft = () => {
    throw new RequestFailure("failed", "Nothing was sent.");
  };
  const send = vi.fn(async (_draft: object) => ({ status: "success" }));
  const draftOf = () => ({ name: "", role: { id: "" }, ids: [1] });
  render(
    <RecordDrawer title="Add" draftOf={draftOf} onClose={() => {}}>
      {({ change, save }) => (
        <>
          <button onClick={() => change({ name: " TRK 12 ", role: { id: "7 " } })}>Paste</button>
          <button onClick={() => void save(send, () => {})}>Save</button>
          <button onClick={() => void save(send, endIfLeft).catch(left)}>Save and leave</button>
        </>
      )}
    </RecordDrawer>,
  );
  fireEvent.click(screen.getByText("Paste"));
  // By now it may have been added in another way.
  fireEvent.click(screen.getByText("Save and leave"));
  await waitFor(() => expect(left).toHaveBeenCalled());
  expect(send).not.toHaveBeenCalled();
  fireEvent.click(screen.getByText("Save"));
  await waitFor(() => expect(send).toHaveBeenCalledWith({ name: "TRK 12", role: { id: "7" }, ids: [1] }));
});
