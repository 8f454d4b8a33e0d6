import { useState } from "react";
import { AntAlert } from "@/kit/controls/AntAlert";
import { AntBadge } from "@/kit/controls/AntBadge";
import { AntButton } from "@/kit/controls/AntButton";
import { AntCard } from "@/kit/controls/AntCard";
import { AntCheckbox } from "@/kit/controls/AntCheckbox";
import { AntCollapse } from "@/kit/controls/AntCollapse";
import { AntDivider } from "@/kit/controls/AntDivider";
import { AntDragger } from "@/kit/controls/AntDragger";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { AntDropdown } from "@/kit/controls/AntDropdown";
import { AntInput } from "@/kit/controls/AntInput";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { AntInputPassword } from "@/kit/controls/AntInputPassword";
import { AntMenu } from "@/kit/controls/AntMenu";
import { AntMenuItem } from "@/kit/controls/AntMenuItem";
import { AntOption } from "@/kit/controls/AntOption";
import { AntPagination } from "@/kit/controls/AntPagination";
import { AntPanel } from "@/kit/controls/AntPanel";
import { AntPopover } from "@/kit/controls/AntPopover";
import { AntProgress } from "@/kit/controls/AntProgress";
import { AntRadioButton } from "@/kit/controls/AntRadioButton";
import { AntRadioGroup } from "@/kit/controls/AntRadioGroup";
import { AntSelect } from "@/kit/controls/AntSelect";
import { AntSpin } from "@/kit/controls/AntSpin";
import { AntSteps } from "@/kit/controls/AntSteps";
import { AntStepsItem } from "@/kit/controls/AntStepsItem";
import { AntSubMenu } from "@/kit/controls/AntSubMenu";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { AntTable } from "@/kit/controls/AntTable";
import { AntTabPane } from "@/kit/controls/AntTabPane";
import { AntTabs } from "@/kit/controls/AntTabs";
import { AntTag } from "@/kit/controls/AntTag";
import { AntTextArea } from "@/kit/controls/AntTextArea";
import { AntTimeline } from "@/kit/controls/AntTimeline";
import { AntTimelineItem } from "@/kit/controls/AntTimelineItem";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { AntTree } from "@/kit/controls/AntTree";
import { AntUpload } from "@/kit/controls/AntUpload";
import { BottomDrawer } from "@/kit/controls/BottomDrawer";
import { InputPhone } from "@/kit/controls/InputPhone";
import { NumberInput } from "@/kit/controls/NumberInput";
import { SearchInput } from "@/kit/controls/SearchInput";
import { Piece, Pieces } from "../Piece";

const gensets = [
  { id: 1, name: "Genset 125 kVA", hours: 1204.5, status: "Running" },
  { id: 2, name: "Genset 62 kVA", hours: 87.2, status: "Stopped" },
  { id: 3, name: "Tank 4", hours: 12.9, status: "Not Connected" },
];

const menu = (
  <AntMenu>
    <AntMenuItem key="edit">Edit</AntMenuItem>
    <AntMenuItem key="delete" danger>
      Delete
    </AntMenuItem>
    <AntSubMenu key="more" title="More">
      <AntMenuItem key="history">History</AntMenuItem>
    </AntSubMenu>
  </AntMenu>
);

function Fields() {
  const [text, setText] = useState("");
  const [capacity, setCapacity] = useState<number | null>(null);
  const [threshold, setThreshold] = useState("12.5");
  const [phone, setPhone] = useState("919876543210");
  return (
    <>
      <Piece name="SearchInput">
        <SearchInput value={text} onSearch={setText} />
        <SearchInput value={text} onSearch={setText} type="animated" style={{ marginTop: 8 }} />
      </Piece>
      <Piece name="AntInput, AntInputPassword, AntInputNumber, NumberInput, AntTextArea">
        <AntInput placeholder="Name of the thing" />
        <AntInputPassword placeholder="Password" style={{ margin: "8px 0" }} />
        <AntInputNumber
          placeholder="Capacity"
          style={{ margin: "0 0 8px" }}
          value={capacity}
          onChange={setCapacity}
        />
        <NumberInput placeholder="Threshold" value={threshold} onChange={setThreshold} />
        <AntTextArea placeholder="Notes" />
      </Piece>
      <Piece name="InputPhone">
        <InputPhone country="in" value={phone} onChange={setPhone} enableSearch />
        <p>{phone}</p>
      </Piece>
      <Piece name="AntSelect: options, loading">
        <AntSelect placeholder="Interval" style={{ width: "100%" }} allowClear showSearch>
          <AntOption value={900}>15 minutes</AntOption>
          <AntOption value={3600}>1 hour</AntOption>
        </AntSelect>
        <AntSelect loading placeholder="Things" style={{ width: "100%", marginBottom: 8 }} />
      </Piece>
    </>
  );
}

function Openers() {
  const [open, setOpen] = useState("");
  const close = () => setOpen("");
  return (
    <Piece name="AntDrawer, BottomDrawer, AntDropdown, AntTooltip, AntPopover">
      <div style={{ display: "flex", flexWrap: "wrap", gap: 8 }}>
        <AntButton onClick={() => setOpen("side")}>Drawer</AntButton>
        <AntButton onClick={() => setOpen("bottom")}>Bottom drawer</AntButton>
        <AntDropdown overlay={menu} trigger={["click"]}>
          <AntButton>Menu</AntButton>
        </AntDropdown>
        <AntTooltip title="Runs for 4 h 12 min">
          <AntButton>Tooltip</AntButton>
        </AntTooltip>
        <AntPopover title="Last fault" content="Low oil pressure" trigger="click">
          <AntButton>Popover</AntButton>
        </AntPopover>
      </div>
      <AntDrawer title="Things" visible={open === "side"} onClose={close} styleType="rounded" width={320}>
        Content
      </AntDrawer>
      <BottomDrawer title="Filters" visible={open === "bottom"} onClose={close} height={320}>
        Content
      </BottomDrawer>
    </Piece>
  );
}

export default function Controls() {
  return (
    <Pieces>
      <Piece name="AntButton">
        <div style={{ display: "flex", flexWrap: "wrap", gap: 8, marginBottom: 12 }}>
          <AntButton type="primary">Apply</AntButton>
          <AntButton>Cancel</AntButton>
          <AntButton danger>Delete</AntButton>
          <AntButton type="link">View more</AntButton>
          <AntButton type="primary" disabled>
            Disabled
          </AntButton>
          <AntButton type="primary" loading>
            Saving
          </AntButton>
        </div>
      </Piece>
      <Fields />
      <Piece name="AntCheckbox, AntRadioGroup, AntSwitch">
        <AntCheckbox text="Only running" />
        <AntSwitch defaultChecked aria-label="Live" />
        <AntRadioGroup defaultValue="day" style={{ marginTop: 12 }}>
          <AntRadioButton value="day">Day</AntRadioButton>
          <AntRadioButton value="week">Week</AntRadioButton>
        </AntRadioGroup>
      </Piece>
      <Openers />
      <Piece name="AntTabs">
        <AntTabs>
          <AntTabPane tab="Faults" key="faults">
            3 faults
          </AntTabPane>
          <AntTabPane tab="Activities" key="activities">
            12 activities
          </AntTabPane>
        </AntTabs>
      </Piece>
      <Piece name="AntCollapse">
        <AntCollapse defaultActiveKey="engine">
          <AntPanel header="Engine" key="engine">
            Oil pressure 4.2 bar
          </AntPanel>
          <AntPanel header="Mains" key="mains">
            230 V
          </AntPanel>
        </AntCollapse>
      </Piece>
      <Piece name="AntTimeline, AntSteps">
        <AntTimeline>
          <AntTimelineItem color="green">Started 10:12</AntTimelineItem>
          <AntTimelineItem color="red">Stopped 12:40</AntTimelineItem>
        </AntTimeline>
        <AntSteps current={1} size="small">
          <AntStepsItem title="Ordered" />
          <AntStepsItem title="Delivered" description="Today" />
        </AntSteps>
      </Piece>
      <Piece name="AntMenu">{menu}</Piece>
      <Piece name="AntTree">
        <AntTree
          checkable
          defaultExpandAll
          treeData={[{ key: 1, title: "North", children: [{ key: 2, title: "Site A" }] }]}
        />
      </Piece>
      <Piece name="AntTag, AntBadge, AntProgress, AntSpin, AntAlert, AntDivider">
        <AntTag>Genset</AntTag>
        <AntTag styleType="rounded" closable>
          Status: Running
        </AntTag>
        <AntBadge count={5}>
          <AntTag>Events</AntTag>
        </AntBadge>
        <AntDivider />
        <AntProgress percent={62} />
        <AntSpin />
        <AntAlert message="Your plan ends in 5 days" type="warning" showIcon />
      </Piece>
      <Piece name="AntUpload, AntDragger">
        <AntUpload uploadText="Upload" />
        <AntDragger>Click in this area</AntDragger>
      </Piece>
      <AntCard title="AntCard">Content</AntCard>
      <Piece name="AntTable, AntPagination" wide>
        <AntTable
          rowKey="id"
          dataSource={gensets}
          pagination={false}
          columns={[
            { title: "Name", dataIndex: "name", sorter: (one, other) => one.name.localeCompare(other.name) },
            { title: "Status", dataIndex: "status" },
            { title: "Run hours", dataIndex: "hours", align: "right" },
          ]}
        />
        <AntPagination total={120} style={{ marginTop: 12 }} />
      </Piece>
    </Pieces>
  );
}
