import { Component } from "react";
import type { Id } from "@/data/requests/endpoint";
import { getUserProfile, updateUserProfile } from "@/data/endpoints/session";
import type { UserProfile } from "@/data/records";
import { outcomeOf, replyOf } from "@/data/requests/outcome";
import { AntModal } from "@/kit/controls/AntModal";
import { type Answer, Asking } from "@/kit/feedback/Asking";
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

const nameOf = ({ FirstName = "", LastName = "" }: UserProfile) => `${FirstName} ${LastName}`.trim();

export default class UserProfileModal extends Component<Props> {
  private readonly saveName = async (name: string, change: Answer<UserProfile>["change"]) => {
    const names = { FirstName: name, LastName: "" };
    const outcome = await outcomeOf(updateUserProfile(names));
    if (outcome.kind === "done") {
      change((profile) => ({ ...profile, ...names }));
      this.props.onNameSaved(name);
    }
    return outcome;
  };

  private readonly renderProfile = ({ data: profile, failure, retry, change }: Answer<UserProfile>) => {
    const notice = failure && <FailedNotice isLine={Boolean(profile)} failure={failure} onRetry={retry} />;
    if (!profile) return notice ?? <SkeletonRows rows={5} />;
    return (
      <>
        {notice}
        <NameField name={nameOf(profile)} save={(name) => this.saveName(name, change)} />
        <ContactField
          kind="email"
          saved={profile.EmailId ?? ""}
          isVerified={Boolean(profile.email_verified)}
          client_id={this.props.client_id}
          onVerified={retry}
        />
        <ContactField
          kind="mobile"
          saved={withPlus(profile.ContactNo ?? "")}
          isVerified={Boolean(profile.mobile_verified)}
          client_id={this.props.client_id}
          onVerified={retry}
        />
      </>
    );
  };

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
        <Asking ask={() => replyOf(getUserProfile())}>{this.renderProfile}</Asking>
      </AntModal>
    );
  }
}
