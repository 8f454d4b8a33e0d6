import type { ReactNode } from "react";
import ArrowLeftOutlined from "@ant-design/icons/ArrowLeftOutlined";
import { isAdminOrManager } from "@/data/access";
import { WorkOrderStatus } from "@/data/records";
import type { Failure } from "@/data/requests/outcome";
import { isDesk } from "@/data/screen";
import { minuteText } from "@/data/time";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { AntSpin } from "@/kit/controls/AntSpin";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { MapsOpener } from "@/kit/figures/MapsOpener";
import { type Fact, Facts } from "@/kit/text/Facts";
import { AlertStage, AlertUsers, DueTime, isOpen, ServiceStatusInfo, statusLabelOf } from "./cells";
import { FuelFill } from "./FuelFill";
import { type DetailKey, workOrderKinds } from "./kinds";
import type { Choice, WorkOrder } from "./load";
import { ServiceActions, type WorkOrderHost } from "./ServiceActions";
import { assigneesText, fuelLevelText, getMaintenanceIntervalText, priorityText } from "./texts";

interface Props {
  /** Missing while the list loads, and when it lacks the work order. */
  order?: WorkOrder;
  pageLoading: boolean;
  failure?: Failure;
  host: WorkOrderHost;
  usersList: readonly Choice[];
  logged_in_user_role_type?: number;
  reload(): void;
  /** What is entered there would be lost if the work order changed. */
  onEntries(areThere: boolean): void;
  goBackToList(): void;
}

function factsOf(order: WorkOrder, host: WorkOrderHost): (Fact | false)[] {
  const { details, category = "-", isReported } = workOrderKinds[order.type];
  const row = (key: DetailKey, label: string, value: ReactNode, width?: Fact[2]) =>
    details.includes(key) && ([label, value, width] as const);
  const { address, lat, long, tank_capacity, fuel_contact_name, fuel_contact_number } =
    order.ticket_data ?? {};
  const isDecided = order.status === WorkOrderStatus.done || order.status === WorkOrderStatus.dismissed;
  return [
    row("status", "Status:", <ServiceStatusInfo order={order} />),
    isDecided && row("remarks", "Remarks:", order.notes?.note || "-"),
    row("customer_name", "Customer Name:", order.customer_name),
    ["Thing Name:", order.entity_name],
    row("due_at_maintenance", "Due at:", getMaintenanceIntervalText(order.ticket_data)),
    row("due_time", "Due Time:", <DueTime inLine order={order} />),
    row("priority", "Priority:", priorityText(order)),
    row("assigned_to", "Assigned to:", assigneesText(order)),
    row("alert_users", "Alert Users:", <AlertUsers order={order} />),
    row(
      "alert_stage",
      "Alert Stage:",
      isOpen(order) ? (
        <>
          <AlertStage order={order} />
          <span className="work-order-note">{minuteText(order.generated_at)}</span>
        </>
      ) : (
        "-"
      ),
    ),
    row(
      "address",
      "Address:",
      <>
        <p>{address || "-"}</p>
        <MapsOpener lat={lat} lng={long} />
      </>,
    ),
    row("fuel_level", "Current fuel Level:", fuelLevelText(order.ticket_data)),
    row("tank_capacity", "Tank capacity:", tank_capacity ? `${tank_capacity} L` : "-"),
    row(
      "contact_person",
      "Contact Person:",
      (fuel_contact_name || "-") + (fuel_contact_number ? ` (${fuel_contact_number})` : ""),
    ),
    ["Created On", minuteText(order.generated_at)],
    ["Category", category],
    row(
      "actions",
      isReported ? "Status:" : "Actions:",
      <ServiceActions order={order} host={host} />,
      !statusLabelOf(order) && "wide",
    ),
  ];
}

function Body(props: Props) {
  const { order, pageLoading, failure, host, usersList, logged_in_user_role_type, reload, onEntries } = props;
  if (!order) {
    if (pageLoading) return <SkeletonRows count={4} />;
    if (failure) return <FailedNotice failure={failure} onRetry={reload} />;
    return <NoDataComponent height="100%" text="Invalid service id !" />;
  }
  const facts = <Facts facts={factsOf(order, host)} />;
  const isManager = isAdminOrManager({ logged_in_user_role_type });
  // What is typed stays while the list is loaded anew.
  return (
    <AntSpin spinning={pageLoading}>
      {failure && (
        <FailedNotice
          isLine
          message="This work order could not be refreshed."
          failure={failure}
          onRetry={reload}
        />
      )}
      {workOrderKinds[order.type].needsApproval ? (
        <FuelFill key={order.id} {...{ order, usersList, isManager, reload, onEntries }}>
          {facts}
        </FuelFill>
      ) : (
        facts
      )}
    </AntSpin>
  );
}

export function ServiceDetails(props: Props) {
  const { order, goBackToList } = props;
  const isWide = isDesk();
  return (
    <AntDrawer
      visible
      width={isWide ? 800 : "100%"}
      closable={isWide ? { placement: "end" } : { "aria-label": "Back" }}
      closeIcon={isWide ? undefined : <ArrowLeftOutlined />}
      title={order ? `#${order.id} ${order.title ?? ""}` : "Work Order"}
      onClose={goBackToList}
    >
      <div id="service_details_id">
        <Body {...props} />
      </div>
    </AntDrawer>
  );
}
