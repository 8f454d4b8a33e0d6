/*
 * Draws the table with rows of made-up machines, acts on it as a user would, and checks both the
 * text on the screen and what the callbacks were told. A rerender with a new array plays the part
 * of a new reply, which shows whether the open page and the chosen order outlive it. The `cards`
 * props turn the same table into cards, so several tests run once for each form. Except in the
 * last test the width is whatever the test environment reports, and break points such as 5000 and
 * 300 are meant to lie above and below it.
 */
import type { Key } from "react";
import { act, cleanup, fireEvent, render, screen, waitFor, within } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import { choose, isDialogOpen, textsOf } from "@/kit/fake-user";
import type { TableListColumn, TableRow } from "./columns";
import { TableList } from "./TableList";

interface Row {
  id: number;
  name: string;
  hours: number;
}

/**
 * Ids run on from `from` without gaps, and hours are the last digit of seven times the id: ids 1
 * to 5 give 7, 4, 1, 8 and 5. So the order by hours differs from the order by id. Each call builds
 * new objects, and a sort of one array does not reach another.
 */
const rowsOf = (count: number, from = 1): Row[] =>
  Array.from({ length: count }, (_, index) => ({
    id: from + index,
    name: `Genset ${from + index}`,
    hours: ((from + index) * 7) % 10,
  }));

/**
 * Name has no sorter and cannot be sorted by. Number stands last, which matters for cards: their
 * sort dialog leaves out the last column.
 */
const columns: TableListColumn<Row>[] = [
  { title: "Name", dataIndex: "name" },
  { title: "Hours", dataIndex: "hours", sorter: (one, other) => one.hours - other.hours },
  { title: "Number", dataIndex: "id", sorter: (one, other) => one.id - other.id },
];
/** Cards in every place. */
const cards = { horizontalScroll: false, breakPoint: 5000, confColumnLength1: 0 };

/**
 * Takes the first match because cards have one pager above them and one below. The name must match
 * in full.
 */
const press = (name: string) => fireEvent.click(screen.getAllByRole("button", { name })[0]);

// 57 rows make pages of 20, 20 and 17. Fresh objects in the same number leave page 3 open, while
// 30 rows bring the list back to page 1.
test("pages by itself, stays where it is for the same rows, and goes back to page 1 for others", () => {
  const onPageChange = vi.fn((_page: number, _size: number) => {});
  const { rerender } = render(
    <TableList columns={columns} dataSource={rowsOf(57)} onPageChange={onPageChange} />,
  );
  press("Page 2");
  expect(screen.getByText("21-40 of 57 items")).toBeTruthy();
  expect(screen.getByText("Genset 21")).toBeTruthy();
  press("Page 3");
  expect(screen.getByText("41-57 of 57 items")).toBeTruthy();
  // The same list, loaded anew.
  rerender(<TableList columns={columns} dataSource={rowsOf(57)} onPageChange={onPageChange} />);
  expect(screen.getByText("41-57 of 57 items")).toBeTruthy();
  rerender(<TableList columns={columns} dataSource={rowsOf(30)} onPageChange={onPageChange} />);
  expect(screen.getByText("1-20 of 30 items")).toBeTruthy();
  // Only the two presses are told. The step back to page 1 for the 30 rows is not, unlike with the
  // cards in the next test.
  expect(onPageChange.mock.calls).toEqual([
    [2, 20],
    [3, 20],
  ]);
});

// TableListSmall compares the number of rows with the number it saw last. Going from 57 to 30
// makes it call onPageChange with page 1 by itself; going from 30 to 30 does not, even though the
// rows are new objects.
test("a phone's cards, too, begin at page 1 for other rows, and tell their page", () => {
  const onPageChange = vi.fn((_page: number, _size: number) => {});
  const table = (count: number) => (
    <TableList
      {...cards}
      mediumTable={false}
      columns={columns}
      dataSource={rowsOf(count)}
      {...{ onPageChange }}
    />
  );
  const { rerender } = render(table(57));
  fireEvent.click(document.querySelector(".ant-pagination-next button")!);
  expect(screen.getByText("Genset 21")).toBeTruthy();
  rerender(table(30));
  expect(screen.getByText("Genset 1")).toBeTruthy();
  fireEvent.click(document.querySelector(".ant-pagination-next button")!);
  // The same rows with new values.
  rerender(table(30));
  expect(screen.getByText("Genset 21")).toBeTruthy();
  // The middle call comes from the change to 30 rows, the other two from presses on the pager's
  // next button.
  expect(onPageChange.mock.calls).toEqual([
    [2, 20],
    [1, 20],
    [2, 20],
  ]);
});

// The width is at most 5000, so the table counts as narrow and gets a sideways scroll. With a
// break point of 300 the same width counts as wide enough. Moving the break point spares the test
// from faking a width.
test("a table in a narrow window scrolls sideways, in place of squeezing its columns", () => {
  const table = { columns, dataSource: rowsOf(3) };
  const { container, rerender } = render(<TableList {...table} breakPoint={5000} />);
  const scrolls = () => container.querySelector(".ant-table-scroll-horizontal") !== null;
  expect(scrolls()).toBe(true);
  rerender(<TableList {...table} breakPoint={300} />);
  expect(scrolls()).toBe(false);
});

// Whatever is in passProps goes to the table control as it is, so a page can use the control's own
// row handlers and selection.
test("lines can be pressed and ticked", () => {
  const [open, tick] = [vi.fn(), vi.fn()];
  const passProps = {
    rowKey: "id",
    onRow: ({ name }: Row) => ({ onClick: () => open(name) }),
    rowSelection: { onChange: (ids: Key[]) => tick(ids) },
  };
  render(<TableList columns={columns} dataSource={rowsOf(3)} passProps={passProps} />);
  fireEvent.click(screen.getByText("Genset 2"));
  expect(open.mock.calls).toEqual([["Genset 2"]]);
  // Place 0 is the box in the heading that ticks all rows, so places 1 and 3 are the first and
  // third row. With rowKey "id" the ticks report ids, and the second call holds both: 1 and 3.
  for (const place of [1, 3]) fireEvent.click(screen.getAllByRole("checkbox")[place]!);
  expect(tick.mock.calls).toEqual([[[1]], [[1, 3]]]);
});

// An empty array means two things: the rows are still on their way, or there are none. Only
// `loading` tells them apart, so "No data" must wait until it is false.
test.each([
  ["lines", {}],
  ["cards", cards],
])("a list of %s says that it is empty only once it has come", (_, layout) => {
  const list = (loading: boolean) => (
    <TableList {...layout} columns={columns} dataSource={[]} passProps={{ loading }} />
  );
  const { container, rerender } = render(list(true));
  // The first sign is a spinner or skeleton, the second the words for an empty list. Exactly one
  // of them may show at a time.
  const signs = () => [
    container.querySelector(".ant-spin-spinning, .ant-skeleton") !== null,
    screen.queryAllByText("No data").length > 0,
  ];
  expect(signs()).toEqual([true, false]);
  rerender(list(false));
  expect(signs()).toEqual([false, true]);
});

test("shows what comes first in a new order, and the page has its rows in that order", () => {
  const onPageChange = vi.fn((_page: number, _size: number) => {});
  const dataSource = rowsOf(57);
  // The added column has neither dataIndex nor sorter, as a column of buttons would, and must not
  // disturb the search for the sorted column.
  const all: TableListColumn<Row>[] = [...columns, { title: "Actions" }];
  render(<TableList columns={all} dataSource={dataSource} onPageChange={onPageChange} />);
  press("Page 3");
  // The first press sorts upwards, the second downwards, so id 57 comes first. Starting from page
  // 3 shows that the list also goes back to page 1.
  fireEvent.click(screen.getByText("Number"));
  fireEvent.click(screen.getByText("Number"));
  expect(screen.getByText("Genset 57")).toBeTruthy();
  // The page's download is made of these.
  expect([dataSource[0]!.id, dataSource[56]!.id]).toEqual([57, 1]);
  // Two presses on the heading, yet page 1 is told once.
  expect(onPageChange.mock.calls).toEqual([
    [3, 20],
    [1, 20],
  ]);
});

// The sort changes the array it is given, so a cleared order cannot bring back the old places in
// that same array. New rows after each press show which order is still in force.
test("after the third press on a heading new rows stand in the page's own order", () => {
  const { rerender } = render(<TableList columns={columns} dataSource={rowsOf(3)} />);
  const names = () => textsOf(".ant-table-row td:first-child");
  // Press one sorts upwards by hours (1, 4, 7, 8), which gives rows 3, 2, 1, 4. Press two turns
  // this round to 4, 1, 2, 3. Press three clears the order, and the rows stand as they came. Only
  // the last character of each name is kept.
  const shown = [1, 2, 3].map(() => {
    fireEvent.click(screen.getByText("Hours"));
    rerender(<TableList columns={columns} dataSource={rowsOf(4)} />);
    return names()
      .map((name) => name!.at(-1))
      .join("");
  });
  // They have run for 7, 4, 1 and 8 hours.
  expect(shown).toEqual(["3214", "4123", "1234"]);
});

// Here the caller holds one page of rows at a time and says with `total` how many there are in
// all. The list must not cut these 20 rows into pages again, nor move because their number
// changes.
test.each([{}, cards])("rows that come page by page stay on the page that was asked for: %o", (layout) => {
  const onPageChange = vi.fn((_page: number, _size: number) => {});
  const turned: unknown[] = [];
  const table = (rows: Row[], currentPage: number) => (
    <TableList
      {...layout}
      columns={columns}
      dataSource={rows}
      customPagination={{ position: "topRight", total: 57, pageSize: 20, currentPage }}
      onTableChange={({ current }) => turned.push(current)}
      onPageChange={onPageChange}
    />
  );
  const { rerender } = render(table(rowsOf(20), 1));
  press("Page 3");
  // Three replies follow the press: nothing yet, then the rows of page 2 with currentPage 2, then
  // the 17 rows of page 3. Whatever the caller hands over is shown in full, in its own order.
  rerender(table([], 3));
  rerender(table(rowsOf(20, 21), 2));
  expect(screen.getAllByText(/^Genset/).map(({ textContent }) => textContent)).toEqual(
    rowsOf(20, 21).map(({ name }) => name),
  );
  rerender(table(rowsOf(17, 41), 3));
  expect(screen.getAllByText("41-57 of 57 items").length).toBeGreaterThan(0);
  expect(screen.getByText("Genset 57")).toBeTruthy();
  // Neither the empty reply nor the change of page by the caller counts as turning a page, so both
  // callbacks hold the single press.
  expect([onPageChange.mock.calls, turned]).toEqual([[[3, 20]], [3]]);
  // The page starts anew, for instance after a search.
  rerender(table(rowsOf(20), 1));
  expect(screen.getAllByText("1-20 of 57 items").length).toBeGreaterThan(0);
});

// 25 rows at 20 a page make two pages, so a remembered page 9 becomes page 2 with rows 21 to 25
// instead of an empty list.
test.each([{}, cards])("a shorter list than before is open at its last page: %o", (layout) => {
  const remembered = { currentPage: 9, pageSize: 20 };
  render(<TableList {...layout} columns={columns} dataSource={rowsOf(25)} customPagination={remembered} />);
  expect(screen.getByText("Genset 25")).toBeTruthy();
});

test("cards are sorted through the dialog, and stay sorted when new data comes", () => {
  // A simulated DOM may lack scrollIntoView. The empty one is set on the prototype and not taken
  // back, so it holds for the tests after this one as well.
  Element.prototype.scrollIntoView = () => {};
  const names = () => screen.getAllByText(/^Genset/).map((name) => name.textContent);
  const isMarked = () => document.querySelector(".sort-by-button.chosen") !== null;
  const { rerender } = render(<TableList {...cards} columns={columns} dataSource={rowsOf(4)} />);
  expect(textsOf(".medium-cards li").slice(0, 2)).toEqual([
    "NameGenset 1Hours7Number1",
    "NameGenset 2Hours4Number2",
  ]);
  press("Sort by");
  // These queries are bound to one element and used again after the dialog has closed and
  // reopened, so they count on the dialog keeping its element.
  const dialog = within(screen.getByRole("dialog"));
  // Closing without Apply must leave the list unsorted, hence the check that the button is not
  // marked.
  fireEvent.click(dialog.getByLabelText("Close", { selector: "button" }));
  expect([isDialogOpen(), isMarked()]).toEqual([false, false]);
  press("Sort by");
  // The last column holds the buttons where there are any.
  expect(dialog.queryByText("Number")).toBeNull();
  // The pattern matches both "ascending" and "descending". Arrows that are hidden from screen
  // readers are dropped, which leaves the one in force.
  const arrows = () => dialog.queryAllByLabelText(/cending/).filter((arrow) => arrow.ariaHidden !== "true");
  const pressHours = () => {
    fireEvent.click(dialog.getByText("Hours"));
    return arrows().map(({ ariaLabel }) => ariaLabel);
  };
  expect([pressHours(), pressHours()]).toEqual([["ascending"], ["descending"]]);
  fireEvent.click(dialog.getByText("Apply"));
  expect([isDialogOpen(), isMarked()]).toEqual([false, true]);
  // By hours downwards: 8, 7, 4, 1. When a fifth row with 5 hours arrives below, it takes its
  // place between 7 and 4 without another press on Apply.
  expect(names()).toEqual(["Genset 4", "Genset 1", "Genset 2", "Genset 3"]);
  rerender(<TableList {...cards} columns={columns} dataSource={rowsOf(5)} />);
  expect(names()).toEqual(["Genset 4", "Genset 1", "Genset 5", "Genset 2", "Genset 3"]);

  // Who sorts wants to see what comes first.
  rerender(<TableList {...cards} columns={columns} dataSource={rowsOf(21)} />);
  // 21 rows leave a single card on page 2, so the number of cards alone tells which page is open.
  press("Page 2");
  expect(names()).toHaveLength(1);
  // The same pager stands below the cards.
  for (const [page, count] of [
    [1, 20],
    [2, 1],
  ]) {
    // The last button of that name belongs to the pager below the cards; `press` uses the one
    // above.
    fireEvent.click(screen.getAllByRole("button", { name: `Page ${page}` }).at(-1)!);
    expect(names()).toHaveLength(count!);
  }
  // Applying the order again, though it has not changed, still leads from page 2 to page 1 with
  // its 20 cards.
  press("Sort by");
  fireEvent.click(dialog.getByText("Apply"));
  expect(names()).toHaveLength(20);
});

test("cards are sorted by several columns: those that are equal in the last one stay sorted by the one before", () => {
  // Values of a TableRow have no known type, so they are made numbers before they are subtracted.
  const by = (field: string) => (one: TableRow, other: TableRow) => Number(one[field]) - Number(other[field]);
  const sortable: TableListColumn[] = ["hours", "fuel"].map((field) => ({
    ...{ title: field, dataIndex: field },
    sorter: by(field),
  }));
  const dataSource = [
    { name: "A", hours: 2, fuel: 1 },
    { name: "B", hours: 1, fuel: 1 },
    { name: "C", hours: 3, fuel: 2 },
  ];
  render(<TableList {...cards} columns={[...sortable, { dataIndex: "name" }]} dataSource={dataSource} />);
  press("Sort by");
  const dialog = within(screen.getByRole("dialog"));
  // One press on hours means upwards, two on fuel mean downwards. Fuel was pressed last and
  // decides first: C has 2. A and B tie at 1, so the earlier choice settles them: B with 1 hour
  // before A with 2.
  for (const name of ["hours", "fuel", "fuel", "Apply"]) fireEvent.click(dialog.getByText(name));
  expect(textsOf(".medium-cards li").map((card) => card!.at(-1))).toEqual(["C", "B", "A"]);
});

// Heights of the joined cells are worked out for each page after sorting. A joined cell may not
// reach over the end of a page, nor over a row of another day.
test("a day stands once for its rows that follow each other, in any order and on each page", () => {
  const days: TableListColumn[] = [
    { title: "Date", dataIndex: "date", span: true },
    { title: "Trip", dataIndex: "trip" },
    {
      ...{ title: "Way", dataIndex: "km", render: (km) => `${String(km)} km` },
      sorter: (one, other) => Number(one["km"]) - Number(other["km"]),
    },
  ];
  const trips = [
    { date: "1 Jan", trip: "A", km: 50 },
    { date: "1 Jan", trip: "B", km: 30 },
    { date: "1 Jan", trip: "C", km: 80 },
    { date: "2 Jan", trip: "D", km: 40 },
  ];
  render(<TableList columns={days} dataSource={trips} customPagination={{ pageSize: 3 }} />);
  // Cells covered by a taller one above are not in the document, so the lines below it have two
  // cells instead of three.
  const lines = () =>
    [...document.querySelectorAll(".ant-table-row")].map((line) =>
      [...line.querySelectorAll("td")]
        .map(({ rowSpan, textContent }) => (rowSpan > 1 ? `${textContent} (${rowSpan} rows)` : textContent))
        .join(),
    );
  // Opens both pages and reads each at once, since the lines of a page are gone when the next one
  // opens.
  const pages = () => ["Page 1", "Page 2"].map((page) => (press(page), lines()));
  expect(pages()).toEqual([["1 Jan (3 rows),A,50 km", "B,30 km", "C,80 km"], ["2 Jan,D,40 km"]]);
  fireEvent.click(screen.getByText("Way"));
  // Upwards by km: 30, 40, 50 and then 80 on page 2. Trip D of 2 Jan now parts B from A, so 1 Jan
  // is written twice on the first page.
  expect(pages()).toEqual([["1 Jan,B,30 km", "2 Jan,D,40 km", "1 Jan,A,50 km"], ["1 Jan,C,80 km"]]);
  fireEvent.click(screen.getByText("Way"));
  // Downwards C and A follow each other and share one cell of two rows. B has the same day but
  // stands on page 2 and names it again.
  expect(pages()).toEqual([["1 Jan (2 rows),C,80 km", "A,50 km", "2 Jan,D,40 km"], ["1 Jan,B,30 km"]]);
});

test("a whole report stands on one page, with titles over groups of its columns", () => {
  const [name, ...figures] = columns;
  // A column with children is only a title over them; the sorters and values stay with the
  // children.
  const grouped: TableListColumn<Row>[] = [name!, { title: "Run", children: figures }];
  render(<TableList columns={grouped} dataSource={rowsOf(57)} customPagination={{ noPagination: true }} />);
  expect(textsOf("th")).toEqual(["Name", "Run", "Hours", "Number"]);
  const lines = textsOf(".ant-table-row");
  // The cells of a line run together: "Genset 1", 7 hours, number 1. For row 57 the hours are 9,
  // as 7 times 57 is 399.
  expect([lines.length, lines[0], lines[56]]).toEqual([57, "Genset 171", "Genset 57957"]);
});

test("only addresses that are safe to open become links", () => {
  // The order matters: the check below expects links for the first three and for no others. The
  // remaining entries must stay plain text.
  const actions = [
    "/dg-monitoring/things/1",
    "https://kelvra.example/",
    "tel:+911",
    "//evil.example",
    "javascript:alert(1)",
  ];
  const contact = actions.map((action) => ({ title: action, action }));
  render(
    <MemoryRouter>
      <TableList columns={[{ dataIndex: "contact", type: "link" }]} dataSource={[{ contact }]} />
    </MemoryRouter>,
  );
  expect(screen.getAllByRole("link").map((link) => link.getAttribute("href"))).toEqual(actions.slice(0, 3));
  expect(screen.getByText("javascript:alert(1)")).toBeTruthy();
});

test("a cell may say several things, one below the other, or what its page makes of the row", () => {
  // The second row has no machine, so its first cell must come out empty rather than fail on a
  // missing list.
  const dataSource = [
    { machine: ["DG 1", "Pune", "62 %"], state: "Running", since: "10:00" },
    { state: "Offline", since: "11:00" },
  ];
  const cells: TableListColumn[] = [
    { dataIndex: "machine", type: "detail" },
    { dataIndex: "state", type: "text", headerColor: "danger" },
    { dataIndex: "since", render: (since, row) => <i>{`${row["state"]} since ${since}`}</i> },
  ];
  render(<TableList columns={cells} dataSource={dataSource} />);
  // Reads the elements directly inside each cell, so three lines in one cell count as three texts
  // and an empty cell adds none.
  const lines = [...document.querySelectorAll(".ant-table-row")].map((row) => textsOf("td > *", row));
  expect(lines).toEqual([
    ["DG 1", "Pune", "62 %", "Running", "Running since 10:00"],
    ["Offline", "Offline since 11:00"],
  ]);
});

// Cards are given their choice of page sizes here, while lines offer 20, 50 and 100 of their own
// accord.
test.each([
  ["lines", {}],
  ["cards", { ...cards, customPagination: { pageSizeOptions: [20, 50, 100] } }],
])("who wants longer pages of %s begins at the first of them", async (_, layout) => {
  Element.prototype.scrollIntoView = () => {};
  const onShowSizeChange = vi.fn((_page: number, _size: number) => {});
  const asked: unknown[] = [];
  render(
    <TableList
      {...layout}
      columns={columns}
      dataSource={rowsOf(57)}
      onShowSizeChange={onShowSizeChange}
      // Where the platform gives the pages, it is asked for these.
      onTableChange={({ current, pageSize }) => asked.push([current, pageSize])}
    />,
  );
  // Starting from page 2 makes the point: after the change to 50 a page the list must show 1-50
  // and not stay on the second page.
  press("Page 2");
  await choose("Page Size", "50 / page");
  expect(screen.getAllByText("1-50 of 57 items").length).toBeGreaterThan(0);
  await choose("Page Size", "100 / page");
  expect(screen.getAllByText(/^Genset/)).toHaveLength(57);
  expect(onShowSizeChange.mock.calls).toEqual([
    [1, 50],
    [1, 100],
  ]);
  // The table callback hears of the page turn too, and with each new size it is told page 1, so a
  // caller that loads by page asks for the right rows.
  expect(asked).toEqual([
    [2, 20],
    [1, 50],
    [1, 100],
  ]);
});

test("on a phone a group is chosen, and its rows are cards of what they have values for", async () => {
  // A group is a row that holds its name and its own rows as children. Genset 2 has no hours and
  // loses that line on a card, while 0 hours is a value and stays.
  const site = (name: string, ...children: TableRow[]): TableRow => ({ site: name, children });
  const dataSource = [
    site("Pune", { name: "Genset 1", hours: 7 }, { name: "Genset 2" }),
    site("Delhi", { name: "Genset 3", hours: 0 }),
  ];
  const grouped = ["Site", "Name", "Hours"].map((title) => ({ title, dataIndex: title.toLowerCase() }));
  // A desk has them all, each with the name of its group.
  render(<TableList columns={grouped} dataSource={dataSource} isGrouped />);
  expect(textsOf(".ant-table-row")).toEqual(["PuneGenset 17", "PuneGenset 2", "DelhiGenset 30"]);
  // Unmounts the table, as the queries read the whole document and would find the rows of both.
  cleanup();
  const layout = { ...cards, breakPoint2: 5000, isGrouped: true, level: 1 };
  render(<TableList {...layout} columns={grouped} dataSource={dataSource} />);
  // Nothing has been chosen yet, and the first group, Pune, is open.
  expect(textsOf(".data-card-body")).toEqual(["NameGenset 1Hours7", "NameGenset 2"]);
  await choose(/^Site/, "Delhi");
  expect(textsOf(".data-card-body")).toEqual(["NameGenset 3Hours0"]);
  cleanup();

  const floor = (name: string, ...children: TableRow[]): TableRow => ({ floor: name, children });
  const [one, two, three, four] = rowsOf(4).map(({ name }) => ({ name }));
  const floors = [
    site("Pune", floor("Roof", one!)),
    site("Delhi", floor("Cellar", two!), floor("Roof", three!, four!)),
  ];
  const columnsOfFloors = ["Site", "Floor", "Name"].map((title) => ({
    title,
    dataIndex: title.toLowerCase(),
  }));
  // With level 2 there are two choices. Taking Delhi opens its first floor, Cellar, with Genset 2,
  // until Roof is chosen.
  render(<TableList {...layout} level={2} columns={columnsOfFloors} dataSource={floors} />);
  await choose(/^Site/, "Delhi");
  expect(textsOf(".data-card-body")).toEqual(["NameGenset 2"]);
  await choose(/^Floor/, "Roof");
  expect(textsOf(".data-card-body")).toEqual(["NameGenset 3", "NameGenset 4"]);
  cleanup();
  // What lies deeper than the groups to choose from stands inside the cards.
  render(<TableList {...layout} columns={columnsOfFloors} dataSource={floors} />);
  await choose(/^Site/, "Delhi");
  expect(textsOf(".small-cards > li")).toEqual([
    "FloorCellarNameGenset 2",
    "FloorRoofNameGenset 3NameGenset 4",
  ]);
});

test("a phone that is turned has cards in place of lines, and draws more of a long list as one scrolls", async () => {
  // Keeps, by name, a function that makes the latest observer of its kind report, so the test
  // decides when a size changes or the end of the list comes into view.
  const seen: Record<string, () => void> = {};
  const observer = (name: string, entry = {}) =>
    class {
      constructor(tell: (entries: object[]) => void) {
        seen[name] = () => tell([entry]);
      }
      observe() {}
      unobserve() {}
      disconnect() {}
    };
  vi.stubGlobal("ResizeObserver", observer("size"));
  vi.stubGlobal("IntersectionObserver", observer("end", { isIntersecting: true }));
  // Nothing is laid out in a test, so the width is faked: 844 lies above the break point of 500
  // and gives lines, 390 lies below it and gives cards. It must be set before a render, which
  // measures on mounting.
  const width = vi.spyOn(HTMLElement.prototype, "offsetWidth", "get").mockReturnValue(844);
  const layout = { horizontalScroll: false, breakPoint: 500, confColumnLength1: 0, mediumTable: false };
  const pagination = { noPagination: true };
  render(<TableList {...layout} columns={columns} dataSource={rowsOf(120)} customPagination={pagination} />);
  const drawn = () => [".ant-table-row", ".data-card-body"].map((row) => textsOf(row).length);
  expect(drawn()).toEqual([120, 0]);
  width.mockReturnValue(390);
  // The watcher waits 200 ms before it measures, hence the waitFor after each change of size.
  act(() => seen["size"]!());
  for (const count of [50, 100]) {
    await waitFor(() => expect([drawn(), "end" in seen]).toEqual([[0, count], true]));
    const { end } = seen;
    // Dropping the used trigger makes the next round wait for a new observer, so no step fires an
    // old one. The cards grow from 50 to 100 to 120.
    delete seen["end"];
    act(() => end!());
  }
  await waitFor(() => expect(drawn()).toEqual([0, 120]));
  cleanup();
  // The page that was open stays open.
  width.mockReturnValue(844);
  render(<TableList {...layout} columns={columns} dataSource={rowsOf(57)} customPagination={{}} />);
  press("Page 2");
  width.mockReturnValue(390);
  act(() => seen["size"]!());
  await waitFor(() => expect(textsOf(".data-card-body")[0]).toContain("Genset 21"));
  // The faked width sits on the prototype of all elements and would otherwise reach later tests.
  width.mockRestore();
  vi.unstubAllGlobals();
});
