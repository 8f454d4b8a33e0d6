import { readSheet } from "read-excel-file/universal";
import { beforeEach, describe, expect, test, vi } from "vitest";
import { setUserZone } from "@/data/time";
import { csvRecord } from "@/kit/files/csv";
import { textsOf } from "@/kit/fake-user";
import type { Pdf } from "@/kit/files/pdf";
import * as blocks from "./blocks";
import type { BlockData, ReportBlock, ReportColumn, ReportRecord, TableBlock } from "./description";
import { hasDownloadFlagInUrl } from "./headless";
import { pack, unpack } from "./packing";
import { pdfRequest } from "./pdf-request";
import { reportCsv } from "./report-csv";
import { drawReport, type PdfRequest } from "./report-pdf";
import { reportWorkbook } from "./report-workbook";
import { type ShapedBlock, shapeReport } from "./shape-report";
import { formatCell } from "./value-formats";

// Only a browser can make pictures: here each one is what stands at its axes.
vi.mock("@/kit/charts/pictures", () => ({
  async svgString2Image(svg: string) {
    const place = document.createElement("div");
    place.innerHTML = svg;
    return textsOf(
      ".highcharts-yaxis .highcharts-axis-title, .highcharts-xaxis-labels text[text-anchor]",
      place,
    ).join(" ");
  },
}));

beforeEach(() => setUserZone("Asia/Kolkata"));

const shape = (...blocks: [ReportBlock, BlockData][]): ShapedBlock[] =>
  shapeReport({
    conf: [{ child: blocks.map(([block]) => block) }],
    data: [blocks.map(([, data]) => data)],
  }).flat();

const table = (columns: ReportColumn[], options: Partial<TableBlock> = {}): TableBlock => ({
  compo: "Table",
  props: { columns },
  ...options,
});
const columns = (count: number): ReportColumn[] =>
  Array.from({ length: count }, (_, index) => ({ title: `Fuel ${index}`, dataIndex: `f${index}` }));
const records = (count: number): ReportRecord[] => Array.from({ length: count }, (_, f0) => ({ f0 }));

describe("values", () => {
  test.each([
    [12.3456, "number::2", "12.35"],
    [12.3456, "number", "12"],
    [null, "number::2", "NA"],
    ["-", "number::2", "-"],
    [0, "datetime::DD MMM YYYY, HH:mm", "01 Jan 1970, 05:30"],
    ["2024-03-01T04:30:00Z", "datetime::HH:MM", "10:03"],
    [0, "datetime", "1970-01-01T05:30:00+05:30"],
    ["soon", "datetime::HH:mm", "Invalid date"],
    [5_400_000, "duration::h", 1.5],
    [7, "string", 7],
  ])("%j as %s is %j", (value, format, text) => {
    expect(formatCell(value, format, "Asia/Kolkata")).toBe(text);
  });

  test("a missing one leaves the others formatted, and a block's zone counts before the report's", () => {
    const datatype = { time: "datetime::HH:mm", fuel: "number::1" };
    const rows = [
      { time: 0, fuel: "-" },
      { time: 0, fuel: Number.NaN },
      { fuel: 2.25, note: 1.234 },
    ];
    const [shaped] = shape([table([], { datatype, zone: "UTC" }), rows]);
    expect(shaped).toMatchObject({
      data: [
        { time: "00:00", fuel: "-" },
        { time: "00:00", fuel: "NA" },
        { fuel: "2.3", note: 1.234 },
      ],
    });
  });

  test("names on a chart's axis are written, and only the first series is rounded", () => {
    const series = [{ data: [1.26, null] }, { data: [1.26] }];
    const datatype = { "xAxis.categories": "datetime::DD MMM", "series.data": "number::1" };
    const [shaped] = shape([
      { compo: "Graph", props: { id: "a" }, datatype },
      // In Kolkata the next day has begun.
      { xAxis: { categories: [Date.parse("2024-02-29T20:30Z")] }, series },
    ]);
    expect(shaped).toMatchObject({
      data: { xAxis: { categories: ["01 Mar"] }, series: [{ data: [1.3, null] }, { data: [1.26] }] },
    });
  });
});

const words: [ReportBlock, BlockData] = [{ compo: "Text" }, { textData: ["Runs", ""] }];
const figures: [ReportBlock, BlockData] = [
  { compo: "KPI", datatype: "number::1" },
  [{ key: "co2", name: "CO<sub>2</sub>", value: 3.14 }],
];
const [runs] = blocks.table(
  [
    { title: "Thing", sheetTitle: "Machine", dataIndex: "thing" },
    {
      title: "Fuel",
      dataIndex: "",
      children: [
        { title: "Filled", dataIndex: "filled" },
        { title: "Used", dataIndex: "used" },
      ],
    },
    {
      title: "Energy",
      dataIndex: "",
      children: [
        { title: "A Litre", dataIndex: "ratio" },
        { title: "Used", dataIndex: "spent" },
      ],
    },
    { title: "Since", dataIndex: "since" },
  ],
  [
    { used: 2, thing: '=cmd("a")', hidden: "no column", filled: 0, ratio: 5 / 0, since: 1_709_267_400_000 },
    { thing: "-", filled: null, used: "12.50", ratio: 0 / 0, spent: 3.14, since: null },
    { thing: "007", filled: "m<sup>3</sup>", used: "007.50" },
  ],
  { formats: { spent: "number::1", since: "datetime::DD MMM, HH:mm" } },
) as [[ReportBlock, BlockData]];

test("a CSV file has a section for each block but charts, and runs nothing", async () => {
  const file = reportCsv(shape(words, figures, [{ compo: "Graph", props: { id: "a" } }, {}], runs));
  expect(await file.text()).toBe(
    [
      `"Runs"\n""`,
      `"CO2","3.1"`,
      [
        `"Machine","Filled","Used","A Litre","Used","Since"`,
        `"'=cmd(""a"")",0,2,,,"01 Mar, 10:00"`,
        `"-",,"12.50",,"3.1","NA"`,
        `"007","m3","007.50",,,`,
      ].join("\n"),
      "",
    ].join("\r\n\r\n"),
  );
});

test.each([
  [["a", 1.5, "-"], `"a",1.5,"-"`],
  [["a", "-1+2", "-3.5"], `"a","'-1+2","-3.5"`],
  [[1, "@"], `1,"'@"`],
  [["\t=1", "a\\b"], `"'\t'=1","a\\b"`],
  [[undefined, "a"], `,"a"`],
])("the cells %j are the line %s", (cells, line) => {
  expect(csvRecord(cells)).toBe(line);
});

test("a workbook has the headings of groups, each value below its own", async () => {
  vi.useFakeTimers({ now: Date.parse("2024-03-01T04:30:00Z"), toFake: ["Date"] });
  setUserZone("Europe/Berlin");
  const file = await reportWorkbook({
    report: shape(words, figures, runs),
    config: { header_title: "Daily", table_title: "All runs" },
  });
  vi.useRealTimers();
  const rows = await readSheet(file);
  expect(rows.map((row) => row.slice(0, 6).map((cell) => cell ?? ""))).toEqual([
    ["Daily", "", "", "", "", ""],
    ["Runs", "", "", "", "", ""],
    ["", "", "", "", "", ""],
    ["", "", "", "", "", ""],
    ["", "", "", "", "", ""],
    ["CO2", 3.1, "", "", "", ""],
    ["", "", "", "", "", ""],
    ["All runs", "", "", "", "", ""],
    ["Machine", "Fuel", "", "Energy", "", "Since"],
    ["", "Filled", "Used", "A Litre", "Used", ""],
    ['=cmd("a")', 0, 2, "", "", "01 Mar, 05:30"],
    ["-", "", 12.5, "", 3.1, "NA"],
    ["007", "m3", "007.50", "", "", ""],
    ["", "", "", "", "", ""],
    ["", "", "", "", "", ""],
    ["Report generated at 10:00 - 01 Mar 2024 IST", "", "", "", "", ""],
  ]);
});

test("in a workbook numbers keep their decimals, and no value is wider than its column", async () => {
  const machine = "Khed DG 1, behind the cold store";
  const heads = [
    { title: "Thing", dataIndex: "thing" },
    { title: "Fuel", dataIndex: "fuel" },
  ];
  const cells = [
    { thing: machine, fuel: "12.50" },
    { thing: "Cold store", fuel: "-18.50" },
  ];
  const file = await reportWorkbook({ report: shape([table(heads), cells]) });
  const { read, utils } = await import("@e965/xlsx");
  const { Sheets, SheetNames } = read(await file.arrayBuffer(), { cellStyles: true });
  const sheet = Sheets[SheetNames[0]!]!;
  const [, row] = utils.sheet_to_json<string[]>(sheet, { header: 1, raw: false });
  expect(row).toEqual([machine, "12.50"]);
  // Both can be added up.
  expect([sheet["B2"], sheet["B3"]].map(({ v }) => v)).toEqual([12.5, -18.5]);
  expect(sheet["!cols"]![0]!.width).toBeGreaterThan(machine.length);
});

test("a description reaches the writer as it was, whatever its length", async () => {
  const description = blocks.describe([
    blocks.titleBand({ title: 'Runs "₂"' }),
    false,
    blocks.table(columns(1), records(1201)),
    blocks.table(columns(1), []),
    blocks.table(columns(2), [{ f0: null }, { f1: 0 }], { formats: { f0: "number::1", f1: "number::1" } }),
    blocks.figures([{ name: "Load", value: "5" }]),
  ]);
  expect(unpack(await pack(description))).toEqual(shapeReport(description).flat());
});

/** What is written, in millimetres from the upper left corner of its page. */
function writtenIn(pdf: Pdf, margin: number) {
  const { pageSize, pages } = pdf.internal;
  const [width, height] = [pageSize.getWidth(), pageSize.getHeight()];
  const styles = ["", "normal", "bold", "italic"];
  const isNear = (one: number, other: number) => Math.abs(one - other) < 0.1;
  return pages.slice(1).flatMap((page, pageNumber) => {
    const drawn = String(page);
    const bands = [...drawn.matchAll(/([\d.-]+) ([\d.-]+) ([\d.-]+) ([\d.-]+) re/g)].map((band) =>
      band.slice(1).map(Number),
    );
    return [...drawn.matchAll(/\/F(\d) (\S+) Tf[^]*?(\S+) (\S+) Td\n\((.*?)\) Tj/g)].map((parts) => {
      const [style, size, x, y] = parts.slice(1, 5).map(Number) as [number, number, number, number];
      const text = parts[5]!.replaceAll("\\", "");
      const isWhite = /\n1\.? g\n/.test(parts[0]);
      const isOnBand = bands.some(
        ([left, top, wide, high]) => x >= left! && x <= left! + wide! && y <= top! && y >= top! + high!,
      );
      pdf.setFont("helvetica", styles[style]).setFontSize(size);
      const left = (x * 25.4) / 72;
      const right = left + pdf.getTextWidth(text);
      const bottom = height - (y * 25.4) / 72;
      const isOutside = left < margin - 0.1 || right > width - margin + 0.1 || bottom > height;
      const places = {
        outside: isOutside,
        left: isNear(left, margin),
        right: isNear(right, width - margin),
        middle: isNear(left + right, width),
        within: true,
      };
      const place = Object.entries(places).find(([, isThere]) => isThere)![0];
      const isSeen = isOnBand || !isWhite;
      return { text, place, isSeen, pageNumber, left, right, bottom, top: bottom - size / 4 };
    });
  });
}

type Written = ReturnType<typeof writtenIn>[number];
const cover = (one: Written, other: Written) =>
  one.pageNumber === other.pageNumber &&
  one.left < other.right &&
  other.left < one.right &&
  one.top < other.bottom &&
  other.top < one.bottom;

/** What nobody can read: it stands beyond a margin, over another text, or white on white. */
const unreadableOf = (texts: readonly Written[]) =>
  texts
    .filter(
      (one, at) =>
        one.place === "outside" || !one.isSeen || texts.slice(at + 1).some((other) => cover(one, other)),
    )
    .map(({ text }) => text);

describe("a document", () => {
  const pixel =
    "data:image/jpeg;base64,/9j/4AAQSkZJRgABAQEAYABgAAD/2wBDAAgGBgcGBQgHBwcJCQgKDBQNDAsLDBkSEw8UHRofHh0aHBwgJC4nICIsIxwcKDcpLDAxNDQ0Hyc5PTgyPC4zNDL/wAALCAABAAEBAREA/8QAFAABAAAAAAAAAAAAAAAAAAAACf/EABQQAQAAAAAAAAAAAAAAAAAAAAD/2gAIAQEAAD8AKp//2Q==";
  const picture = { address: pixel, width: 188, height: 37 };
  const request: PdfRequest = {
    isLandscape: false,
    pictures: { a: picture },
    headingColour: [241, 238, 235],
    owner: "Northlight",
  };
  const draw = (...all: [ReportBlock, BlockData][]) => drawReport(shape(...all), request);
  const chart: [ReportBlock, BlockData] = [{ compo: "Graph", props: { id: "a" } }, {}];
  const chartWithFigure: typeof chart = [
    { compo: "Graph", props: { id: "a" }, pdf_caption: { name: "Runhour", value: "48:01 Hrs" } },
    {},
  ];
  const lines = (count: number, options = {}): [ReportBlock, BlockData] => [
    { compo: "Text", ...options },
    { textData: Array.from({ length: count }, (_, line) => `Line ${line}`) },
  ];
  const cut = { table_new_page: true, pdf_table_break: { col_no: 6, row_no: 20 } };

  test.each<[string, number, [ReportBlock, BlockData][]]>([
    ["nothing", 1, []],
    [
      "a title of several lines",
      1,
      blocks
        .titleBand({ title: "Energy of the Northern Mills ".repeat(9), period: "March" })
        .map((one) => [...one]),
    ],
    ["a first block that wants a new page", 1, [lines(1, { pdf_force_new_page: true })]],
    [
      "a second machine, which begins a page",
      2,
      [
        [...blocks.heading("DG 1")[0]!],
        [...blocks.heading("DG 2", { newPage: true })[0]!],
        [table(columns(2), cut), records(2)],
      ],
    ],
    ["more lines than fit one page", 2, [lines(60)]],
    ["a table in its place", 1, [lines(2), [table(columns(3), cut), records(20)]]],
    ["a table on a page of its own", 2, [lines(2), [table(columns(3)), records(2)]]],
    ["a table cut by rows and columns", 6, [lines(2), [table(columns(8), cut), records(45)]]],
    [
      "a table whose first column is repeated",
      3,
      [[...blocks.table(columns(8), records(1), { columnsPerPage: 4 })[0]!]],
    ],
    [
      "lines below a table, where there is room for them",
      1,
      [[table(columns(3), cut), records(20)], lines(3)],
    ],
    ["a table without rows", 1, [lines(2), [table(columns(3)), []]]],
    [
      "a head between rules above a table",
      1,
      [[...blocks.ruledLines(["Load", "Today"])[0]!], [table(columns(3), cut), records(2)]],
    ],
    ["a chart behind a table", 2, [[table(columns(3), cut), records(2)], chart]],
    ["seven charts", 2, Array.from({ length: 7 }, () => chart)],
    ["five charts, each with its figure", 2, Array.from({ length: 5 }, () => chartWithFigure)],
  ])("with %s has %i pages, all labelled", async (_, pages, blocks) => {
    const pdf = await draw(...blocks);
    const drawn = pdf.internal.pages.slice(1).map(String);
    expect(drawn).toHaveLength(pages);
    drawn.forEach((page, index) => {
      expect(page).toContain(`(Page ${index + 1} of ${pages})`);
      expect(page).toContain("(Northlight)");
    });
    expect(unreadableOf(writtenIn(pdf, 5))).toEqual([]);
  });

  test("on a lying page uses its whole width", async () => {
    const heads = columns(12);
    const row = Object.fromEntries(heads.map(({ dataIndex, title }) => [dataIndex, title]));
    const report = shapeReport(
      blocks.describe([blocks.titleBand({ title: "Daily Report" }), blocks.table(heads, [row])]),
    ).flat();
    const texts = writtenIn(await drawReport(report, { ...request, isLandscape: true }), 5);
    expect(texts.find(({ text }) => text === "Fuel 11")!.left).toBeGreaterThan(250);
    expect(texts.find(({ text }) => text === "Page 1 of 1")!.place).toBe("right");
    expect(unreadableOf(texts)).toEqual([]);
  });

  test("says all that its blocks do, and whose it is, from top to bottom", async () => {
    const head = [
      { title: "Thing", dataIndex: "thing" },
      { title: "Runhour (HH:MM)", dataIndex: "time" },
    ];
    const caption = { name: "Fuel", value: "20.00 L" };
    const legend = [
      { name: "Low Oil", colour: "#ff0000" },
      { name: "High Heat", colour: "#0000ff" },
    ];
    const report = shapeReport(
      blocks.describe([
        blocks.printedBand("Daily Report", "Duration: today"),
        blocks.heading("Khed DG 1"),
        false,
        blocks.lines(["Make - Halden"]),
        blocks.figures([
          { name: "Load", value: "45 %" },
          { name: "Faults", value: "0" },
        ]),
        blocks.graph({ series: [] }, { caption, legend }),
        blocks.table(head, [{ thing: "DG 1", time: "02:00", hidden: "no column" }]),
      ]),
    ).flat();
    const pdf = await drawReport(report, {
      ...request,
      pictures: { "graph-id-0": { ...picture, width: 70 } },
      header: { left: { text: "Left" }, right: { text: "Right" } },
      footer: {
        left: { text: "Written by Ines", width: 30, height: 8 },
        right: { text: "Read by Omar", width: 30, height: 8 },
      },
      printed: { clientName: "Millbrook", generatedAt: "Made today" },
    });
    const texts = writtenIn(pdf, 14);
    expect(texts.map(({ text, place }) => `${place}: ${text}`)).toEqual([
      ...[
        "right: Millbrook",
        "left: Left",
        "right: Right",
        "left: Written by Ines",
        "within: Read by Omar",
        "middle: Daily Report",
        "middle: Duration: today",
      ],
      ...["left: Khed DG 1", "left: Make - Halden"],
      ...["within: 45 %", "within: Load", "within: 0", "within: Faults"],
      // Below the middle of the chart and beside it.
      ...["within: 20.00 L", "within: Fuel", "within: Low Oil", "within: High Heat"],
      ...["within: Thing", "within: Runhour (HH:MM)", "within: DG 1", "within: 02:00"],
      ...["middle: Made today", "right: Page 1 of 1", "left: Northlight"],
    ]);
    expect(unreadableOf(texts)).toEqual([]);
    // Before the lines of the legend.
    const squares = String(pdf.internal.pages[1]).matchAll(/([^,]+) rg,\S+ \S+ 11\.3\d* \S+ re/g);
    expect([...squares].map(([, colour]) => colour)).toEqual(["1. 0. 0.", "0. 0. 1."]);
  });

  test.each([
    [{}, true, "Kelvra - Tarnwell Pvt. Ltd.", undefined],
    [{ is_white_label: true, isPortrait: true }, false, "", undefined],
    [{ printed: {} }, true, "KELVRA", "Report generated by Kelvra at 15:00 01 Mar 2024 IST"],
    [{ printed: { clock: "24_hr" } }, true, "KELVRA", "Report generated by Kelvra at 01 Mar 2024, 15:00 IST"],
    [
      { printed: { clock: "12_hr" }, is_white_label: true, vendor_name: "Northlight" },
      true,
      "Northlight",
      "Report generated at 01 Mar 2024, 03:00 PM IST",
    ],
  ] as const)(
    "that is made with %j is in landscape (%s), and names its owner and nobody else",
    async (look, isLandscape, owner, generatedAt) => {
      vi.useFakeTimers({ now: Date.parse("2024-03-01T09:30:00Z"), toFake: ["Date"] });
      // Whose clock it is stands behind the time, wherever the file is made.
      setUserZone("Europe/Berlin");
      const made = await pdfRequest(blocks.describe([]), look, {});
      vi.useRealTimers();
      expect([made.isLandscape, made.owner, made.printed?.generatedAt]).toEqual([
        isLandscape,
        owner,
        generatedAt,
      ]);
    },
  );

  test.each<[string, blocks.Block]>([
    ["table", blocks.table(columns(2), records(3))],
    ["chart", blocks.graph({ series: [] })],
  ])("never has a heading alone at the foot of a page, without its %s", async (_, next) => {
    for (let above = 30; above < 50; above++) {
      const description = blocks.describe([
        blocks.lines(Array.from({ length: above }, (_line, place) => `Line ${place}`)),
        blocks.heading("Asset: DG 1"),
        next,
      ]);
      const pictures = { "graph-id-0": picture };
      const pdf = await drawReport(shapeReport(description).flat(), { ...request, pictures });
      const pages = pdf.internal.pages.slice(1).map(String);
      const [page] = pages.filter((text) => text.includes("(Asset: DG 1)"));
      expect(page).toMatch(/\(Asset: DG 1\)[^]*(\(Fuel 0\)|Do)/);
    }
  });

  test("has each chart with something to show, at the report's times, as large as its page wants it", async () => {
    const chartOf = (name: string, hours: number[], look?: blocks.GraphOptions) => {
      const series = [{ name, data: hours.map((hour) => [hour * 3_600_000, hour]) }];
      const legend = { enabled: false };
      return blocks.graph(
        { legend, xAxis: { type: "datetime" }, yAxis: { title: { text: name } }, series },
        look,
      );
    };
    const half = { width: "half", height: 50 } as const;
    const description = blocks.describe([
      chartOf("Fuel", [0, 1, 2]),
      blocks.graph({ series: [] }),
      [...chartOf("Load", [0, 1], half), ...chartOf("Speed", [0, 1], half)],
    ]);
    const steps: string[] = [];
    const onProgress = (step: string) => steps.push(step);
    const { pictures } = await pdfRequest(description, { isPortrait: true }, { onProgress });
    expect(pictures).toEqual({
      "graph-id-0": { address: "Fuel 06:00 07:00", width: 188, height: 37 },
      "graph-id-2": { address: "Load 06:00", width: 96, height: 50 },
      "graph-id-3": { address: "Speed 06:00", width: 96, height: 50 },
    });
    expect(steps).toEqual([1, 2, 3].map((chart) => `Drawing chart ${chart} of 3`));
  });

  test("isn't drawn any further once nobody waits for it", async () => {
    const chart = blocks.graph({ series: [{ name: "Fuel", data: [1, 2] }] });
    const leaving = new AbortController();
    const onProgress = vi.fn(() => leaving.abort());
    const drawn = pdfRequest(
      blocks.describe([chart, chart, chart]),
      {},
      { signal: leaving.signal, onProgress },
    );
    await expect(drawn).rejects.toThrow("Nobody waits");
    expect(onProgress).toHaveBeenCalledOnce();
  });

  test("has its figures above the foot of a page, also those that are 0", async () => {
    const band: [ReportBlock, BlockData] = [
      { compo: "KPI", pdf_band: true },
      [
        { key: 1, name: "Load", value: "45 %" },
        { key: 2, name: "Faults", value: 0 },
      ],
    ];
    for (let above = 36; above < 48; above++) {
      const texts = writtenIn(await draw(lines(above), band), 5);
      const label = texts.find(({ text }) => text.startsWith("Page "))!;
      const figures = texts.slice(above).filter(({ text }) => ["45 %", "Load", "0", "Faults"].includes(text));
      expect(figures.map(({ bottom }) => bottom < label.top)).toEqual([true, true, true, true]);
    }
  });

  test("writes names that its font has no letters for, as the browser has drawn them", async () => {
    const word = { advance: 72, before: 0, below: 0, width: 8, height: 1, ink: new Uint8Array([255]) };
    const report = shape([{ compo: "Text" }, { textData: ["DG ख"] }]);
    const pdf = await drawReport(report, { ...request, words: new Map([["ख", word]]) });
    expect(String(pdf.internal.pages[1])).toMatch(/\(DG \) Tj[^]*\/Word0 Do/);
  });

  test("has two charts of half the width side by side, and the next one below them", async () => {
    const half = blocks.graph({ series: [] }, { width: "half" });
    const description = blocks.describe([blocks.graph({ series: [] }), half, half, half]);
    const small = { address: pixel, width: 96, height: 50 };
    const pictures = { "graph-id-0": picture, "graph-id-1": small, "graph-id-2": small, "graph-id-3": small };
    const pdf = await drawReport(shapeReport(description).flat(), { ...request, pictures });
    const places = [...String(pdf.internal.pages[1]).matchAll(/q,(\S+) 0 0 (\S+) (\S+) (\S+) cm/g)].map(
      (place) => place.slice(1).map((points) => Math.round((Number(points) * 25.4) / 72)),
    );
    // Width, height, and how far the lower left corner is from that of the page.
    expect(places).toEqual([
      [188, 37, 5, 255],
      [96, 50, 5, 200],
      [96, 50, 109, 200],
      [96, 50, 5, 145],
    ]);
  });

  test.each([
    [3, undefined],
    [12, undefined],
    [20, { generatedAt: "" }],
  ])("breaks %i titles only between their words", async (count, printed) => {
    const heads = columns(count).map((column) => ({ ...column, title: "Instantaneous Consumption of Fuel" }));
    const row = Object.fromEntries(heads.map(({ dataIndex }) => [dataIndex, "12345.67"]));
    const report = shapeReport(blocks.describe([blocks.table(heads, [row])])).flat();
    const page = String((await drawReport(report, { ...request, printed })).internal.pages[1]);
    for (const word of ["Instantaneous", "Consumption", "Fuel", "12345.67"])
      expect(page.split(word)).toHaveLength(count + 1);
  });

  test("in the printed look loses no row of a day that is longer than a page, and each page has head and day once", async () => {
    const rows = Array.from({ length: 100 }, (_, run) => ({ day: "01 Mar", run: `Run-${run}` }));
    const heads = [
      { title: "Date", dataIndex: "day", span: true },
      { title: "Runs", dataIndex: "run" },
    ];
    const report = shapeReport(blocks.describe([blocks.table(heads, rows)])).flat();
    const pdf = await drawReport(report, { ...request, printed: { generatedAt: "Made today" } });
    const drawn = pdf.internal.pages.slice(1).map(String);
    expect(drawn.length).toBeGreaterThan(1);
    for (const page of drawn.filter((text) => text.includes("Run-")))
      expect(page.match(/\((Date|01 Mar)\)/g)).toEqual(["(Date)", "(01 Mar)"]);
    expect(drawn.join("").match(/Run-\d+/g)).toEqual(rows.map(({ run }) => run));
    expect(drawn.at(-1)).toContain("(Made today)");
  });
});

test.each([
  ["?thing_id=5&download=true", true],
  ["?download=false", false],
  [undefined, false],
])("a page at %s is for a host program: %s", (search, isHeadless) => {
  expect(hasDownloadFlagInUrl(search === undefined ? undefined : { location: { search } })).toBe(isHeadless);
});
