import { Component, type ReactNode } from "react";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { readQuery } from "@/data/page-paths";
import { replyOf } from "@/data/requests/outcome";
import { Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { UserAlertSettings } from "../channels/UserAlertSettings";
import { ThingAlertSettings } from "../rules/ThingAlertSettings";
import { type ApplicationOption, applicationsOf, applicationIdOf, mediaOf } from "./applications";
import { Choice } from "./Choice";
import type { AlertPageProps } from "./page-props";
import { isAtUsers, SettingsFrame } from "./SettingsFrame";
import { turnTo } from "./turn-to";

interface Props extends AlertPageProps {
  /** Given on a partner's page, with its category select where it has one. */
  iotRentalCategory?: { select: ReactNode };
}

/** The alert settings of a customer's things: their rules, and who is told by which channel. */
export class RuleManagement extends Component<Props> {
  private get customerId() {
    return this.props.customer_id ?? this.props.client_id;
  }

  private readonly getCustomerDetails = async () =>
    applicationsOf(await replyOf(getCustomerInfo(this.customerId)), this.props.application_id);

  private readonly onApplicationChange = (appId: number) => turnTo(this.props, { appId });

  private tab(applications: ApplicationOption[]) {
    const { iotRentalCategory, location } = this.props;
    const isOfPartner = iotRentalCategory !== undefined;
    const application_id = applicationIdOf(applications, isOfPartner, readQuery(location.search)["appId"]);
    if (application_id === undefined) {
      return (
        <SettingsFrame page={this.props}>
          <NoDataComponent height="50vh" text="There is no application with alerts here." />
        </SettingsFrame>
      );
    }
    const application = applications.find(({ id }) => id === application_id);
    const choices = (
      <>
        {applications.length > 1 && (
          <Choice
            label="Application :"
            entries={applications}
            chosen={application}
            noSearch
            onChoose={this.onApplicationChange}
          />
        )}
        {iotRentalCategory?.select}
      </>
    );
    const tab = { page: this.props, of: { client_id: this.customerId, application_id }, choices };
    return isAtUsers(this.props) ? (
      <UserAlertSettings
        {...tab}
        isOfPartner={isOfPartner}
        media={mediaOf(applications, isOfPartner, application_id)}
      />
    ) : (
      <ThingAlertSettings {...tab} />
    );
  }

  override render() {
    return (
      <Asking question={this.customerId} ask={this.getCustomerDetails}>
        {(answer) =>
          answer.data ? (
            this.tab(answer.data)
          ) : (
            <SettingsFrame page={this.props} choices={this.props.iotRentalCategory?.select} answer={answer} />
          )
        }
      </Asking>
    );
  }
}
