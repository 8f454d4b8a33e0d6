import { type ComponentProps, useState } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { textsOf } from "@/kit/fake-user";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import {
  clearedValues,
  filterBarOf,
  type FilterValues,
  isChosen,
  keptRows,
  type NamedFilter,
} from "../filters/named";
import { ListPage } from "./ListPage";
import { SelectionBar } from "./SelectionBar";
import { askIfHidden } from "./ticked";

afterEach(() => void vi.unstubAllGlobals());

interface Machine {
  id: number;
  name: string;
  kind: number;
  make: string;
  account: string;
}
const machines: Machine[] = [
  { id: 1, name: "DG 1", kind: 18, make: "Volta", account: "live" },
  { id: 2, name: "DG 2", kind: 18, make: "Hertz", account: "live" },
  { id: 3, name: "Pump 3", kind: 20, make: "Hertz", account: "live" },
  { id: 4, name: "DG 4", kind: 18, make: "Hertz", account: "trial" },
];

type Name = "kind" | "make" | "account";
const optionsOf = (...values: (string | number)[]) =>
  values.map((value) => ({ value, title: `Only ${value}` }));
const filters: NamedFilter<Machine, Name>[] = [
  {
    name: "kind",
    item: { placeholder: "Kind", optionData: optionsOf(18, 20) },
    keeps: ({ kind }, value) => isChosen(value, kind),
    clears: ["make"],
  },
  {
    name: "make",
    item: { placeholder: "Make", optionData: optionsOf("Volta", "Hertz") },
    keeps: ({ make }, value) => isChosen(value, make),
  },
  {
    name: "account",
    item: { placeholder: "Account", optionData: optionsOf("live", "trial"), allClearDisabled: true },
    keeps: ({ account }, value) => isChosen(value, account),
  },
];

function setUp() {
  const told = { lock: vi.fn<() => void>(), remove: vi.fn<() => void>() };
  const List = () => {
    const [values, setValues] = useState<FilterValues<Name>>({ account: "live" });
    const [ids, setIds] = useState<number[]>([]);
    const [onlySelected, setOnlySelected] = useState(false);
    const ticked = machines.filter(({ id }) => ids.includes(id));
    const shown = keptRows(onlySelected ? ticked : machines, filters, values);
    const ask = (title: string, onOk: () => void, isDangerous?: boolean) =>
      askIfHidden(title, ticked, shown, ({ name }) => name, onOk, isDangerous);
    const lock = () => ask("Lock machines?", told.lock);
    return (
      <ListPage
        isLoaded
        onRetry={() => {}}
        filters={filterBarOf(filters, values, setValues)}
        onClear={() => setValues(clearedValues(filters, values))}
        selection={
          <SelectionBar
            count={ids.length}
            text="Machines Selected"
            onlySelected={onlySelected}
            onOnlySelected={setOnlySelected}
            onDeselect={() => setIds([])}
            actions={[
              { label: "Lock", run: lock },
              { label: "Remove", allowed: false, run: told.remove },
              { label: "Delete", run: () => ask("Delete machines?", told.remove, true) },
              { label: "Start", shown: false },
            ]}
          />
        }
      >
        <ul>
          {shown.map(({ id, name }) => (
            <li key={id}>
              <button onClick={() => setIds([...ids, id])}>{name}</button>
            </li>
          ))}
        </ul>
      </ListPage>
    );
  };
  render(<List />, { wrapper: ThemeProvider });
  return told;
}

const press = (name: string) => fireEvent.click(screen.getByRole("button", { name }));
const shown = () => screen.getAllByRole("listitem").map(({ textContent }) => textContent);
const choose = (filter: string, title: string) => {
  fireEvent.mouseDown(screen.getByRole("combobox", { name: filter }));
  fireEvent.click(screen.getByTitle(title));
};

test("filters narrow the list together, another choice empties those below it, and clearing keeps what isn't counted", () => {
  setUp();
  expect(shown()).toEqual(["DG 1", "DG 2", "Pump 3"]);
  choose("Kind", "Only 18");
  choose("Make", "Only Volta");
  expect(shown()).toEqual(["DG 1"]);
  choose("Kind", "Only 20");
  expect(shown()).toEqual(["Pump 3"]);
  fireEvent.click(screen.getByText("Clear All Filters"));
  expect(shown()).toEqual(["DG 1", "DG 2", "Pump 3"]);
});

test("a filter of several values keeps the rows with any of them, beside what the other filters keep", () => {
  const kept = (values: FilterValues<Name>) => keptRows(machines, filters, values).map(({ id }) => id);
  expect(kept({ make: ["Volta", "Hertz"], kind: 18 })).toEqual([1, 2, 4]);
  expect(kept({ make: ["Volta"], account: "live" })).toEqual([1]);
  expect(kept({ make: [] })).toEqual([1, 2, 3, 4]);
});

test("what is done with ticked rows is asked about where a filter hides some, and can't be done without the right", async () => {
  const { lock, remove } = setUp();
  expect(screen.queryByText("Lock")).toBeNull();
  press("DG 1");
  press("Pump 3");
  screen.getByText("2 Machines Selected");
  press("Lock");
  expect(lock).toHaveBeenCalledTimes(1);
  press("Remove");
  expect(remove).not.toHaveBeenCalled();
  expect(screen.queryByText("Start")).toBeNull();

  choose("Kind", "Only 18");
  press("Lock");
  await screen.findByText("2 selected, 1 hidden by the filters");
  screen.getByText("DG 1, Pump 3");
  expect(lock).toHaveBeenCalledTimes(1);
  press("Ok");
  expect(lock).toHaveBeenCalledTimes(2);
  // What is gone for good is always asked about.
  fireEvent.click(screen.getByText("Clear All Filters"));
  press("Delete");
  await screen.findByText("2 selected");
  expect(remove).not.toHaveBeenCalled();
  fireEvent.click(screen.getByLabelText("Show Selected Only"));
  expect(shown()).toEqual(["DG 1", "Pump 3"]);
  fireEvent.click(screen.getByText("Deselect All"));
  expect(screen.queryByText(/Machines Selected/)).toBeNull();
});

const failure = { kind: "failed", message: "Too many." } as const;

test.each<[string, Partial<ComponentProps<typeof ListPage>>, shown: string[], hidden: string[]]>([
  ["never came", { isLoaded: false, failure }, ["Try again"], ["DG 1", "Add"]],
  [
    "could not be renewed",
    { isLoaded: true, failure },
    ["DG 1", "Add", "Try again", "This list could not be loaded. Too many."],
    [],
  ],
  [
    "is empty",
    { isLoaded: true, empty: "Nothing was added yet" },
    ["Add", "Nothing was added yet"],
    ["DG 1"],
  ],
])(
  "a list that %s says so, and is asked for again when a change got no answer",
  (_, state, shown, hidden) => {
    const onRetry = vi.fn<() => void>();
    render(
      <ListPage {...state} isLoaded={state.isLoaded!} onRetry={onRetry} add={[{ label: "Add", run() {} }]}>
        <p>DG 1</p>
      </ListPage>,
    );
    for (const text of shown) screen.getByText(text);
    for (const text of hidden) expect(screen.queryByText(text)).toBeNull();
    act(tellLostAnswer);
    expect(onRetry).toHaveBeenCalledOnce();
    if (!state.failure) return;
    press("Try again");
    expect(onRetry).toHaveBeenCalledTimes(2);
  },
);

test("who may not see a list reads so, and isn't told to try again", () => {
  const refused = { kind: "refused", message: "You don't have access to these machines." } as const;
  render(<ListPage isLoaded={false} failure={refused} onRetry={vi.fn()} title="Machines" />);
  screen.getByText("Machines");
  screen.getByText(refused.message);
  expect(screen.queryByRole("button")).toBeNull();
});

test("a list that closes what is open over it when it is loaded is renewed in another way after a change without an answer", () => {
  const [onRetry, onLostAnswer] = [vi.fn(), vi.fn()];
  render(<ListPage isLoaded {...{ onRetry, onLostAnswer }} />);
  act(tellLostAnswer);
  expect([onRetry, onLostAnswer].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
});

test.each([
  ["desk", 1440, ["Add", "Upload"]],
  ["phone", 390, ["Upload"]],
])("on a %s only what this user may add can be added", (_, width, pressed) => {
  vi.stubGlobal("innerWidth", width);
  const run = vi.fn<(label: string) => void>();
  const add = ["Add", "Upload"].map((label) => ({
    label,
    allowed: label === "Upload",
    run: () => run(label),
  }));
  const { rerender } = render(<ListPage isLoaded onRetry={() => {}} add={add} />);
  for (const label of pressed) press(label);
  expect(screen.getAllByRole("button")).toHaveLength(pressed.length);
  expect(run.mock.calls).toEqual([["Upload"]]);
  // Whoever may add nothing sees that there is a way.
  rerender(<ListPage isLoaded onRetry={() => {}} add={[add[0]!]} />);
  press("Add");
  expect(run).toHaveBeenCalledOnce();
});

test.each([
  ["desk", 1440],
  ["phone", 390],
])("on a %s the list that is shown is marked, and another can be chosen", async (_, width) => {
  vi.stubGlobal("innerWidth", width);
  const onChange = vi.fn<(value: string) => void>();
  const lists = ["Assigned", "Unassigned"].map((name) => ({ name, value: name.toLowerCase() }));
  const page = (value: string) => (
    <ListPage isLoaded onRetry={() => {}} tabs={{ tabs: lists, value, onChange }} />
  );
  const { rerender } = render(page("assigned"));
  const marked = () => textsOf(".ant-tabs-tab-active, .ant-radio-button-wrapper-checked");
  fireEvent.click(screen.getByText("Unassigned"));
  expect(onChange.mock.calls).toEqual([["unassigned"]]);
  expect(marked()).toEqual(["Assigned"]);
  rerender(page("unassigned"));
  expect(marked()).toEqual(["Unassigned"]);
});

test("a phone's round button offers every way to add, and each does its own work", async () => {
  vi.stubGlobal("innerWidth", 390);
  const done: string[] = [];
  const ways = ["One Device", "A Sheet", "By Scan"];
  const add = ways.map((label) => ({ label, run: () => done.push(label) }));
  render(<ListPage isLoaded onRetry={() => {}} add={add} />);
  for (const way of ways) {
    press("Add");
    expect(textsOf(".kelvra-add-rows button")).toEqual(ways);
    fireEvent.click(screen.getByText(way));
  }
  expect(done).toEqual(ways);
});

test("an action on the ticked rows may ask in which way, and the chosen one is done", async () => {
  const done: string[] = [];
  const choices = ["By Mail", "By Text"].map((label) => ({ label, run: () => done.push(label) }));
  const bar = { text: "Selected", onlySelected: false, onOnlySelected() {}, onDeselect() {} };
  const notify = (allowed: boolean) => (
    <SelectionBar {...bar} count={2} actions={[{ label: "Notify", allowed, choices }]} />
  );
  const { rerender } = render(notify(false));
  press("Notify");
  expect(screen.queryByText("By Text")).toBeNull();
  rerender(notify(true));
  press("Notify");
  fireEvent.click(await screen.findByText("By Text"));
  expect(done).toEqual(["By Text"]);
});

test("who has only searched can clear that, too, by the cross in the field or with all filters", () => {
  const [clear, search] = [vi.fn(), vi.fn()];
  const page = (value: string) => (
    <ListPage
      isLoaded
      onRetry={() => {}}
      search={{ value, placeholder: "Search", onSearch: search }}
      onClear={clear}
    />
  );
  const { rerender } = render(page("DG"));
  fireEvent.click(document.querySelector(".ant-input-clear-icon")!);
  expect(search.mock.calls).toEqual([[""]]);
  fireEvent.click(screen.getByText("Clear All Filters"));
  expect(clear).toHaveBeenCalledOnce();
  rerender(page(""));
  expect(screen.queryByText("Clear All Filters")).toBeNull();
});

test("while the answer to the last choice is awaited, no other can be made", () => {
  const bar = filterBarOf(filters, {}, () => {});
  const page = (isAwaited: boolean) => (
    <ListPage isLoaded onRetry={() => {}} filters={bar} areFiltersDisabled={isAwaited} />
  );
  const { rerender } = render(page(true));
  const open = () => screen.getAllByRole<HTMLInputElement>("combobox").filter(({ disabled }) => !disabled);
  expect(open()).toHaveLength(0);
  rerender(page(false));
  expect(open()).toHaveLength(3);
});

test("on a phone one types on in the search while its first letters are answered", () => {
  vi.stubGlobal("innerWidth", 390);
  const search = { value: "D", placeholder: "Search", onSearch() {} };
  const bar = filterBarOf(filters, {}, () => {});
  render(<ListPage isLoaded onRetry={() => {}} filters={bar} {...{ search }} areFiltersDisabled />);
  expect(screen.getByPlaceholderText<HTMLInputElement>("Search").disabled).toBe(false);
});

test("a phone has the same filters in a drawer, and they count at once", () => {
  vi.stubGlobal("innerWidth", 390);
  setUp();
  expect(screen.queryByRole("combobox", { name: "Kind" })).toBeNull();
  fireEvent.click(screen.getByText("Filters"));
  choose("Kind", "Only 20");
  expect(shown()).toEqual(["Pump 3"]);
  const isOpen = () => document.querySelector(".ant-drawer-open") !== null;
  expect(isOpen()).toBe(true);
  fireEvent.click(screen.getByText("Done"));
  expect(isOpen()).toBe(false);
  fireEvent.click(screen.getAllByText("Filters")[0]!);
  expect(isOpen()).toBe(true);
  fireEvent.click(screen.getByLabelText("Close"));
  expect(isOpen()).toBe(false);
});
