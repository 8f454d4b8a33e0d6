import { Component } from "react";
import type { Id } from "@/data/requests/endpoint";
import { getUserProfile, updateUserProfile } from "@/data/endpoints/session";
import type { UserProfile } from "@/data/records";
import { RequestSlots } from "@/data/requests/slots";
import { type Failure, outcomeOf } from "@/data/requests/outcome";
import { AntModal } from "@/kit/controls/AntModal";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { ContactField } from "./ContactField";
import { NameField } from "./NameField";
import { withPlus } from "@/data/contacts";
import "./profile.css";

interface Props {
  client_id: Id;
  onNameSaved(name: string): void;
  closeProfileModal(): void;
}

interface State {
  /** As the profile service last gave it. */
  profile?: UserProfile;
  failure?: Failure;
}

const nameOf = ({ FirstName = "", LastName = "" }: UserProfile) => `${FirstName} ${LastName}`.trim();

export default class UserProfileModal extends Component<Props, State> {
  override state: State = {};
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.getProfileDetails();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private readonly getProfileDetails = async () => {
    const isCurrent = this.requests.claim("profile");
    this.setState({ failure: undefined });
    const outcome = await outcomeOf(getUserProfile());
    if (!isCurrent()) return;
    if (outcome.kind === "done") this.setState({ profile: outcome.reply });
    else this.setState({ failure: outcome });
  };

  private readonly saveName = async (name: string) => {
    const names = { FirstName: name, LastName: "" };
    const outcome = await outcomeOf(updateUserProfile(names));
    if (outcome.kind === "done") {
      this.setState(({ profile }) => ({ profile: { ...profile, ...names } }));
      this.props.onNameSaved(name);
    }
    return outcome;
  };

  private renderProfile() {
    const { profile, failure } = this.state;
    if (failure) return <FailedNotice failure={failure} onRetry={this.getProfileDetails} />;
    if (!profile) return <SkeletonRows rows={5} />;
    return (
      <>
        <NameField name={nameOf(profile)} save={this.saveName} />
        <ContactField
          kind="email"
          saved={profile.EmailId ?? ""}
          isVerified={Boolean(profile.email_verified)}
          client_id={this.props.client_id}
          onVerified={this.getProfileDetails}
        />
        <ContactField
          kind="mobile"
          saved={withPlus(profile.ContactNo ?? "")}
          isVerified={Boolean(profile.mobile_verified)}
          client_id={this.props.client_id}
          onVerified={this.getProfileDetails}
        />
      </>
    );
  }

  override render() {
    return (
      <AntModal
        visible
        className="user-profile-modal"
        title="User Profile"
        width={480}
        footer={null}
        maskClosable={false}
        keyboard={false}
        onCancel={this.props.closeProfileModal}
      >
        {this.renderProfile()}
      </AntModal>
    );
  }
}
