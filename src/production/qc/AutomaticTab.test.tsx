import { render } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test } from "vitest";
import type { QcTestResults } from "@/data/records";
import { press, textsOf } from "@/kit/fake-user";
import { AutomaticTab } from "./AutomaticTab";
import { noRun } from "./automatic-test";

test("a tester sees the module that is under test, or the one that has failed, until he picks another", async () => {
  const modules = ["Power", "Sound", "Network"].map((name) => ({
    key: name,
    name,
    tests: ["first", "second"].map((key) => ({ key, name: `${name} ${key}`, type: "auto" as const })),
  }));
  const tabAfter = (details: QcTestResults) => (
    <AutomaticTab
      modules={modules}
      run={{ ...noRun, link: "ready", isStarted: true, details }}
      onStart={noop}
    />
  );
  const shown = () => [...textsOf(".qc-steps button"), ...textsOf(".qc-row")];
  const passed = { first: { status: 1 }, second: { status: 1 } };
  const { rerender } = render(tabAfter({}));
  expect(shown()).toEqual(["1Power", "2Sound", "3Network", "Power first", "Power second"]);
  rerender(tabAfter({ Power: passed, Sound: { first: { status: 1 } } }));
  expect(shown()).toEqual(["Power", "2Sound", "3Network", "Sound firstPassed", "Sound second"]);
  rerender(tabAfter({ Power: passed, Sound: { first: { status: 0 } }, Network: passed }));
  expect(shown()).toEqual(["Power", "Sound", "Network", "Sound firstFailed", "Sound second"]);
  await press("Power");
  const picked = ["Power", "Sound", "Network", "Power firstPassed", "Power secondPassed"];
  expect(shown()).toEqual(picked);
  rerender(tabAfter({ Power: passed, Sound: { ...passed, first: { status: 0 } }, Network: passed }));
  expect(shown()).toEqual(picked);
  // A new run is followed again.
  await press("Retest");
  expect(shown().slice(3)).toEqual(["Sound firstFailed", "Sound secondPassed"]);
});
