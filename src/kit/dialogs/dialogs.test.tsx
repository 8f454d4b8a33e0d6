import { createRef, type ReactNode, useState } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { ConfigProvider } from "antd";
import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { done, type Outcome } from "@/data/requests/outcome";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { AntModal } from "@/kit/controls/AntModal";
import { BottomDrawer } from "@/kit/controls/BottomDrawer";
import { watchBack } from "@/kit/controls/covers";
import { isDialogOpen, press, pressBack, textsOf } from "@/kit/fake-user";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { ActionDialog } from "./ActionDialog";
import { BusyCover } from "./BusyCover";
import { DialogFrame } from "./DialogFrame";
import { DownloadModal } from "./DownloadModal";

beforeAll(watchBack);
afterEach(() => {
  vi.useRealTimers();
});

test("who closes a dialog that is taken away goes on where it was opened", async () => {
  const page = (isAsked: boolean) => (
    <>
      <button type="button">Complete</button>
      {isAsked && <DialogFrame />}
    </>
  );
  const { rerender } = render(page(false));
  const button = screen.getByText("Complete");
  button.focus();
  rerender(page(true));
  screen.getByText("Close").closest("button")!.focus();
  rerender(page(false));
  await vi.waitFor(() => expect(document.activeElement).toBe(button));
});

test("a question names what its own words lack, and of two answers leaving it is neither", async () => {
  const [submit, submitOther, onClose] = [
    vi.fn(async () => undefined),
    vi.fn(async () => undefined),
    vi.fn(),
  ];
  render(
    <ActionDialog
      title="Confirmation"
      about={["Pump 1", "Acme"]}
      cancelText="Reject"
      modal={{ closable: true }}
      {...{ submit, submitOther, onClose }}
    >
      <p>
        Complete <em>Service</em> for Pump 1?
      </p>
    </ActionDialog>,
  );
  expect(screen.getByRole("dialog").textContent).toBe("ConfirmationAcmeComplete Service for Pump 1?RejectOk");
  await act(async () => fireEvent.click(screen.getByText("Reject")));
  expect([submit, submitOther, onClose].map(({ mock }) => mock.calls.length)).toEqual([0, 1, 0]);
  fireEvent.click(document.querySelector(".ant-modal-close")!);
  expect([submit, submitOther, onClose].map(({ mock }) => mock.calls.length)).toEqual([0, 1, 1]);
});

test("a download is handed over once, in a format that is offered, and is seen working until it ends", async () => {
  let end = () => {};
  let tell = (_step: string) => {};
  const callback = vi.fn((_format: string, onProgress: typeof tell) => {
    tell = onProgress;
    return new Promise<void>((resolve) => (end = resolve));
  });
  const dialog = createRef<DownloadModal>();
  const { rerender } = render(<DownloadModal ref={dialog} formats={["xlsx", "csv"]} callback={callback} />);
  act(() => dialog.current?.showModal());
  expect(screen.getByText("Please choose your required file format to download.")).toBeTruthy();
  expect(screen.queryByText("PDF")).toBeNull();
  fireEvent.click(screen.getByText("Download"));
  fireEvent.click(screen.getByText("Download"));
  expect(callback.mock.calls).toEqual([["xlsx", expect.any(Function)]]);
  expect(dialog.current?.state.downloadOngoing).toBe(true);
  act(() => tell("Drawing page 2 of 5"));
  screen.getByText("Drawing page 2 of 5");
  await act(async () => end());
  expect(dialog.current?.state.downloadOngoing).toBe(false);

  act(() => dialog.current?.showModal());
  fireEvent.click(screen.getByText("Cancel"));
  expect(isDialogOpen()).toBe(false);
  act(() => dialog.current?.showModal());
  fireEvent.click(screen.getByText("CSV"));
  fireEvent.click(screen.getByText("Download"));
  expect(callback.mock.calls.map(([format]) => format)).toEqual(["xlsx", "csv"]);
  // Nothing is said of the pages of the file before.
  expect(textsOf(".download-step")).toEqual(["Writing the file"]);
  await act(async () => end());

  rerender(<DownloadModal ref={dialog} report_name="Daily" callback={callback} />);
  act(() => dialog.current?.showModal());
  expect(textsOf(".download-modal .heading, .download-formats label")).toEqual([
    "Please choose your required file format to download your Daily report.",
    "PDF",
    "CSV",
    "XLSX",
  ]);
});

test("a dialog that has saved says so, tells its page, and closes", async () => {
  const told: string[] = [];
  render(
    <ThemeProvider>
      <ActionDialog
        title="SIM card"
        about={null}
        submit={async () => done({})}
        doneText="The SIM card was saved"
        onDone={() => told.push("saved")}
        onClose={() => told.push("closed")}
      >
        Fields
      </ActionDialog>
    </ThemeProvider>,
  );
  fireEvent.click(screen.getByText("Ok"));
  await screen.findByText("The SIM card was saved");
  expect(told).toEqual(["saved", "closed"]);
});

test.each([
  ["dialog", ActionDialog],
  ["drawer", FormDrawer],
])(
  "a %s sends nothing while its button is disabled, says what became of it, and is closed by Cancel, but not while it sends",
  async (_, Form) => {
    let answer = (_outcome: Outcome<unknown>) => {};
    const submit = vi.fn(() => new Promise<Outcome<unknown>>((resolve) => (answer = resolve)));
    const onClose = vi.fn();
    const hasCross = { closable: true, modal: { closable: true } };
    const form = (okDisabled: boolean) => (
      <Form title="Firmware" about={null} okText="Update" {...{ okDisabled, submit, onClose, ...hasCross }}>
        Fields
      </Form>
    );
    const { rerender } = render(form(true), { wrapper: ThemeProvider });
    await press("Update");
    expect(submit).not.toHaveBeenCalled();
    rerender(form(false));
    await press("Update");
    expect(submit).toHaveBeenCalledOnce();
    await press("Cancel");
    for (const cross of document.querySelectorAll(".ant-drawer-close, .ant-modal-close"))
      fireEvent.click(cross);
    await pressBack();
    expect(onClose).not.toHaveBeenCalled();
    await act(async () => answer({ kind: "failed", message: "This may have been saved", mayBeDone: true }));
    expect(textsOf(".form-drawer-doubt")).toEqual(["This may have been saved"]);
    await press("Cancel");
    expect(onClose).toHaveBeenCalledOnce();
  },
);

const shows = { title: "Trip 7", children: "12 km" };
const asks = { title: "Add", children: "Fields", submit: async () => undefined };

test.each<[string, (onClose: () => void) => ReactNode, closedBy: string[]]>([
  [
    "a press beside a drawer closes it, and so do Escape and Back",
    (onClose) => <AntDrawer visible {...{ ...shows, onClose }} />,
    ["mask", "Escape", "Back"],
  ],
  [
    "a press beside a dialog closes it, and so do Escape and Back",
    (onCancel) => <AntModal visible {...{ ...shows, onCancel }} />,
    ["mask", "Escape", "Back"],
  ],
  [
    "a drawer with a form is closed by Back alone",
    (onClose) => <FormDrawer {...{ ...asks, onClose }} />,
    ["Back"],
  ],
  [
    "a question with fields is closed by Escape and Back, but not by a press beside it",
    (onClose) => <ActionDialog about={null} {...{ ...asks, onClose }} />,
    ["Escape", "Back"],
  ],
])("%s", async (_, draw, closedBy) => {
  const closed: string[] = [];
  let way = "mask";
  render(
    draw(() => closed.push(way)),
    { wrapper: ThemeProvider },
  );
  const beside = document.querySelector(".ant-drawer-mask, .ant-modal-wrap")!;
  fireEvent.mouseDown(beside);
  fireEvent.mouseUp(beside);
  fireEvent.click(beside);
  way = "Escape";
  fireEvent.keyDown(screen.getByRole("dialog"), { key: "Escape", code: "Escape", keyCode: 27 });
  way = "Back";
  window.dispatchEvent(new MessageEvent("message", { data: { type: "back" } }));
  expect(closed).toEqual(closedBy);
});

test.each([
  ["a phone's", pressBack],
  ["a browser's", () => act(async () => window.history.back())],
])("of what lies one over the other, %s Back closes the uppermost alone", async (_, goBack) => {
  function Page() {
    const [open, setOpen] = useState(["machine", "question"]);
    const close = (name: string) => () => setOpen((all) => all.filter((one) => one !== name));
    return (
      <>
        <output>{open.join()}</output>
        <AntDrawer visible={open.includes("machine")} {...shows} onClose={close("machine")} />
        <AntModal visible={open.includes("question")} {...shows} onCancel={close("question")} />
      </>
    );
  }
  // Somebody's press has opened them.
  fireEvent.click(document.body);
  render(<Page />);
  for (const left of ["machine", ""]) {
    await goBack();
    await vi.waitFor(() => expect(document.querySelector("output")!.textContent).toBe(left));
  }
});

test.each([
  ["drawer", AntDrawer],
  ["dialog", AntModal],
])(
  "a %s keeps what was entered for the next time, unless its page wants it to begin anew",
  async (_, Layer) => {
    const page = (visible: boolean, destroyOnClose: boolean) => (
      <ConfigProvider theme={{ token: { motion: false } }}>
        <Layer title="Note" {...{ visible, destroyOnClose }}>
          <input aria-label="Note" />
        </Layer>
      </ConfigProvider>
    );
    const { rerender } = render(page(true, false));
    const note = () => document.querySelector<HTMLInputElement>("input")?.value;
    const reopen = async (destroyOnClose: boolean) => {
      fireEvent.change(document.querySelector("input")!, { target: { value: "Gate 2" } });
      for (const visible of [false, true]) await act(async () => rerender(page(visible, destroyOnClose)));
      return note();
    };
    expect([await reopen(false), await reopen(true)]).toEqual(["Gate 2", ""]);
  },
);

test("a swipe on a phone's drawer closes it once, unless it would cost what was chosen there", () => {
  const onClose = vi.fn();
  const drawer = (isKept: boolean) => <BottomDrawer visible {...{ ...shows, onClose, isKept }} />;
  const { rerender } = render(drawer(true));
  const swipe = () => {
    const line = screen.getAllByLabelText("Close").at(-1)!;
    fireEvent.pointerDown(line);
    for (const _ of [1, 2, 3]) fireEvent.pointerMove(line, { buttons: 1 });
    fireEvent.click(line, { detail: 1 });
    return onClose.mock.calls.length;
  };
  expect(swipe()).toBe(0);
  rerender(drawer(false));
  expect([swipe(), swipe()]).toEqual([1, 2]);
});

test("a page is covered while it is saved, and can be used again where that hangs", async () => {
  vi.useFakeTimers();
  render(<BusyCover visible />);
  const wait = (seconds: number) => act(() => vi.advanceTimersByTimeAsync(seconds * 1000));
  // Without a browser its way out never ends.
  const isCovered = () => document.querySelector(".busy-cover:not([class*=-leave])") !== null;
  await wait(1);
  expect(isCovered()).toBe(true);
  await wait(30);
  expect(isCovered()).toBe(false);
});
