import { Component } from "react";
import { changedDocuments, type UploadedSides } from "@/data/identity-documents";
import type { CustomerContact } from "@/data/records";
import { IdentityDocumentUpload } from "@/kit/documents/IdentityDocumentUpload";
import { notifyUser } from "@/kit/feedback/notify-user";
import { EditDialog } from "./EditDialog";
import { uploadCustomerDocs } from "./save";

interface Props {
  vendor_id: number;
  client_id: number;
  /** The customer's first contact. */
  user?: CustomerContact;
  onClose(): void;
  onSaved(): void;
}

interface State {
  uploaded: UploadedSides;
  isUploading: boolean;
  isSaving: boolean;
  doubt?: string;
}

/** Saves a rider's identity documents, and nothing else of the customer. */
export class DocumentsDialog extends Component<Props, State> {
  override state: State = { uploaded: {}, isUploading: false, isSaving: false };
  private isShown = false;

  override componentDidMount() {
    this.isShown = true;
  }

  override componentWillUnmount() {
    this.isShown = false;
  }

  private readonly save = async () => {
    const { vendor_id, client_id, user, onSaved } = this.props;
    if (!user?.contact_id) return notifyUser("error", "Please add a user first!", "toast");
    this.setState({ isSaving: true, doubt: undefined });
    const outcome = await uploadCustomerDocs({ vendor_id, client_id }, user, this.state.uploaded);
    this.setState({ isSaving: false });
    if (outcome.kind !== "done") {
      if (!outcome.mayBeDone || !this.isShown) return notifyUser("error", outcome.message, "toast");
      return this.setState({ doubt: outcome.message });
    }
    notifyUser("success", outcome.reply.message || "Document Updated!", "toast");
    if (this.isShown) onSaved();
  };

  override render() {
    const { client_id, user, onClose } = this.props;
    const { uploaded, isUploading, isSaving, doubt } = this.state;
    const stored = { aadhar: user?.aadhar, driving_licence: user?.driving_licence };
    return (
      <EditDialog
        title="Edit Documents"
        okDisabled={isUploading || Object.keys(uploaded).length === 0}
        isSaving={isSaving}
        doubt={doubt}
        isChanged={isUploading || Object.keys(uploaded).length > 0}
        onOk={this.save}
        onClose={onClose}
      >
        <IdentityDocumentUpload
          client_id={client_id}
          {...stored}
          {...changedDocuments(stored, uploaded)}
          updateProfile={(sides) => this.setState((state) => ({ uploaded: { ...state.uploaded, ...sides } }))}
          onBusy={(isBusy) => this.setState({ isUploading: isBusy })}
        />
      </EditDialog>
    );
  }
}
