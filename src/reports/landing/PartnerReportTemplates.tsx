import { Component } from "react";
import type { PageProps } from "@/data/access";
import { RequestSlots } from "@/data/requests/slots";
import { loadPartnerOffer, type PartnerOffer } from "./partner-tiles";
import { PartnerTiles } from "./PartnerTiles";

interface State {
  offer?: PartnerOffer;
}

/** The partner's own reports, under the title that the views hub gives them. */
export class PartnerReportTemplates extends Component<PageProps, State> {
  override state: State = {};
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.load();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private readonly load = async () => {
    const isCurrent = this.requests.claim("offer");
    this.setState({ offer: undefined });
    const offer = await loadPartnerOffer(this.props, "hub");
    if (isCurrent()) this.setState({ offer });
  };

  override render() {
    return (
      <div id="oem_reports_templates_page" className="report-landing">
        <PartnerTiles offer={this.state.offer} onRetry={this.load} />
      </div>
    );
  }
}
