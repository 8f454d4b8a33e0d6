/*
 * Shows a drawer with a searchable list of things and a popover for adding, each driven by state
 * kept here. What their callbacks report is written out as text beside them, so that a click has a
 * visible result.
 */
import { useState } from "react";
import { AddPopover } from "@/kit/actions/AddPopover";
import { AntButton } from "@/kit/controls/AntButton";
import { AntDrawerWithSearch } from "@/kit/things/AntDrawerWithSearch";
import { Piece, Pieces } from "../Piece";

/**
 * The statuses go round in threes: Generator 1 gets "0", Generator 2 "1", Generator 3 "2" and
 * Generator 4 "0" again.
 */
const things = Array.from({ length: 3000 }, (_, index) => ({
  id: index + 1,
  name: `Generator ${index + 1}`,
  onOffStatus: String(index % 3),
}));

export default function Actions() {
  const [adds, setAdds] = useState(false);
  // Holds both whether the drawer is open and with what: empty means closed, "sample" opens it
  // without an array, "things" with the 3000 above.
  const [open, setOpen] = useState("");
  const [chosen, setChosen] = useState(2);
  const [last, setLast] = useState("nothing");
  return (
    <Pieces>
      <Piece name="AntDrawerWithSearch">
        <div style={{ position: "relative", height: 320 }}>
          <AntButton onClick={() => setOpen("things")}>Things</AntButton>{" "}
          <AntButton onClick={() => setOpen("sample")}>Sample</AntButton>
          <p>Chosen: {chosen}</p>
          <AntDrawerWithSearch
            totalDrawerArray={open === "sample" ? undefined : things}
            thingId={chosen}
            drawerVisible={Boolean(open)}
            closeDrawer={() => setOpen("")}
            thingsDrawerClick={setChosen}
          />
        </div>
      </Piece>
      <Piece name="AddPopover">
        <p style={{ height: 320 }}>Last action: {last}</p>
        <AddPopover
          visible={adds}
          toggleAdd={() => setAdds(!adds)}
          quick2Text="Scan"
          quick2Click={() => setLast("Scan")}
          quickClick={() => setLast("Quick Add")}
          normalClick={() => setLast("Detailed Addition")}
        />
      </Piece>
    </Pieces>
  );
}
