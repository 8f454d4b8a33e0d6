import { act, fireEvent } from "@testing-library/react";
import { expect, test } from "vitest";
import { choose, enterDate } from "@/kit/fake-user";
import { open, rest, sent } from "./application";
import { correctAll, entriesOf } from "./fields";
import { all, click, lastOf, press } from "./page";
import { differences, nothing, placeOfOpenTab, readFile, readReport, twoDays } from "./reports";

/* What is chosen in the forms of a report holds on the screen and in the file, and when the form is opened again. */

interface Chooser {
  account: string;
  address: string;
  /** From the page to the report. */
  reach?(): Promise<void>;
  form?: string;
  /** They open the form, confirm and cancel it. */
  buttons?: [opener: string, confirm: string, cancel: string];
  /** The fields that get another choice. */
  fields: RegExp;
  /** The form goes on with what was cancelled. */
  keepsCancelled?: true;
}

/** It has ended: figures of this week grow while they are compared. */
async function lastWeek() {
  await choose("Date range", "Last Week");
  await rest();
}

/** One report for each sort of form behind "Customize". */
const choosers: Record<string, Chooser> = {
  "things and days": {
    account: "meterreadings",
    address: "/reports/critical-trends-reports?things=[30170003,30170002]&period=Last_Week",
    fields: /Select Thing/,
  },
  "things and days of compressors": {
    account: "compressors",
    address: `/reports/compressor/daily-reports?things=[30070001,30070002]&${twoDays}`,
    form: ".report-form",
    buttons: ["Customize", "Submit", "Close"],
    fields: /Select Device/,
  },
  "make and rating": {
    account: "meterreadings",
    address: "/reports/parameter-reports",
    reach: lastWeek,
    fields: /Make/,
  },
  "things and parameters": {
    account: "meterreadings",
    address: "/reports/custom-reports",
    async reach() {
      await press("Cumulative");
      await choose("Report Time Range", "Last week");
      await press("Generate Report");
    },
    form: ".custom-report-modal",
    buttons: ["Customise your report", "Ok", "Cancel"],
    fields: /^Fuel/,
    keepsCancelled: true,
  },
  violations: {
    account: "pellmora",
    address: "/reports/violation-summary-report?thing_id=30100002",
    reach: lastWeek,
    fields: /Warning/,
  },
};

/** A form that was closed forgets its choice once it has moved out, and nothing moves here by itself. */
async function closeBy(button: string) {
  await press(button);
  for (const leaving of all("[class*=-leave-active]"))
    await act(async () => void fireEvent.transitionEnd(leaving));
  await rest();
}

test.each(Object.entries(choosers))(
  "a choice of %s changes the report and its file, but only when it is confirmed",
  async (_, { account, address, reach, form = ".report-chooser", buttons, fields, keepsCancelled }) => {
    const [opener, confirm, cancel] = buttons ?? ["Customize", "Apply", "Cancel"];
    const chooser = () => lastOf(form)!;
    const chooseOthers = async () => {
      await press(opener);
      await correctAll(chooser, (name) => !fields.test(name));
      const chosen = entriesOf(chooser());
      if (chosen["Date range"]) {
        await choose("Date range", "Yesterday");
        chosen["Date range"] = "Yesterday";
      }
      if (chosen["Time Interval"]) {
        const [first, last] = chooser().querySelectorAll(".ant-picker-input input");
        await act(async () => enterDate(first!, "10-11-2026"));
        await act(async () => enterDate(last!, "13-11-2026"));
        Object.assign(chosen, { "Time Interval": "10-11-2026", "Time Interval (2)": "13-11-2026" });
      }
      expect(entriesOf(chooser()), "the form, once all is chosen").toEqual(chosen);
      return chosen;
    };
    await open(account, address);
    await reach?.();
    const before = await readReport();
    await chooseOthers();
    await closeBy(cancel);
    if (!keepsCancelled) {
      await press(opener);
      await closeBy(confirm);
    }
    // As a list, since the tabs have an order.
    expect(Object.entries(await readReport()), "after another choice was cancelled").toEqual(
      Object.entries(before),
    );

    const chosen = await chooseOthers();
    await closeBy(confirm);
    expect(placeOfOpenTab(), "a report begins with its first tab").toBeLessThan(1);
    const after = await readReport();
    expect(after, "after another choice").not.toEqual(before);
    const file = await readFile();
    // The screen's summary of violations leaves out the parameters without any.
    for (const thing of Object.keys(after).filter((name) => name !== "Summary"))
      expect(differences(file, thing, after), `${thing} on screen and in the file`).toEqual(nothing);
    await press(opener);
    expect(entriesOf(chooser()), "the form, opened again").toEqual(chosen);
  },
);

test.each(["template-reports", "dg-run-reports"])(
  "%s: what is switched off under Columns is neither on the screen nor in the file",
  async (page) => {
    const address = `/reports/${page}?things=[30020001]&${twoDays}`;
    await open("towers", address);
    await press("Columns");
    const form = () => document.querySelector(".report-chooser")!;
    const switches = entriesOf(form());
    await correctAll(form, (name) => !/energy/i.test(name) || switches[name] === "off");
    await press("Save");
    await open("towers", address);
    expect(document.querySelector("main")!.textContent).not.toContain("Energy");
    expect((await readFile()).join("\n")).not.toContain("Energy");
  },
);

test("days to come can't be chosen, nor those before the plan's limit", async () => {
  const canChoose = (day: string) =>
    !document.querySelector(`td[title="${day}"]`)!.matches(".ant-picker-cell-disabled");
  for (const [account, address] of [
    ["owner", "/kelvra-x/partner-reports/fuel-delivery-report"],
    ["meterreadings", "/reports/template-reports"],
  ] as const) {
    await open(account, address);
    await choose("Date range", "Custom");
    expect(["2026-11-17", "2026-11-18"].map(canChoose), `${address}: today, tomorrow`).toEqual([true, false]);
  }
  const yearBefore = document.querySelector(".ant-picker-header-super-prev-btn")!;
  for (let years = 0; years < 4; years++) await click(yearBefore);
  expect(canChoose("2022-11-17"), "four years ago").toBe(false);
});

test("a schedule begins with the things of its report, and is opened as it was saved", async () => {
  await open("meterreadings", "/reports/template-reports?things=[30170002,30170003]&period=Last_Week");
  await press("Schedule");
  const drawer = () => lastOf(".ant-drawer")!;
  const enter = async () => {
    await correctAll(drawer, (name) => name.startsWith("Select Things"));
    return entriesOf(drawer());
  };
  let entered = await enter();
  await press("Schedule");
  const [, body] = sent.at(-1)!;
  expect(body).toMatchObject({ additional_data: { things: [30170002, 30170003] } });
  const edit = async () => {
    await open("meterreadings", "/reports");
    await press(/^Actions for/);
    await press("Edit");
  };
  await edit();
  expect(entriesOf(drawer()), "the new schedule").toEqual(entered);
  entered = await enter();
  await press("Update");
  await edit();
  expect(entriesOf(drawer()), "the changed schedule").toEqual(entered);
});
