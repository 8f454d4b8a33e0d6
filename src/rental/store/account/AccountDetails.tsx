import { Component } from "react";
import type { PageProps } from "@/data/access";
import { AntButton } from "@/kit/controls/AntButton";
import { Answered } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { HeldFields } from "@/kit/feedback/HeldFields";
import { type Sender, Sending } from "@/kit/feedback/Sending";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { PageHeading } from "@/kit/text/PageHeading";
import { IdentityDocumentsForm } from "../documents/IdentityDocumentsForm";
import { AccountView, type Section } from "./AccountView";
import { AddressForm, type EditProps } from "./AddressForm";
import { LogOut } from "./LogOut";
import { PersonalDetailsForm } from "./PersonalDetailsForm";
import { ACCOUNT, getProfileDetails, goBackUrlOf, type Rider } from "./rider";
import "../store.css";

const titles = new Map<string | undefined, string>([
  ["primary", "Edit Personal Details"],
  ["address", "Update Present Address"],
  ["documents", "Update Documents"],
]);

/** The rider's profile, and at the paths below it the three forms that change it. */
export class AccountDetails extends Component<PageProps, { isUploading: boolean }> {
  override state = { isUploading: false };

  private readonly onEditClick = (section: Section) => this.props.history.push(`${ACCOUNT}/edit/${section}`);
  private readonly goBack = () => this.props.history.returnTo(goBackUrlOf(this.props.location.search));
  private readonly setUploading = (isUploading: boolean) => this.setState({ isUploading });

  private section(rider: Rider, { isBusy, send }: Sender) {
    const { client_id, match } = this.props;
    const edit: EditProps = {
      isSaving: isBusy,
      save: (job, doneText) => void send(job, { doneText, onDone: this.goBack }),
    };
    switch (match.params["section"]) {
      case "primary":
        return <PersonalDetailsForm {...edit} rider={rider} onVerified={this.goBack} />;
      case "address":
        return <AddressForm {...edit} client_id={client_id} stored={rider.address} onCancel={this.goBack} />;
      case "documents":
        return (
          <>
            <section className="klvr-card">
              <IdentityDocumentsForm
                client_id={client_id}
                stored={rider.profile}
                onBusy={this.setUploading}
              />
            </section>
            <AntButton type="primary" size="large" disabled={this.state.isUploading} onClick={this.goBack}>
              Done
            </AntButton>
          </>
        );
      default:
        return <AccountView rider={rider} onEdit={this.onEditClick} />;
    }
  }

  override render() {
    const { client_id, match, signOut, setStoreLogout } = this.props;
    const title = titles.get(match.params["section"]);
    return (
      <div id="store_account_page" className="store-page">
        {title && <PageHeading title={title} back={{ onClick: this.goBack }} />}
        {/* Each path reads the profile anew: an edit starts from what is stored, and the view shows what was saved. */}
        <Asking question={title} ask={() => getProfileDetails(client_id)}>
          {(answer) => (
            <Answered answer={answer} waiting={<SkeletonRows count={4} />}>
              {(rider) => (
                <Sending noticePlace="toast">
                  {(sender) => <HeldFields isHeld={sender.isHeld}>{this.section(rider, sender)}</HeldFields>}
                </Sending>
              )}
            </Answered>
          )}
        </Asking>
        {!title && <LogOut signOut={signOut} setStoreLogout={setStoreLogout} />}
      </div>
    );
  }
}
