import { useState } from "react";
import { AddPopover } from "@/kit/actions/AddPopover";
import { CustomUiButton } from "@/kit/actions/CustomUiButton";
import { OkCloseFooter } from "@/kit/actions/OkCloseFooter";
import { AntButton } from "@/kit/controls/AntButton";
import { AntMenu } from "@/kit/controls/AntMenu";
import { AntMenuItem } from "@/kit/controls/AntMenuItem";
import { AntDrawerWithSearch } from "@/kit/things/AntDrawerWithSearch";
import { Piece, Pieces } from "../Piece";

const things = Array.from({ length: 3000 }, (_, index) => ({
  id: index + 1,
  name: `Generator ${index + 1}`,
  onOffStatus: String(index % 3),
}));

export default function Actions() {
  const [adds, setAdds] = useState(false);
  const [open, setOpen] = useState("");
  const [chosen, setChosen] = useState(2);
  const [last, setLast] = useState("nothing");
  const menu = (
    <AntMenu onClick={({ key }) => setLast(key)}>
      <AntMenuItem key="customer">New Customer</AntMenuItem>
      <AntMenuItem key="quick">Quick Add</AntMenuItem>
    </AntMenu>
  );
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
      <Piece name="CustomUiButton: one action, several, none allowed">
        <div style={{ display: "flex", gap: 24 }}>
          {[{}, { isMultiple: true, overlay: menu }, { is_disabled: true }].map((props, index) => (
            // oxlint-disable-next-line react/no-array-index-key
            <div key={index} style={{ position: "relative", width: 60, height: 48 }}>
              <CustomUiButton {...props} button_text="New" onCustomUiButtonClick={() => setLast("New")} />
            </div>
          ))}
        </div>
        <p>Last action: {last}</p>
      </Piece>
      <Piece name="OkCloseFooter">
        <OkCloseFooter showPrevious onOk={() => setLast("Ok")} onClose={() => setLast("Close")} />
        <OkCloseFooter okLoading okText="Add Things" />
        <OkCloseFooter onlyBtn okDisabled />
      </Piece>
      <AddPopover
        visible={adds}
        toggleAdd={() => setAdds(!adds)}
        quick2Text="Scan"
        quick2Click={() => setLast("Scan")}
        quickClick={() => setLast("Quick Add")}
        normalClick={() => setLast("Detailed Addition")}
      />
    </Pieces>
  );
}
