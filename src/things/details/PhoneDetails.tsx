import { useState } from "react";
import { AntCollapse } from "@/kit/controls/AntCollapse";
import { askFirst } from "@/kit/feedback/ask-first";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { type Fact, Facts } from "@/kit/text/Facts";
import type { ListView } from "../list/list-view";
import { statusOf } from "../list/rows";
import { StatusSwitch } from "../list/StatusSwitch";
import { functionalChange } from "../shared/functional-change";
import { rentalLabel } from "../shared/functional-status";
import { FunctionalStatusMenu } from "../shared/FunctionalStatusMenu";
import { subscriptionDay, subscriptionZone } from "../shared/subscription-day";
import { deviceTagsOf } from "./items";
import type { Details, ThingIds } from "./load";
import { dataPushFact, devicesFact, MachineInfo, ParameterTabs, ThingPicture } from "./parts";
import { SubscriptionDate } from "./SubscriptionDate";

interface Props {
  ids: ThingIds;
  view: ListView;
  details: Details;
  onChanged(): void;
}

/** A phone's list has no actions, so a thing is changed here. */
export function PhoneDetails({ ids, view, details, onChanged }: Props) {
  /** Details that were loaded since then hold the changes. */
  const [changed, setChanged] = useState({ details, record: details.record });
  const recordIn = (state: typeof changed) => (state.details === details ? state : details).record;
  const record = recordIn(changed);
  const change = (news: Partial<Details["record"]>) => {
    setChanged((before) => ({ details, record: { ...recordIn(before), ...news } }));
    onChanged();
  };
  const { name = "", active_status } = record;
  const isIot = Number(record.is_iot_enabled) > 0;

  const openFunctionalStatusModal = (functional_status: string) => {
    const { title, question, submit, doneText } = functionalChange(
      { client_id: view.client_id, application_id: ids.application_id, thing_id: ids.id },
      name,
      record.functional_status,
      functional_status,
    );
    askFirst({
      title,
      about: name,
      content: question,
      isDangerous: true,
      onOk: async () => {
        if (tellOutcome(await submit(), doneText)) change({ functional_status });
      },
    });
  };

  const zone = subscriptionZone(view.side, details.client_time_zone);
  const isRental = Number(record.is_rental) > 0;
  const facts: (Fact | false)[] = [
    devicesFact(deviceTagsOf(record, details.devices, details.at)),
    ["Customer", details.customer_name],
    ["IoT enabled", isIot ? "Yes" : "NO"],
    [
      "Subscribed On",
      view.may.configure ? (
        <SubscriptionDate
          key="control"
          record={record}
          ids={ids}
          zone={zone}
          onChanged={(subscription_start_time) => change({ subscription_start_time })}
        />
      ) : (
        subscriptionDay(record.subscription_start_time, zone)
      ),
    ],
    Boolean(view.may.switchStatus && active_status) && [
      "Status",
      <StatusSwitch
        key="control"
        row={{ ...ids, thing_name: name, status: statusOf(record) }}
        onChanged={(status) => change({ active_status: status })}
      />,
    ],
    isRental && [
      "Functional Status",
      <FunctionalStatusMenu
        key="control"
        withCurrent
        readOnly={!view.may.configure}
        name={name}
        status={record.functional_status}
        onChoose={openFunctionalStatusModal}
      />,
    ],
    isRental && ["Rental Status", rentalLabel(record.rental_status)],
    dataPushFact(record),
  ];
  const panels = [
    { key: "machine", label: "Machine Info Details", children: <MachineInfo details={details} /> },
  ];
  if (isIot)
    panels.push({
      key: "parameters",
      label: "Thing Parameter",
      children: <ParameterTabs details={details} />,
    });
  return (
    <>
      <section className="klvr-card">
        <ThingPicture record={record} />
        <Facts facts={facts} />
      </section>
      <AntCollapse
        className="klvr-card thing-details-panels"
        ghost
        expandIconPlacement="end"
        items={panels}
      />
    </>
  );
}
