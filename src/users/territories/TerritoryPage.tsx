import { Component, createRef } from "react";
import EnvironmentOutlined from "@ant-design/icons/EnvironmentOutlined";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { ApplicationCode, type PageProps } from "@/data/access";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { getClientUsersList, getRolesList } from "@/data/endpoints/users";
import type { Named, Territory } from "@/data/records";
import { foundAmong } from "@/data/requests/found";
import { replyOf } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import {
  branchOf,
  convertTerritoryDataToTreeData,
  findTerritory,
  isRearranged,
  type TerritoryTreeNode,
} from "@/data/territories";
import { AntButton } from "@/kit/controls/AntButton";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { AntTree } from "@/kit/controls/AntTree";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { AccessDenied, Answered, Asked } from "@/kit/feedback/Asked";
import { Asking, type Answer } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { Sending } from "@/kit/feedback/Sending";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { Editing } from "@/kit/forms/Editing";
import { askIfUnsaved } from "@/kit/forms/HoldsEntries";
import { showTitle } from "@/kit/text/page-title";
import { PageHeading } from "@/kit/text/PageHeading";
import { loadTerritories } from "../directory";
import { pathOf, placeOf } from "../place";
import { validateTerritoryAccess } from "../rights";
import { assignableUsers } from "./choices";
import { draftOf, TerritoryForm } from "./TerritoryForm";
import "../users.css";

interface State {
  /** The territory in the form. */
  chosen?: number | "new";
  /** Counts the saves: each leaves a fresh tree and an empty form. */
  saves: number;
}

const NodeTitle = ({ territory: { name, total_customer_count = 0 } }: TerritoryTreeNode) => (
  <AntTooltip
    placement="right"
    title={
      <>
        {name}
        <br />
        Customer count: {total_customer_count}
      </>
    }
  >
    <span>
      <EnvironmentOutlined aria-hidden /> {name}
    </span>
  </AntTooltip>
);

/** A client's territories as a tree, with the form of one beside it. */
export class TerritoryPage extends Component<PageProps, State> {
  override state: State = { saves: 0 };
  private readonly body = createRef<HTMLDivElement>();
  private restoreTitle?: () => void;

  override componentDidMount() {
    this.restoreTitle = showTitle("Territory");
  }

  override componentWillUnmount() {
    this.restoreTitle?.();
  }

  private place() {
    return placeOf(this.props.location.pathname);
  }

  private clientId() {
    return this.place().customer_id ?? Number(this.props.client_id);
  }

  private readonly getTerritoryData = async () => {
    const { customer_id } = this.place();
    const [territories, info] = await Promise.all([
      loadTerritories(this.clientId()),
      customer_id ? replyOf(getCustomerInfo(customer_id)) : undefined,
    ]);
    if (
      info &&
      !info.application_details?.some((entry) => entry.application_id === ApplicationCode.iotPlatform)
    ) {
      throw new RequestFailure("refused", "Only partners have territories.");
    }
    return territories;
  };

  private readonly getUsersData = async () => {
    const application_id = this.place().customer_id ? ApplicationCode.iotPlatform : this.props.application_id;
    const [{ user_details = [] }, { roles_list = [] }] = await Promise.all([
      replyOf(getClientUsersList({ client_id: this.clientId(), application_id })),
      replyOf(getRolesList({ client_id: this.clientId(), application_id })),
    ]);
    return assignableUsers(user_details, roles_list);
  };

  /** In a narrow window the form stands below the tree. */
  private choose(chosen: State["chosen"]) {
    const show = () =>
      this.setState({ chosen }, () =>
        this.body.current?.lastElementChild?.scrollIntoView({ block: "nearest" }),
      );
    if (chosen === this.state.chosen) show();
    else askIfUnsaved(show);
  }

  private form(territories: Territory[], users: Answer<Named[]>, node?: TerritoryTreeNode) {
    const client_id = this.clientId();
    const askStored = async () =>
      foundAmong(await loadTerritories(client_id), ({ id }) => id === node?.key, "This territory");
    return (
      <Editing stored={node?.territory} ask={askStored} draftOf={(stored) => draftOf(territories, stored)}>
        {(edited) => (
          <Sending>
            {(sender) => (
              <TerritoryForm
                {...{ client_id, territories, node, users, edited, sender }}
                onDone={() => this.setState(({ saves }) => ({ chosen: "new", saves: saves + 1 }))}
                onClose={() => this.setState({ chosen: undefined })}
              />
            )}
          </Sending>
        )}
      </Editing>
    );
  }

  /** The tree can be much older than the edit. */
  private editor(id: number, users: Answer<Named[]>) {
    const waiting = (
      <div className="klvr-card territory-form">
        <SkeletonRows />
      </div>
    );
    return (
      <Asked key={id} ask={() => loadTerritories(this.clientId())} waiting={waiting}>
        {(territories) => {
          const root = convertTerritoryDataToTreeData(territories);
          const node = root && findTerritory(root, id);
          return node ? (
            this.form(territories, users, node)
          ) : (
            <FailedNotice message="This territory could not be found." />
          );
        }}
      </Asked>
    );
  }

  private treeAndForm(territories: Territory[], users: Answer<Named[]>) {
    const { chosen } = this.state;
    const root = convertTerritoryDataToTreeData(territories);
    if (!root) return <NoDataComponent text="No Parent Node Found !!" height="50vh" />;
    const node = chosen === "new" ? undefined : findTerritory(root, chosen);
    return (
      <div ref={this.body} className="territory-body">
        <div className="klvr-card territory-tree">
          <AntTree
            showLine
            aria-label="Territories"
            defaultExpandedKeys={branchOf(root).map(({ key }) => key)}
            treeData={[root]}
            titleRender={(entry) => NodeTitle(entry as TerritoryTreeNode)}
            selectedKeys={node ? [node.key] : []}
            onSelect={(_keys, { node: { key } }) => this.choose(Number(key))}
          />
          {isRearranged(territories) && (
            <p className="users-quiet users-hint">
              NB: The below shown map is not the actual hierarchy. It has been modified and shown as per user
              access.
            </p>
          )}
        </div>
        {chosen === "new" && this.form(territories, users)}
        {typeof chosen === "number" && this.editor(chosen, users)}
      </div>
    );
  }

  private page(territories: Answer<Territory[]>, users: Answer<Named[]>) {
    const place = this.place();
    const { data = [], failure } = territories;
    return (
      <>
        <PageHeading
          title="Territory"
          back={
            !place.customer_id && {
              label: "Back to the users",
              to: pathOf(place, "all", { section: "users", action: "list" }),
            }
          }
        >
          {data.some(({ parent_id }) => parent_id === 0) && (
            <AntButton type="primary" icon={<PlusOutlined aria-hidden />} onClick={() => this.choose("new")}>
              Add new territory
            </AntButton>
          )}
        </PageHeading>
        {failure?.kind === "refused" ? (
          <AccessDenied message={failure.message} />
        ) : (
          <>
            <AfterLostAnswer load={territories.retry} />
            <Answered answer={territories}>{(list) => this.treeAndForm(list, users)}</Answered>
          </>
        )}
      </>
    );
  }

  override render() {
    const question = [this.clientId(), this.state.saves];
    // Whether a customer is a partner comes with its territories.
    const isAllowed = validateTerritoryAccess({ ...this.props, isTerVendor: 1 }, this.place());
    return (
      <div id="territory-page-id" className="territory-page">
        {isAllowed ? (
          <Asking question={question} ask={this.getUsersData}>
            {(users) => (
              <Asking question={question} ask={this.getTerritoryData}>
                {(territories) => this.page(territories, users)}
              </Asking>
            )}
          </Asking>
        ) : (
          <AccessDenied />
        )}
      </div>
    );
  }
}
