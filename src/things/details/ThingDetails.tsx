import { Component } from "react";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import type { PageProps } from "@/data/access";
import { deleteThing } from "@/data/endpoints/things";
import { getPagePath } from "@/data/page-paths";
import { outcomeOf } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { CloseButton } from "@/kit/actions/CloseButton";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { askFirst } from "@/kit/feedback/ask-first";
import { Answered } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { notifyUser, tellOutcome } from "@/kit/feedback/notify-user";
import { PageHeading } from "@/kit/text/PageHeading";
import { configurePath } from "../list/links";
import { listViewOf, mayListThings } from "../list/list-view";
import type { ThingListRow } from "../list/rows";
import { deviceIdsOf } from "../shared/configurations";
import { type Details, type FormCache, type Known, loadDetails, type ThingIds } from "./load";
import { PhoneDetails } from "./PhoneDetails";
import { WideDetails } from "./WideDetails";
import "../list/list.css";
import "./details.css";

interface Props extends PageProps, Pick<Known, "categoryData" | "forms"> {
  /** From the list that embeds the page on a wide screen. Without one, the page has the phone's layout. */
  row?: ThingListRow;
}

/** The thing that the address names. */
export class ThingDetails extends Component<Props> {
  private readonly forms: FormCache = new Map();
  private former?: Details;
  private readonly requests = new RequestSlots();

  override componentWillUnmount() {
    this.requests.close();
  }

  private get ids(): ThingIds {
    const { params } = this.props.match;
    return {
      id: Number(params["thing_id"]),
      customer_id: Number(params["customer_id"]),
      application_id: Number(params["application_id"]),
    };
  }

  /** What seldom changes is asked for only until it has come. */
  private readonly load = async () => {
    const { row, forms = this.forms, categoryData = this.former?.categoryData } = this.props;
    const known = { categoryData, customers: this.former?.customers, forms, hasRow: Boolean(row) };
    this.former = await loadDetails(this.props, this.ids, known);
    return this.former;
  };

  /** Who has no list of things came from somewhere else. */
  private readonly closeThingDetails = () =>
    mayListThings(this.props)
      ? this.props.history.returnTo(getPagePath(this.props, "things"))
      : this.props.history.goBack();

  private async deleteThingData(name: string) {
    const { id, customer_id, application_id } = this.ids;
    const isCurrent = this.requests.claim("delete");
    const outcome = await outcomeOf(deleteThing({ client_id: customer_id, application_id, thing_id: id }));
    if (!tellOutcome(outcome, `Thing deleted successfully: ${name}`) || !isCurrent()) return;
    // Back must not lead to what is gone.
    const list = mayListThings(this.props) ? "things" : "customer-management/";
    this.props.history.returnTo(getPagePath(this.props, list));
  }

  private showDeleteConfirmation({ record }: Details) {
    const { name = "this thing" } = record;
    if ((record.devices ?? deviceIdsOf(record)).length > 0)
      return notifyUser("error", "Please delink device to delete");
    return askFirst({
      title: "Delete Thing",
      about: name,
      content: `Are you sure you want to delete ${name}?`,
      okText: "Delete",
      isDangerous: true,
      onOk: () => this.deleteThingData(name),
    });
  }

  private header(details?: Details) {
    const { row, history } = this.props;
    const name = row?.thing_name ?? details?.record.name;
    const view = listViewOf(this.props);
    const back = { label: "Back to the things", onClick: this.closeThingDetails };
    return (
      <PageHeading
        title={name}
        detail={row ? `(Thing ID: ${row.id})` : `Thing ID: ${this.ids.id}`}
        back={!row && back}
      >
        {name && view.may.configure && mayListThings(this.props) && (
          <button
            type="button"
            className="klvr-icon-button"
            aria-label="Configure Thing"
            onClick={() => history.push(configurePath(view, this.ids))}
          >
            <SettingOutlined />
          </button>
        )}
        {details && !row && view.may.delete && (
          <button
            type="button"
            className="klvr-icon-button thing-bad"
            aria-label={`Delete ${name}`}
            onClick={() => this.showDeleteConfirmation(details)}
          >
            <DeleteOutlined />
          </button>
        )}
        {row && <CloseButton label={back.label} onClick={back.onClick} />}
      </PageHeading>
    );
  }

  private readonly page = (answer: Answer<Details>) => {
    const { row } = this.props;
    const view = listViewOf(this.props);
    const failure = answer.data?.failure;
    return (
      <div className="thing-details">
        {this.header(answer.data)}
        {failure && (
          <FailedNotice
            isLine
            message="Some details could not be loaded."
            failure={failure}
            onRetry={answer.retry}
            onReturn={answer.renew}
          />
        )}
        <AfterLostAnswer load={answer.retry} />
        <Answered answer={answer}>
          {(details) =>
            row ? (
              <WideDetails row={row} view={view} details={details} />
            ) : (
              <PhoneDetails ids={this.ids} view={view} details={details} onChanged={answer.retry} />
            )
          }
        </Answered>
      </div>
    );
  };

  override render() {
    return (
      <Asking question={this.ids} ask={this.load}>
        {this.page}
      </Asking>
    );
  }
}
