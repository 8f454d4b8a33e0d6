import { Component } from "react";
import type { PageProps } from "@/data/access";
import { getClientThingsList, getVendorThingsList } from "@/data/endpoints";
import { getPagePath } from "@/data/page-paths";
import { replyOf } from "@/data/requests/outcome";
import { contextOf } from "@/devices";
import { AccessDenied, Asked } from "@/kit/feedback/Asked";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { type DebuggedThing, mayDebugThings } from "./paths";
import { ThingDebug } from "./ThingDebug";

/** `ThingDebug` for the thing that the address names. */
export class ThingDebugPage extends Component<PageProps> {
  private readonly findThing = async (): Promise<DebuggedThing | undefined> => {
    const { client_id, application_id, match } = this.props;
    const { things, things_categories } = await replyOf(
      contextOf(this.props) === "application"
        ? getClientThingsList({ client_id, application_id }, "?status=all&without_device=true")
        : getVendorThingsList({ vendor_id: client_id, application_id }),
    );
    const thing = things?.find(({ id }) => id === Number(match.params["thing_id"]));
    return (
      thing && {
        thing_id: thing.id,
        thing_name: thing.name,
        type_name: things_categories?.find(({ id }) => id === thing.category)?.name,
        customer_id: thing.customer_id ?? client_id,
        application_id: thing.application_id ?? application_id,
        devices: thing.devices ?? [],
      }
    );
  };

  private readonly closeDebug = () => {
    const list = getPagePath(this.props, "things");
    this.props.history.push(this.props.isServed?.(list) ? list : "/");
  };

  override render() {
    return (
      <div className="thing-debug-page">
        {mayDebugThings(this.props) ? (
          <Asked question={this.props.match.params["thing_id"]} ask={this.findThing}>
            {(thing) =>
              thing ? (
                <ThingDebug page={this.props} thingDetails={thing} closeDebug={this.closeDebug} />
              ) : (
                <NoDataComponent text="This thing could not be found." />
              )
            }
          </Asked>
        ) : (
          <AccessDenied message="You are not authorised to view this page!" />
        )}
      </div>
    );
  }
}
