import { Component } from "react";
import { type Outcome, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import type { DevicePageProps } from "@/devices";
import { AccessDenied } from "@/kit/feedback/Asked";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Loading } from "@/kit/feedback/Loading";
import { mayListThings } from "../list/list-view";
import { type Opening, openEditor } from "./opening";
import { routeIdsOf } from "./parties";
import { ThingEditor } from "./ThingEditor";

interface Props {
  page: DevicePageProps;
}

interface State {
  opened?: Outcome<Opening>;
}

class LoadedEditor extends Component<Props, State> {
  override state: State = {};
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.load();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private load = async () => {
    const isCurrent = this.requests.claim("opening");
    this.setState({ opened: undefined });
    const opened = await settled(openEditor(this.props.page));
    if (isCurrent()) this.setState({ opened });
  };

  override render() {
    const { opened } = this.state;
    if (!opened) return <Loading />;
    if (opened.kind === "done") return <ThingEditor page={this.props.page} opening={opened.reply} />;
    if (opened.kind === "refused") return <AccessDenied message={opened.message} />;
    return <FailedNotice message={opened.message} onRetry={this.load} />;
  }
}

function EditorPage(page: DevicePageProps) {
  const { customer_id, thing_id } = routeIdsOf(page);
  // Customer management offers a new customer's first thing, also to those without the list.
  const isOffered = mayListThings(page) || (!thing_id && Boolean(page.match.params["customer_id"]));
  if (!isOffered || !page.getViewAccess([thing_id ? "ThingManagement:Edit" : "ThingManagement:Add"])) {
    return <AccessDenied />;
  }
  return <LoadedEditor key={`${customer_id} ${thing_id}`} page={page} />;
}

/** One page: without a thing in its address it adds one. */
export { EditorPage as ThingAdd, EditorPage as ThingConfigure };
