import { act, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { expect, test } from "vitest";
import { processThingsList } from "@/data/digest";
import { choose, textsOf } from "@/kit/fake-user";
import { MachineChooser } from "./choosers";

const things = ["Mill", "Pump", "Crane"].map((name, place) => ({ id: 3 - place, name, category: 18 }));
const { things_list } = processThingsList({ status: "success", things });

test("who has chosen one machine gets back to all of them", async () => {
  const Choosing = () => {
    const [thing_id, setThing] = useState<number>();
    return (
      <>
        <MachineChooser word="DG" things={things_list} value={thing_id} onChange={setThing} />
        <output>{thing_id ?? "all"}</output>
      </>
    );
  };
  render(<Choosing />);
  await choose("Select DG", "Pump");
  expect([screen.getByRole("status").textContent, textsOf(".ant-select-item-option")]).toEqual([
    "2",
    ["Crane", "Pump", "Mill"],
  ]);
  await act(async () => void fireEvent.click(document.querySelector(".ant-select-clear")!));
  expect(screen.getByRole("status").textContent).toBe("all");
});
