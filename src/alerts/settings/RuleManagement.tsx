import { Component, type ReactNode } from "react";
import { readQuery } from "@/data/page-paths";
import { Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { UserAlertSettings } from "../channels/UserAlertSettings";
import { ThingAlertSettings } from "../rules/ThingAlertSettings";
import { alertRuleServices } from "../services";
import { type ApplicationOption, applicationsOf, firstApplicationId, mediaOf } from "./applications";
import { Choice } from "./Choice";
import type { AlertPageProps } from "./page-props";
import { isAtUsers, SettingsFrame } from "./SettingsFrame";

interface Props extends AlertPageProps {
  /** Given on a partner's page, with its category select where it has one. */
  iotRentalCategory?: { select: ReactNode };
}

interface State {
  /** The user's own choice, and for which customer it was made. */
  chosen?: { customerId: number; application_id: number };
}

/** The alert settings of a customer's things: their rules, and who is told by which channel. */
export class RuleManagement extends Component<Props, State> {
  override state: State = {};

  private get customerId() {
    return this.props.customer_id ?? this.props.client_id;
  }

  private readonly getCustomerDetails = async () =>
    applicationsOf(await alertRuleServices.fetchCustomerDetails(this.customerId), this.props.application_id);

  private readonly onApplicationChange = (application_id: number) =>
    this.setState({ chosen: { customerId: this.customerId, application_id } });

  private tab(applications: ApplicationOption[]) {
    const { iotRentalCategory, location } = this.props;
    const { chosen } = this.state;
    const isOfPartner = iotRentalCategory !== undefined;
    const application_id =
      chosen?.customerId === this.customerId
        ? chosen.application_id
        : firstApplicationId(applications, isOfPartner, readQuery(location.search)["appId"]);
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
