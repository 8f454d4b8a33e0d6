import { fireEvent, render, screen } from "@testing-library/react";
import { range } from "es-toolkit";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { notifyUser } from "@/kit/feedback/notify-user";
import { AntSelect } from "./AntSelect";
import { searchByLabel, searchByLabelOrId, searchTree } from "./options";
import { TreeSelect } from "./TreeSelect";

vi.mock("@/kit/feedback/notify-user", () => ({ notifyUser: vi.fn() }));
beforeEach(() => vi.mocked(notifyUser).mockClear());
afterEach(() => void vi.unstubAllGlobals());

test("while it loads, a select offers nothing to choose", () => {
  render(<AntSelect open loading options={[{ value: 5, label: "125 kVA" }]} />);
  expect(screen.getAllByText("Loading...").length).toBeGreaterThan(0);
  expect(screen.queryByText("125 kVA")).toBeNull();
});

test("a select finds a name as lists do, whatever its accents, and never by its id", () => {
  const options = [
    { value: 12, label: "Alībāg DG 1" },
    { value: 5, label: "Pune DG 2" },
  ];
  render(<AntSelect open showSearch={searchByLabel} options={options} />);
  const found = (typed: string) => {
    fireEvent.change(screen.getByRole("combobox"), { target: { value: typed } });
    return options.filter(({ label }) => screen.queryAllByTitle(label).length > 0).map(({ value }) => value);
  };
  expect([found("alibag "), found("12"), found("dg")]).toEqual([[12], [], [12, 5]]);
});

const machines = range(30).map((value) => ({ value, label: `DG ${value}`, title: `DG ${value}` }));

test.each([
  ["select", "on a desk", 1000, 440, 440],
  ["select", "on a phone on its side", 390, 374, 163],
  ["select", "beside a phone's keyboard", 430, 414, 183],
  ["select", "with hardly any room", 190, 174, 63],
  ["tree", "with hardly any room", 190, 174, 63],
])("the list of a %s has its last row and what is typed in sight %s", (kind, _, height, whole, searched) => {
  const listHeight = () =>
    Number.parseInt(document.querySelector<HTMLElement>('[class$="list-holder"]')!.style.maxHeight);
  render(
    kind === "tree" ? (
      <TreeSelect open showSearch listHeight={440} treeData={machines} />
    ) : (
      <AntSelect open showSearch listHeight={440} options={machines} />
    ),
  );
  // The keyboard comes after the list.
  const resize = (innerHeight: number) => {
    vi.stubGlobal("innerHeight", innerHeight);
    fireEvent(window, new Event("resize"));
  };
  resize(height);
  expect(listHeight()).toBe(whole);
  fireEvent.change(screen.getByRole("combobox"), { target: { value: "dg" } });
  expect(listHeight()).toBe(searched);
  resize(1000);
  expect(listHeight()).toBe(440);
});

test("a list follows the finger until the page does", async () => {
  render(<AntSelect open options={machines} />);
  const row = screen.getByTitle("DG 2");
  const list = row.closest('[class$="list-holder"]')!;
  fireEvent.touchStart(row, { touches: [{ pageX: 0, pageY: 200 }] });
  const swipeTo = async (pageY: number, cancelable: boolean) => {
    fireEvent.touchMove(row, { touches: [{ pageX: 0, pageY }], cancelable });
    await new Promise((resolve) => setTimeout(resolve, 50));
    return list.scrollTop;
  };
  // A swipe that moves the page can't be cancelled any more.
  expect(await swipeTo(100, false)).toBe(0);
  expect(await swipeTo(100, true)).toBeGreaterThan(0);
});

const enter = (typed: string, key = "Enter") => {
  const field = screen.getByRole("combobox");
  fireEvent.input(field, { target: { value: typed } });
  // What the mouse lies on isn't meant.
  const lastRow = [...document.querySelectorAll(".ant-select-item-option, .ant-select-tree-treenode")].at(-1);
  if (lastRow) fireEvent.mouseMove(lastRow);
  fireEvent.keyDown(field, { key, keyCode: key === "Tab" ? 9 : 13 });
};

test.each([
  ["PB-27", ["PB-271", "PB-27"], "PB-27"],
  ["7", ["17", "7"], "7"],
  // It isn't offered, or is only begun.
  ["PB-0024", ["PB-00240"], undefined],
  ["7", ["17"], undefined],
  ["k7xq", ["K7XQ2M9A", "K7XQ2M9B"], undefined],
  ["k7xq", ["K7XQ2M9A", "B4TT0C1D"], "K7XQ2M9A"],
  ["240", ["PB-00240", "PB-00241"], "PB-00240"],
  ["dg 1", ["Pune DG 10", "DG 10", "Pune DG 1"], "Pune DG 1"],
  ["india", ["British Indian Ocean Territory +246", "India +91"], "India +91"],
  ["pu", ["Kanpur", "Pune", "Puri"], "Pune"],
  ["goa", ["Pune"], undefined],
])("%s and Enter, among %j: %s", (typed, labels, chosen) => {
  const onChange = vi.fn<(value: number) => void>();
  // Ids say nothing of what their rows are called.
  const options = labels.map((label, index) => ({ value: [7, 27, 240][index] ?? index, label }));
  render(
    <AntSelect
      showSearch
      options={[{ value: 1, label: "Chosen" }, ...options]}
      value={1}
      onChange={onChange}
    />,
  );
  enter(typed);
  expect(
    onChange.mock.calls.map(([value]) => options.find((option) => option.value === value)?.label),
  ).toEqual(chosen ? [chosen] : []);
  expect(vi.mocked(notifyUser).mock.calls).toEqual(
    chosen ? [] : [["error", `"${typed}" is not in this list.`]],
  );
});

test.each([
  ["30", "Aerlin EM-30"],
  ["102", "Norval"],
  ["10", undefined],
])("where ids are known, %s and Enter take the name before the id: %s", (typed, chosen) => {
  const onChange = vi.fn<(value: number) => void>();
  const options = [
    { value: 30, label: "Fuel Sensor" },
    { value: 102, label: "Norval" },
    { value: 7, label: "Aerlin EM-30" },
  ];
  render(<AntSelect open showSearch={searchByLabelOrId} options={options} onChange={onChange} />);
  enter(typed);
  const found = onChange.mock.calls.map(([value]) => options.find((option) => option.value === value)?.label);
  expect(found).toEqual(chosen ? [chosen] : []);
});

test("a code that is scanned twice stays chosen, and Tab takes what was typed, too", () => {
  const onChange = vi.fn<(value: number[]) => void>();
  const options = [
    { value: 5, label: "KLV-5" },
    { value: 6, label: "KLV-6" },
  ];
  render(
    <AntSelect
      mode="multiple"
      showSearch={searchByLabel}
      options={options}
      value={[5]}
      onChange={onChange}
    />,
  );
  enter("KLV-5");
  enter("KLV-5", "Tab");
  expect(onChange).not.toHaveBeenCalled();
  enter("KLV-6", "Tab");
  expect(onChange.mock.calls[0]?.[0]).toEqual([5, 6]);
  // The text went with the choice.
  fireEvent.keyDown(screen.getByRole("combobox"), { key: "Tab", keyCode: 9 });
  expect(onChange).toHaveBeenCalledOnce();
});

test("who only passes an open select with Tab chooses nothing", () => {
  const onChange = vi.fn();
  render(<AntSelect open showSearch={searchByLabel} options={machines} onChange={onChange} />);
  const field = screen.getByRole("combobox");
  fireEvent.keyDown(field, { key: "Tab", keyCode: 9 });
  expect(onChange).not.toHaveBeenCalled();
  // Who has gone to another row means that.
  fireEvent.keyDown(field, { key: "ArrowDown", keyCode: 40 });
  fireEvent.keyDown(field, { key: "Tab", keyCode: 9 });
  expect(onChange.mock.lastCall?.[0]).toBe(1);
});

test("Delete empties a select, but neither one of several values nor one that is searched", () => {
  const onChange = vi.fn();
  const select = { allowClear: true, showSearch: searchByLabel, options: machines, onChange };
  const pressDelete = () => fireEvent.keyDown(screen.getByRole("combobox"), { key: "Delete", keyCode: 46 });
  const { unmount } = render(<AntSelect {...select} mode="multiple" value={[1, 2]} />);
  pressDelete();
  unmount();
  render(<AntSelect {...select} value={1} />);
  fireEvent.change(screen.getByRole("combobox"), { target: { value: "dg" } });
  pressDelete();
  expect(onChange).not.toHaveBeenCalled();
  fireEvent.change(screen.getByRole("combobox"), { target: { value: "" } });
  pressDelete();
  expect(onChange.mock.calls.map(([value]) => value)).toEqual([undefined]);
});

test("a tag that is typed again stays, and any other text becomes one", () => {
  const onChange = vi.fn<(value: string[]) => void>();
  render(<AntSelect mode="tags" options={[{ value: "Rooftop" }]} value={["Rooftop"]} onChange={onChange} />);
  enter("Rooftop");
  // A phone's keyboard adds a blank to the word that it offers.
  enter("Rooftop ");
  expect(onChange).not.toHaveBeenCalled();
  enter("Roof");
  expect(onChange.mock.calls[0]?.[0]).toEqual(["Rooftop", "Roof"]);
});

test.each([
  ["Enter", {}, 2],
  ["Tab", {}, 2],
  ["Tab", { treeCheckable: true }, [2]],
])("in a tree, too, %s chooses the exact name, also below what can't be chosen: %j", (key, look, chosen) => {
  const onChange = vi.fn<(value: unknown) => void>();
  const region = { value: 1, title: "Pune Region", disabled: true, children: [{ value: 2, title: "Pune" }] };
  render(
    <TreeSelect
      {...look}
      treeDefaultExpandAll
      showSearch={searchTree}
      treeData={[region]}
      onChange={onChange}
    />,
  );
  enter("pune", key);
  expect(onChange.mock.calls[0]?.[0]).toEqual(chosen);
});

test("where nodes are ticked each for itself, a typed name is added to what is chosen", () => {
  const onChange = vi.fn<(chosen: { value: number }[]) => void>();
  const treeData = [{ value: 1, title: "West", children: [{ value: 2, title: "Pune" }] }];
  const look = { treeCheckable: true, treeCheckStrictly: true, showSearch: searchTree, treeData };
  render(<TreeSelect<{ value: number }[]> {...look} value={[{ value: 1 }]} onChange={onChange} />);
  enter("pune", "Tab");
  expect(onChange.mock.lastCall?.[0].map(({ value }) => value)).toEqual([1, 2]);
  expect(notifyUser).not.toHaveBeenCalled();
});

test.each([
  ["itself", [2]],
  ["what holds it", [1]],
])("what is ticked in a tree stays so when it is typed again: %s", (_name, value) => {
  const onChange = vi.fn<(value: unknown) => void>();
  const treeData = [{ value: 1, title: "West", children: [{ value: 2, title: "Pune" }] }];
  render(
    <TreeSelect
      treeCheckable
      value={value}
      showSearch={searchTree}
      treeData={treeData}
      onChange={onChange}
    />,
  );
  enter("pune", "Tab");
  expect(onChange).not.toHaveBeenCalled();
});

test.each([
  [
    "select",
    (props: object) => <AntSelect {...props} options={[{ value: 1, label: "Pune", disabled: true }]} />,
  ],
  [
    "tree",
    (props: object) => <TreeSelect {...props} treeData={[{ value: 1, title: "Pune", disabled: true }]} />,
  ],
])("a %s doesn't take a disabled choice whose name is typed", (_, draw) => {
  const onChange = vi.fn();
  render(draw({ showSearch: true, onChange }));
  enter("Pune");
  expect(onChange).not.toHaveBeenCalled();
  expect(notifyUser).toHaveBeenCalledWith("error", '"Pune" is not in this list.');
});
