import { type ReactNode, useState } from "react";
import BugOutlined from "@ant-design/icons/BugOutlined";
import DashboardOutlined from "@ant-design/icons/DashboardOutlined";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import EnvironmentFilled from "@ant-design/icons/EnvironmentFilled";
import ExclamationCircleFilled from "@ant-design/icons/ExclamationCircleFilled";
import FileTextOutlined from "@ant-design/icons/FileTextOutlined";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import { Link } from "react-router";
import { deleteThing } from "@/data/endpoints/things";
import { outcomeOf } from "@/data/requests/outcome";
import { NewWindowLink } from "@/kit/controls/NewWindowLink";
import { OutsideLink } from "@/kit/controls/OutsideLink";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";
import { askFirst } from "@/kit/feedback/ask-first";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { type FunctionalChange, functionalChange } from "../shared/functional-change";
import { FunctionalStatusMenu } from "../shared/FunctionalStatusMenu";
import type { CellProps } from "./cells";
import {
  airQualityApplicationOf,
  checkAccessDashboard,
  configurePath,
  createDashboardUrl,
  debugPath,
} from "./links";
import { deleteObstacle, missingOf } from "./rows";
import { SyncCell } from "./sync";

/** Its words say why it can't be used. */
const Unavailable = ({ why, children }: { why: string; children: ReactNode }) => (
  <button type="button" className="klvr-icon-button" disabled title={why} aria-label={why}>
    {children}
  </button>
);

const IconLink = ({ name, to, children }: { name: string; to: string; children: ReactNode }) => (
  <NewWindowLink className="klvr-icon-button" to={to} title={name} aria-label={name}>
    {children}
  </NewWindowLink>
);

export function DebugCell({ row, view }: CellProps) {
  const link = (name: string, icon: ReactNode, tab?: "raw_log") =>
    row.devices.length > 0 ? (
      <IconLink name={name} to={debugPath(view, row, tab)}>
        {icon}
      </IconLink>
    ) : (
      <Unavailable why="No Device Available">{icon}</Unavailable>
    );
  return (
    <span className="thing-inline">
      {link("Thing Debug", <BugOutlined />)}
      {view.may.seeRawLog && link("Raw Log", <FileTextOutlined />, "raw_log")}
    </span>
  );
}

const marks = {
  details: <ExclamationCircleFilled className="thing-lacks" title="Details are missing" />,
  location: <EnvironmentFilled className="thing-lacks" title="The location is missing" />,
};

export function ConfigureCell({ row, view }: CellProps) {
  const missing = view.isEmbedded ? undefined : missingOf(row.thing);
  const picture = (
    <>
      <SettingOutlined />
      {missing && marks[missing]}
    </>
  );
  if (!view.may.configure) return <Unavailable why="Access Denied">{picture}</Unavailable>;
  if (view.isEmbedded && row.status !== "active")
    return <Unavailable why="Configure Thing">{picture}</Unavailable>;
  return (
    <span className="thing-inline">
      <IconLink name="Configure Thing" to={configurePath(view, row)}>
        {picture}
      </IconLink>
      {view.side === "owner" && !view.isEmbedded && <SyncCell device={row.devices[0]} />}
    </span>
  );
}

export function DashboardCell({ row, view }: CellProps) {
  const icon = <DashboardOutlined title="Open Dashboard" aria-label="Open Dashboard" />;
  const isConfigured = checkAccessDashboard(row);
  const url = isConfigured && airQualityApplicationOf(row);
  const push_url = isConfigured && createDashboardUrl(view, row);
  if (url) {
    return (
      <OutsideLink className="klvr-icon-button" href={url}>
        {icon}
      </OutsideLink>
    );
  }
  if (push_url) {
    return (
      <Link className="klvr-icon-button" to={push_url}>
        {icon}
      </Link>
    );
  }
  return (
    <Unavailable why={isConfigured ? "Open Dashboard" : "Device Not Configured"}>
      <DashboardOutlined />
    </Unavailable>
  );
}

interface ChangingCellProps extends CellProps {
  onChanged(): void;
}

/** Its question stays after a refusal, and can be answered again. */
export function FunctionalStatusCell({ row, view, onChanged }: ChangingCellProps) {
  // As it was asked: the list may be renewed below an open question.
  const [asked, ask] = useState<FunctionalChange>();
  const { thing_name: name } = row;
  const status = row.thing.functional_status;
  const ids = { client_id: view.client_id, application_id: row.application_id, thing_id: row.id };
  return (
    <>
      <FunctionalStatusMenu
        name={name}
        readOnly={!view.may.configure}
        status={status}
        onChoose={(to) => ask(functionalChange(ids, name, status, to))}
      />
      {asked && (
        <ActionDialog
          icon={<SettingOutlined />}
          title={asked.title}
          about={name}
          okText="Yes"
          cancelText="No"
          submit={asked.submit}
          doneText={asked.doneText}
          onDone={onChanged}
          onClose={() => ask(undefined)}
        >
          {asked.question}
        </ActionDialog>
      )}
    </>
  );
}

export function DeleteCell({ row, view, onChanged }: ChangingCellProps) {
  const obstacle = deleteObstacle(row, view.may.delete, view.side === "customer");
  if (obstacle) {
    return (
      <Unavailable why={obstacle}>
        <DeleteOutlined />
      </Unavailable>
    );
  }
  const thingDelete = async () => {
    const of = { client_id: row.customer_id, application_id: row.application_id, thing_id: row.id };
    if (tellOutcome(await outcomeOf(deleteThing(of)), `Thing deleted successfully: ${row.thing_name}`))
      onChanged();
  };
  const onDeleteThing = () =>
    askFirst({
      className: "thing-delete-modal",
      title: "Delete Thing",
      about: row.thing_name,
      content: `Are you sure you want to delete ${row.thing_name} ?`,
      okText: "Delete",
      isDangerous: true,
      onOk: thingDelete,
    });
  return (
    <button
      type="button"
      className="klvr-icon-button thing-bad"
      title="Delete"
      aria-label={`Delete ${row.thing_name}`}
      onClick={onDeleteThing}
    >
      <DeleteOutlined />
    </button>
  );
}
