import { useState } from "react";
import { Avatar, Input } from "antd";
import type { Failure } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { CloseButton } from "@/kit/actions/CloseButton";
import { MoreMenu } from "@/kit/actions/MoreMenu";
import { AntButton } from "@/kit/controls/AntButton";
import { NewWindowLink } from "@/kit/controls/NewWindowLink";
import { BusyCover } from "@/kit/dialogs/BusyCover";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { notifyUser } from "@/kit/feedback/notify-user";
import { type PickedSheet, SpreadsheetPicker } from "@/kit/files/SpreadsheetPicker";
import { filterBarOf, type FilterValues, isChosen, keptRows, type NamedFilter } from "@/kit/filters/named";
import { CheckedField } from "@/kit/forms/CheckedField";
import type { Edited } from "@/kit/forms/Editing";
import { Field } from "@/kit/forms/Field";
import { FieldGrid } from "@/kit/forms/FieldGrid";
import { FormActions } from "@/kit/forms/FormActions";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import type { ListColumn } from "@/kit/lists/list-columns";
import { ListPage } from "@/kit/lists/ListPage";
import { PagedRows } from "@/kit/lists/PagedRows";
import { RowCard } from "@/kit/lists/RowCard";
import { SelectionBar } from "@/kit/lists/SelectionBar";
import { type Fact, Facts } from "@/kit/text/Facts";
import { Figures } from "@/kit/text/Figures";
import { PageHeading } from "@/kit/text/PageHeading";
import { StateTag } from "@/kit/text/StateTag";
import { Piece, Pieces } from "../Piece";

const sites = ["North", "South"];
const pumps = Array.from({ length: 57 }, (_, index) => ({
  id: index + 1,
  name: `Pump ${index + 1}`,
  site: sites[index % 2]!,
}));
type Pump = (typeof pumps)[number];

const columns: ListColumn<Pump>[] = [
  { key: "name", title: "Name", render: ({ name }) => name, sortBy: ({ id }) => id },
  { key: "site", title: "Site", render: ({ site }) => site },
];
const menu = (name: string, isFramed?: boolean) => (
  <MoreMenu
    label={`Actions for ${name}`}
    isFramed={isFramed}
    items={[
      { key: "edit", label: "Edit" },
      { key: "delete", label: "Delete", danger: true },
    ]}
    onChoose={(key) => notifyUser("success", `Chosen: ${key}`)}
  />
);
const card = ({ name, site }: Pump) => <RowCard title={name} caption={site} corner={menu(name)} />;

const tones = ["good", "bad", "warning", "information", "neutral"] as const;
const facts: Fact[] = [
  ["Site", "North"],
  ["Flow", "19.7 m³/hr"],
  [
    "State",
    <StateTag key="state" tone="good">
      Running
    </StateTag>,
  ],
];

const filters: NamedFilter<Pump, "site">[] = [
  {
    name: "site",
    item: { placeholder: "Site", optionData: sites.map((value) => ({ value, title: value })) },
    keeps: ({ site }, value) => isChosen(value, site),
  },
];

const failures: Record<string, Failure> = {
  failed: { kind: "failed", message: "Unable to load data!" },
  refused: { kind: "refused", message: "You are not authorised to view this page!" },
};
const states = ["data", "loading", "empty", "failed", "refused"].map((name) => ({ value: name, name }));

const pause = () => new Promise((resolve) => setTimeout(resolve, 1000));

async function savePump({ name }: Pick<Pump, "name">) {
  await pause();
  if (pumps.some((pump) => pump.name === name)) throw new RequestFailure("failed", "That name is taken.");
  return { status: "success" };
}

const draftOf = (pump?: Pump) => ({ name: pump?.name ?? "" });

interface FormProps {
  edited: Edited<Pump, { name: string }>;
  onClose(): void;
}

function PumpForm({ edited: { stored: pump, draft, change, save }, onClose }: FormProps) {
  const { name } = draft;
  return (
    <FormDrawer
      title={pump ? "Edit pump 1" : "Add Pump"}
      isIncomplete={!name}
      submit={(endIfLeft) => save(savePump, endIfLeft)}
      doneText={pump ? "Pump saved" : "Pump added"}
      onClose={onClose}
    >
      <CheckedField label="Name *" value={name} error={!name && "Please enter a name"}>
        <Input
          placeholder='"Pump 1" is refused'
          value={name}
          onChange={({ target }) => change({ name: target.value })}
        />
      </CheckedField>
    </FormDrawer>
  );
}

function PumpList() {
  const [state, setState] = useState("data");
  const [values, setValues] = useState<FilterValues<"site">>({});
  const [search, setSearch] = useState("");
  const [ids, setIds] = useState<number[]>([]);
  const [onlySelected, setOnlySelected] = useState(false);
  const [adds, setAdds] = useState(false);
  const rows = keptRows(pumps, filters, values).filter(({ id, name }) =>
    onlySelected && ids.length > 0 ? ids.includes(id) : name.includes(search),
  );
  return (
    <>
      <ListPage
        title="Pumps"
        tabs={{ tabs: states, value: state, onChange: setState }}
        add={[{ label: "Add Pump", run: () => setAdds(true) }]}
        filters={filterBarOf(filters, values, setValues)}
        search={{ value: search, placeholder: "Search pumps", onSearch: setSearch }}
        isLoaded={state === "data" || state === "empty"}
        failure={failures[state]}
        onRetry={() => setState("data")}
        empty={state === "empty" && <NoDataComponent text="No pumps yet" />}
        selection={
          <SelectionBar
            count={ids.length}
            text="Pumps Selected"
            onlySelected={onlySelected}
            onOnlySelected={setOnlySelected}
            onDeselect={() => setIds([])}
            actions={[
              { label: "Service", run: () => notifyUser("success", "Service ordered") },
              { label: "Delete", allowed: false },
            ]}
          />
        }
      >
        <PagedRows
          rows={rows}
          columns={columns}
          card={card}
          pageSize={5}
          restartOn={JSON.stringify([values, search])}
          selection={{ ids, onChange: setIds, nameOf: ({ name }) => name }}
        />
      </ListPage>
      {adds && (
        <RecordDrawer title="Add Pump" draftOf={draftOf} onClose={() => setAdds(false)}>
          {(edited) => <PumpForm edited={edited} onClose={() => setAdds(false)} />}
        </RecordDrawer>
      )}
    </>
  );
}

function StoredPump() {
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <>
      <AntButton onClick={() => setOpen(true)}>Edit pump 1</AntButton>
      {isOpen && (
        <RecordDrawer
          title="Edit pump 1"
          ask={() => pause().then(() => pumps[0]!)}
          draftOf={draftOf}
          onClose={close}
        >
          {(edited) => <PumpForm edited={edited} onClose={close} />}
        </RecordDrawer>
      )}
    </>
  );
}

function TurnedByCaller() {
  const [[page, size], turn] = useState<[number, number]>([1, 5]);
  return (
    <PagedRows
      rows={pumps.slice((page - 1) * size, page * size)}
      columns={columns.map(({ key, title, render }) => ({ key, title, render }))}
      card={card}
      pageSize={5}
      total={pumps.length}
      page={page}
      onTurn={(...turned) => turn(turned)}
    />
  );
}

async function sampleFile() {
  const { spreadsheetFile } = await import("@/kit/files/spreadsheet");
  return spreadsheetFile([["Name", "Site"], ...pumps.map(({ name, site }) => [name, site])], "Pumps");
}

export default function Lists() {
  const [sheet, setSheet] = useState<PickedSheet>();
  const [isBusy, setBusy] = useState(false);
  const cover = () => {
    setBusy(true);
    void pause().then(() => setBusy(false));
  };
  return (
    <Pieces>
      <Piece name="ListPage, ListTabs, LoadFailure, PagedRows, SelectionBar, FormDrawer" wide>
        <PumpList />
      </Piece>
      <Piece name="RecordDrawer">
        <StoredPump />
      </Piece>
      <Piece name="PagedRows: the caller turns the pages" wide>
        <TurnedByCaller />
      </Piece>
      <Piece name="PageHeading, BackButton, MoreMenu, CloseButton">
        <PageHeading title="Pump 1" detail="(ID: 1)" back={{ to: "/" }}>
          {menu("this pump", true)}
          <CloseButton />
        </PageHeading>
      </Piece>
      <Piece name="RowCard">
        <RowCard
          picture={<Avatar size={40}>P</Avatar>}
          title="Booster pump"
          caption="Added on 3 Nov 2026"
          corner={menu("Booster pump")}
          facts={facts}
          to="/"
        />
      </Piece>
      <Piece name="Figures">
        <Figures asTiles figures={facts.map(([name, value]) => ({ name, value }))} />
        <Figures valueFirst figures={[{ name: "Flow today", value: "19.7 m³" }]} />
      </Piece>
      <Piece name="Facts, StateTag">
        <Facts facts={facts} />
        <p style={{ display: "flex", flexWrap: "wrap", gap: 8 }}>
          {tones.map((tone) => (
            <StateTag key={tone} tone={tone}>
              {tone}
            </StateTag>
          ))}
        </p>
      </Piece>
      <Piece name="FieldGrid, Field, FormActions" wide>
        <div style={{ display: "grid", gap: 12 }}>
          <FieldGrid>
            <Field label="Make">
              <Input />
            </Field>
            <Field label="Model" error="Please enter a model">
              <Input />
            </Field>
            <Field label="Remarks" isWide>
              <Input.TextArea />
            </Field>
          </FieldGrid>
          <FormActions>
            <AntButton>Discard</AntButton>
            <AntButton type="primary">Save</AntButton>
          </FormActions>
        </div>
      </Piece>
      <Piece name="SpreadsheetPicker">
        <SpreadsheetPicker
          fileName={sheet?.name}
          onPick={setSheet}
          sample={{ name: "Pumps.xlsx", load: sampleFile }}
        />
        <p>Records: {sheet?.records.length ?? 0}</p>
      </Piece>
      <Piece name="BusyCover, NewWindowLink">
        <AntButton onClick={cover}>Save slowly</AntButton>{" "}
        <NewWindowLink to="/">This page again</NewWindowLink>
        <BusyCover visible={isBusy} />
      </Piece>
    </Pieces>
  );
}
