import { render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test } from "vitest";
import { type Thing, type ThingAttributes, ThingCategoryId } from "@/data/records";
import { GeneratorRow } from "./GeneratorRow";
import { listRowsOf } from "./list-rows";

const { compressor, generator } = ThingCategoryId;
const remote = { is_start_stop_control_enabled: "enable" };

test.each<[string, number, ThingAttributes]>([
  ["Stopped", compressor, {}],
  ["switches", compressor, remote],
  ["Stopped", generator, { ...remote, dg_parameter_type: "mechanical" }],
  ["switches", generator, {}],
])("the list shows %s for a machine of kind %i with %j", (shown, category, thing_details) => {
  const thing = { id: 7, name: "Machine 7", category, thing_details } as Thing;
  const [row] = listRowsOf([7], [thing], [{ thing_id: 7, time: 0, data: {} }], () => "0");
  const user = { client_id: 1, application_id: 16, user_preferences: {}, getRemoteAccess: true };
  render(<GeneratorRow {...user} row={row!} isTank={false} isChosen={false} onChoose={noop} />);
  expect(screen.queryAllByRole("switch")).toHaveLength(shown === "switches" ? 1 : 0);
  expect(screen.queryAllByText("Stopped", { selector: "span" })).toHaveLength(shown === "Stopped" ? 1 : 0);
});
