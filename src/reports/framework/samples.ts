import type { Mock } from "vitest";
import type { AggregateValues, Mission, Thing, ThingDataRow } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { readIsoTime } from "@/data/time";
import type { Block } from "@/kit/report/blocks";
import type { ReportDescriptor, TextData } from "@/kit/report/description";
import { shapeReport } from "@/kit/report/shape-report";
import { leavesOf } from "@/kit/report/tables";
import type { Context, Section } from "./builder";
import { planListsOf } from "./context";

/* Small records for the tests of builders. Times are those of the user's clock, such as "2026-03-02T22:40". */

export const sampleContext = <Choice>(changes: Partial<Context<Choice>> = {}): Context<Choice> => ({
  range: [readIsoTime("2026-03-01"), readIsoTime("2026-03-03T23:59:59")],
  askedAt: readIsoTime("2026-03-03T12:00"),
  choice: undefined as Choice,
  onlyRunDays: false,
  isFile: false,
  time_format: "24_hr",
  client_name: "Millbrook",
  plan: planListsOf(undefined),
  machine_info: [],
  ...changes,
});

export const sampleThing = (id: number, keys: string[], changes: Partial<Thing> = {}): Thing => ({
  id,
  name: `Thing ${id}`,
  category: 18,
  parameters: keys.map((key) => ({ key, name: key })),
  ...changes,
});

/** The id of a thing of which nothing is known. */
export const SILENT = 99;

/** Whether something is asked for in the name of the customer whose report it is. */
export const isOfCustomer = ({ client_id, application_id }: Partial<ClientApplication>) =>
  client_id === 5 && application_id === 16;

/** A plain number is a sum. */
type Given = Record<string, number | AggregateValues>;

const aggregatesOf = (values: Given) =>
  Object.fromEntries(
    Object.entries(values).map(([key, sum]) => [key, typeof sum === "number" ? { sum } : sum]),
  );

export const sampleRow = (thing_id: number, day: string, values: Given): ThingDataRow => ({
  thing_id,
  time: readIsoTime(day),
  parameter_values: aggregatesOf(values),
});

export const sampleRun = (
  thing_id: number,
  StartDate: string,
  EndDate: string,
  values: Given = {},
): Mission => ({
  Id: readIsoTime(StartDate) + thing_id,
  Devices: [String(thing_id)],
  StartDate,
  EndDate,
  Details: { aggregate_data: aggregatesOf(values) },
});

/** The cells that a section's table shows, row by row. */
export const cellsOf = ({ columns, rows }: Section) =>
  rows.map((row) => columns.map(({ dataIndex }) => row[dataIndex]));

export const summaryValuesOf = ({ summary = [] }: Section) => summary.map(({ value }) => value);

/** What a file is made of: its texts, each with all its lines, and the names of its other blocks. */
export const fileTextsOf = (blocks: Block[]) =>
  blocks.flat().map(([{ compo }, data]) => (data as TextData).textData?.join("\n") ?? compo);

/** Of a text that parts them by "|", or begins a new line. */
export const linesOf = (text: string): string[] =>
  text
    .split(/[|\n]/)
    .map((line) => line.trim())
    .filter(Boolean);

/** A file as people read it: its texts line by line, and each figure behind its name or the title of its column. */
export const readingOf = (file: ReportDescriptor): string[] =>
  shapeReport(file)
    .flat()
    .flatMap((shaped) => {
      const named = ({ name, value }: { name?: unknown; value?: unknown }) => `${name}: ${value}`;
      switch (shaped.type) {
        case "text":
          return shaped.data.textData;
        case "kpi":
          return shaped.data.map(named);
        case "graph":
          return shaped.block.pdf_caption ? named(shaped.block.pdf_caption) : [];
        case "table": {
          const leaves = leavesOf(shaped.block.props.columns);
          return shaped.data.flatMap((row) =>
            "value" in row ? named(row) : leaves.map(({ title, dataIndex }) => `${title}: ${row[dataIndex]}`),
          );
        }
      }
      return [];
    })
    .flatMap(linesOf);

/** What becomes of a report when each of its questions to the platform is refused in turn. */
export async function refusedInTurn(
  requests: readonly unknown[],
  make: () => Promise<unknown>,
): Promise<string[]> {
  const fakes = requests as Mock<(...asked: unknown[]) => Promise<object>>[];
  for (const fake of fakes) fake.mockClear();
  await make();
  const questions = fakes.flatMap((fake) => fake.mock.calls.map((_, place) => ({ fake, place })));
  const said: string[] = [];
  for (const { fake, place } of questions) {
    const answer = fake.getMockImplementation()!;
    let asked = 0;
    fake.mockImplementation(async (...question) =>
      asked++ === place ? { status: "403", message: "Access denied" } : answer(...question),
    );
    // Each has to fail the whole by itself.
    // oxlint-disable-next-line no-await-in-loop
    said.push(await make().then(String, ({ message }: Error) => message));
    fake.mockImplementation(answer);
  }
  return said;
}
